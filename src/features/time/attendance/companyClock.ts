import { now } from '#base/clock'
import { dateToISOLikeButLocal } from '#base/dates'
import { getCompanyCode } from '#base/identity'
import { readStored, writeStored } from '#base/store'
import { map, number } from '#server/read'

// The servers write the company's own time, and never its zone. A punch that has just been recorded tells it.

/** The company's zone in minutes ahead of UTC, where it isn't the phone's. */
const key = (company = getCompanyCode()) => `companyZone_${company.toUpperCase()}`

const isZone = (minutes: number) => Math.abs(minutes) <= 14 * 60

const zoneIn = map(number, minutes => (minutes !== undefined && isZone(minutes) ? minutes : undefined))

/** The company's time, YYYY-MM-DDThh:mm:ss; the phone's until a punch has told another one. */
export function companyTime(company?: string) {
  const zone = readStored(key(company), zoneIn)
  return zone === undefined
    ? dateToISOLikeButLocal(new Date(now()))
    : new Date(now() + zone * 60_000).toISOString().slice(0, 19)
}

export const companyDay = () => companyTime().slice(0, 10)

/** Takes the zone from a punch: the server's text, and the moment at which it was sent. */
export function learnZone(written: string, sentAt: number) {
  const minutes = (Date.parse(`${written}Z`) - sentAt) / 60_000
  const zone = Math.round(minutes / 15) * 15
  if (!isZone(zone)) return
  writeStored(key(), zone === -new Date(sentAt).getTimezoneOffset() ? undefined : zone)
}
