import { pause } from '#session/scope'
import { settings } from '#session/settings'
import { session, sessionVars } from '#session/vars'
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
    /** How many readings of this session were too inaccurate. */
    advanceGeoLocationCall: number
  }
}

const limit = 25_000

/** Whether the last position is too old to be used again. */
export function checkForNewLocation() {
  const { timeStamp } = sessionVars.successFullLocationData ?? {}
  return !timeStamp || Date.now() - timeStamp >= 21_000
}

/** Android's first readings are rough: they are taken anew until one is good or the session has seen enough. */
async function read(isWanted: () => boolean): Promise<Reading> {
  const isPatient = settings.isDeviceReady && session.device.android
  for (;;) {
    try {
      const reading = await hardware.position()
      if (reading.accuracy === 1 && settings.mockLocationNotAllowed) throw new LocationError('mock')
      if (!isPatient || reading.accuracy < 90) return reading
      sessionVars.advanceGeoLocationCall = (sessionVars.advanceGeoLocationCall ?? 0) + 1
      if (sessionVars.advanceGeoLocationCall >= 4) return reading
    } catch (error) {
      if (!isPatient || (error as LocationError).reason !== 'timeout') throw error
    }
    if (!isWanted()) throw new LocationError('timeout')
  }
}

/** Where the user is; a position younger than 21 s is used again. */
export async function getPosition({ signal }: { signal?: AbortSignal } = {}): Promise<Fix> {
  signal?.throwIfAborted()
  if (!checkForNewLocation()) return sessionVars.successFullLocationData!
  const waiting = new AbortController()
  const end = () => waiting.abort()
  signal?.addEventListener('abort', end)
  try {
    const reading = await Promise.race([
      read(() => !waiting.signal.aborted),
      pause(limit, waiting.signal).then(() => {
        throw new LocationError('timeout')
      }),
    ])
    const fix = { ...reading, timeStamp: Date.now() }
    sessionVars.successFullLocationData = fix
    return fix
  } finally {
    signal?.removeEventListener('abort', end)
    end()
  }
}
