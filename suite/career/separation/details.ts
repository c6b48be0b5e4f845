/*
 * Answers the reading side of separations: the form's fields, the full details of one case, the
 * checklist and the list of employees. Handlers settle whose case is asked for, then pick the
 * resignation and revoke through requestsFor or runningOf, and shape what those requests keep into
 * the reply. The log, the values and the letters come from the details of each request, while the
 * approval steps come from its approvers and its count of approvals. Nothing is stored here; the
 * functions build new objects from the company's records.
 */
import { addDays } from '#base/days'
import { todayOf } from '#suite/calendar'
import {
  type Company,
  findPerson,
  isAdmin,
  nameOf,
  type Person,
  personInCare,
  personOf,
  reportsOf,
} from '#suite/company'
import { findRequest, type Request, waitsFor } from '#suite/requests'
import { type Answers, refuse } from '#suite/suite'
import { leaveTypesOf } from '#suite/time/balances'
import { fieldsOf, isForm, noticePeriodOf, reasonsOf, settingsOf, typeOf, typesOf } from './configuration'
import { allOf, closingLetters, isFiledByOther, keptIn, openRevokeOf, runningOf, statusOf } from './records'
import { checklistOf, errorsOf, loansOf } from './samples'

const small = (name: string) => name[0]!.toLowerCase() + name.slice(1)

/**
 * Touches nothing but a bare day: 2025-03-01 becomes 2025-03-01T00:00:00, while numbers, null and
 * times already written out pass unchanged.
 */
const withTime = (value: unknown) => (/^\d{4}-\d\d-\d\d$/.test(String(value)) ? `${value}T00:00:00` : value)

/** Values as the server writes them: with a small first letter, days with a time, and null for none. */
const written = (values: Record<string, unknown>) =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]) => [small(name), value === '' ? null : withTime(value)]),
  )

/** Those who decide on a person's resignation: the manager, then HR. */
export const approversOf = (company: Company, { code, manager }: Person) =>
  [...new Set([manager, company.people.find(isAdmin)!.code])].filter(one => one && one !== code)

function fieldDataOf(company: Company, asker: Person, resignation?: Request, revoke?: Request) {
  // With nothing filed, the form still needs the company's notice period to start from; id 0 marks
  // a new case.
  if (!resignation)
    return { id: 0, noticePeriod: noticePeriodOf(company), dateOfResignation: null, separationType: 0 }
  const { values, letter, steps } = keptIn(resignation)
  // The three names rely on the order in which closingLetters lists its titles. Before approval
  // they stay undefined.
  const [acceptance, experience, relieving] =
    resignation.status === 'Approved' ? closingLetters(company, resignation) : []
  const asked = revoke && keptIn(revoke)
  const isDecider = resignation.approvers.includes(asker.code)
  // The fields after the spread override form values of the same name. An approver gets back their
  // own remark, taken from their first step after the filing; the filing itself is skipped, as its
  // remark is the employee's. For anybody else the remark is empty and so goes out as null.
  return written({
    ...values,
    id: Number(resignation.id),
    status: statusOf(company, resignation),
    remarks: (isDecider && steps.slice(1).find(({ by }) => by === asker.code)?.remark) || '',
    letterUploaded: letter?.address,
    acceptanceLetters: acceptance?.name,
    acceptanceLetterUrl: acceptance?.address,
    experienceLetters: experience?.name,
    experienceLetterUrl: experience?.address,
    relievingLetters: relieving?.name,
    relievingLetterUrl: relieving?.address,
    reasonForRevoke: asked?.values.RevokeReason,
    revokeDate: asked?.values.RevokeDate,
    nextAssignment: asked?.values.NextAssignment,
    revokeLetter: asked?.letter?.name,
    revokeLetterUrl: asked?.letter?.address,
  })
}

function revokeOf(resignation?: Request, revoke?: Request) {
  // The days come from the resignation and are spread after the revoke's own values, so they win
  // over whatever the revoke holds. A company fills one of the two last working days, and the
  // other stays undefined.
  const { DateOfResignation, LastWorkingDay, ActualLastWorkingDay, NoticeDaysToBeRecovered } = resignation
    ? keptIn(resignation).values
    : ({} as Record<string, unknown>)
  const own = revoke && keptIn(revoke)
  return written({
    ...own?.values,
    DateOfResignation,
    LastWorkingDay,
    ActualLastWorkingDay,
    NoticeDaysToBeRecovered,
    id: Number(revoke?.id ?? 0),
    letterUploaded: own?.letter?.address,
  })
}

/**
 * Shows the request's own approvers once there is one, and until then the codes of those who would
 * decide.
 */
function workFlowOf(company: Company, codes: string[], request?: Request) {
  return (request?.approvers ?? codes).map((code, index) => {
    const approver = personOf(company, code)
    const inTurn = index === request?.approvals && ['Pending', 'Rejected'].includes(request.status)
    // The count of approvals splits the list. With two approvers, one approval and a pending
    // request, the first shows Approved and the second Pending; after a rejection the second shows
    // Rejected. Those further on, or next in a cancelled request, show null.
    const status = index < (request?.approvals ?? 0) ? 'Approved' : inTurn ? request.status : null
    return {
      level: index + 1,
      approverCode: code,
      approverPhoto: approver.photo || null,
      approverName: nameOf(approver),
      designation: approver.designation,
      status,
    }
  })
}

/**
 * Joins the steps of all the person's resignations and revokes into one history. flatMap makes a
 * new array, so the sort leaves the kept steps alone, and steps of the same moment stay in the
 * order in which they were logged.
 */
const logOf = (company: Company, { code }: Person) =>
  allOf(company, code)
    .flatMap(request => keptIn(request).steps)
    .sort((one, other) => one.at - other.at)
    .map(({ action, by, at, remark, letter, waiver }) => ({
      action,
      actionBy: nameOf(personOf(company, by)),
      actionByCode: by,
      actionDate: new Date(at).toISOString(),
      remarks: remark || null,
      letterUploaded: letter?.name ?? '',
      letterUploadedUrl: letter?.address ?? '',
      waiveOfAttachmentUpload: waiver?.name ?? null,
      waiveOfAttachmentUploadUrl: waiver?.address ?? null,
    }))

/** The resignation and the revoke that an id leads to; with 0, those that run. */
function requestsFor(company: Company, { code }: Person, id: string) {
  // An empty id or one that isn't a number counts as 0 too.
  if (!Number(id)) {
    const resignation = runningOf(company, code)
    return { resignation, revoke: openRevokeOf(company, resignation) }
  }
  // Searches this person's requests alone, so an id that belongs to somebody else is refused like
  // an unknown one.
  const named =
    allOf(company, code).find(request => request.id === id) ?? refuse('This request does not exist any more.')
  if (named.module === 'ESEP') return { resignation: named, revoke: openRevokeOf(company, named) }
  // Follows the revoke back to its resignation by id, which works even when that resignation has
  // been cancelled and no longer runs.
  return { resignation: findRequest(company, keptIn(named).revokes), revoke: named }
}

/**
 * The two flags exclude each other: an admin who also has reports counts as HR and not as a
 * manager.
 */
export const rolesOf = (company: Company, person: Person) => ({
  isEnableManagerHrInitiation: company.code !== 'NEXT',
  managerFlag: !isAdmin(person) && reportsOf(company, person).length > 0,
  hrFlag: isAdmin(person),
})

export const microService: Answers['microService'] = {
  getESepRoleConfiguration: ({ company, person }) => rolesOf(company, person),

  getESeparationFieldConfiguration({ company, person, query }) {
    if (!isForm(query.form)) return refuse('There is no such form.')
    // Employees whose running separation was filed by somebody else see it in the wording of the
    // Initiation form, and without the disclaimer.
    const isOthers = query.form === 'Resignation' && isFiledByOther(runningOf(company, person.code))
    const form = isOthers ? 'Initiation' : query.form
    return {
      fieldConfiguration: fieldsOf(company, form),
      intendedLWDConfigs: Object.entries(settingsOf(company, form)).map(([keyName, keyValue]) => ({
        keyName,
        keyValue,
      })),
    }
  },

  getESeparationReasons: ({ query }) => reasonsOf(query.separationType),

  getESeparationAllDetails({ company, person, query }) {
    const employee = personInCare(company, person, query.employeeCode)
    const manager = findPerson(company, employee.manager)
    const isRevoke = query.isRevoke === 'true'
    const found = requestsFor(company, employee, query.id ?? '0')
    // Employees can't revoke what another person filed for them, so both requests are left out and
    // the reply looks as if nothing had been filed.
    const isNotTheirs = isRevoke && employee === person && isFiledByOther(found.resignation)
    const { resignation, revoke } = isNotTheirs ? {} : found
    const filed = resignation && keptIn(resignation)
    // The type already filed is added even if this viewer couldn't choose it: an employee under
    // termination is offered types 1 and 2, and gets 3 as well so that it can be shown. The set
    // drops a repeated type, and the undefined of an unfiled case is dropped further down.
    const offered = new Set([...typesOf(company, employee === person), typeOf(filed?.values.SeparationType)])
    return {
      fieldData: fieldDataOf(company, person, resignation, revoke),
      revoke: isRevoke ? revokeOf(resignation, revoke) : null,
      basicDetail: {
        employeeCode: employee.code,
        employeeName: nameOf(employee),
        employeePhoto: employee.photo || 'NA.jpg',
        designation: employee.designation,
        department: employee.department,
        location: employee.location,
        reportingManager: manager ? nameOf(manager) : null,
        dateOfJoining: withTime(employee.joined),
      },
      attributes: [
        { attributeType: 'Company', attributeTypeUnit: company.name },
        { attributeType: 'Department', attributeTypeUnit: employee.department },
        { attributeType: 'Designation', attributeTypeUnit: employee.designation },
        { attributeType: 'Cost centre', attributeTypeUnit: null },
      ],
      leaves: leaveTypesOf(company, employee),
      transactionLogs: logOf(company, employee),
      // The manager alone lets somebody stay.
      workFlow: isRevoke
        ? workFlowOf(company, approversOf(company, employee).slice(0, 1), revoke)
        : workFlowOf(company, approversOf(company, employee), resignation),
      separationTypes: [...offered].flatMap(type =>
        type
          ? {
              id: type.id,
              name: type.name,
              isAllowLwd: type.isAllowLwd,
              isNotAllowFutureLwd: type.isNotAllowFutureLwd,
            }
          : [],
      ),
      loanDetails: loansOf(employee, addDays(todayOf(company), -300)),
      validateSelfData: filed
        ? { lastWorkingDay: withTime(filed.fullNotice), actualLastWorkingDay: withTime(filed.askedDay) }
        : null,
      errorList: errorsOf(employee),
    }
  },

  isResignationApproved({ company, person, query }) {
    const request = findRequest(company, query.NotificationId ?? query.notificationId)
    if (!request) return refuse('This request does not exist any more.')
    personInCare(company, person, request.employee)
    // True means that the request doesn't wait for the asker, which is also the case while it
    // waits for another approver.
    return { isApprovedOrRevoked: waitsFor(request) !== person.code }
  },

  getESeparationChecklist({ company, person, query }) {
    const employee = personInCare(company, person, query.employeeCode)
    // There is nothing to clear until the running resignation is approved, so before that the list
    // is empty.
    return runningOf(company, employee.code)?.status === 'Approved' ? checklistOf(company, employee) : []
  },

  getESeparationEmployees({ company, person, query }) {
    const { tab, searchText = '' } = query
    const isForAll = query.isHr === 'true'
    if (isForAll && !isAdmin(person)) return refuse('Only HR may see all employees.')
    // Pages count from 1: page 2 of 10 ends at 20 and shows entries 10 to 19.
    const end = Number(query.pageIndex) * Number(query.pageSize)
    // The tab "view" keeps those with a running separation, "all" keeps both kinds, and any other
    // tab keeps those without one. The page is cut after the filters, so it stays full while
    // matches remain.
    return (isForAll ? company.people : reportsOf(company, person))
      .filter(one => one !== person && !one.roles.includes('pensioner'))
      .filter(one => `${nameOf(one)} ${one.code}`.toLowerCase().includes(searchText.toLowerCase()))
      .map(one => ({ one, running: runningOf(company, one.code) }))
      .filter(({ running }) => tab === 'all' || !!running === (tab === 'view'))
      .slice(end - Number(query.pageSize), end)
      .map(({ one, running }) => ({
        empCode: `${one.code} `,
        employeeName: nameOf(one),
        employeePhoto: one.photo || null,
        designation: one.designation,
        status: running ? statusOf(company, running) : null,
      }))
  },
}
