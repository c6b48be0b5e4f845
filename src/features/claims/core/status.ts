import { oneOf, type Reader, text } from '#server/read'

const known = oneOf('Draft', 'Pending', 'Returned', 'Approved', 'Rejected', 'Cancelled')

/** Where a claim stands, in the word that the screens go by; a word that none of them knows stays as it came. */
export const claimStatus: Reader<string> = value => {
  const status = text(value).trim()
  // The servers have two names for a claim that was sent back.
  return known(/^returned to employee$/i.test(status) ? 'Returned' : status) ?? status
}
