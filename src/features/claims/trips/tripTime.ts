import type { ReactiveController, ReactiveControllerHost } from 'lit'
import { now } from '#base/clock'
import { getMilisecondsToFormatedTime, getProperDate, reFormateDateTimeObj } from '#base/dates'
import { every } from '#base/scope'

/** When a trip started, from a date text of the server. */
export function readTripStart(text: string) {
  const read = reFormateDateTimeObj(text)?.getTime() ?? Number.NaN
  return Number.isNaN(read) ? Date.parse(getProperDate(text)) : read
}

/** How long an ended trip took, as 01:05:09. */
export const durationOf = ({ StartTime, EndTime }: { StartTime: string; EndTime: string }) =>
  getMilisecondsToFormatedTime(readTripStart(EndTime) - readTripStart(StartTime))

/** How long a trip has been running; draws its view anew each second. */
export class TripTime implements ReactiveController {
  #stop?: () => void
  readonly #host: ReactiveControllerHost
  readonly #start: () => string | undefined

  constructor(host: ReactiveControllerHost, start: () => string | undefined) {
    this.#host = host
    this.#start = start
    host.addController(this)
  }

  hostConnected() {
    this.#stop = every(1000, () => this.#host.requestUpdate())
  }

  hostDisconnected() {
    this.#stop?.()
  }

  /** As 01:30:02; empty while no trip runs. */
  get text() {
    const start = readTripStart(this.#start() ?? '')
    return getMilisecondsToFormatedTime(now() - start) ?? ''
  }
}
