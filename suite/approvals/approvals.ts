/*
 * Answers the approver's inbox: it counts and lists the requests that a person sees, shows how far
 * one has come, and takes the decision. Lists and counts share found, which drops a request when
 * the given StatusOf function answers undefined; pageOf takes that function as an argument, so
 * another view can bring its own rule. A decision runs through answer, which checks whose turn it
 * is, hands claims to their own code and parts partly accepted attendance before it calls decide.
 * As split alters the request in place, the order of these steps matters.
 */
import { dayOf, eachDay } from '#base/days'
import type { ApprovalListQuestion, CommonApprovalRequest } from '#features/approvals/approvals.server'
import type { InboxStatus } from '#features/approvals/record'
import type {
  DatesDecision,
  WeeklyOffDecision,
} from '#features/time/attendance/requests/approval/approval.server'
import type { AwayDay } from '#features/time/attendance/requests/requests.server'
import { dashed, windowOf } from '#suite/calendar'
import { decideOnLines } from '#suite/claims/approvals/lines'
import { claimsOf } from '#suite/claims/store'
import { type Company, type Person, personOf } from '#suite/company'
import { describe } from '#suite/home/home'
import {
  addRequest,
  askerOf,
  decide,
  isCarriedOut,
  type Request,
  requestsOf,
  waitsFor,
} from '#suite/requests'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import type { AttendanceDetails } from '#suite/time/workDays'

/** Where a request stands for somebody; undefined where they don't see it. */
type StatusOf = (request: Request) => InboxStatus | undefined

/** For its approvers: from their turn on. */
const statusFor =
  ({ code }: Person): StatusOf =>
  request => {
    // With approvers A, B and C and one approval, B gets 'Pending' if waitsFor names them, A goes
    // on to the checks below, and C ends with undefined and sees nothing yet.
    if (waitsFor(request) === code) return 'Pending'
    const hasApproved = request.approvers.slice(0, request.approvals).includes(code)
    // Somebody who hasn't approved still sees the request if they decided it, as after a
    // rejection. The asker is excepted: deciding on one's own request, as by cancelling it,
    // doesn't put it among one's approvals.
    if (!hasApproved && (request.decidedBy !== code || askerOf(request) === code)) return
    if (request.status === 'Cancelled') return 'Canceled'
    return request.status === 'Pending' ? 'Approved' : request.status
  }

/**
 * Keys are in lower case because filterKeyOf lowers the module before it looks here.
 * 'RecruitmentCommon' and 'Recruitment' both end as 'recruitment' and so share one filter; a
 * module without an entry uses its lowered name, as 'TNA' becomes 'tna'.
 */
const filterKeys: Record<string, string> = {
  geoconfig: 'GeoConfig',
  'shift roster': 'shiftroster',
  er: 'esep',
  recruitmentcommon: 'recruitment',
}

const filterKeyOf = ({ module }: Request) => filterKeys[module.toLowerCase()] ?? module.toLowerCase()

/** The request that a screen asks about, for those whom it concerns. */
export const requestOf = ({ company, person, body }: Pick<Asking, 'company' | 'person' | 'body'>) => {
  const request = requestsOf(company).find(({ id }) => id === String(body.ID))
  // An unknown id and a request of other people end in the same refusal. Callers use the result
  // without a check, so refuse must not return.
  const mayRead = request && [request.employee, askerOf(request), ...request.approvers].includes(person.code)
  return mayRead ? request : refuse('This request does not exist any more.')
}

function rowOf(
  { company, person }: Pick<Asking, 'company' | 'person'>,
  request: Request,
  status?: InboxStatus,
) {
  const { firstName, lastName, photo } = personOf(company, request.employee)
  const { module, subModule, details } = request
  // The listed fields come first so that the fixed ones below win where names clash. isLocked is
  // true for everybody but the asker, and for the asker too once the request is carried out.
  return {
    // What only the request's own feature reads of its card.
    ...(details.listed as object),
    id: request.id,
    requestId: (details.requestId as string) ?? request.id,
    employeeCode: request.employee,
    firstName,
    middleName: null,
    lastName,
    employeePhoto: photo || 'NA.jpg',
    moduleCode: module,
    // The lists have a name of their own for it.
    subModuleCode: subModule === 'WOFFSwap' ? 'WoChange' : subModule,
    claimCode: (details.claimCode as string) ?? null,
    isViolation: details.isViolation ? '1' : null,
    approvalStatusString: status,
    requestDescription: describe(request),
    leaveSubTypeId: module === 'LMS' ? subModule : null,
    fromDate: dashed(request.from),
    toDate: dashed(request.to),
    remarks: request.remark ?? null,
    isLocked: askerOf(request) !== person.code || isCarriedOut(request),
  }
}

/** The second generation's names. */
const oldRow = ({
  firstName,
  lastName,
  id,
  requestId,
  approvalStatusString,
  ...row
}: ReturnType<typeof rowOf>) =>
  inPart({
    Name: `${firstName} ${lastName}`,
    ID: id,
    RequestID: requestId,
    ApprovalStatus: approvalStatusString,
    ...Object.fromEntries(
      Object.entries(row).map(([name, value]) => [name[0]!.toUpperCase() + name.slice(1), value]),
    ),
  })

const statusCodes = { 0: 'Pending', 1: 'Approved', 2: 'Rejected' }

/** What somebody finds with a question, whatever its module; the newest request first. */
function found(
  company: Company,
  statusOf: StatusOf,
  question: Omit<ApprovalListQuestion, 'PageIndex' | 'PageSize'>,
) {
  const { ApprovalStatus, FromDate, ToDate, XMLVariable1: text } = question
  // Codes other than 0, 1 and 2 give undefined, and then each status that statusOf lets through is
  // wanted.
  const wanted = statusCodes[ApprovalStatus as unknown as keyof typeof statusCodes]
  return requestsOf(company)
    .filter(request => {
      const status = statusOf(request)
      const applied = dayOf(request.applied)
      // Both ends of the range count. The values are compared directly, so FromDate and ToDate
      // must have the form that dayOf gives.
      return status && (!wanted || status === wanted) && FromDate <= applied && applied <= ToDate
    })
    .filter(request => {
      const { firstName, lastName } = personOf(company, request.employee)
      return `${firstName} ${lastName} ${request.employee} ${describe(request)}`
        .toLowerCase()
        .includes(text.toLowerCase())
    })
    .sort((one, other) => other.applied - one.applied)
}

/** A page of the requests that somebody sees, in the form of the company's servers. */
export function pageOf(asking: Pick<Asking, 'company' | 'person' | 'body'>, statusOf: StatusOf) {
  const { company } = asking
  const question: ApprovalListQuestion = asking.body
  // Pages are numbered from 1: page 2 of 10 rows takes those at index 10 to 19. The module filter
  // has to run before the slice, or pages would come out short.
  const start = (question.PageIndex - 1) * question.PageSize
  const rows = found(company, statusOf, question)
    .filter(request => question.moduleCode === 'allnote' || filterKeyOf(request) === question.moduleCode)
    .slice(start, start + question.PageSize)
    .map(request => rowOf(asking, request, statusOf(request)))
  return company.code === 'NEXT' ? rows.map(row => oldRow(row)) : rows
}

/** What the approver changed in a transfer, or in a request about attendance. */
function editsOf({ module, details }: Request, sent: CommonApprovalRequest, newOff?: string) {
  if (module === 'transfer') return JSON.parse(sent.XMLVariable1 || '{}') as Record<string, unknown>
  const { MgrIn, MgrOut, ShiftId, RoundTime } = sent
  const times = { ...(MgrIn && { inTime: MgrIn }), ...(MgrOut && { outTime: MgrOut }) }
  const days = details.remarks as AwayDay[] | undefined
  // '1:30' becomes [1, 30] and then 90 minutes below; a missing part counts as 0.
  const [hours = 0, minutes = 0] = (RoundTime ?? '').split(':').map(Number)
  const terms = {
    ...(newOff && { newOff }),
    ...times,
    ...(ShiftId && { shift: String(ShiftId) }),
    ...(RoundTime && { minutes: hours * 60 + minutes }),
  }
  // isChanged stays true once the details carry it. A term counts as a change only where the
  // request had a value already: shift '2' replaced by '3' does, a shift filled in for the first
  // time does not.
  return {
    ...terms,
    ...(Array.isArray(days) && { remarks: days.map(day => ({ ...day, ...times })) }),
    isChanged:
      !!details.isChanged ||
      Object.entries(terms).some(([name, value]) => details[name] && details[name] !== value),
  }
}

/** The single days of a request, each with the id by which the approver refuses it. */
export const datesOf = ({ id, from, to, details }: Request) =>
  ((details as Partial<AttendanceDetails>).dates ?? eachDay(from, to)).map((date, index) => {
    const own = (details.remarks as AwayDay[] | undefined)?.find(day => day.date === date)
    const { inTime, outTime } = { ...(details as Partial<AttendanceDetails>), ...own }
    // The number is the place in the list, from 1: the second day of request 'R7' is 'R7-2'. It
    // shifts when days are taken out, which split has to respect.
    return { SubID: `${id}-${index + 1}`, date, inTime, outTime, remark: own?.remark }
  })

/** Parts a request whose days are not all accepted: the refused ones become a request of their own. */
function split(company: Company, request: Request, ids: string, rid: string) {
  // Days stay in the request's order, not in that of the ids. At least one day must match, since
  // from and to are the first and last.
  const keep = (wanted: string) => {
    const dates = datesOf(request)
      .filter(({ SubID }) => wanted.split(',').includes(SubID))
      .map(({ date }) => date)
    return { from: dates[0]!, to: dates.at(-1)!, days: dates.length, details: { ...request.details, dates } }
  }
  const { id: _, ...same } = request
  // The refused days have to be picked before the request is narrowed. With three days, ids for 1
  // and 3 and rid for 2, narrowing first would renumber the days, and rid would then pick the
  // former third day.
  const refused = addRequest(company, { ...same, ...keep(rid) })
  Object.assign(request, keep(ids))
  return refused
}

function answer(asking: Asking) {
  const { company, person } = asking
  const sent: CommonApprovalRequest = asking.body
  const request = requestOf(asking)
  if (waitsFor(request) !== person.code) return refuse('This request does not wait for you.')
  const claim = claimsOf(company).find(({ requestId }) => requestId === request.id)
  if (claim) return decideOnLines(asking, claim)
  if (sent.ApprovalStatus === '-1') return refuse('This request cannot be returned.')
  const isApproval = sent.ApprovalStatus === '1'
  const { from } = windowOf(company)
  // Only approval is barred: old attendance can still be rejected. A request that starts on the
  // first open day itself passes.
  if (isApproval && request.module === 'TNA' && request.from < from)
    return refuse(`Attendance before ${dashed(from)} is closed. Please ask your HR team.`)
  const decision = { remark: sent.Remark, by: person.code }
  const parts: Partial<DatesDecision & WeeklyOffDecision> =
    isApproval && request.module === 'TNA' ? JSON.parse(sent.XMLVariable1 || '{}') : {}
  if (parts.ids && parts.rid) {
    const refused = split(company, request, parts.ids, parts.rid)
    decide(company, refused.id, { status: 'Rejected', ...decision })
  }
  // This follows the split, so the approval and its edits cover only the days that are left.
  decide(company, request.id, {
    status: isApproval ? 'Approved' : 'Rejected',
    ...decision,
    edits: isApproval ? editsOf(request, sent, parts.date) : undefined,
  })
  return { Message: isApproval ? 'The request has been approved.' : 'The request has been rejected.' }
}

/** What the company wants to be asked of whoever approves. */
export const remarkFlagsOf = kept(() => ({
  leaveApproverRemarks: [{ value: '1' }],
  leaveApproverRemarksMandatory: [{ value: '0' }],
  tnaApproverRemarks: [{ value: '0' }],
}))

export const microService: Answers['microService'] = {
  // Filters that match nothing are absent, but allnote is there even at 0. Two requests of
  // 'Recruitment' and one of 'TNA' give allnote 3, recruitment 2 and tna 1. pageOf filters by the
  // same filterKeyOf, so that the counts fit the lists.
  countForFilterMs({ company, person, query }) {
    const counts: Record<string, number> = { allnote: 0 }
    const question = query as unknown as ApprovalListQuestion
    for (const request of found(company, statusFor(person), question)) {
      const key = filterKeyOf(request)
      counts[key] = (counts[key] ?? 0) + 1
      counts.allnote!++
    }
    return counts
  },

  getApprovalRemarkFlag: ({ company }) => remarkFlagsOf(company),
}

export const core: Answers['core'] = {
  getApprovalList: asking => ({ Table1: pageOf(asking, statusFor(asking.person)) }),

  approvals: answer,

  getApproverdata(asking) {
    const { approvers, approvals, status } = requestOf(asking)
    // Approvers before the count have approved, and the one at the count is next. With three
    // approvers, one approval and status 'Rejected', the rows say 'Approved', 'Rejected' and
    // 'Pending'.
    const next = status === 'Rejected' ? status : 'Pending'
    return {
      Table1: approvers.map((code, index) => {
        const { salutation, firstName, lastName, email, mobile, photo } = personOf(asking.company, code)
        return {
          Salutation: salutation,
          FirstName: firstName,
          MiddleName: null,
          LastName: lastName,
          EmployeePhoto: photo || null,
          Email: email,
          MobileNo: mobile,
          LandlineNumber: null,
          Status: index < approvals ? 'Approved' : index === approvals ? next : 'Pending',
        }
      }),
    }
  },
}
