import { pause, sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { session, sessionVars } from '#base/vars'
import { hardware, type Reading } from './hardware'
import { LocationError } from './locating'

export { LocationError } from './locating'

export interface Fix extends Reading {
  /** The phone's time in ms when the reading was accepted. */
  timeStamp: number
}

declare global {
  interface SessionVars {
    /** The last accepted position; screens may add its address. */
    successFullLocationData: Fix & { formattedAddress?: string }
  }
}

const limit = 25_000

/** Whether the last position is too old to be used again. */
function checkForNewLocation() {
  const { timeStamp } = sessionVars.successFullLocationData ?? {}
  return !timeStamp || Date.now() - timeStamp >= 21_000
}

interface Wanted {
  signal?: AbortSignal
  /** On Android, refuses what looks made up even where the settings would let it pass. */
  isStrict?: boolean
}

/** Android's first readings are rough: of five the first within 100 m counts, or else the last. */
async function read(isStrict: boolean, isWanted: () => boolean): Promise<Reading> {
  const isPatient = settings.isDeviceReady && session.device.android
  const refusesMock = settings.mockLocationNotAllowed || (isPatient && isStrict)
  let rough = 0
  for (;;) {
    try {
      const reading = await hardware.position()
      if (reading.accuracy === 1 && refusesMock) throw new LocationError('mock')
      if (!isPatient || (reading.accuracy && reading.accuracy <= 100) || ++rough === 5) return reading
    } catch (error) {
      if (!isPatient || (error as LocationError).reason !== 'timeout') throw error
    }
    if (!isWanted()) throw new LocationError('timeout')
  }
}

/** Where the user is; a position younger than 21 s is used again. The search ends with the login. */
export async function getPosition({ signal, isStrict = false }: Wanted = {}): Promise<Fix> {
  signal?.throwIfAborted()
  if (!checkForNewLocation()) return sessionVars.successFullLocationData!
  const waiting = new AbortController()
  const end = () => waiting.abort()
  for (const ending of [signal, sessionSignal()])
    ending?.addEventListener('abort', end, { signal: waiting.signal })
  try {
    const reading = await Promise.race([
      read(isStrict, () => !waiting.signal.aborted),
      pause(limit, waiting.signal).then(() => {
        throw new LocationError('timeout')
      }),
    ])
    const fix = { ...reading, timeStamp: Date.now() }
    sessionVars.successFullLocationData = fix
    return fix
  } finally {
    end()
  }
}
