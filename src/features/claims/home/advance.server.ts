/*
 * Sends a new or changed advance and turns the answer into a saved flag with a message. Both use
 * the same service, but only a new one is passed on as claimed, with its type and amount.
 */
import { loginFields } from '#base/identity'
import { first, type Id, map, record, text } from '#server/read'
import { coreService, harmless } from '#server/servers'
import { claimed } from '../core/claimed'
import type { ClaimYear } from '../core/year'

/**
 * An error counts only while Success is empty. Of Success, the part before the first comma is
 * shown: "Applied,123" gives "Applied".
 */
const advanceResult = map(record({ Table1: first(record({ Success: text, Error: text })) }), ({ Table1 }) =>
  Table1?.Error && !Table1.Success
    ? { isSaved: false, message: Table1.Error }
    : { isSaved: true, message: Table1?.Success.split(',')[0] || 'Claim applied successfully' },
)

interface AdvanceRequest {
  Year: ClaimYear
  ClaimTypeID: string
  /** "0" for a new advance. */
  TransactionId: Id
  /** Ids, joined by commas. */
  SelectedClaimTypes: string
  AppliedAmount: string
  Remarks: string
}

export const applyRequest = (request: AdvanceRequest) =>
  coreService.post(
    'apply_adv_claim',
    { ...request, ...loginFields() },
    advanceResult,
    request.TransactionId === '0' ? claimed(request.ClaimTypeID, request.AppliedAmount) : harmless,
  )
