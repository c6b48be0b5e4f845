import { writeDay } from '#base/days'
import { getEmployeeCode, loginFields } from '#base/identity'
import { count, first, inside, list, map, type Read, record, rowsWith, text, unread, yes } from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { coreService, orNone } from '#server/servers'
import { type ClaimField, fieldKindOf, keyInWords, withoutTaxes } from './fields'
import type { TypeAndSubType } from './request'
import type { ClaimYear } from './year'

const fieldRow = record({
  FieldIDName: text,
  ClaimSubTypeId: text,
  EditFlag: yes,
  MandatoryFlag: yes,
  AddVoucherMandatoryFlag: yes,
  /** The company's own label. */
  DisplayName: text,
  DisplayOrder: count,
})
type ClaimFieldRow = Read<typeof fieldRow>

const fieldOf = (row: ClaimFieldRow): ClaimField => ({
  key: row.FieldIDName,
  label: row.DisplayName || keyInWords(row.FieldIDName),
  kind: fieldKindOf(row.FieldIDName),
  isMandatory: row.MandatoryFlag || row.AddVoucherMandatoryFlag,
  isEditable: row.EditFlag,
  order: row.DisplayOrder,
  subTypeId: row.ClaimSubTypeId,
})

/** A time is one field here, so the rows of its minutes are left out. */
const fields = map(record({ Table1: rowsWith('FieldIDName', fieldRow) }), ({ Table1 }) =>
  withoutTaxes(Table1.filter(({ FieldIDName }) => !FieldIDName.endsWith('TimeMIN')).map(fieldOf)).sort(
    (one, other) => one.order - other.order,
  ),
)

/** The fields of a sub-type's vouchers, in their order. */
export const fieldConfiguration = (question: TypeAndSubType, Year: ClaimYear) =>
  coreService.post('claim_other_fieldConfig', { ...question, Year }, fields, needed)

/** The same as an approver sees them on one claim. */
export const getClaimFieldConfig = (question: TypeAndSubType, ClaimID: string) =>
  coreService.post(
    'claim_other_fieldConfig',
    { ...question, EmployeeCode: getEmployeeCode(), IsApprover: '1', ClaimID, ...loginFields() },
    fields,
    needed,
  )

/** The same for travel expenses, where the fields of all sub-types come at once. */
export async function trfFieldConfiguration(
  { ClaimTypeID, ClaimSubTypeID: wanted }: TypeAndSubType,
  asked: { Year: ClaimYear | ''; ClaimSubTypeID?: string },
) {
  const { Year, ClaimSubTypeID = '' } = asked
  const all = await coreService.post(
    'claim_other_fieldConfig',
    {
      ClaimRequestID: 0,
      ClaimSubTypeID,
      ClaimTypeID,
      GetAllFieldConfig: '1',
      IsDelete: 1,
      ...loginFields(),
      Year,
    },
    fields,
    needed,
  )
  return all.filter(({ subTypeId }) => subTypeId === wanted)
}

const period = record({ startdate: day('DD/MM/YYYY'), enddate: day('DD/MM/YYYY') })
export type ClaimPeriod = Read<typeof period>

/** The days that a voucher of the type may bear. */
export const GetEnableDateByClaimType = (question: {
  ClaimTypeID: string
  ClaimSubTypeID?: string
  Year?: ClaimYear
}) =>
  coreService.post(
    'claim_get_enable_dateBy_claimtype',
    { ...question, ...loginFields() },
    map(record({ Table1: list(period) }), ({ Table1 }) => Table1.at(-1)),
    orNone,
  )

const employeeInfo = record({ FirstName: text, LastName: text, MobileNo: text })

export const GetEmployeeInfo = () =>
  coreService.post('claim_get_employeec_common_data', {}, inside('Table1', first(employeeInfo)), orNone)

/** Only sets the app's clock, as every reply does. */
export const getCDViewPunchDetailsForDate = (question: TypeAndSubType, date: string) =>
  coreService.post(
    'CDViewPunchDetailsForDate',
    { ...question, DateForInOut: writeDay(date, 'YYYY-M-D'), ...loginFields() },
    unread,
    orNone,
  )
