import { id, json, named, type Read, record, text } from '#server/read'
import { CDGetClaimEligibilityDetails, withOwnType } from '../core/types.server'
import type { ClaimYear } from '../core/year'

/** The claim that a form's address names: a type for a new claim, and with it the id of a stored one. */
export const readSelection = json(
  record({
    claimTypeId: named(['claimtypeid', 'claimTypeId'], text),
    claimRequestId: id,
    approvalStatus: text,
    subModuleCode: text,
    obj: record({ claimCode: text, claimTypeName: text }),
  }),
)

/** The claim types, with a stored claim's own. */
export async function typesFor(selection: Read<typeof readSelection>, year: ClaimYear) {
  const { claimTypeId: claimTypeID, claimRequestId, subModuleCode, obj } = selection
  const types = await CDGetClaimEligibilityDetails(0, year)
  if (!claimRequestId || !claimTypeID) return types
  const { claimCode, claimTypeName: claimDesc } = obj
  return withOwnType(types, { claimTypeID, claimCode, claimDesc, subModuleCode })
}
