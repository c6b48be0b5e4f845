import { id, json, named, record, text } from '#server/read'

/** The claim that a form's address names: a type for a new claim, and with it the id of a stored one. */
export const readSelection = json(
  record({
    claimTypeId: named(['claimtypeid', 'claimTypeId'], text),
    claimRequestId: id,
    approvalStatus: text,
  }),
)
