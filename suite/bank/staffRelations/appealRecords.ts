/*
 * Holds the penalty cases, the office seats and the store of appeals, filled with two samples for
 * each company. An appeal names its case by casE_ID, which leads back to the penalties table,
 * while circles and officeSteps record its path through the offices. Handlers change these objects
 * in place, so the list is both the sample data and the live state.
 */
import { type Company, type Person, personOf } from '#suite/company'
import { kept } from '#suite/suite'
import { type CaseFile, dayAgo, daysAgo } from './cases'

export type Office = 'lho' | 'da' | 'cc'

/** Who sits in which office; an LHO serves one circle. */
export const seats: Record<string, { office: Office; circle?: string } | undefined> = {
  E1002: { office: 'lho', circle: 'Mumbai' },
  E1003: { office: 'lho', circle: 'Chennai' },
  E1005: { office: 'da' },
  E1006: { office: 'cc' },
}

/**
 * At least two circles are needed, since circleOf takes the first that is not the person's own:
 * E1002 sits in Mumbai and gets Chennai, while a person without a seat gets Mumbai.
 */
export const circles = ['Mumbai', 'Chennai']

/** Nobody's request begins at their own desk. */
export const circleOf = ({ code }: Person) => circles.find(circle => circle !== seats[code]?.circle)!

/**
 * Each row gives case, employee, the kind of request it is open to, charge and penalty. A null
 * charge marks a case whose details are not given.
 */
export const penalties = [
  ['DC-24/101', 'E1001', 'Appeal', 'A loan was sanctioned beyond the delegated power.', 'Censure'],
  ['DC-24/102', 'E1001', 'Appeal', null, null],
  ['DC-23/057', 'E1001', 'Review', 'A cheque was passed without a second check.', 'One increment withheld'],
  ['DC-24/110', 'E1002', 'Appeal', 'The branch was opened late on four days.', 'Censure'],
  ['DC-23/064', 'E1002', 'Review', 'Cash was held above the limit.', 'Recovery from pay'],
  ['DC-24/120', 'E1007', 'Appeal', 'Stationery was issued without an entry.', 'Censure'],
  ['DC-22/031', 'E1009', 'Review', 'A generator was hired without quotations.', 'Recovery from pay'],
].map(([caseid, code, openTo, charge, penalty]) => ({ caseid: caseid!, code, openTo, charge, penalty }))

export function caseDetailsOf(company: Company, id: string) {
  // The defaults cover an unknown id, whose fields are undefined; a stored null stays null.
  const { charge = null, penalty = null } = penalties.find(({ caseid }) => caseid === id) ?? {}
  // Days count back from today and follow the charge. For DC-24/102 the charge is null, so each
  // date is null too.
  const day = (age: number) => charge && dayAgo(company, age)
  return {
    chargE_DESCRIPTION: charge,
    penaltY_DESC: penalty,
    disciplinaryAuthority: charge && 'Regional Manager',
    createD_ON: day(160),
    chargesheeT_DT: day(150),
    dT_RP_CSO_SIL: day(135),
    dT_PENALITY: day(50),
    dT_RECEIPT: day(45),
  }
}

export interface Appeal {
  requestId: number
  appellant: Person
  /**
   * One of the status texts that the offices act on; together with the last circle it tells where
   * the appeal lies.
   */
  status: string
  /** The circles with which it has lain; the last one has it now. */
  circles: string[]
  /** What the appellant wrote and the offices added, as the app reads it. */
  stored: {
    /**
     * Holds 'Appeal' or 'Review', the same words as openTo in the penalties, and chooses which
     * decision fields apply.
     */
    submittingappealreview: string
    casE_ID: string
    createdDate: string
    tenures: { tenureId: number }[]
    attachment?: CaseFile
    /**
     * One entry for each forwarding, with the status that was given. Later access checks read
     * these statuses, so entries must not be dropped.
     */
    officeSteps: { office: string; status: string; circle?: string; remark?: string; date: string }[]
    /**
     * Leaves room for fields written by name, such as the grounds, the reject remark and the
     * decision fields.
     */
    [other: string]: unknown
  }
}

/** The newest stands first. */
export const appealsOf = kept((company): Appeal[] => {
  // Takes the first penalty of the employee, so E1007 gets DC-24/120; a code without a penalty
  // would fail here. What stands in more replaces the empty tenures and steps.
  const sample = (requestId: number, code: string, status: string, age: number, more: object): Appeal => {
    const { caseid, openTo } = penalties.find(one => one.code === code)!
    const stored = { submittingappealreview: openTo!, casE_ID: caseid, tenures: [], officeSteps: [], ...more }
    const appellant = personOf(company, code)
    return {
      requestId,
      appellant,
      status,
      circles: ['Mumbai'],
      stored: { ...stored, createdDate: daysAgo(company, age) },
    }
  }
  const step = (office: string, status: string, age: number, remark: string | null) => ({
    office,
    status,
    remark,
    date: daysAgo(company, age),
  })
  // The order matters: a new request takes the first entry's number plus one, so 302 leads to 303.
  return [
    sample(302, 'E1007', 'PENDING WITH LHO', 6, { isSuspended: null, grounds: null }),
    sample(301, 'E1009', 'DECIDED AT CORPORATE CENTRE', 40, {
      tenures: [
        {
          tenureId: 1,
          scale: 'Scale II',
          branch: 'Nashik',
          fromDate: dayAgo(company, 900),
          toDate: dayAgo(company, 100),
        },
      ],
      isSuspended: 'No',
      grounds: 'The power had failed, and no second supplier was open.',
      officeSteps: [
        step('LHO', 'SUBMITTED TO DA HUB', 33, 'The papers are complete.'),
        step('DA Hub', 'SUBMITTED TO CC', 25, 'The urgency is borne out.'),
        step('CC', 'DECIDED AT CORPORATE CENTRE', 12, null),
      ],
      reviewAuthority: 'Review Committee',
      reviewPenaltyRule: '67(a) Censure',
      receiptReviewDate: dayAgo(company, 24),
      reviewAppellantDate: dayAgo(company, 14),
      receiptAppellantDate: dayAgo(company, 12),
    }),
  ]
})
