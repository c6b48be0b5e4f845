import type { ReactiveController, ReactiveControllerHost } from 'lit'
import { now } from '#server/clock'
import { every } from '#session/scope'
import type { Trip } from './trip.server'

/** How long a trip took, as 01:05:09; empty where that isn't known. */
export function durationOf({ StartTime, EndTime }: Pick<Trip, 'StartTime' | 'EndTime'>) {
  if (!StartTime || !EndTime || EndTime <= StartTime) return ''
  const seconds = Math.floor((EndTime - StartTime) / 1000)
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
    .map(part => String(part).padStart(2, '0'))
    .join(':')
}

/** How long a trip has been running; draws its view anew each second. */
export class TripTime implements ReactiveController {
  #stop?: () => void
  readonly #host: ReactiveControllerHost
  readonly #start: () => number | undefined

  constructor(host: ReactiveControllerHost, start: () => number | undefined) {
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
    return durationOf({ StartTime: this.#start(), EndTime: now() })
  }
}
