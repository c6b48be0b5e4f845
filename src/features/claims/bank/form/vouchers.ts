import { today } from '#base/days'
import { html, nothing } from '#frame/view'
import { sum } from '#ui/money'
import { fieldValues } from '../../core/fieldControls'
import type { ClaimField } from '../../core/fields'
import { claimedLine } from '../../core/voucherCard'
import { submissionDataSet, type Voucher } from '../../core/vouchers'
import { bankField, nameKeyOf, readFields, voucherInWords } from '../fields'
import { gstLabel } from '../gstLabel'
import type { SubModuleData } from '../setUp.server'

const cardKeys = [
  'NameOfItem',
  'ChildNameEducation',
  'BillMonth',
  'ClaimDate',
  'BillNo',
  'CurrencyID',
  'BillAmount',
  'TotalGSTBillAmount',
  'ClaimAmount',
  'AgentCharges',
  'Remarks',
  'FilePath',
]

/** A voucher's claim amount with the agent's charges; nothing where there are none. */
export const totalWithCharges = ({ ClaimAmount, AgentCharges }: Voucher) =>
  sum([AgentCharges]).eq(0) ? undefined : sum([ClaimAmount, AgentCharges])

/** What a voucher's card shows, under the company's own labels where `configured` has them. */
export function cardValues(
  voucher: Voucher,
  configured: ClaimField[],
  onDownload: (name: string) => unknown,
) {
  const { GSTINOfVendor, IsVendorGstVerified } = voucher
  const labelOf = (key: string) => configured.find(field => field.key === key)?.label
  // A monthly bill has a date that nobody has entered.
  const isEntered = (key: string) => key !== 'ClaimDate' || !labelOf('BillMonth') || !!labelOf(key)
  const named = cardKeys
    .filter(isEntered)
    .map(bankField)
    .map(field => ({ ...field, label: labelOf(field.key) ?? field.label }))
  const fields = readFields(named, voucher)
  return html`${fieldValues(fields, voucherInWords(voucher), { onDownload })}
  ${claimedLine(totalWithCharges(voucher))}
  ${GSTINOfVendor ? html`<p class="mt-2 mb-0">${gstLabel(IsVendorGstVerified === 'true')}</p>` : nothing}`
}

/** What is the same on a claim's next bill. */
const keptKeys = ['MobileNumber', 'ServiceProvider', 'ProductLossDate', 'SettlementDate']

/** What the voucher after this one starts with. */
export function startAfter(
  last: Voucher,
  { isBillDateApplicable, isCurrentMonthApplicable }: SubModuleData,
): Voucher {
  const kept = keptKeys.filter(key => last[key] && last[key] !== '0').map(key => [key, last[key]])
  return {
    ...Object.fromEntries(kept),
    ...(isBillDateApplicable && isCurrentMonthApplicable && { ClaimDate: today() }),
  }
}

/** The names of choices are only for reading. */
function withoutNames(voucher: Voucher): Voucher {
  const names = Object.keys(voucher).map(nameKeyOf)
  return Object.fromEntries(Object.entries(voucher).filter(([key]) => !names.includes(key)))
}

export const dataSetOf = (vouchers: readonly Voucher[]) => submissionDataSet(vouchers.map(withoutNames))
