import { type Company, nameOf, personOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { pdf } from '#suite/pdf'
import { askerOf, type Request, requestsOf } from '#suite/requests'
import type { Answers } from '#suite/suite'

export interface Paper {
  name: string
  address: string
}

/** A row of the log. */
export interface Step {
  action: string
  by: string
  at: number
  remark?: string
  letter?: Paper
  waiver?: Paper
}

/** What a resignation and a revoke keep in their request's details. */
export interface Kept {
  description: string
  /** The form's values, by the fields' names. */
  values: Record<string, unknown>
  letter?: Paper
  steps: Step[]
  /** What came with the decision that is being made. */
  attached?: Paper[]
  /** Of a resignation: the end of the full notice, and the day that was asked for. */
  fullNotice?: string
  askedDay?: string
  /** Of a revoke: the id of its resignation. */
  revokes?: string
}

export const resignationCodes = { module: 'ESEP', subModule: 'EResignation' }
export const revokeCodes = { module: 'ER', subModule: 'ERevoke' }

export const keptIn = ({ details }: Request) => details as unknown as Kept

/** A person's resignations and revokes, the oldest first. */
export const allOf = (company: Company, code: string) =>
  requestsOf(company).filter(({ employee, module }) => employee === code && ['ESEP', 'ER'].includes(module))

/** The resignation that runs. An accepted revoke has cancelled it. */
export const runningOf = (company: Company, code: string) =>
  allOf(company, code).findLast(
    ({ module, status }) => module === 'ESEP' && ['Pending', 'Approved'].includes(status),
  )

/** Such as a termination: it isn't the employee's own word, nor theirs to take back. */
export const isFiledByOther = (request?: Request) => !!request && askerOf(request) !== request.employee

const revokesOf = (company: Company, { id, employee }: Request) =>
  allOf(company, employee).filter(request => keptIn(request).revokes === id)

export const openRevokeOf = (company: Company, resignation?: Request) =>
  resignation && revokesOf(company, resignation).find(({ status }) => status === 'Pending')

export function statusOf(company: Company, resignation: Request) {
  if (openRevokeOf(company, resignation)) return 'Revoke pending'
  if (resignation.status === 'Approved') return 'Accepted'
  const isRevoked = revokesOf(company, resignation).some(({ status }) => status === 'Approved')
  return isRevoked ? 'Revoked' : resignation.status
}

/** A letter that the company writes; `reference` tells those of the same title apart. */
export const letterFor = (company: Company, code: string, reference: string, title: string): Paper => ({
  name: `${title}.pdf`,
  address: `/suite/files/separation/${code}/${reference}/${encodeURIComponent(title)}.pdf?SubscriptionName=${company.code}`,
})

export const closingLetters = (company: Company, { id, employee }: Pick<Request, 'id' | 'employee'>) =>
  ['Acceptance letter', 'Experience letter', 'Relieving letter'].map(title =>
    letterFor(company, employee, id, title),
  )

export const files: Answers['files'] = {
  'separation/*'({ company, key }) {
    const [, code, reference, name = ''] = key.split('/')
    return pdf(name.replace(/\.pdf$/, ''), [
      company.name,
      nameOf(personOf(company, code)),
      `Reference ${reference}`,
    ])
  },
}

const outcomes = { Approved: 'accepted', Rejected: 'rejected', Returned: 'returned', Cancelled: 'cancelled' }

/** Logs a decision, wherever it was made, and ends what it makes needless. */
const follow: NonNullable<Answers['decided']>[string] = (company, request, decision) => {
  const own = keptIn(request)
  const isResignation = request.module === 'ESEP'
  const log = (action: string, more: Partial<Step>) =>
    own.steps.push({ action, by: decision.by, at: company.now(), ...more })
  const [letter, ...others] = own.attached ?? []
  own.attached = undefined
  log(`${isResignation ? 'Separation' : 'Revoke'} ${outcomes[decision.status]}`, {
    remark: decision.remark,
    letter,
  })
  for (const other of others) log('Attachment added', { letter: other })

  if (isResignation && request.status === 'Approved')
    for (const issued of closingLetters(company, request)) log('Letter issued', { letter: issued })

  const running = runningOf(company, request.employee)
  const isRevoked = !isResignation && request.status === 'Approved'
  if (isRevoked && running) {
    running.status = 'Cancelled'
    const employee = nameOf(personOf(company, running.employee))
    for (const code of running.approvers.slice(0, running.approvals))
      if (code !== decision.by)
        notify(
          personOf(company, code),
          `Taken back: Resignation, ${employee}`,
          request.remark ?? '',
          company.now(),
        )
  }
  if (isRevoked || !running)
    for (const other of allOf(company, request.employee))
      if (other.status === 'Pending') other.status = 'Cancelled'
}

export const decided: Answers['decided'] = { 'ESEP/EResignation': follow, 'ER/ERevoke': follow }
