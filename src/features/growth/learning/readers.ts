import { map, number, type Reader } from '#server/read'

/** The learning server counts seconds, and writes 0 for no time; this gives ms. */
export const unixTime = map(number, seconds => (seconds ? seconds * 1000 : undefined))

/** Only the text "true" shuts an activity. */
export const restricted: Reader<boolean> = value => value === 'true'
