import { map, number, type Reader, text } from '#server/read'

/** The learning server counts seconds, and writes 0 for no time; this gives ms. */
export const unixTime = map(number, seconds => (seconds ? seconds * 1000 : undefined))

/** A word that the screens compare: always small. */
export const word = map(text, given => given.trim().toLowerCase())

/** Only the text "true" shuts an activity. */
export const restricted: Reader<boolean> = value => value === 'true'
