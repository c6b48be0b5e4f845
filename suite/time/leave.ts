/*
 * Answers for the leave card, the passbook and the steps of an application for leave. The forms of
 * the question are brought to one shape, LeaveAsked, and go through check, which adds the rules
 * for optional holidays and birthdays before checkLeave counts the days. applyLeave runs that
 * check again and then files the request with addRequest. Who may be asked about is settled by
 * takerOf for applications and by ownerOf for the card. The special dates saved by
 * updateSpecialLeaveDetails are read back by the birthday rule.
 */
import { addDays, type Day, dayOf } from '#base/days'
import type { Holiday } from '#features/time/holidays/holidays.server'
import type {
  LeaveApplication,
  LeaveBody,
  SpecialLeaveDates,
  UploadedLeaveDocument,
} from '#features/time/leave/leave.server'
import type { LeaveCardEntry, PassbookEntry, PassbookQuestion } from '#features/time/leave/records.server'
import type { Id } from '#server/read'
import { dayInWords, holidaysOf, windowOf, workdayFrom } from '#suite/calendar'
import { type Company, type Person, reportsOf } from '#suite/company'
import { keepFile } from '#suite/files'
import { addRequest, approversFor } from '#suite/requests'
import { slashed } from '#suite/sent'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import {
  balancesOf,
  checkLeave,
  compensatoryOff,
  compensatoryOffLasts,
  earnedLeave,
  type LeaveAsked,
  leavesIn,
  leaveTypesOf,
  maternityLeave,
  workedDaysOf,
} from './balances'
import { memberOf } from './sheet'

/**
 * Leave types are compared as strings; handlers that may receive a number turn it into one first.
 */
const [sick, optionalHoliday, withoutPay, birthday] = ['13', '15', '17', '18']

/**
 * "05/03/2025" becomes "2025-03-05", the form in which plain string comparison follows the
 * calendar.
 */
const dashed = (date: string) => date.split('/').reverse().join('-')

/** Who takes the leave; nobody applies for a stranger. */
function takerOf({ company, person }: Asking, code?: string) {
  // No code means the asker. Codes are raised to upper case, so "e1001" finds E1001.
  if (!code || code.toUpperCase() === person.code) return person
  const taker = reportsOf(company, person).find(report => report.code === code.toUpperCase())
  return taker ?? refuse('You can apply only for people who report to you.')
}

/** Whose leave card is asked for: one's own, or that of somebody whose attendance one marks. */
const ownerOf = ({ company, person, body }: Asking) =>
  body.employeeCode.toUpperCase() === person.code ? person : memberOf(company, person, body.employeeCode)

/** The dates by which the special leaves are judged, as the app passed them on. */
const specialDatesOf = kept(() => new Map<string, SpecialLeaveDates>())

/**
 * Gives only what differs from the defaults in leaveTypeChangeApi. Other types fall through to
 * undefined, and spreading that changes nothing.
 */
function rulesOf(type: number, person: Person) {
  const [month, day] = person.birthday.split('-')
  switch (String(type)) {
    case sick:
      return { sickLeaveText: ['1,5,0', '6,10,25', '11,30,50'] }
    case compensatoryOff:
      return { isCompensatoryOff: true }
    case maternityLeave:
      return { isMaternityLeave: true, maxDays: 182, dueDate: true }
    case withoutPay:
      return { exhaustedLeaveTypeDesc: earnedLeave }
    case birthday:
      // A birthday of "03-14" is sent as "14/03/1990 00:00:00". The year is only filler here, as
      // check reads no further than day and month.
      return {
        specialLeaveDetails: JSON.stringify([{ SpecialBirthdayDate: `${day}/${month}/1990 00:00:00` }]),
      }
  }
}

/**
 * The trackid is the worked date itself. validateLeaveApplication depends on this when it computes
 * the expiry from the ticked ids.
 */
const workedDay = (date: Day) => ({
  trackid: date,
  compOffDates: slashed(date),
  compOffLimitDate: slashed(addDays(date, compensatoryOffLasts)),
  conversionCount: 1,
  ruleName: 'Worked on a day off',
  scU_Status: 'Approved',
})

/** The optional holidays to come, as far ahead as requests are open. */
function optionalHolidaysOf(company: Company) {
  // The set keeps a year from being read twice. A window from November 2025 to February 2026 reads
  // both years, one within 2025 reads a single year and lists no holiday double.
  const { today, to } = windowOf(company)
  return [...new Set([today, to].map(date => date.slice(0, 4)))]
    .flatMap(holidaysOf)
    .filter(({ isOptional, holidayDate }) => isOptional && holidayDate >= today)
}

/**
 * The order matters: the rules of the two special types come first, and checkLeave, whose result
 * the callers use for the days and a possible confirmation, runs only when they hold.
 */
function check(asking: Asking, taker: Person, asked: LeaveAsked) {
  const { company } = asking
  // Both ends have to fall on the same holiday, so this leave covers a single date.
  const isHoliday = ({ holidayDate }: Holiday) => holidayDate === asked.from && holidayDate === asked.to
  if (asked.type === optionalHoliday && !optionalHolidaysOf(company).some(isHoliday))
    return refuse('This leave is for optional holidays only. Please choose one.')
  // Looked up under the asker, even when the leave is for a report, because
  // updateSpecialLeaveDetails saves under the asker's code.
  const born = specialDatesOf(company).get(asking.person.code)?.SpecialBirthdayDate ?? '01/01/1900'
  const [day, month] = born.slice(0, 5).split('/')
  // With "14/03/1990" and a leave in 2025 this passes "2025-03-14" to workdayFrom. The leave must
  // begin and end on the day that comes back.
  const free = workdayFrom(`${asked.from.slice(0, 4)}-${month}-${day}`)
  if (asked.type === birthday && (asked.from !== free || asked.to !== free))
    return refuse(`This leave is for the birthday: ${dayInWords(free)}.`)
  return checkLeave(company, taker, asked)
}

/**
 * For bodies whose dates have slashes. leaveDateChangeApi gets its dates with dashes and builds
 * the same shape itself.
 */
const askedBy = (body: LeaveBody): LeaveAsked => ({
  type: body.LeaveSubTypeID,
  from: dashed(body.FromDate),
  to: dashed(body.ToDate),
  fromPart: body.FromDayShift,
  toPart: body.ToDayShift,
})

/**
 * Each step of the application repeats the whole check, so the number of days is computed here and
 * not taken from the body.
 */
const checkBody = (asking: Asking) =>
  check(asking, takerOf(asking, asking.body.ApplyForEmployeeCode), askedBy(asking.body))

/** The leaves of the day's year that had been asked for by then. */
const leavesBy = (company: Company, person: Person, date: Day) =>
  leavesIn(company, person, date.slice(0, 4)).filter(({ applied }) => dayOf(applied) <= date)

/** The day that stands for the year, the month or the day itself. */
const startOf = { Year: 4, Month: 7, Day: 10 }

/**
 * Looks at the year of fromDate alone, for one leave type or, if none is given, for all of them.
 */
function passbookOf(company: Company, person: Person, asked: PassbookQuestion): PassbookEntry[] {
  const { leaveSubTypeID, fromDate, toDate, frequency } = asked
  const year = fromDate.slice(0, 4)
  const leaves = leavesIn(company, person, year)
  return balancesOf(company, person, year)
    .filter(({ id }) => !leaveSubTypeID || id === leaveSubTypeID)
    .flatMap(({ id, name, entitled }) => {
      // The year opens with the full entitlement on 1 January. A leave that began in another year
      // is booked on that day too, so it falls inside the year.
      const moves = [
        { date: `${year}-01-01`, credited: entitled, taken: 0 },
        ...leaves
          .filter(({ type }) => type === id)
          .map(({ from, days }) => ({
            date: from.startsWith(year) ? from : `${year}-01-01`,
            credited: 0,
            taken: days,
          })),
      ]
      const groups = new Map<string, PassbookEntry & { credited: number; taken: number }>()
      let balance = 0
      for (const { date, credited, taken } of moves) {
        // Has to come before the range test, since moves outside the range still shape the
        // balance. With 12 days entitled, 2 taken in January and 3 in April, a passbook from April
        // shows 3 taken and a balance of 7.
        balance += credited - taken
        if (date < fromDate || date > toDate) continue
        // "2025-03-14" becomes "2025-01-01" for Year and "2025-03-01" for Month, and stays as it
        // is for Day. Moves with the same start share a group.
        const start = date.slice(0, startOf[frequency]).padEnd(10, '-01')
        const group = groups.get(start) ?? { date: start, leaveType: name, credited: 0, taken: 0, balance }
        // Credits and days taken add up, while the balance is replaced, so a group ends with the
        // balance after its last move. Setting a known key keeps its place in the map, and with it
        // the order of the entries.
        groups.set(start, {
          ...group,
          credited: group.credited + credited,
          taken: group.taken + taken,
          balance,
        })
      }
      return [...groups.values()]
    })
}

export const microService: Answers['microService'] = {
  getOasleavecard(asking): LeaveCardEntry[] {
    const { company, body } = asking
    const person = ownerOf(asking)
    // Goes by the day of applying, not the day of the leave: one asked for on 3 March for April
    // already counts on a card as of 10 March.
    const leaves = leavesBy(company, person, body.asOnDate)
    return balancesOf(company, person, body.asOnDate.slice(0, 4)).map(({ id, name, entitled }) => {
      const taken = leaves.filter(({ type }) => type === id).reduce((total, { days }) => total + days, 0)
      return {
        leaveSubTypeId: id,
        leaveTypeId: id,
        leaveTypeDescription: name,
        entitled,
        taken,
        balance: entitled - taken,
      }
    })
  },

  // Picks leaves just as the card does, so the days listed add up to its taken figure.
  getOasleavecardDetails: asking =>
    leavesBy(asking.company, ownerOf(asking), asking.body.asOnDate)
      .filter(({ type }) => type === asking.body.leaveSubTypeId)
      .map(({ from, to, days, remark = null, status }) => ({
        fromDate: from,
        toDate: to,
        noOfDays: days,
        remark,
        status,
      })),

  leavePassbookdata: ({ company, person, body }) => passbookOf(company, person, body),

  // The defaults stand first so that rulesOf can overwrite them; a field without a special rule is
  // still sent.
  leaveTypeChangeApi: asking => ({
    minDate: null,
    maxDate: null,
    isCompensatoryOff: false,
    isMaternityLeave: false,
    maxDays: 0,
    dueDate: false,
    sickLeaveText: null,
    exhaustedLeaveTypeDesc: '0',
    specialLeaveDetails: null,
    ...rulesOf(asking.body.leaveSubTypeID, takerOf(asking, asking.body.employeeCode)),
  }),

  getOptionalHolidayListMapping({ company, query }) {
    if (query.leaveSubTypeID !== optionalHoliday) return refuse('No data found')
    return optionalHolidaysOf(company).map(({ holidayDate, holidayName }) => {
      // "2025-08-15" gives the id 20250815. The two shapes below differ only in the capitals of
      // their keys.
      const id = Number(holidayDate.replaceAll('-', ''))
      return company.code === 'NEXT'
        ? { HolidayId: id, HolidayDate: slashed(holidayDate), HolidayDsecription: holidayName }
        : { holidayId: id, holidayDate: slashed(holidayDate), holidayDsecription: holidayName }
    })
  },

  getAgainstCompOff: asking => ({
    table1Data: workedDaysOf(asking.company, takerOf(asking, asking.body.employeeCode))
      .reverse()
      .map(workedDay),
  }),

  // At most one level: the taker's manager. The list is empty when nobody on the staff has the
  // manager's code.
  getParallelLmsExecution(asking) {
    const { manager } = takerOf(asking, asking.body.employeeCode)
    return asking.company.people
      .filter(({ code }) => code === manager)
      .map(({ code, firstName, lastName, photo }) => ({
        level: 1,
        approverCode: code,
        approverPhoto: photo || null,
        approverName: `${firstName} ${lastName}`,
      }))
  },

  GetLMSProxyEmployeeList({ company, person, body }) {
    const reports = reportsOf(company, person)
    // The count travels as a string in the code field. This returns before SearchText is read, so
    // a question for the count can do without it.
    if (body.TransType === 'EmpCount')
      return [{ code: String(reports.length), name: null, designation: null }]
    const text = body.SearchText.toLowerCase()
    return reports
      .map(({ code, firstName, lastName, designation }) => ({
        code,
        name: `${firstName} ${lastName}`,
        designation,
      }))
      .filter(({ code, name }) => `${code} ${name}`.toLowerCase().includes(text))
  },

  // The types hold applyFor as a string, which applyLeave compares with the asked type; here it
  // goes out as a number.
  getEmployeeLeaveList: asking =>
    leaveTypesOf(asking.company, takerOf(asking, asking.body.employeecode)).map(type => ({
      ...type,
      applyFor: Number(type.applyFor),
    })),

  uploadDocumentLeave({ suite, body }): UploadedLeaveDocument {
    return { fileName: keepFile(suite, body.FileObject) }
  },

  leaveDateChangeApi(asking) {
    const { body } = asking
    const { noOfDays } = check(asking, takerOf(asking, body.employeeCode), {
      type: String(body.leaveSubTypeID),
      from: body.fromDate,
      to: body.toDate,
      fromPart: body.fromDayShift,
      toPart: body.toDayShift,
    })
    return {
      noOfDays,
      fromDate: `${body.fromDate}T00:00:00`,
      toDate: `${body.toDate}T00:00:00`,
      fromDayPart: body.fromDayPart,
      fromDayShift: body.fromDayShift,
      toDayPart: body.toDayPart,
      toDayShift: body.toDayShift,
    }
  },
}

export const core: Answers['core'] = {
  // Keeps the first entry only and replaces what the same person saved before.
  updateSpecialLeaveDetails({ company, person, body }) {
    specialDatesOf(company).set(person.code, body[0])
    return {}
  },

  leaveDateChange(asking) {
    const { noOfDays, confirm } = checkBody(asking)
    // A leave that needs confirming is answered through refuse with the code 2 instead of the
    // number of days.
    return confirm ? refuse(confirm, 2) : { Message: 'Success', Table1: null, Table2: { NoOfDays: noOfDays } }
  },

  // Makes the same check as leaveDateChange but passes over confirm, so it gives the days where
  // the other asks back.
  leaveDateChange2: asking => ({
    Table1: 'No Rule Violation',
    Table2: { NoOfDays: checkBody(asking).noOfDays },
  }),

  dayPartChange: asking => ({ Table1: 'Success', Table2: { NoOfDays: checkBody(asking).noOfDays } }),

  validateLeaveApplication(asking) {
    const { noOfDays } = checkBody(asking)
    const { LeaveSubTypeID, Attachments, CompOffTrackIDs }: LeaveApplication = asking.body
    // Two days pass without a certificate, three need one.
    if (LeaveSubTypeID === sick && noOfDays > 2 && !Attachments.length)
      return refuse('A sick leave of more than two days needs a medical certificate. Please attach it.')
    if (LeaveSubTypeID === compensatoryOff && CompOffTrackIDs.length !== noOfDays)
      return refuse('Please tick one day that you worked for each day of this compensatory off.')
    // Measured against the last day of the leave. A worked day that expires on that very day still
    // counts, as the comparison is strict.
    const isTooOld = (worked: Id) => addDays(String(worked), compensatoryOffLasts) < askedBy(asking.body).to
    if (CompOffTrackIDs.some(isTooOld)) return refuse('A day that you have ticked expires before this leave.')
    return { Message: 'Success' }
  },

  applyLeave(asking) {
    const { company } = asking
    const { noOfDays } = checkBody(asking)
    const body: LeaveApplication = asking.body
    const taker = takerOf(asking, body.ApplyForEmployeeCode)
    const { type, from, to, fromPart, toPart } = askedBy(body)
    // Filed for the taker, with the asker kept in appliedBy. The type has to be among the taker's
    // leave types, or reading its name fails. A single day, or a leave with equal parts at both
    // ends, shows one day part; otherwise both are joined by "to".
    addRequest(company, {
      employee: taker.code,
      module: 'LMS',
      subModule: type,
      applied: company.now(),
      from,
      to,
      days: noOfDays,
      remark: body.Reason,
      approvers: approversFor(company, taker, { ...body }),
      details: {
        name: leaveTypesOf(company, taker).find(({ applyFor }) => applyFor === type)!.leaveType,
        dayPart: from === to || fromPart === toPart ? fromPart : `${fromPart} to ${toPart}`,
        attachments: body.Attachments,
        compOffTrackIDs: body.CompOffTrackIDs,
        dueDate: body.DueDate,
        appliedBy: asking.person.code,
      },
    })
    return { Message: 'Ok' }
  },
}
