/*
 * Answers what is asked about the person at home: profile, attributes, the requests that wait for
 * their decision, and some settings. describe puts a request into one line for the pending list,
 * and notifications use it for their titles. Nothing is changed here; the answers are worked out
 * from the company, the person and the query at each call.
 */
import { dayOf, daysBetween } from '#base/days'
import type { EmployeeAttribute, EmployeeProfile } from '#session/employee'
import type { PendingActions } from '#session/pendingActions'
import { dayInWords } from '#suite/calendar'
import { personOf } from '#suite/company'
import { callOwnerOf } from '#suite/company/helpDesk'
import { hasDeclaredDependants } from '#suite/profile/undertakings'
import { type Request, requestsOf, waitsFor } from '#suite/requests'
import type { Answers, Asking } from '#suite/suite'
import type { AttendanceDetails } from '#suite/time/workDays'

/** "24 to 25 March"; "12, 14 and 15 January" where days between them are left out. */
function daysOf({ from, to, details, applied }: Request) {
  // Counted from the first day to the day of applying. Only a single day uses it: one that was
  // over more than 180 days before gets its year.
  const isLongAgo = daysBetween(from, dayOf(applied)) > 180
  if (from === to) return isLongAgo ? `${dayInWords(from)} ${from.slice(0, 4)}` : dayInWords(from)
  const { dates = [] } = details as Partial<AttendanceDetails>
  // 12 to 15 January are three days apart, so a full run has four dates; three dates or fewer mean
  // a gap. Without dates the length is 0 and the range is told with "to".
  const hasGaps = dates.length && dates.length <= daysBetween(from, to)
  const days = hasGaps ? dates : [from, to]
  // The second argument is true where the next day lies in another month or there is none. So 24
  // to 25 March names the month once, and 30 January to 2 February names both.
  const told = days.map((day, index) => dayInWords(day, day.slice(0, 7) !== days[index + 1]?.slice(0, 7)))
  return `${told.slice(0, -1).join(', ')} ${hasGaps ? 'and' : 'to'} ${told.at(-1)}`
}

/** "Casual leave, 24 to 25 March", unless the request has a description of its own. */
export function describe(request: Request) {
  const { details, subModule } = request
  // A description replaces the whole line, so neither the days nor "with changes" are added to it.
  if (details.description) return String(details.description)
  // Without a name the sub-module's is split where a small letter meets a capital: "CasualLeave"
  // becomes "Casual Leave".
  const name = details.name ?? subModule.replace(/([a-z])([A-Z])/g, '$1 $2')
  return `${name}, ${daysOf(request)}${details.isChanged ? ', with changes' : ''}`
}

/**
 * The order counts. CallOwner goes by its action code whatever the module is, and 31 is left for
 * what no case before it takes.
 */
function combinationFor({ ModuleCode, SubModuleCode, ActionCode }: Asking['query']) {
  if (SubModuleCode === 'CallOwner') return callOwnerOf(ActionCode)
  if (ModuleCode === 'CLAIM' && SubModuleCode === 'TRAVEL') return 32
  return ModuleCode === 'Widget' ? 12 : 31
}

export const microService: Answers['microService'] = {
  getEmployeeProfileData: ({ person }): EmployeeProfile => ({
    firstName: person.firstName,
    middleName: '',
    lastName: person.lastName,
    recordDateOfBirth: `${person.born}T00:00:00`,
    gender: person.gender,
    email: person.email,
    mobileNo: person.mobile,
    designation: person.designation,
    location: person.location,
    employeePhoto: person.photo || 'NA.jpg',
    roles: { roleDescriptions: person.roles },
  }),
  employeeAttributeDetail: ({ company, person }): EmployeeAttribute[] => [
    { attributeTypeCode: 'Company', attributeTypeUnitDescription: company.name },
    { attributeTypeCode: 'Department', attributeTypeUnitDescription: person.department },
    { attributeTypeCode: 'Designation', attributeTypeUnitDescription: person.designation },
    { attributeTypeCode: 'Location', attributeTypeUnitDescription: person.location },
  ],
  attributeCombination: ({ query }) => ({ combinationId: combinationFor(query), attributeBaseId: null }),
  getPendingActions({ company, person }): PendingActions {
    // Sorting keeps the order of equals, so of two requests applied for at the same moment the one
    // later in the list comes first, thanks to the reversal. The filter's copy keeps requestsOf's
    // own list in order.
    const waiting = requestsOf(company)
      .filter(request => waitsFor(request) === person.code)
      .reverse()
      .sort((one, other) => other.applied - one.applied)
    // The count covers all that wait, but only the newest three are described: with five waiting,
    // it says 5 and lists 3.
    return {
      count: waiting.length,
      latest: waiting.slice(0, 3).map(request => {
        const { firstName, lastName, photo } = personOf(company, request.employee)
        return {
          requestId: request.id,
          employeeName: `${firstName} ${lastName}`,
          employeePhoto: photo || 'NA.jpg',
          requestDescription: describe(request),
        }
      }),
    }
  },
  getKelvoConfiguration: () => ({ configMode: 1 }),
  // The note is sent in both cases; isAgree alone tells whether the person has declared.
  declarationPopUpDetails: ({ company, person }) => ({
    content: [
      {
        isAgree: hasDeclaredDependants(company, person) ? 1 : 0,
        note: 'You have not agreed to your family declaration yet. Without it your family is not insured from next month.',
      },
    ],
  }),
}

export const core: Answers['core'] = {
  getEmployeeRoleMaster: () => ({ Table1: [{ OASEnable: 'Y' }] }),
  getHeader: () => ({ Table1: [{ OASEnable: 'Y' }] }),
  updatePushNotificationPlayerId: () => ({}),
}
