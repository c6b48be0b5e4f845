import { claimMasters } from './masters'

export type FieldKind =
  'text' | 'remark' | 'amount' | 'quantity' | 'date' | 'time' | 'month' | 'list' | 'file'

/** A field that the company has switched on for a sub-type. */
export interface ClaimField {
  key: string
  label: string
  kind: FieldKind
  isMandatory: boolean
  isEditable: boolean
  order: number
  subTypeId: string
}

/** Lists whose choices follow from another field. */
const dependentLists = [
  'TravelClass',
  'ChildNameEducation',
  'Curriculum',
  'School',
  'EduGrade',
  'PrimarySecondary',
]

const kindsByName: [RegExp, FieldKind][] = [
  [/^FilePath$/, 'file'],
  [/^Remarks$/, 'remark'],
  [/^(Bill|Claim)Month$/, 'month'],
  [/Date$|^DateOf/, 'date'],
  [/Time$/, 'time'],
  [/Amount|GST$|Charges$|Rate$/, 'amount'],
  [/^Distance$|Units$/, 'quantity'],
]

/** The servers name a field, and leave it to the app how it is entered. */
export function fieldKindOf(key: string): FieldKind {
  if (claimMasters[key] || dependentLists.includes(key)) return 'list'
  return kindsByName.find(([name]) => name.test(key))?.[1] ?? 'text'
}

/** They are entered beside the bill amount, and added to it. */
export const ownTaxes = ['SGST', 'CGST', 'IGST']

/**
 * Who reads the total off a bill would claim the taxes twice that have fields of their own, and who types 9 for 9 % claims
 * too little.
 */
export function withoutTaxes(fields: ClaimField[], added = ownTaxes): ClaimField[] {
  return fields.map(field => {
    const { key, label, subTypeId } = field
    const has = (...keys: string[]) =>
      fields.some(one => keys.includes(one.key) && one.subTypeId === subTypeId)
    // Beside a cost of its own the bill amount is the total.
    const isTyped = added.includes(key) && has('BillAmount') && !has('TotalSpecsCost', 'PayableAmount')
    if (isTyped && label === key) return { ...field, label: `${label} amount` }
    const isBeforeTaxes = key === 'BillAmount' && has(...added) && !has('TotalSpecsCost')
    return isBeforeTaxes && !/gst|tax/i.test(label) ? { ...field, label: `${label} (before GST)` } : field
  })
}

const labels: Record<string, string | undefined> = {
  AlchohalicAmount: 'Alcoholic drinks',
  AppliedUnits: 'Litres',
  BillIssuePersonName: 'Bill issued to',
  BillNo: 'Bill number',
  CarNo: 'Car number',
  ChildNameEducation: 'Child',
  ClaimDate: 'Bill date',
  ConfigDate: 'Configuration date',
  EduGrade: 'Grade',
  ExpenceTypeID: 'Expense type',
  FilePath: 'Attachment',
  OtherAmountAddition: 'Other costs',
  OtherAmountSubs: 'Amount subtracted',
  PaymentId: 'Payment mode',
  PrimarySecondary: 'Primary or secondary',
  TelephoneNo: 'Telephone number',
  TotalGSTBillAmount: 'Bill amount with GST',
}

/** A field's key in words: "OtherGSTAmount" is "Other GST amount". */
export const keyInWords = (key: string) =>
  labels[key] ??
  key
    .replace(/ID$/, '')
    .replace(/(?<=[a-z])(?=[A-Z])|(?<=[A-Z])(?=[A-Z][a-z])/g, ' ')
    .replace(/ [A-Z](?=[a-z])/g, start => start.toLowerCase())

export const isShown = (fields: ClaimField[], key: string) => fields.some(field => field.key === key)
