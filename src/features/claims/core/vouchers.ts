import { writeDay } from '#base/days'
import { dataSet, escapedForXml } from '#server/dataSet'
import { type Amount, amount, sum } from '#ui/money'
import { type ClaimField, fieldKindOf } from './fields'
import { decimals } from './money'

/** One bill: texts by their fields' keys. A day is YYYY-MM-DD, a time hh:mm, a choice its id. */
export type Voucher = Record<string, string | undefined>

/** The car number of a car that is the employee's own. */
export const personalCar = 'Personal Car'

/** `claimedOf` gives what a voucher claims where that isn't its claim amount. */
export const vouchersTotal = (vouchers: readonly Voucher[], claimedOf?: (voucher: Voucher) => Amount) =>
  sum(vouchers.map(voucher => claimedOf?.(voucher) ?? voucher.ClaimAmount))

/** The servers' words for an empty remark, attachment or choice are no values. */
export function voucherValue(voucher: Voucher, key: string) {
  const value = voucher[key] ?? ''
  const kind = fieldKindOf(key)
  return value === 'NA' || (value === '0' && (kind === 'list' || kind === 'month')) ? '' : value
}

/** Without the fields that it leaves empty. */
export const filledOf = (voucher: Voucher = {}): Voucher =>
  Object.fromEntries(Object.entries(voucher).filter(([key]) => voucherValue(voucher, key)))

function cellOf({ key, kind }: ClaimField, value = '') {
  if (kind === 'remark' || kind === 'file') return value.trim() || 'NA'
  if (kind === 'list' || kind === 'month') return value || '0'
  return kind === 'amount' && key !== 'FuelRate' ? (amount(value)?.toFixed(decimals()) ?? '') : value
}

/** What was entered in the fields on show, and nothing else. */
export const voucherFrom = (fields: ClaimField[], values: Voucher): Voucher =>
  Object.fromEntries(fields.map(field => [field.key, cellOf(field, values[field.key])]))

/** The names under which the servers keep these fields. The other amount is the subtracted one where there are both. */
function storedName(key: string, keys: string[]) {
  if (key === 'BillMonth') return 'ClaimMonth'
  const isOtherAmount =
    key === 'OtherAmountSubs' || (key === 'OtherAmountAddition' && !keys.includes('OtherAmountSubs'))
  return isOtherAmount ? 'OtherAmount' : key
}

/** The field that a value of a voucher is for, be it a new voucher or one that the servers kept. */
export const fieldOf = (fields: ClaimField[], key: string) =>
  fields.find(field => field.key === key) ??
  fields.find(
    field =>
      storedName(
        field.key,
        fields.map(other => other.key),
      ) === key,
  )

/** A voucher's values for the fields on show, be it a new one or one that the servers kept. */
export function valuesFrom(fields: Pick<ClaimField, 'key'>[], voucher: Voucher): Voucher {
  const keys = fields.map(({ key }) => key)
  return Object.fromEntries(
    keys.map(key => [key, voucherValue(voucher, key in voucher ? key : storedName(key, keys))]),
  )
}

/** A stored voucher with the entered values over its own. */
export function mergedInto(stored: Voucher, entered: Voucher): Voucher {
  const keys = Object.keys(entered)
  const renamed = keys.map(key => storedName(key, keys)).filter(name => !keys.includes(name))
  return {
    ...Object.fromEntries(Object.entries(stored).filter(([key]) => !renamed.includes(key))),
    ...entered,
  }
}

const neverSent = [
  'TransactionID',
  'ClaimID',
  'claimCategoryId',
  'ActionAmount',
  'ActionRemarks',
  'recordID',
  'isEdit',
  'RtId',
  'eduEligibility',
]

function attributeOf(key: string, value = '', blankAddition = '0') {
  if (!value.trim()) return key === 'OtherAmountAddition' ? blankAddition : ''
  const kind = fieldKindOf(key)
  if (kind === 'date') return writeDay(value, 'MM/DD/YYYY')
  return kind === 'month' ? value.trim() : value
}

function rowOf(voucher: Voucher, blankAddition?: string) {
  const keys = Object.keys(voucher).filter(key => !neverSent.includes(key))
  return Object.fromEntries(
    keys.map(key => [storedName(key, keys), attributeOf(key, voucher[key], blankAddition)]),
  )
}

/** The vouchers as a save carries them. */
export const submissionDataSet = (vouchers: readonly Voucher[], rootId?: string, blankAddition?: string) =>
  dataSet(
    vouchers.map(voucher => rowOf(voucher, blankAddition)),
    rootId === undefined ? {} : { end: `  RtId='${escapedForXml(rootId)}'  />` },
  )
