import type { ApproverLevel } from '#ui/approvers.server'
import { type Company, findPerson, isSameCode, nameOf, type Person, personOf } from './company'
import { type Answers, kept, refuse } from './suite'

/** What somebody asked for and somebody else decides on; every feature's requests stand in one list. */
export interface Request {
  id: string
  /** The code of the person it is for. */
  employee: string
  /** The code of whoever asked, where they asked for somebody else: it is theirs, and only they may cancel it. */
  askedBy?: string
  /** "LMS" leave, "TNA" other attendance, or another feature's. */
  module: string
  subModule: string
  status: 'Pending' | Decision['status']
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
  /** In ms; missing in a sample. */
  decidedAt?: number
  decisionRemark?: string
  /** All else that the feature's own screens show. */
  details: Record<string, unknown>
}

export type NewRequest = Omit<Request, 'id' | 'status' | 'approvers' | 'approvals'> &
  Partial<Pick<Request, 'id' | 'status' | 'approvers' | 'approvals'>>

/** A number for a sample that follows from its name alone, for a record that has to know its request's id. */
export function sampleId(name: string) {
  const hash = [...name].reduce((sum, letter) => Math.imul(sum ^ letter.charCodeAt(0), 16_777_619) >>> 0, 1)
  return String(firstSampleId + (hash % (9 * firstSampleId)))
}

/** What people ask for is numbered from 1001 on, far below the samples. */
const firstSampleId = 10_000_000

function complete(company: Company, request: NewRequest, id: string): Request {
  const employee = findPerson(company, request.employee)
  const approvers = request.approvers ?? (employee?.manager ? [employee.manager] : [])
  return {
    // Nobody stands above the head of the company.
    status: approvers.length ? 'Pending' : 'Approved',
    approvals: 0,
    ...request,
    id,
    employee: employee?.code ?? request.employee,
    approvers: approvers.map(code => findPerson(company, code)?.code ?? code),
  }
}

/** All at one moment: those of the same hour keep their order, whenever the clock ticks. */
function samplesOf(company: Company) {
  const { now } = company
  const moment = now()
  company.now = () => moment
  const samples = company.features.files.map(
    ([file, { requests }]) => [file, requests?.(company) ?? []] as const,
  )
  company.now = now
  return samples
}

/** A sample's id follows from its file and its place there, so no other file can move it. */
export const requestsOf = kept(company => {
  const owners = new Map<string, string>()
  return samplesOf(company)
    .flatMap(([file, requests]) =>
      requests.map((request, index) => {
        const id = request.id ?? sampleId(`${file} ${index}`)
        if (owners.has(id))
          throw new Error(`Two requests have the id ${id}: in ${owners.get(id)} and in ${file}`)
        owners.set(id, file)
        return complete(company, request, id)
      }),
    )
    .sort((one, other) => one.applied - other.applied)
})

export const askerOf = ({ askedBy, employee }: Pick<Request, 'askedBy' | 'employee'>) => askedBy ?? employee

function tellOwners(company: Company, request: Request, decision: Decision) {
  const names = ['*', request.module, `${request.module}/${request.subModule}`].map(name =>
    name.toLowerCase(),
  )
  for (const [, { decided = {} }] of company.features.files)
    for (const [name, listener] of Object.entries(decided))
      if (names.includes(name.toLowerCase())) listener(company, request, decision)
}

/** A request that needs nobody's approval is approved at once, and its feature hears of it. */
export function addRequest(company: Company, request: NewRequest) {
  const requests = requestsOf(company)
  const taken = requests.map(({ id }) => Number(id)).filter(id => id < firstSampleId)
  const added = complete(company, request, request.id ?? String(Math.max(1000, ...taken) + 1))
  requests.push(added)
  if (!request.status && added.status === 'Approved')
    tellOwners(company, added, { status: 'Approved', by: askerOf(added) })
  return added
}

export const findRequest = (company: Company, id: unknown) =>
  requestsOf(company).find(request => request.id === String(id))

/** Who has to decide now. */
export const waitsFor = ({ status, approvers, approvals }: Request) =>
  status === 'Pending' ? approvers[approvals] : undefined

export interface Decision {
  /** "Returned" sends it back to the employee, who may `sendAgain` or cancel it. */
  status: 'Approved' | 'Rejected' | 'Returned' | 'Cancelled'
  remark?: string
  /** The code of whoever decides: the approver in turn, or whoever asked and cancels. */
  by: string
  /** What the approver changed in the request's details. */
  edits?: Record<string, unknown>
}

/** Once approved, these have changed a record, which no cancellation would change back. */
const carriedOut = ['transfer', 'ed', 'pensionerprofile']

export const isCarriedOut = ({ module, status }: Request) =>
  status === 'Approved' && carriedOut.includes(module.toLowerCase())

/**
 * The one way in which a request is decided. It is approved once the last approver agrees; whoever asked may cancel it
 * even then, and the approver in turn may cancel a claim.
 */
export function decide(company: Company, id: string, decision: Decision) {
  const { status, remark, by, edits } = decision
  const request = findRequest(company, id)
  const openIn = status === 'Cancelled' ? ['Pending', 'Approved', 'Returned'] : ['Pending']
  if (!request || !openIn.includes(request.status)) return refuse('This request has been decided already.')
  const isClaimsApprover = request.module === 'CLAIM' && isSameCode(by, waitsFor(request))
  const inTurn = status === 'Cancelled' && !isClaimsApprover ? askerOf(request) : waitsFor(request)
  if (!isSameCode(by, inTurn)) return refuse('This request does not wait for you.')
  if (isCarriedOut(request)) return refuse('This has been approved, and can no longer be cancelled.')
  Object.assign(request.details, edits)
  request.decidedBy = inTurn
  request.decidedAt = company.now()
  request.decisionRemark = remark
  if (status === 'Approved') request.approvals++
  if (status !== 'Approved' || request.approvals >= request.approvers.length) request.status = status
  tellOwners(company, request, decision)
  return request
}

/** Sends a returned request on its way again, from the first approver on. */
export function sendAgain(company: Company, id: string, changes: Partial<NewRequest> = {}): Request {
  const request = findRequest(company, id)
  if (request?.status !== 'Returned') return refuse('Only a returned request can be sent again.')
  const anew = {
    status: 'Pending',
    approvals: 0,
    decidedBy: undefined,
    decidedAt: undefined,
    decisionRemark: undefined,
  } as const
  return Object.assign(request, { applied: company.now() }, changes, anew)
}

/** Those whom an employee may choose to decide, beside their own manager. */
const otherManagers = ({ people }: Company, { code, manager }: Person) =>
  people.filter(person => person.code !== code && person.code !== manager && person.roles.includes('manager'))

/** The approvers that a request names in `approverLevel1` and so on; else the employee's manager. */
export function approversFor(company: Company, person: Person, body: Record<string, unknown>) {
  const chosen = Object.entries(body)
    .filter(([name]) => /^approverLevel[123]$/i.test(name))
    .sort(([one], [other]) => one.localeCompare(other))
    .map(([, code]) => String(code))
  const isFirstChosen = Object.keys(body).some(name => /^approverLevel1$/i.test(name))
  const all = isFirstChosen || !person.manager ? chosen : [person.manager, ...chosen]
  return all.map(code => personOf(company, code).code)
}

/**
 * `decideDemo` decides for the approver from outside the app: POST {company, id, status, remark} to
 * /suite/mservices/decideDemo; without an id it takes the latest request.
 */
export const microService: Answers['microService'] = {
  getApproverListForSelection({ company, person, query }): ApproverLevel[] {
    const manager = findPerson(company, person.manager)
    const approvers = otherManagers(company, person).map(other => ({
      value: other.code,
      name: nameOf(other),
    }))
    const levels: ApproverLevel[] = [{ level: 1, usual: manager && nameOf(manager), approvers }]
    return query.module === 'LMS' ? [...levels, { level: 2, usual: undefined, approvers }] : levels
  },
  decideDemo({ suite, body }) {
    const company = suite.company(body.company)
    const request = body.id ? findRequest(company, body.id) : requestsOf(company).findLast(waitsFor)
    const { status = 'Approved', remark } = body
    return request
      ? decide(company, request.id, { status, remark, by: waitsFor(request) ?? '' })
      : refuse('Nothing waits for a decision.')
  },
}

export const open: Answers['open'] = ['decideDemo']
