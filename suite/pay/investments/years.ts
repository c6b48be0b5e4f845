/*
 * Keeps each person's declaration and proofs for each financial year, and works out what others
 * need from them: sums, figures, the status of a batch and the window for changes. The years are
 * held by company in a map, and yearOf hands out the stored object itself, so a caller's changes
 * to it last. Code that changes a year should get it from yearToChange, which checks the window
 * first; plain reading goes through yearOf.
 */
import { addDays, financialYear, writeDay } from '#base/days'
import { firstDayOf, todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { kept, refuse } from '#suite/suite'
import type { Section } from './sections'

/** A proof, with all that was sent for it. */
export interface Entry extends Record<string, unknown> {
  /**
   * Unique within the person's year, and unchanged when the entry moves into a batch or back.
   */
  ProofEntryId: number
  InvestmentTypeId: number
  DeclaredAmount?: string | number | null
}

export interface Batch {
  BatchNo: string
  /** The first step first. */
  History: { Status: string; Date: string; Remark: string | null }[]
  Entries: Entry[]
}

/** One person's declaration of a year; amounts and options by the id of their type. */
export interface Year {
  amounts: Record<number, number | null>
  /**
   * Holds an option's number, which counts from 1, not its value.
   */
  options: Record<number, number | null>
  landlord?: { LandlordName: string; LandlordAddress: string; LandlordPan: string }
  /**
   * One record for each lender, with the id of the type that the loan belongs to.
   */
  lenders: Record<string, unknown>[]
  saved: Entry[]
  batches: Batch[]
  /**
   * The last number given out, to entries and batches alike; raise it before each use.
   */
  lastNumber: number
}

function sampleYear(company: Company): Year {
  let lastNumber = 100
  // The extra fields come last, so they can override the defaults, such as the file.
  const entry = (InvestmentTypeId: number, DeclaredAmount: number, more = {}): Entry => ({
    ProofEntryId: ++lastNumber,
    InvestmentTypeId,
    DeclaredAmount,
    PolicyNumber: null,
    PossesionDate: null,
    OptionNo: null,
    Answers: null,
    File_Path: 'investment-receipt.pdf',
    IsFlagged: false,
    ...more,
  })
  // Steps are 3 days apart, and each batch starts 14 days after the one numbered below it. Batch 3
  // starts 56 days before the company's first day, and its four steps fall 56, 53, 50 and 47 days
  // before it. The remark goes to the last step only.
  const batch = (number: number, one: Entry, steps: string[], Remark: string | null = null): Batch => ({
    BatchNo: `B-${number}`,
    History: steps.map((Status, index) => ({
      Status,
      Date: writeDay(addDays(firstDayOf(company), 3 * index - 14 * (7 - number)), 'DD/MM/YYYY'),
      Remark: index === steps.length - 1 ? Remark : null,
    })),
    Entries: [one],
  })
  const received = ['Declared', 'Submitted', 'Received']
  // The counter has to stay the last field: building the batches takes 101 to 106 and the saved
  // entries 107 and 108. Read any earlier, it would be too low and numbers would repeat.
  return {
    amounts: { 1: 96_000, 11: 36_000, 12: 50_000, 13: 24_000, 21: 18_000, 51: 22_000 },
    options: { 1: 2 },
    landlord: {
      LandlordName: 'Suresh Gokhale',
      LandlordAddress: '14 Lake View Road, Pune',
      LandlordPan: 'AKLPG4821M',
    },
    lenders: [
      {
        InvestmentTypeId: 51,
        LenderName: 'Deccan Auto Finance',
        LenderAddress: '2 Station Road, Pune',
        LenderPan: 'AAACD1234F',
        LenderType: 0,
        LAmount: 400_000,
        A: null,
      },
    ],
    batches: [
      batch(6, entry(12, 5000), ['Declared']),
      batch(5, entry(12, 10_000), ['Declared', 'Submitted']),
      batch(4, entry(12, 15_000), received),
      batch(
        3,
        entry(13, 12_000, { VerifiedAmount: 9000 }),
        [...received, 'Partially Verified'],
        'The bus fee of ₹3,000 does not count',
      ),
      batch(2, entry(12, 20_000, { VerifiedAmount: 20_000 }), [...received, 'Verified']),
      batch(1, entry(21, 18_000), [...received, 'Rejected'], 'The receipt is of last year'),
    ],
    saved: [
      entry(11, 18_000, { PolicyNumber: 'LP-204518' }),
      entry(13, 12_000, { File_Path: null, IsFlagged: true }),
    ],
    lastNumber,
  }
}

/**
 * A function, so that no two people share the same lists.
 */
const emptyYear = (): Year => ({
  amounts: {},
  options: {},
  lenders: [],
  saved: [],
  batches: [],
  lastNumber: 100,
})

const thisYear = (company: Company) => financialYear(todayOf(company)).year

/**
 * Only E1001 starts with a filled year, the one in which the company's first day falls.
 */
const years = kept(
  company => new Map([[`E1001 ${financialYear(firstDayOf(company)).year}`, sampleYear(company)]]),
)

/** Each year has a declaration of its own. */
export function yearOf(company: Company, { code }: Person, year = thisYear(company)) {
  const key = `${code} ${year}`
  // Even a read stores an empty year, so that a later change reaches the same object.
  if (!years(company).has(key)) years(company).set(key, emptyYear())
  return years(company).get(key)!
}

/**
 * The history must have at least one step. A batch moves on by getting another step at its end.
 */
export const statusOf = ({ History }: Batch) => History.at(-1)!.Status

/** What was sent and not refused, the latest first. */
export const submittedIn = ({ batches }: Year) =>
  batches.filter(batch => statusOf(batch) !== 'Rejected').flatMap(({ Entries }) => Entries)

/** What a proof is for. The previous employer's figures come as one text: the salary, then what was taken off it. */
export const figuresIn = ({ DeclaredAmount, PreviousEmployerAmounts }: Entry) =>
  String(PreviousEmployerAmounts ?? DeclaredAmount ?? 0)
    .split(',')
    .map(Number)

/**
 * Rejected batches count here, unlike in submittedIn, so people can still open the files that they
 * sent with them.
 */
export const entriesOf = ({ saved, batches }: Year) => [...saved, ...batches.flatMap(batch => batch.Entries)]

/** A section with formulas comes to its last one. */
export function declaredIn({ amounts }: Year, { types }: Section) {
  // With a formula, only the result's stored amount counts; it isn't computed here and may be
  // negative. Otherwise the amounts are added, with null or absent as 0: section 1 of the sample
  // year gives 36,000 + 50,000 + 24,000 = 110,000.
  const result = types.findLast(type => type.formula)
  return (result ? [result] : types).reduce((sum, { id }) => sum + (amounts[id] ?? 0), 0)
}

/** Open all year; the bank's only for some weeks of it. */
export function windowOf(company: Company) {
  const today = todayOf(company)
  const { year, first, last } = financialYear(today)
  // The dates are text with the year first, so comparing them as text follows the calendar. Both
  // end days are still open.
  const [from, to] = company.code === 'AMBRA' ? [`${year}-11-04`, `${year}-12-19`] : [first, last]
  return { isOpen: from <= today && today <= to, from, to }
}

/**
 * Call this before changing anything, so that a closed window leaves the year as it was.
 */
export const yearToChange = (company: Company, person: Person) =>
  windowOf(company).isOpen ? yearOf(company, person) : refuse('The declaration window is closed.')
