/*
 * Reads and writes leave travel claims at the core service: what a claim may draw on, what is
 * stored of one, and the sending of a new or changed one. The records turn the service's text into
 * days, amounts and lists on the way in, and `applyLTAClaim` turns form values back into text on
 * the way out. The blocks and the claim sent against them both take their year from `claimYear`,
 * so they belong together.
 */
import { writeDay } from '#base/days'
import { loginFields } from '#base/identity'
import { dataSet } from '#server/dataSet'
import { first, list, map, type Read, record, rowsWith, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { coreService, orNone } from '#server/servers'
import { amount } from '#ui/money'
import { claimed } from '../core/claimed'
import { decimals } from '../core/money'
import { saveResult } from '../core/save.server'
import { claimStatus } from '../core/status'
import { claimYear } from '../core/year'
import { exemptAmountOf, type LtaValues } from './rules'

/**
 * Days come in with the day first, while `applyLTAClaim` writes them with the month first; the two
 * formats must not be swapped.
 */
const date = day('DD/MM/YYYY')

/** A stretch of time, and what may be claimed for it. */
export const block = record({ ID: text, FromDate: date, ToDate: date, EligibilityAmt: amount })
export type LtaBlock = Read<typeof block>

const eligibility = record({
  Table1: rowsWith('ID', block),
  Table2: rowsWith('RELATIONSHIP', record({ RELATIONSHIP: text, RELATIONTYPE: text })),
})

/** The blocks, and who may travel along. */
export const checkEligibility = (ClaimTypeID: string, ClaimID: string) =>
  coreService.post(
    'CDGetLTAEligibilityData',
    { ClaimTypeID, ClaimID, Year: claimYear(), ...loginFields() },
    eligibility,
    orNone,
  )

const person = record({ RELATIONSHIP: text, RELATIONTYPE: text, NAME: text })
export type Traveller = Read<typeof person>

/**
 * Special values end here, so the form need not know them: a `FilePath` of "NA" becomes empty, "3,
 * 4" in `EligibilityIDs` becomes two ids, and an empty text gives no ids at all. A traveller whose
 * `RELATIONSHIP` is 0, empty or not a number is dropped.
 */
const storedClaim = record({
  Table1: first(
    record({
      EligibilityIDs: map(text, ids => ids.split(/[,\s]+/).filter(Boolean)),
      FromDate: date,
      ToDate: date,
      FromPlace: text,
      ToPlace: text,
      ClaimAmount: amount,
      IsTaxable: yes,
      ExemptAmount: amount,
      PaymentId: text,
      FilePath: map(text, name => (name === 'NA' ? '' : name)),
      Remarks: text,
      ApprovalStatus: claimStatus,
      return_remarks: text,
    }),
  ),
  Table2: map(list(person), rows => rows.filter(({ RELATIONSHIP }) => Number(RELATIONSHIP))),
})
export type StoredLta = Read<typeof storedClaim>

export const getTransactionDetails = (ClaimTypeID: string, ClaimID: string) =>
  coreService.post('get_lta_claim_details', { ClaimTypeID, ClaimID, ...loginFields() }, storedClaim, {
    quiet: true,
  })

/** `ClaimID` is "0" for a new claim. */
export const applyLTAClaim = (ClaimTypeID: string, ClaimID: string, values: LtaValues, FilePath = 'NA') =>
  coreService.post(
    'save_apply_lta_claim',
    {
      ClaimTypeID,
      ClaimID,
      Year: claimYear(),
      EligibilityIDs: values.blocks.join(','),
      FromDate: writeDay(values.fromDate, 'MM/DD/YYYY'),
      ToDate: writeDay(values.toDate, 'MM/DD/YYYY'),
      FromPlace: values.fromPlace.trim(),
      ToPlace: values.toPlace.trim(),
      ClaimAmount: amount(values.claimed)?.toFixed(decimals()),
      IsTaxable: values.isTaxable ? '1' : '0',
      ExemptAmount: amount(exemptAmountOf(values))?.toFixed(decimals()),
      PaymentId: values.payment || '0',
      FilePath,
      Remarks: values.remarks.trim(),
      XMLVariable1: dataSet(values.persons),
      ...loginFields(),
    },
    saveResult,
    claimed(ClaimTypeID, values.claimed, false, { ClaimID, ...values, FilePath }),
  )
