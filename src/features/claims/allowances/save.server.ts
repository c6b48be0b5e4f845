import { textMessages } from '#base/texts'
import { encryptText } from '#server/crypto'
import { somethingWrong } from '#server/errors'
import { first, map, record, reply, text } from '#server/read'
import { microService } from '#server/servers'
import { getClaimRequestId } from '../bank/save'
import { getBaseCountry } from '../core/baseCountry.server'
import { claimed } from '../core/claimed'
import { writeStep } from './steps'

const outcome = record({
  error: text,
  errorMessage: text,
  success: text,
  table1: first(record({ Message: text })),
})

/** The services refuse in three ways: by the code, by a row's `error`, and by an `errorMessage`. */
const saveResult = map(reply(first(outcome)), ({ code, data, message }) => {
  const refusal =
    data?.error ||
    (data?.errorMessage && textMessages.messageSubject.sorryErrorAtOurEnd) ||
    (code !== 1 && (message || somethingWrong))
  if (refusal) return { isSaved: false, message: refusal, hasData: false }
  return {
    isSaved: true,
    message: data?.table1?.Message || message || data?.success || '',
    hasData: !!data,
  }
})

export interface Saving {
  key: string
  /** What a failure of the request for the id, and of the save, is called. */
  idStep?: string
  saveStep?: string
}

export interface AllowanceClaim extends Record<string, unknown> {
  ClaimTypeID?: string
  /** The monthly ones spell it so. */
  claimTypeId?: number
  TotalAppliedAmount?: string
  IsSubmit?: '0' | '1'
}

/** Sends a form's claim encrypted, under a new request id and in the base currency. */
export async function applyClaim({ key, idStep, saveStep }: Saving, claim: AllowanceClaim) {
  const type = String(claim.ClaimTypeID ?? claim.claimTypeId ?? '')
  const ClaimRequestID = await writeStep(idStep, getClaimRequestId())
  const country = await getBaseCountry({ quiet: false })
  const body = encryptText(JSON.stringify({ ...claim, ClaimRequestID, CurrencyCode: country?.currencyCode }))
  return writeStep(
    saveStep,
    microService.post(key, body, saveResult, {
      anyCode: true,
      // What is only requested has no sum that would tell it from another request: the user is told to look.
      ...claimed(type, claim.TotalAppliedAmount, claim.IsSubmit === '0', claim),
    }),
  )
}
