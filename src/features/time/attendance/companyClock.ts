import { now } from '#base/clock'
import { getCompanyCode } from '#base/identity'
import { onceALogin } from '#base/once'
import { readStored, writeStored } from '#base/store'
import { sessionVars } from '#base/vars'
import { map, number } from '#server/read'
import { getServerTime } from './attendance.server'

// The servers write the company's own time, and never its zone. A punch that has just been recorded tells it, and to
// those who never punch the servers' clock.

declare global {
  interface SessionVars {
    /** In minutes ahead of UTC, by the servers' clock. */
    serverZone: number
  }
}

/** The company's zone as a punch has told it: in minutes ahead of UTC, or by its name where it was the phone's, too. */
const key = (company = getCompanyCode()) => `companyZone_${company.toUpperCase()}`

const phoneZone = (at: number) => -new Date(at).getTimezoneOffset()

const isZone = (minutes: number) => Math.abs(minutes) <= 14 * 60

const minutesIn = map(number, minutes => (minutes !== undefined && isZone(minutes) ? minutes : undefined))

/** The company's time, YYYY-MM-DDThh:mm:ss; the phone's until another one has been told. */
export function companyTime(company?: string) {
  const zone = readStored(key(company), zoneIn) ?? sessionVars.serverZone ?? phoneZone(now())
  return new Date(now() + zone * 60_000).toISOString().slice(0, 19)
}

export const companyDay = () => companyTime().slice(0, 10)

/** The zone of a server's text, by the moment at which it was written. */
function zoneOf(written: string, at: number) {
  const zone = Math.round((Date.parse(`${written.slice(0, 19).replace(' ', 'T')}Z`) - at) / 900_000) * 15
  return isZone(zone) ? zone : undefined
}

function zoneNamed(timeZone: string) {
  try {
    return zoneOf(new Date(now()).toLocaleString('sv', { timeZone }), now())
  } catch {
    // There is no such zone.
  }
}

const zoneIn = (kept: unknown) => minutesIn(kept) ?? zoneNamed(String(kept))

/** Takes the zone from a punch that was sent at that moment. */
export function learnZone(written: string, sentAt: number) {
  const zone = zoneOf(written, sentAt)
  const { timeZone } = Intl.DateTimeFormat().resolvedOptions()
  if (zone !== undefined) writeStored(key(), zone === phoneZone(sentAt) ? timeZone : zone)
}

/** Takes it from the servers' clock. One that runs on UTC says nothing of the company. */
export const askZone = onceALogin(async () => {
  const written = await getServerTime()
  sessionVars.serverZone = zoneOf(written, now()) || undefined
})
