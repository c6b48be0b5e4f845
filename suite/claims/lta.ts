/*
 * Serves LTA claims: what the year's two blocks have left, the application itself, and the reading
 * back of a filed claim. An application goes through apply, which takes the ticked blocks from
 * blocksOf, checks amount, persons and dates, and files one voucher with its Details in the store.
 * blocksOf in turn reads the Details of the other claims to see how much of each block they have
 * used, so both must agree on the form of the block ids. The sample claim is written in that same
 * form.
 */
import { addDays, writeDay } from '#base/days'
import { day } from '#server/readDates'
import { todayOf } from '#suite/calendar'
import { nameOf, personOf } from '#suite/company'
import { samples } from '#suite/files'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { amount, type Money, money, sum, zero } from '#ui/money'
import { typeIds, typeOf } from './catalogue'
import { readDataSet } from './dataSet'
import { paymentInWords, resultRow } from './saving'
import {
  balanceOf,
  claimFor,
  countingClaims,
  fileClaim,
  requestOfClaim,
  statusOf,
  totalOf,
  yearOf,
} from './store'

/** What an LTA claim keeps beside its one voucher. */
type Details = {
  /**
   * Block ids such as 20261, in the order in which blocksOf draws on them.
   */
  blocks: string[]
  /**
   * A row may be blank, as the second one of the sample is; named leaves out rows without a NAME.
   */
  persons: { RELATIONSHIP: unknown; RELATIONTYPE: string | null; NAME: string | null }[]
  exemption: { IsTaxable: boolean; ExemptAmount: string }
}

/** As the claim's approvers read them. */
const named = (persons: Details['persons']) =>
  persons
    .filter(({ NAME }) => NAME)
    .map(({ NAME, RELATIONTYPE }) => `${NAME} (${RELATIONTYPE})`)
    .join(', ')

/**
 * The order matters, as CDGetLTAEligibilityData numbers them from 1: Self is 1 and Mother is 6.
 */
const relations = ['Self', 'Spouse', 'Son', 'Daughter', 'Father', 'Mother']

export const files = samples('Flight-tickets.pdf')

export const claims: Answers['claims'] = company => {
  const ago = (days: number) => addDays(todayOf(company), -days)
  // The block id is the year followed by 1 or 2, as blocksOf writes it; this is the second half.
  const details: Details = {
    blocks: [`${yearOf(company)}2`],
    persons: [
      { RELATIONSHIP: 1, RELATIONTYPE: 'Self', NAME: nameOf(personOf(company, 'E1001')) },
      { RELATIONSHIP: 0, RELATIONTYPE: null, NAME: null },
    ],
    exemption: { IsTaxable: true, ExemptAmount: '0.00' },
  }
  const voucher = {
    ClaimSubTypeID: '601',
    ClaimDate: ago(9),
    FromDate: ago(30),
    ToDate: ago(23),
    FromPlace: 'Pune',
    ToPlace: 'Kochi',
    Persons: named(details.persons),
    ClaimAmount: '28400.00',
    ExemptAmount: details.exemption.ExemptAmount,
    PaymentId: '2',
    FilePath: 'Flight-tickets.pdf',
    Remarks: 'Holiday in Kerala',
  }
  return [
    {
      id: '450',
      employee: 'E1001',
      typeId: typeIds.lta,
      status: 'Returned',
      daysAgo: 9,
      decisionRemark: 'Only the air fare is exempt. Please enter it.',
      vouchers: [voucher],
      details,
    },
  ]
}

/**
 * A claim that is being changed keeps its own year. A ClaimID that is 0, empty or no number means
 * a new claim, and then the asked Year decides.
 */
function yearAskedFor(asking: Asking) {
  const { ClaimID, Year } = asking.body
  return Number(ClaimID) ? claimFor(asking, ClaimID).year : yearOf(asking.company, Year)
}

/** The year's two halves, each with what other claims have left of it. One that is used up has no amount. */
function blocksOf(asking: Asking) {
  const { company, person, body } = asking
  const type = typeOf(company, body.ClaimTypeID)
  if (type.id !== typeIds.lta) refuse('This claim type is no LTA.')
  const year = yearAskedFor(asking)
  // Each block may use half of the year's eligible amount.
  const half = balanceOf(company, person.code, type, year).eligible.div(2)
  const used: Record<string, Money | undefined> = {}
  // No year is asked for here: block ids begin with it, so claims of another year add up under ids
  // that leftOf doesn't look up.
  for (const claim of countingClaims(company, person.code, type)) {
    // The claim being changed must not count against itself. With a half of 25,000, a claim of
    // 20,000 would otherwise find only 5,000 left for its own change.
    if (claim.id === String(body.ClaimID)) continue
    let rest = totalOf(claim)
    // A claim fills its blocks in turn, each up to the half. With a half of 25,000 and nothing
    // used yet, a claim of 30,000 on both blocks takes 25,000 from the first and 5,000 from the
    // second.
    for (const id of (claim.details as Details).blocks) {
      const before = used[id] ?? zero
      const taken = rest.gt(half.minus(before)) ? half.minus(before) : rest
      used[id] = before.plus(taken)
      rest = rest.minus(taken)
    }
  }
  // The numeric id finds the entry stored under the same digits as text, since object keys are
  // text.
  const leftOf = (id: number) => half.minus(used[id] ?? zero).toNumber() || null
  return [
    { ID: Number(`${year}1`), FromDate: `01/04/${year}`, ToDate: `30/09/${year}` },
    { ID: Number(`${year}2`), FromDate: `01/10/${year}`, ToDate: `31/03/${year + 1}` },
  ].map(block => ({ ...block, EligibilityAmt: leftOf(block.ID) }))
}

/**
 * Reads the dates that blocksOf writes, with the day first.
 */
const blockDay = day('DD/MM/YYYY')

/**
 * The form sends the month first, unlike the blocks: 03/04/2026 is the 4th of March here.
 */
const readDate = (date: unknown) => day('MM/DD/YYYY')(date) ?? refuse('The journey needs its dates.')

/**
 * Makes its own checks before it calls fileClaim, so an application that fails one of them stores
 * nothing. The text it returns becomes the Success of resultRow.
 */
function apply(asking: Asking) {
  const { company, person, body } = asking
  const { ClaimAmount, PaymentId, FilePath, FromPlace, ToPlace, ExemptAmount } = body
  // Missing ids become the text 'undefined', which matches no block, so nothing is ticked.
  const blocks = String(body.EligibilityIDs).split(',')
  const ticked = blocksOf(asking).filter(({ ID }) => blocks.includes(String(ID)))
  const limit = sum(ticked.map(({ EligibilityAmt }) => EligibilityAmt))
  const claimed = amount(ClaimAmount)
  // An amount that is unreadable, zero or negative fails the first half. The limit is that of the
  // ticked blocks together: with 25,000 and 5,000 left, 30,000 passes.
  if (!claimed?.gt(0) || claimed.gt(limit)) refuse(`The selected blocks allow at most ${money(limit)}.`)
  const persons = readDataSet(body.XMLVariable1) as Details['persons']
  // A root element without rows is well-formed for readDataSet, so the empty list has to be caught
  // here.
  if (!persons.length) refuse('The journey needs a person.')
  const today = todayOf(company)
  const [FromDate, ToDate] = [readDate(body.FromDate), readDate(body.ToDate)]
  // A journey that ends today passes; only a later end is refused.
  if (ToDate > today) refuse('LTA can be claimed once the journey is over.')
  // Only the first day has to lie in a ticked block, and both ends of the block count. A journey
  // from 28 September to 5 October needs the first half ticked.
  const holdsStart = (block: { FromDate: string; ToDate: string }) =>
    blockDay(block.FromDate)! <= FromDate && FromDate <= blockDay(block.ToDate)!
  if (!ticked.some(holdsStart)) refuse('Please select the block in which the journey began.')
  const year = yearAskedFor(asking)
  // A claim for another year than the current one is dated on the last day of its own year: 2025
  // gives 2026-03-31.
  const ClaimDate = year === yearOf(company) ? today : `${year + 1}-03-31`
  // 'NA' stands for no remark; get_lta_claim_details turns it back into null.
  const Remarks = body.Remarks || 'NA'
  const details: Details = {
    blocks,
    persons,
    exemption: { ExemptAmount, IsTaxable: body.IsTaxable === '1' },
  }
  // An LTA claim has no draft stage here, as isSubmit is fixed to true. The details must go along,
  // because blocksOf reads them from the stored claim.
  const { id } = fileClaim(company, person, {
    typeId: body.ClaimTypeID,
    claimId: body.ClaimID,
    vouchers: [
      {
        ClaimSubTypeID: '601',
        ClaimDate,
        FromDate,
        ToDate,
        FromPlace,
        ToPlace,
        Persons: named(persons),
        ClaimAmount,
        ExemptAmount,
        PaymentId,
        FilePath,
        Remarks,
      },
    ],
    isSubmit: true,
    details,
  })
  return `Your LTA claim ${id} has been sent for approval.`
}

export const core: Answers['core'] = {
  CDGetLTAEligibilityData: asking => ({
    Table1: blocksOf(asking),
    Table2: relations.map((RELATIONTYPE, index) => ({ RELATIONSHIP: index + 1, RELATIONTYPE })),
  }),

  get_lta_claim_details(asking) {
    const { company, body } = asking
    const claim = claimFor(asking, body.ClaimID)
    // Details are cast below without a look at their fields, which holds only for claims of this
    // type.
    if (claim.typeId !== typeIds.lta) return refuse('This claim is no LTA.')
    const { blocks, persons, exemption } = claim.details as Details
    const voucher = claim.vouchers[0]!
    const status = statusOf(company, claim)
    // Later entries win. The null PaymentId comes before paymentInWords, so a known mode replaces
    // it with its name, while an unknown one spreads nothing and leaves the null.
    const row = {
      ...voucher,
      ...exemption,
      PaymentId: null,
      ...paymentInWords(voucher),
      EligibilityIDs: blocks.join(','),
      FromPlace: voucher.FromPlace,
      ToPlace: voucher.ToPlace,
      ClaimAmount: voucher.ClaimAmount,
      FilePath: voucher.FilePath,
      FromDate: writeDay(voucher.FromDate, 'DD/MM/YYYY 00:00:00'),
      ToDate: writeDay(voucher.ToDate, 'DD/MM/YYYY 00:00:00'),
      Remarks: voucher.Remarks === 'NA' ? null : voucher.Remarks,
      ApprovalStatus: status.toUpperCase(),
      return_remarks: status === 'Returned' ? requestOfClaim(company, claim)?.decisionRemark : ' ',
    }
    return { Table1: [row], Table2: persons }
  },

  save_apply_lta_claim: asking => resultRow(() => apply(asking)),
}
