/*
 * Asks the micro service which fields a claim's vouchers have and which days they may bear. A
 * configuration row becomes a `ClaimField`: `bankField` gives key, label and kind, and the row
 * adds its flags, place and sub-type. Both ways to ask go through `getFields`; they differ in
 * whether the query or a filter afterwards narrows the fields to one sub-type.
 */
import { settings } from '#base/settings'
import { list, map, type Read, record, rowsWith, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { microService, orNone } from '#server/servers'
import type { ClaimField } from '../core/fields'
import type { TypeAndSubType } from '../core/request'
import type { ClaimYear } from '../core/year'
import { bankField } from './fields'

const fieldItem = record({
  fieldIDName: text,
  claimSubTypeId: text,
  editFlag: yes,
  mandatoryFlag: yes,
  addVoucherMandatoryFlag: yes,
  /** The bank's own label. */
  displayName: text,
})
type FieldItem = Read<typeof fieldItem>

/**
 * The order of the spreads matters: a row's own label replaces the one from `bankField`, and an
 * empty one leaves it. Either mandatory flag is enough.
 */
const fieldOf = (item: FieldItem, order: number): ClaimField => ({
  ...bankField(item.fieldIDName),
  ...(item.displayName && { label: item.displayName }),
  isMandatory: item.mandatoryFlag || item.addVoucherMandatoryFlag,
  isEditable: item.editFlag,
  order,
  subTypeId: item.claimSubTypeId,
})

const getFields = (query: object) =>
  microService.get(
    'claim_other_fieldConfigAmbra',
    query,
    map(rowsWith('fieldIDName', fieldItem), items => items.map(fieldOf)),
    needed,
  )

/** For travel expenses the fields of all sub-types come at once. */
async function trfFieldConfiguration({ ClaimTypeID, ClaimSubTypeID }: TypeAndSubType, year: ClaimYear) {
  // Places are given before the filter, so they rise but may have gaps: fields at 2 and 4 of the
  // whole list keep those numbers.
  const all = await getFields({ claimTypeID: ClaimTypeID, getAllFieldConfig: 1, year })
  return all.filter(({ subTypeId }) => subTypeId === ClaimSubTypeID)
}

/** The fields of a sub-type's vouchers, in their order. `subModuleCode` is the claim's own. */
export const fieldConfiguration = (question: TypeAndSubType, year: ClaimYear, subModuleCode?: string) =>
  subModuleCode === 'TRF' && settings.enableDisableTravelExpenseClaims
    ? trfFieldConfiguration(question, year)
    : getFields({ claimTypeID: question.ClaimTypeID, claimSubTypeID: question.ClaimSubTypeID, year })

const date = day('DD/MM/YYYY')

/**
 * Where the answer holds several periods, the last one counts; an empty list gives undefined.
 */
const period = record({
  startdate: date,
  enddate: date,
  winterStartDate: date,
  winterEndDate: date,
  winterPromptStartDate: date,
  winterPromptEndDate: date,
})

/** The days that a voucher of the type may bear. */
export const GetEnableDateByClaimType = (claimTypeID: string, year: ClaimYear) =>
  microService.get(
    'get_EnableDateBy_ClaimType',
    { claimTypeID, isMobile: true, year },
    map(record({ arr: list(period) }), ({ arr }) => arr.at(-1)),
    orNone,
  )
