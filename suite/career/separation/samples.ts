/*
 * Makes the sample data for separations: loans, filing errors, the checklist and the requests that
 * a company starts with. In requests, resignation builds a filed case, accepted turns one into an
 * approved case and revoke files a request against one. They share the details object and its
 * steps, so accepted adds to the log of the resignation it was given. Days are counted back from
 * today and lengths follow the company's notice period, so the same cases suit each company.
 */
import { addDays, startOfMonth } from '#base/days'
import { todayOf, workdayFrom } from '#suite/calendar'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { type NewRequest, sampleId } from '#suite/requests'
import { noticePeriodOf, relievingField } from './configuration'
import { closingLetters, type Kept, letterFor, resignationCodes, revokeCodes, type Step } from './records'

export const errorsOf = ({ code }: Person) =>
  code === 'E1010'
    ? [
        'A separation cannot be filed during probation. Please speak to your HR team.',
        'Your documents are incomplete.',
      ]
    : null

/**
 * Amounts and counts come as numbers, as strings or as null on purpose of the mix shown here, so a
 * reader can't count on one type.
 */
export const loansOf = ({ code }: Person, since: string) =>
  code === 'E1007'
    ? [
        {
          'Loan Description': 'Vehicle loan',
          'Loan Applied': 120000,
          'Loan Paid': '50000.00',
          'Loan StartDate': `${startOfMonth(since)}T00:00:00`,
          'No Of EMI': 24,
          'EMI Amount': 5000,
        },
        {
          'Loan Description': 'Festival advance',
          'Loan Applied': 15000.5,
          'Loan Paid': null,
          'Loan StartDate': null,
          'No Of EMI': '6',
          'EMI Amount': 2500.08,
        },
      ]
    : []

/** In the order in which the lines were made, whatever their category. */
export function checklistOf(company: Company, { code, manager }: Person) {
  // A sample remark marks a line as cleared for E1007 alone; for others the same line stays open
  // with no remark.
  const line = (category: string, approver: string, description: string, sample?: string) => ({
    category,
    approverName: nameOf(personOf(company, approver)),
    description,
    isCleared: code === 'E1007' && !!sample,
    remarks: (code === 'E1007' && sample) || null,
  })
  // Someone without a manager hands over to themselves, as the line needs an approver to name.
  return [
    line('Department', manager || code, 'Hand over the work', 'Taken over by Rahul Desai'),
    line('Finance', 'E1012', 'Settle loans and advances'),
    line('Department', 'E1002', 'Return tools and keys'),
    line('Human Resources', 'H1001', 'Exit interview', 'Held last week'),
    line('Finance', 'E1012', 'Submit the open claims'),
    line('Human Resources', 'H1001', 'Return the identity card'),
  ]
}

const hour = 3_600_000

export function requests(company: Company): NewRequest[] {
  const period = noticePeriodOf(company)
  const hasWaiver = company.code === 'DEMO'

  function resignation(employee: string, daysAgo: number, remark: string, daysShort = 0) {
    const id = sampleId(`separation/${employee}`)
    const from = workdayFrom(addDays(todayOf(company), -daysAgo), -1)
    // Both the first and the last day count as served. With a period of 60 and 14 days short, the
    // last day is 45 days after the first, which makes 46 days of notice.
    const to = addDays(from, period - 1 - daysShort)
    const applied = Date.parse(from) + 5 * hour
    const letter = letterFor(company, employee, id, 'Resignation letter')
    // Needs both a company with waivers and a shortened notice. The same 14 days then count as 0
    // to recover, whereas a company without waivers recovers all 14.
    const waiver = hasWaiver && daysShort ? letterFor(company, employee, id, 'Waiver request') : undefined
    const steps: Step[] = [{ action: 'Resignation filed', by: employee, at: applied, remark, letter, waiver }]
    const values = {
      SeparationType: 1,
      ReasonForResignation: 11,
      DateOfResignation: from,
      [relievingField(company.code)]: to,
      ...(company.code === 'AMBRA' && { IntendedLWD: to, DateOfSuperannuation: to, SettlementMode: 1 }),
      NoticePeriod: period,
      NoticeDaysToBeServed: period - daysShort,
      NoticeDaysToBeRecovered: waiver ? 0 : daysShort,
      RequestForWaivingOfNoticePeriod: !!waiver,
      WaiveOfAttachmentUpload: waiver?.name,
      WaiveOfAttachmentUploadUrl: waiver?.address,
      Comments: remark,
    }
    // These two days lie daysShort apart and are equal when the full notice is served.
    const terms = { fullNotice: addDays(from, period - 1), askedDay: to }
    const details = {
      description: 'Resignation',
      values,
      letter,
      steps,
      ...terms,
    } satisfies Kept
    return {
      ...resignationCodes,
      id,
      employee,
      applied,
      from,
      to,
      remark,
      details,
      approvers: ['M1001', 'H1001'],
    }
  }

  // Adds to the steps in place and returns a shallow copy with the same details, so calling it
  // twice for one resignation would log the acceptance twice.
  function accepted(request: ReturnType<typeof resignation>) {
    const { id, employee, applied, details } = request
    // The suffix gives this letter another address than the final acceptance letter, which has the
    // same title and uses the plain id.
    const conditional = letterFor(company, employee, `${id}-1`, 'Acceptance letter')
    const at = applied + 26 * hour
    details.steps.push(
      {
        action: 'Separation accepted',
        by: 'M1001',
        at: applied + 3 * hour,
        remark: 'Sorry to see you go.',
        letter: conditional,
      },
      { action: 'Separation accepted', by: 'H1001', at },
      ...closingLetters(company, request).map(letter => ({
        action: 'Letter issued',
        by: 'H1001',
        at,
        letter,
      })),
    )
    // Two approvals match the two approvers, so the workflow shows both as done.
    return { ...request, status: 'Approved', approvals: 2, decidedBy: 'H1001' } as const
  }

  // Must be given the resignation it takes back: revokes holds that id, and the lookups for an
  // open revoke go by it.
  function revoke({ id, employee, from, to }: ReturnType<typeof resignation>, remark: string) {
    const applied = company.now() - 48 * hour
    const letter = letterFor(company, employee, id, 'Revoke request')
    const details = {
      description: 'Revoke of resignation',
      revokes: id,
      values: { RevokeReason: remark },
      letter,
      steps: [{ action: 'Revoke requested', by: employee, at: applied, remark, letter }],
    } satisfies Kept
    return { ...revokeCodes, employee, applied, from, to, remark, details }
  }

  // Kept in a variable because the acceptance and the revoke must refer to one id. The case ends
  // up approved with a pending revoke, which statusOf reports as "Revoke pending".
  const takenBack = resignation('E1009', 11, 'We are moving to Hubli.')
  return [
    resignation('E1006', 4, 'My new employer needs me two weeks earlier.', 14),
    accepted(resignation('E1007', 16, 'I am taking over the family shop.', 5)),
    accepted(takenBack),
    revoke(takenBack, 'The move is off, and I would like to stay.'),
  ]
}
