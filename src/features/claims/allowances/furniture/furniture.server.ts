/*
 * Asks the server for what a furniture claim needs: the pieces held, past reimbursements, the
 * entitlement and whether rent is recovered. Each answer goes through a reader that picks and
 * converts its fields. The exported types derive from those readers, so a field added to a record
 * is added to its type as well.
 */
import { asIs, first, inside, list, map, number, type Read, record, text } from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'

/**
 * The day stands before the month, so 05/04 is the fifth of April.
 */
const date = day('DD/MM/YYYY')
const asked = { ...orNone, timeout: 30_000 }

/**
 * Prices and values are read as amounts to reckon with, whereas Quantity stays a text.
 */
const piece = record({
  DateOfPurchase: date,
  WriteOffValue: amount,
  TypeCode: text,
  Name: text,
  FACode: text,
  Quantity: text,
  Price: amount,
  Total: amount,
  Tax: amount,
  BookValue: amount,
})
export type Piece = Read<typeof piece>

/** The bank's furniture that the employee holds. */
export const getListOfClaimDetails = () => microService.post('get_list_of_furniture', {}, list(piece), asked)

const reimbursement = record({
  FINYEAR: text,
  ClaimId: text,
  OldRequestId: text,
  TotalActionAmount: amount,
  AppliedDate: date,
  PaymentDate: date,
  ESG: text,
  Source: text,
  ZFURVALUE: text,
})
export type Reimbursement = Read<typeof reimbursement>

/**
 * The rows lie under 'table1' in the answer, not at its top.
 */
export const getReimbursementHistory = (claimTypeID: string) =>
  microService.post(
    'get_reimbursement_history',
    { claimTypeID },
    inside('table1', list(reimbursement)),
    asked,
  )

const entitlement = record({ scaleWiseDinotionFigure: amount, finalAmount: amount, claimSubTypeID: asIs })

/**
 * Takes the first row under 'arr'. Unlike the other requests here it uses `needed` in place of
 * orNone. The id is a text in the app and is sent as a number.
 */
export const getDataOnSearch = (claimTypeId: string) =>
  microService.get(
    'get_EnableDateBy_ClaimType',
    { claimTypeID: Number(claimTypeId), year: 'CY', employeeCode: '' },
    inside('arr', first(entitlement)),
    { ...needed, timeout: 30_000 },
  )

/** Whether the salary shows a recovery of furniture rent. */
export const isFurnitureFFRValid = () =>
  microService.get(
    'is_furniture_FFR_valid',
    undefined,
    map(number, answer => answer !== 0),
    asked,
  )
