/*
 * Marks attendance by fingerprint and QR code and keeps the registered fingerprints. Swipes from
 * either way end in recordSwipe, which chooses between in and out from the earlier punches of that
 * day and keeps the shared list sorted by time. Swipes from a reader first pass takeSwipe, which
 * drops ids it has seen. The biometric handlers are for administrators, while the QR handlers
 * reach as far as markedBy allows.
 */
import { dayOf } from '#base/days'
import type { Slot, Swipe } from '#features/time/kiosk/finger/finger.server'
import type { QrEmployee } from '#features/time/kiosk/qr/qr.server'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { attendanceOn, marksOf } from './attendance'
import { punchesOf } from './punch'
import { shiftOn } from './workDays'

/** A finger by its name, as the stand-in for a reader gives it: "e1001 thumb". */
const templateOf = (finger: string) => btoa(encodeURIComponent(finger.toLowerCase()))

/**
 * The slots lie beside registerStatus in one object, so biometricRegisterFinger tells them apart
 * by the prefix "fingerISO".
 */
type Fingers = Partial<Record<Slot, string>> & { registerStatus: boolean }

/** The fingerprints by the employee's code; half of the staff have registered a thumb. */
const fingersOf = kept(
  company =>
    new Map(
      company.people.map(({ code }, index): [string, Fingers] => [
        code,
        index % 2
          ? { registerStatus: false }
          : { registerStatus: true, fingerISO: templateOf(`${code} thumb`) },
      ]),
    ),
)

/**
 * Callers use it as a plain statement and drop the result; they rely on refuse not returning.
 */
export const forAdmins = ({ person }: Asking) =>
  person.roles.includes('admin') || refuse('Only an administrator may do this.')

/** The swipes that have come, by their ids: one that comes again is no new punch. */
const swipesOf = kept(() => new Set<string>())

/** In and out take turns within a day. Who isn't sure, and does it once more within a minute, isn't out. */
export function recordSwipe(company: Company, employeeCode: string, time: number, place: string) {
  const { code: employee } = personOf(company, employeeCode)
  const punches = punchesOf(company)
  // Finds the latest punch up to the given time because the list is sorted. Other days are left
  // out, so the first swipe of a day is an in, even if yesterday ended without an out.
  const before = punches.findLast(
    punch => punch.employee === employee && punch.time <= time && dayOf(punch.time) === dayOf(time),
  )
  // After an in at 9:00:00, a swipe at 9:00:40 is dropped silently, and one at 9:01:00 counts as
  // an out.
  if (before && time - before.time < 60_000) return
  const type = before?.type === 'PUNCHIN' ? 'PUNCHOUT' : 'PUNCHIN'
  punches.push({ employee, type, time, latitude: 0, longitude: 0, address: place })
  // A reader may deliver old swipes late, and the search above needs the list in order of time.
  punches.sort((one, other) => one.time - other.time)
}

function takeSwipe(company: Company, { id, employeeCode, punchInTime }: Swipe) {
  // A known id ends quietly instead of failing, so the sync reports it as taken.
  if (swipesOf(company).has(id)) return
  recordSwipe(company, employeeCode, Date.parse(punchInTime.replace(' ', 'T')), 'Fingerprint reader')
  // Stored last: a swipe that was refused, for an unknown employee say, is not marked as seen.
  swipesOf(company).add(id)
}

export const microService: Answers['microService'] = {
  qrGetConfigurationFOrQR: () => [{ module: 'TnA', codeHolds: 'employeeCode' }],
  qrGetEmployeeList({ company, person, query }) {
    const { pageIndex, pageSize, searchTerm = '' } = query
    // Pages count from one here, unlike the face registrations: page 1 starts at index 0.
    const first = (Number(pageIndex) - 1) * Number(pageSize)
    return markedBy(company, person)
      .map(employee => toQrEmployee(company, employee))
      .filter(({ employeeCode, employeeName }) =>
        `${employeeCode} ${employeeName}`.toLowerCase().includes(searchTerm.toLowerCase()),
      )
      .slice(first, first + Number(pageSize))
  },
  qrMarkAttendanceByEmpDetails({ company, person, body }) {
    const employee = personOf(company, body.employeeCode)
    // Compares by identity, so personOf has to give the very object that stands in company.people.
    if (!markedBy(company, person).includes(employee)) return refuse('This employee is not in your team.')
    // Somebody who has already swiped gets the mark but no further punch, which could otherwise
    // turn into an out. The mark itself is set for any result.
    const hasCome = attendanceOn(company, employee, todayOf(company)).swipes.length > 0
    if (body.result === 'P' && !hasCome) recordSwipe(company, employee.code, company.now(), 'QR code')
    marksOf(company).set(`${employee.code} ${todayOf(company)}`, body.result)
  },
  biometricEmployeeList(asking) {
    forAdmins(asking)
    const { company } = asking
    // The nulls come before the spread so that registered slots overwrite them and empty ones are
    // still sent as null.
    return company.people.map(person => ({
      employeeCode: person.code,
      fullName: nameOf(person),
      email: person.email,
      mobileNumber: person.mobile,
      employeePhoto: person.photo,
      fingerISO: null,
      fingerISO1: null,
      fingerISO2: null,
      fingerISO3: null,
      fingerISO4: null,
      ...fingersOf(company).get(person.code)!,
    }))
  },
  biometricPunchInOut(asking) {
    forAdmins(asking)
    takeSwipe(asking.company, asking.body)
  },
  biometricPunchInOutSync(asking) {
    forAdmins(asking)
    const { company, body } = asking
    return (body as Swipe[])
      .filter(swipe => {
        // One bad swipe doesn't stop the rest. Its id is missing from the answer, which tells the
        // sender what was not taken.
        try {
          takeSwipe(company, swipe)
          return true
        } catch {
          return false
        }
      })
      .map(({ id }) => id)
  },
  biometricRegisterFinger(asking) {
    forAdmins(asking)
    const { empCode, slot, isotemplate } = asking.body
    const fingers = fingersOf(asking.company).get(personOf(asking.company, empCode).code)!
    // Has to be read before the slot is filled. Only the first finger switches registerStatus on,
    // so a status switched off later survives the registering of another finger.
    const isFirst = !Object.keys(fingers).some(key => key.startsWith('fingerISO'))
    fingers[slot as Slot] = isotemplate
    if (isFirst) fingers.registerStatus = true
  },
  biometricRegisterStatus(asking) {
    forAdmins(asking)
    const { empCode, registerStatus } = asking.body
    fingersOf(asking.company).get(personOf(asking.company, empCode).code)!.registerStatus = registerStatus
  },
}

/** Whose attendance somebody marks by QR code. */
const markedBy = (company: Company, { code, roles }: Person) =>
  company.people.filter(({ manager }) => roles.includes('admin') || manager === code)

const toQrEmployee = (company: Company, person: Person) => {
  const today = todayOf(company)
  // Either a mark of "P" or a swipe today is enough; a different mark doesn't cancel a swipe.
  const isPresent =
    marksOf(company).get(`${person.code} ${today}`) === 'P' ||
    attendanceOn(company, person, today).swipes.length > 0
  return {
    employeeCode: person.code,
    employeeName: nameOf(person),
    employeeCompletePhoto: person.photo,
    presentStatus: isPresent ? 'Present' : null,
    attributes: null,
    location: person.location,
    department: person.department,
    designation: person.designation,
    shift: shiftOn(company, person, today).name,
  } satisfies { [Name in keyof QrEmployee]?: string | null }
}

export const core: Answers['core'] = {
  keepSessionAlive: ({ person }) => (person ? {} : refuse('The session has ended.')),
}
