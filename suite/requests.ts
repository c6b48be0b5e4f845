import type { ApproverLevel } from '#ui/approvers'
import type { Company, Person } from './company'
import { type Answers, kept, refuse } from './suite'

/** What somebody asked for and somebody else decides on; every feature's requests stand in one list. */
export interface Request {
  id: string
  /** The code of the person it is for. */
  employee: string
  /** "LMS" leave, "TNA" other attendance, or another feature's. */
  module: string
  subModule: string
  status: 'Pending' | 'Approved' | 'Rejected' | 'Cancelled'
  /** When it was applied for, in ms. */
  applied: number
  /** YYYY-MM-DD */
  from: string
  to: string
  days?: number
  remark?: string
  /** The codes of those who decide, in order. */
  approvers: string[]
  /** How many of them have approved. */
  approvals: number
  decidedBy?: string
  decisionRemark?: string
  /** All else that the feature's own screens show. */
  details: Record<string, unknown>
}

export type NewRequest = Omit<Request, 'id' | 'status' | 'approvers' | 'approvals'> &
  Partial<Pick<Request, 'id' | 'status' | 'approvers' | 'approvals'>>

/** Any file of the demo company may export `requests`: what stands in the list from the start. */
const files = import.meta.glob<{ requests?: (company: Company) => NewRequest[] }>(
  ['./**/*.ts', '!./**/*.test.ts', '!./suite.ts', '!./company.ts', '!./refusal.ts', '!./requests.ts'],
  { eager: true },
)

const complete = (company: Company, request: NewRequest, index: number): Request => {
  const manager = company.people.find(({ code }) => code === request.employee)?.manager
  const approvers = request.approvers ?? (manager ? [manager] : [])
  return {
    id: String(1001 + index),
    // Nobody stands above the head of the company.
    status: approvers.length ? 'Pending' : 'Approved',
    approvals: 0,
    ...request,
    approvers,
  }
}

export const requestsOf = kept(company =>
  Object.values(files)
    .flatMap(({ requests }) => requests?.(company) ?? [])
    .sort((one, other) => one.applied - other.applied)
    .map((request, index) => complete(company, request, index)),
)

export function addRequest(company: Company, request: NewRequest) {
  const requests = requestsOf(company)
  const added = complete(company, request, requests.length)
  requests.push(added)
  return added
}

/** Who has to decide now. */
export const waitsFor = ({ status, approvers, approvals }: Request) =>
  status === 'Pending' ? approvers[approvals] : undefined

export interface Decision {
  status: 'Approved' | 'Rejected' | 'Cancelled'
  remark?: string
  /** The code of whoever decides: the approver in turn, or the employee who cancels. */
  by: string
  /** What the approver changed in the request's details. */
  edits?: Record<string, unknown>
}

/**
 * The one way in which a request is decided. It is approved once the last approver agrees; whoever asked may cancel it
 * even then.
 */
export function decide(company: Company, id: string, { status, remark, by, edits }: Decision) {
  const request = requestsOf(company).find(request => request.id === id)
  const isOpen = request?.status === 'Pending' || (request?.status === 'Approved' && status === 'Cancelled')
  if (!request || !isOpen) return refuse('This request has been decided already.')
  if (by !== (status === 'Cancelled' ? request.employee : waitsFor(request)))
    return refuse('This request does not wait for you.')
  Object.assign(request.details, edits)
  request.decidedBy = by
  request.decisionRemark = remark
  if (status === 'Approved') request.approvals++
  if (status !== 'Approved' || request.approvals >= request.approvers.length) request.status = status
  return request
}

const nameOf = ({ firstName, lastName }: Person) => `${firstName} ${lastName}`

/** Those whom an employee may choose to decide, beside their own manager. */
const otherManagers = ({ people }: Company, { code, manager }: Person) =>
  people.filter(person => person.code !== code && person.code !== manager && person.roles.includes('manager'))

/** The approvers that a request names in `approverLevel1` and so on; else the employee's manager. */
export function approversFor({ people }: Company, person: Person, body: Record<string, unknown>) {
  const chosen = Object.entries(body)
    .filter(([name]) => /^approverLevel[123]$/i.test(name))
    .sort(([one], [other]) => one.localeCompare(other))
    .map(([, code]) => String(code))
  const isFirstChosen = Object.keys(body).some(name => /^approverLevel1$/i.test(name))
  const all = isFirstChosen || !person.manager ? chosen : [person.manager, ...chosen]
  return all.map(code => people.find(person => person.code === code)?.code ?? refuse('Unknown approver.'))
}

/**
 * `decideDemo` decides for the approver from outside the app: POST {company, id, status, remark} to
 * /suite/mservices/decideDemo; without an id it takes the latest request.
 */
export const microService: Answers['microService'] = {
  getApproverListForSelection({ company, person, query }): ApproverLevel[] {
    const manager = company.people.find(({ code }) => code === person.manager)
    const approvers = otherManagers(company, person).map(other => ({
      value: other.code,
      name: nameOf(other),
    }))
    const levels: ApproverLevel[] = [{ level: 1, usual: manager && nameOf(manager), approvers }]
    return query.module === 'LMS' ? [...levels, { level: 2, approvers }] : levels
  },
  decideDemo({ suite, body }) {
    const company = suite.company(body.company)
    const requests = requestsOf(company)
    const request = requests.find(({ id }) => id === body.id) ?? requests.findLast(waitsFor)
    const { status = 'Approved', remark } = body
    return request
      ? decide(company, request.id, { status, remark, by: waitsFor(request) ?? '' })
      : refuse('Nothing waits for a decision.')
  },
}

export const open: Answers['open'] = ['decideDemo']
