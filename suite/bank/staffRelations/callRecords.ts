/*
 * Defines a call for explanation and keeps each company's list of them, filled with samples. New
 * calls and samples both start from newCall, so they share one set of empty fields, and handlers
 * later change the kept objects in place. The samples cover the stages from draft to closed, with
 * one overdue and one waiting for more time.
 */
import { type Company, type Person, personOf } from '#suite/company'
import { kept } from '#suite/suite'
import { askForTime, type CaseFile, daysAgo, nextRequestNo, type Timed } from './cases'

export interface Call extends Timed {
  employee: Person
  initiator: Person
  /**
   * Null while a draft has no period yet; a submitted call has 1 to 30 days.
   */
  numberOfDays: number | null
  /** Its subjects and irregularities are stored apart, not as items. */
  isTwoLists?: boolean
  subjects: { subId: number; matter: string | null }[]
  /**
   * Replies are matched by caseId, so these numbers must be unique within a call.
   */
  irregularities: { caseId: number; integrity: string | null; reply?: string }[]
  reopenRequests: { finalDecision: string | null; initTimeline: number; reopenRequestDate: string }[]
  /**
   * Three files are kept apart: this one comes with the call, replyAttachment with the employee's
   * reply, and actionAttachment with the closing.
   */
  attachment?: CaseFile
  replyAttachment?: CaseFile
  /**
   * Set when the call is closed, and shown to the employee in the notice.
   */
  actionStatus?: string
  actionAttachment?: CaseFile
}

/**
 * Draws a request number at once but does not store the call; whoever creates it must add it to
 * the list. The arrays are new each time, so calls share none.
 */
export const newCall = (company: Company, employee: Person, initiator: Person): Call => ({
  requestNo: nextRequestNo(company),
  employee,
  initiator,
  status: 'Drafted Request',
  createdDate: daysAgo(company, 0),
  expiryDate: null,
  numberOfDays: null,
  subjects: [],
  irregularities: [],
  extensionRequests: [],
  reopenRequests: [],
})

/** The newest stands first. */
export const callsOf = kept(company => {
  // The first text is the subject and the rest are irregularities numbered from 1. The reply is
  // due seven days after creation: age 4 means three days from now, age 20 means 13 days ago. What
  // stands in more comes last and wins.
  const sample = (
    [employee, initiator]: string[],
    status: string,
    age: number,
    [matter = null, ...irregularities]: (string | null)[],
    more: Partial<Call> = {},
  ): Call => ({
    ...newCall(company, personOf(company, employee), personOf(company, initiator)),
    status,
    createdDate: daysAgo(company, age),
    expiryDate: daysAgo(company, age - 7),
    numberOfDays: 7,
    subjects: [{ subId: 1, matter }],
    irregularities: irregularities.map((integrity, at) => ({ caseId: at + 1, integrity })),
    ...more,
  })

  const needsTime = sample(['E1006', 'H1001'], 'Acknowledged', 4, [
    'Locker register',
    'Two visits to the lockers were not entered.',
  ])
  // Uses the same step as a live request, so the sample gets the same state. Created four days
  // ago, 14 days in all end ten days from now.
  askForTime(needsTime, {
    extentionReason: 'The register is with the auditors.\nIt comes back next week.',
    numberOfDays: 14,
    expairyDate: daysAgo(company, -10),
  })

  // Ordered by age, from 1 day to 200. The fourth was made first, so it drew its number before the
  // others.
  return [
    sample(
      ['E1002', 'M1001'],
      'Drafted Request',
      1,
      [null, 'The cash book was not signed.', 'The keys were left in the safe.'],
      {
        isTwoLists: true,
        subjects: [{ subId: 1, matter: 'Closing the branch in the evening' }],
      },
    ),
    sample(['E1012', 'M1001'], 'Initiated', 2, [
      'Vouchers of November',
      'Three vouchers lack a second signature.',
    ]),
    sample(
      ['E1003', 'M1001'],
      'Acknowledged',
      3,
      ['Opening of accounts', 'An account was opened without a proof of address.'],
      {
        reopenRequests: [
          {
            finalDecision: 'The inspection found a second account.',
            initTimeline: 5,
            reopenRequestDate: daysAgo(company, -4),
          },
        ],
      },
    ),
    needsTime,
    sample(['E1004', 'M1001'], 'Initiated', 20, ['Absence', 'Absent for three days without leave.']),
    sample(['E1001', 'H1001'], 'Closed', 200, [null, null], {
      expiryDate: null,
      numberOfDays: null,
      actionStatus: 'Explanation accepted',
      extensionRequests: [
        {
          extensionId: 1,
          status: null,
          extentionReason: null,
          numberOfDays: 0,
          expairyDate: daysAgo(company, 190),
        },
      ],
    }),
  ]
})
