/*
 * Gives out ids for claims, saves claims under them and reads stored ones back for editing. A save
 * presents its ids with the vouchers; the type's own readSave or readStandardSave turns them into
 * lines, checkVoucher tests each line, and the store files the result. The ids are kept per
 * company in one map that issue and take share. A refusal at any of these steps is thrown, and
 * resultRow turns it into an Error within a normal reply.
 */
import { financialYear, writeDay } from '#base/days'
import { day } from '#server/readDates'
import { todayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import { type Answers, type Asking, kept, Refusal, refuse } from '#suite/suite'
import { amount, money, sum } from '#ui/money'
import { subTypeOf, typeOf } from './catalogue'
import { childBalance } from './children'
import { readDataSet } from './dataSet'
import { masterLists } from './masters'
import {
  booked,
  type Claim,
  claimFor,
  fileClaim,
  type Line,
  lineIdOf,
  requestOfClaim,
  statusOf,
  totalOf,
  yearOf,
} from './store'

/** The ids that were given out, with who may still use each. */
const idsOf = kept(() => new Map<string, string | undefined>())

/**
 * The number comes from the size of the map, so entries must not be deleted, or a number would be
 * given out twice. Request and root ids share the count: a first request id of 70001 is followed
 * by the root id RT70002.
 */
function issue({ company, person }: Asking, prefix: string) {
  const ids = idsOf(company)
  const id = `${prefix}${70_001 + ids.size}`
  ids.set(id, person.code)
  return id
}

/**
 * An id that is unknown, used or someone else's fails the same comparison. Using one up blanks its
 * owner but keeps the entry, because issue counts on it.
 */
function take({ company, person }: Asking, id: unknown, refusal: string) {
  const ids = idsOf(company)
  if (ids.get(String(id)) !== person.code) refuse(refusal)
  ids.set(String(id), undefined)
}

/**
 * Without a prefix the id is a plain number. takeRequestId goes through Number as well, so 70001
 * and '70001' find the same entry.
 */
export const newRequestId = (asking: Asking) => Number(issue(asking, ''))

/** An id serves one save of the person who asked for it. */
export const takeRequestId = (asking: Asking, id: unknown) =>
  take(asking, Number(id), 'The claim request id is not valid.')

export const newRootId = (asking: Asking) => issue(asking, 'RT')

export const takeRootId = (asking: Asking, id: unknown) =>
  take(asking, id, 'The voucher root id is not valid.')

/** The claim service refuses within a good reply. */
export function resultRow(save: () => string) {
  try {
    return { Message: 'Success', Table1: [{ Error: null, Success: save() }] }
  } catch (error) {
    // Only a refusal is an answer to the user; other errors must go on up and not pass for one.
    if (!(error instanceof Refusal)) throw error
    return { Message: 'Success', Table1: [{ Error: error.message, Success: null }] }
  }
}

/**
 * Goes by the field's name: ClaimDate and FromDate match by their end, and names that begin with
 * DateOf match too.
 */
const isDate = (name: string) => /Date$|^DateOf/.test(name)

/**
 * Works both ways: vouchersOf reads the sent dates with it, and storedRow writes them out again.
 * Empty and missing dates stay as they are, so write is never called on them.
 */
export const withDates = (line: Line, write: (date: string) => string): Line =>
  Object.fromEntries(
    Object.entries(line).map(([name, value]) => [name, value && isDate(name) ? write(value) : value]),
  )

const readDate = (date: string) => day('MM/DD/YYYY')(date) ?? refuse(`${date} is no date.`)

/** The vouchers of a save whose request id and total are right. */
export function vouchersOf(asking: Asking): Line[] {
  const { ClaimRequestID, XMLVariable1, TotalAppliedAmount, ClaimSubTypeID } = asking.body
  // A row's own ClaimSubTypeID is spread last and wins over that of the request.
  const rows = readDataSet(XMLVariable1).map(
    (row): Line => ({
      ClaimSubTypeID: String(ClaimSubTypeID),
      ...row,
    }),
  )
  // Taken only after the XML has been read, so vouchers that can't be read don't use up the id,
  // while a wrong total further down does.
  takeRequestId(asking, ClaimRequestID)
  // Only some forms count the extras in.
  const total = amount(TotalAppliedAmount)
  // Either sum is accepted. With a ClaimAmount of 100 and a FoodAmount of 250, a total of 350
  // counts the extras in and 100 leaves them out. An unreadable total equals neither and is
  // refused.
  const isWithoutExtras = !total?.eq(totalOf({ vouchers: rows, details: asking.body }))
  if (isWithoutExtras && !total?.eq(sum(rows.map(({ ClaimAmount }) => ClaimAmount))))
    refuse('The total is not the sum of the vouchers.')
  // The mark stays on every line, so that the stored claim still tells which of the two sums was
  // sent; storedRow takes it off again.
  const how = isWithoutExtras ? { isWithoutExtras: 'true' } : {}
  return rows.map(row => withDates({ ...row, ...how }, readDate))
}

function readStandardSave(asking: Asking) {
  const rows = vouchersOf(asking)
  // All rows must share one root id. A second id, no rows at all, or an id without RT makes the
  // argument false, which take finds in no entry. The RT test matters because request ids are in
  // the same map.
  const [rootId = '', ...others] = new Set(rows.map(({ RtId }) => RtId))
  takeRootId(asking, rootId.startsWith('RT') && !others.length && rootId)
  if (rows.some(({ ClaimAmount }) => !amount(ClaimAmount)?.gt(0))) refuse('Every voucher needs an amount.')
  // The root id has served its purpose and isn't stored with the voucher.
  return { vouchers: rows.map(({ RtId: _, ...row }) => row) }
}

function checkVoucher({ company, person, body }: Asking, line: Line) {
  const { ClaimSubTypeID, ClaimDate, ClaimAmount, FamilyID, Distance } = line
  const { drive } = subTypeOf(typeOf(company, body.ClaimTypeID), ClaimSubTypeID)
  // A sub-type without a rule for drives gets the range from 0 to infinity, which no ordinary
  // distance leaves.
  const { least = 0, most = Number.POSITIVE_INFINITY, otherwise } = drive ?? {}
  // Only a claim that is sent has to keep to the distances; a draft may still be outside them.
  const isSent = String(body.IsSubmit) === '1'
  if (isSent && Distance && (Number(Distance) < least || Number(Distance) > most))
    refuse(`A drive of ${Distance} km a day is claimed under ${otherwise}.`)
  if (/\D/.test(line.PaymentId ?? '')) refuse(`${line.PaymentId} is not the id of a payment mode.`)
  if (ClaimDate && ClaimDate > todayOf(company)) refuse('A bill cannot be of a day to come.')
  // The child's balance is that of the financial year in which the bill is dated, not of the
  // current one.
  const left = FamilyID ? childBalance(company, person, FamilyID, financialYear(ClaimDate).year) : undefined
  if (left?.lt(ClaimAmount!)) refuse(`The balance for ${line.ChildNameEducation} is ${money(left)}.`)
}

function save(asking: Asking) {
  const { company, person, body } = asking
  const type = typeOf(company, body.ClaimTypeID)
  const filing = (type.readSave ?? readStandardSave)(asking)
  for (const line of filing.vouchers) checkVoucher(asking, line)
  const subType = type.subTypes.find(({ id }) => id === Number(body.ClaimSubTypeID))
  // The need for a fuel conversion check may come from the type or from the sub-type. Only a
  // missing answer is refused, whatever its value.
  if ((type.hasFuelConversion || subType?.hasFuelConversion) && body.IsFuelConversion === undefined)
    refuse('The fuel conversion has not been checked.')
  const isSubmit = String(body.IsSubmit) === '1'
  // What the reader returned is spread first, so it can't replace the type, the submit flag or the
  // claim id set here.
  const { id } = fileClaim(company, person, { ...filing, typeId: type.id, isSubmit, claimId: body.ClaimID })
  if (type.code === 'TRANSPORT_TRAVEL_CLAIM_TRIP') return `Your trip has been claimed. ClaimID:${id}`
  if (company.code === 'AMBRA')
    return `Your claim has been ${isSubmit ? 'submitted' : 'saved as a draft'}. Claim Id: ${id}`
  return isSubmit
    ? `Your claim ${id} has been sent for approval.`
    : `Your claim ${id} has been saved as a draft.`
}

/**
 * Payment mode 2 gives CARD. An unknown mode gives undefined, which adds nothing when spread, so
 * the caller's row keeps the PaymentId it had.
 */
export function paymentInWords({ PaymentId }: Line) {
  const payment = masterLists.FillPaymentIdMaster.find(({ id }) => id === Number(PaymentId))
  return payment && { PaymentId: payment.name.toUpperCase() }
}

/** A stored voucher names its payment mode in words, and its month by a day. */
export function storedRow(claim: Claim, voucher: Line, index: number) {
  const { ApprovedAmount, isWithoutExtras, ...line } = voucher
  const { ClaimMonth, ClaimDate } = line
  // Later spreads replace the fields of the line. A ClaimMonth of '3' with a ClaimDate in 2026
  // becomes 01/03/2026, while a missing month gives NaN, which spreads to nothing. Without an
  // ApprovedAmount, the booked amount is the ActionAmount.
  return {
    TransactionID: lineIdOf(claim, index),
    ClaimID: Number(claim.id),
    ActionAmount: ApprovedAmount ?? booked(voucher).toFixed(2),
    ActionRemarks: null,
    ...withDates(line, date => writeDay(date, 'DD/MM/YYYY 00:00:00')),
    ...paymentInWords(line),
    ...(Number(ClaimMonth) && { ClaimMonth: `01/${ClaimMonth!.padStart(2, '0')}/${ClaimDate?.slice(0, 4)}` }),
  }
}

/** What a stored claim says of itself beside its vouchers. */
export const headerOf = (company: Company, claim: Claim) => ({
  ClaimTypeID: claim.typeId,
  Year: claim.year < yearOf(company) ? 'LY' : 'CY',
  Status: statusOf(company, claim),
  ApproverRemarks: requestOfClaim(company, claim)?.decisionRemark ?? null,
})

function storedClaim(asking: Asking) {
  const { company, body } = asking
  const claim = claimFor(asking, body.ClaimID)
  return {
    Table1: claim.vouchers.map((line, index) => storedRow(claim, line, index)),
    Table2: [headerOf(company, claim)],
  }
}

export const core: Answers['core'] = {
  get_request_claim_id: asking => ({ Table1: [{ ClaimRequestID: newRequestId(asking) }] }),
  check_vocher_root_id: asking => ({ Message: newRootId(asking) }),
  claim_save: asking => resultRow(() => save(asking)),
  // The conversion uses up the request id just as a save does, so outside AMBRA the save that
  // follows needs a new one.
  claim_fuel_conversion(asking) {
    // The bank's medical form has no id at this point.
    if (asking.company.code !== 'AMBRA') takeRequestId(asking, asking.body.ClaimRequestID)
    const units = sum(readDataSet(asking.body.XMLVariable1).map(({ AppliedUnits }) => AppliedUnits))
    // 30 units answer 1 and none answer 0, while anything above 500 answers with an empty table.
    return { Message: 'Success', Table1: units.gt(500) ? [] : [{ RetVal: units.gt(0) ? 1 : 0 }] }
  },
  claim_edit: storedClaim,
  claim_standard_edit: storedClaim,
}
