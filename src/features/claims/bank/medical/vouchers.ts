import { writeDay } from '#base/days'
import { t } from '#base/translate'
import { confirm } from '#frame/popups'
import { dataSet } from '#server/dataSet'
import { viewDocument } from '#ui/documents'
import { amount, type Money, zero } from '#ui/money'
import { checkClaimDateAndBillMonth } from '../../category/dates'
import { downloadBill } from '../../core/bills'
import type { NamedClaim } from '../../core/claimInHand'
import type { ClaimField } from '../../core/fields'
import { getCDViewPunchDetailsForDate } from '../../core/fields.server'
import { decimals } from '../../core/money'
import { type Voucher, vouchersTotal, voucherValue } from '../../core/vouchers'
import { rowChecks } from '../../form/checks'
import { type ClaimRule, childsClaim, claimProposed } from '../../form/rules'
import type { DraftVariant } from '../../form/variants'
import { bankDraft } from '../draft'
import { leastOf } from '../limit'
import type { Expense } from './masters.server'
import { noTreatment } from './treatment'

/** What every medical voucher has, whatever its sub-type switches on. */
export const billFields = (
  [
    ['ClaimDate', 'Bill Date', 'date'],
    ['billMemoNo', 'Bill Number', 'text'],
    ['nameOfSubDoctor', 'Doctor, chemist or hospital', 'text'],
    ['expensesId', 'Expenses', 'list'],
    ['BillAmount', 'Bill Amount', 'amount'],
    ['ClaimAmount', 'Claim Amount', 'amount'],
  ] as const
).map(
  ([key, label, kind], order): ClaimField => ({
    key,
    label,
    kind,
    order,
    isMandatory: true,
    isEditable: true,
    subTypeId: '',
  }),
)

/** A voucher's fields: those of the bill, and the configured ones that aren't the treatment's. */
export function voucherFields(configured: ClaimField[]) {
  const taken = [
    ...billFields.map(({ key }) => key),
    'BillNo',
    ...Object.keys(noTreatment),
    'TotalDaysOfHospitalization',
  ]
  const further = configured
    .filter(({ key }) => !taken.includes(key))
    .map((field): ClaimField => (field.key === 'BillMonth' ? { ...field, kind: 'month' } : field))
  return [...billFields, ...further]
}

const calculateCessOnGST: ClaimRule = {
  reads: ['GSTAmount', 'Cess'],
  applies: ({ shows }) => ['GSTAmount', 'Cess', 'CessAmount'].every(shows),
  gives({ GSTAmount, Cess }) {
    const cess = amount(Cess)
    return { CessAmount: (cess && amount(GSTAmount)?.times(cess).div(100).toFixed(decimals())) ?? '' }
  },
}

/** The other amount and the excess amount exclude each other. */
function oneOfTwoAmounts({ OtherAmount, ExcessAmount }: Voucher): Voucher {
  if (OtherAmount) return { ExcessAmount: '' }
  return ExcessAmount ? { OtherAmount: '' } : {}
}

export const medicalDraft: DraftVariant = {
  ...bankDraft,
  masters: ['TravelPurpose', 'CityCategory'],
  forDate: (question, date) => getCDViewPunchDetailsForDate(question, date).then(() => undefined),
  rules: [checkClaimDateAndBillMonth, calculateCessOnGST, claimProposed, childsClaim],
  given: oneOfTwoAmounts,
  checks: rowChecks,
}

/** What a voucher is for; a stored one may tell it by name alone. */
export const expenseOf = ({ expensesId, expenses }: Voucher, listed: readonly Expense[]) =>
  listed.find(expense => (expensesId ? expense.expensesId === expensesId : expense.expenses === expenses))

interface Left {
  /** Of the year's eligibility, and of what the circle pays. */
  ofAll: (Money | undefined)[]
  expense?: Expense
  others: readonly Voucher[]
}

/** The most that can be claimed for an expense beside the claim's other vouchers; nothing where no limit is known. */
export function leftToClaim({ ofAll, expense, others }: Left): Money | undefined {
  const ofExpense = others.filter(one => expenseOf(one, expense ? [expense] : []))
  const least = leastOf(
    ...ofAll.map(left => left?.minus(vouchersTotal(others))),
    expense?.maxAmountA?.minus(vouchersTotal(ofExpense)),
  )
  return least?.lt(0) ? zero : least
}

/** The vouchers as a medical save carries them: these ten attributes, in this order. */
export const medicalDataSet = (vouchers: readonly Voucher[], listed: readonly Expense[] = []) =>
  dataSet(
    vouchers.map(voucher => ({
      billDate: writeDay(voucher.ClaimDate, 'MM/DD/YYYY'),
      FilePath: voucherValue(voucher, 'FilePath'),
      Id: voucher.Id || '0',
      billMemoNo: voucher.billMemoNo ?? '',
      expenses: voucher.expenses ?? '',
      expensesId: voucher.expensesId || (expenseOf(voucher, listed)?.expensesId ?? ''),
      nameOfSubDoctor: voucher.nameOfSubDoctor ?? '',
      billAmount: voucher.BillAmount ?? '',
      claimAmount: voucher.ClaimAmount ?? '',
      medCode: voucher.medCode || (expenseOf(voucher, listed)?.medCode ?? ''),
    })),
  )

/** Shows a voucher's bill: by its address where it came with one. */
export const viewBill = ({ blobPath, FilePath = '' }: Voucher, claim: NamedClaim) =>
  blobPath ? viewDocument(blobPath, FilePath) : downloadBill(FilePath, claim)

export const mayDiscardVouchers = async () =>
  !!(await confirm({
    title: t('Discard the vouchers?'),
    message: t('They were entered for the details that you have changed.'),
    btnText: t('Discard'),
    isDanger: true,
  }))
