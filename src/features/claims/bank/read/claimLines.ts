/*
 * Reads a stored claim back as lines, each a voucher with the fields to show it by, and turns such
 * a line into markup. `viewClaim` fetches the claim first, then works on its vouchers side by
 * side: their configured fields, the currency's fields, and the names of choices that came as ids.
 * `lineDetails` takes a finished line and fetches nothing itself.
 */
import { html, nothing, t } from '#frame/view'
import { isRefusal } from '#server/errors'
import type { Id } from '#server/read'
import { facts } from '#ui/facts'
import { fieldValues } from '../../core/fieldControls'
import { type ClaimField, isShown, withoutTaxes } from '../../core/fields'
import { claimMoney } from '../../core/money'
import { summaryKeys } from '../../core/voucherCard'
import { type Voucher, voucherValue } from '../../core/vouchers'
import type { ClaimYear } from '../../core/year'
import { bankField, isForeign, readFields, voucherInWords } from '../fields'
import { fieldConfiguration } from '../fields.server'
import { gstLabel } from '../gstLabel'
import { instalmentsIn } from '../instalments'
import { missingNames } from '../missingNames'
import { GetTransactionDataForVouchers } from '../stored.server'
import { storedBill } from './claimParts'

export interface ClaimLine {
  voucher: Voucher
  fields: ClaimField[]
}

/** What was claimed can be read, also where the type is closed by now. */
function withoutFields(error: unknown): ClaimField[] {
  // An empty list makes `lineDetails` fall back to the summary's fields. Other errors go on and
  // fail the whole claim, so that it isn't shown with too little.
  if (isRefusal(error)) return []
  throw error
}

/** A foreign bill is read with its currency and rate, also where the sub-type doesn't list them. */
function withCurrency(fields: ClaimField[], voucher: Voucher) {
  if (!isForeign(voucher)) return fields
  const unlisted = ['CurrencyID', 'ExchangeRate'].filter(key => !isShown(fields, key)).map(bankField)
  // The unlisted fields come right after the bill amount and take its settings, with their own on
  // top: BillAmount, ClaimAmount becomes BillAmount, CurrencyID, ExchangeRate, ClaimAmount. An
  // empty list stays empty.
  return fields.flatMap(field =>
    field.key === 'BillAmount' ? [field, ...unlisted.map(one => ({ ...field, ...one }))] : field,
  )
}

/** A stored claim's vouchers, each with the fields of its own sub-type. */
export async function viewClaim(claimId: Id, ClaimTypeID: string, subModuleCode?: string) {
  const { vouchers, claim } = await GetTransactionDataForVouchers(claimId)
  const year: ClaimYear = claim?.Year ?? 'CY'
  const asked: Record<string, Promise<ClaimField[]>> = {}
  const lines = vouchers.map(async (voucher): Promise<ClaimLine> => {
    const { ClaimSubTypeID = '' } = voucher
    // Keeps the promise rather than its result: the vouchers run at once, so three of one sub-type
    // share one request. That works only because it is stored before the first `await`.
    asked[ClaimSubTypeID] ??= fieldConfiguration({ ClaimTypeID, ClaimSubTypeID }, year, subModuleCode).then(
      fields => withoutTaxes(fields),
      withoutFields,
    )
    const fields = withCurrency(await asked[ClaimSubTypeID], voucher)
    const names = await missingNames(voucher, fields, { ClaimTypeID, ClaimSubTypeID })
    return { voucher: { ...voucher, ...names }, fields }
  })
  return { lines: await Promise.all(lines), approverRemarks: claim?.ApproverRemarks }
}

/** All that a voucher says, what its approver made of it, and its bill. `gstin` takes the place of its GSTIN's label. */
export function lineDetails({ voucher, fields }: ClaimLine, gstin?: unknown) {
  const { ClaimSubDesc, GSTINOfVendor, IsVendorGstVerified, ApprovedAmount, ActionRemarks } = voucher
  const shown = fields.length ? fields : summaryKeys.map(bankField)
  // Files aren't shown as values. A list that gets shorter here had a file field, and then the
  // bill's place is shown even where no bill came.
  const readable = shown.filter(({ kind }) => kind !== 'file')
  const decision = { 'Approved Amount': claimMoney(ApprovedAmount), 'Approver Remark': ActionRemarks }
  const instalments = instalmentsIn(voucher)
  return html`
    ${ClaimSubDesc ? html`<small>${t(ClaimSubDesc)}</small>` : nothing}
    ${fieldValues(readFields(readable, voucher), voucherInWords(voucher))}
    ${gstin ?? (GSTINOfVendor ? html`<div>${gstLabel(IsVendorGstVerified === 'true')}</div>` : nothing)}
    ${ApprovedAmount || ActionRemarks ? facts(decision) : nothing}
    ${Object.keys(instalments).length ? facts(instalments) : nothing}
    ${voucher.blobPath || readable.length < shown.length ? storedBill([voucher], voucherValue(voucher, 'FilePath')) : nothing}`
}
