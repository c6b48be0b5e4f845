import { addDays, eachDay } from '#base/days'
import type { LeaveType } from '#features/time/attendance/store'
import type {
  Colleague,
  CompOffDate,
  LeaveApplication,
  LeaveBody,
  LeaveTypeDetails,
  SpecialLeaveDates,
  UploadedLeaveDocument,
} from '#features/time/leave/leave.server'
import type {
  LeaveCardEntry,
  PassbookEntry,
  PassbookQuestion,
  TakenLeave,
} from '#features/time/leave/records.server'
import { holidaysOf, todayOf } from '#suite/calendar'
import { type Company, type Person, reportsOf } from '#suite/company'
import { keepFile } from '#suite/files'
import { addRequest, approversFor, requestsOf } from '#suite/requests'
import type { Sent } from '#suite/sent'
import { slashed } from '#suite/sent'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { checkLeave, isOff, type LeaveAsked, leaveTypeOf, leaveTypesOf } from './attendance'
import { memberOf } from './sheet'

const [earned, sick, compensatoryOff, optionalHoliday, maternity, withoutPay, birthday] = [
  '12',
  '13',
  '14',
  '15',
  '16',
  '17',
  '18',
]

const dashed = (date: string) => date.split('/').reverse().join('-')

/** Whom a person may apply for: those who report to them. */

/** Who takes the leave; nobody applies for a stranger. */
function takerOf({ company, person }: Asking, code?: string) {
  if (!code || code.toUpperCase() === person.code) return person
  const taker = reportsOf(company, person).find(report => report.code === code.toUpperCase())
  return taker ?? refuse('You can apply only for people who report to you.')
}

/** Whose leave card is asked for: one's own, or that of somebody whose attendance one marks. */
const ownerOf = ({ company, person, body }: Asking) =>
  body.employeeCode.toUpperCase() === person.code ? person : memberOf(company, person, body.employeeCode)

/** The dates by which the special leaves are judged, as the app passed them on. */
const specialDatesOf = kept(() => new Map<string, SpecialLeaveDates>())

function detailsOf(type: number, person: Person): Sent<LeaveTypeDetails> | { specialLeaveDetails: string } {
  const [month, day] = person.birthday.split('-')
  switch (String(type)) {
    case sick:
      return { sickLeaveText: ['1,5,0', '6,10,25', '11,30,50'] }
    case compensatoryOff:
      return { isCompensatoryOff: true }
    case maternity:
      return { isMaternityLeave: true, maxDays: 182, dueDate: true }
    case withoutPay:
      return { exhaustedLeaveTypeDesc: earned }
    case birthday:
      return {
        specialLeaveDetails: JSON.stringify([{ SpecialBirthdayDate: `${day}/${month}/1990 00:00:00` }]),
      }
    default:
      return {}
  }
}

/** The last two weekly offs on which the person worked, and their requests that already used one. */
function workedDaysOf(company: Company, person: Person): Sent<CompOffDate>[] {
  const today = todayOf(company)
  const used = requestsOf(company)
    .filter(({ employee, status }) => employee === person.code && status !== 'Rejected')
    .flatMap(({ details }) => (details.compOffTrackIDs as string[]) ?? [])
  return Array.from({ length: 21 }, (_, days) => addDays(today, -days - 1))
    .filter(date => isOff(company, person, date))
    .slice(0, 2)
    .map(date => ({
      trackid: date,
      compOffDates: slashed(date),
      compOffLimitDate: slashed(addDays(date, 60)),
      conversionCount: 1,
      ruleName: 'Worked on a weekly off',
      scU_Status: 'Approved',
    }))
    .filter(({ trackid }) => !used.includes(trackid))
}

function check(asking: Asking, taker: Person, asked: LeaveAsked) {
  const { company } = asking
  const special = specialDatesOf(company).get(asking.person.code)?.SpecialBirthdayDate ?? ''
  if (asked.type === birthday && special.slice(3, 5) !== asked.from.slice(5, 7))
    return refuse('This leave is for the month of your birthday.')
  const counted = checkLeave(company, taker, asked)
  // A maternity leave counts every day.
  return asked.type === maternity
    ? { noOfDays: eachDay(asked.from, asked.to).length, confirm: undefined }
    : counted
}

const askedBy = (body: LeaveBody): LeaveAsked => ({
  type: body.LeaveSubTypeID,
  from: dashed(body.FromDate),
  to: dashed(body.ToDate),
  fromPart: body.FromDayShift,
  toPart: body.ToDayShift,
})

const checkBody = (asking: Asking) =>
  check(asking, takerOf(asking, asking.body.ApplyForEmployeeCode), askedBy(asking.body))

const sum = (numbers: number[]) => numbers.reduce((total, one) => total + one, 0)

/** The person's leaves that were approved. */
const leavesOf = (company: Company, person: Person) =>
  requestsOf(company)
    .filter(
      ({ employee, module, status }) => employee === person.code && module === 'LMS' && status === 'Approved',
    )
    .map(request => ({ ...request, subModule: leaveTypeOf(request) }))
    .sort((one, other) => one.from.localeCompare(other.from))

/** What each leave type gives a year; it comes on the first of January. */
const entitledTo = (company: Company, person: Person) =>
  leaveTypesOf(company, person).map(({ applyFor, leaveType, baLance, appliedBalance }) => {
    const year = todayOf(company).slice(0, 4)
    const taken = leavesOf(company, person).filter(
      ({ subModule, from }) => subModule === applyFor && from.startsWith(year),
    )
    const days = Number(baLance) + Number(appliedBalance) + sum(taken.map(({ days = 0 }) => days))
    return { id: applyFor, name: leaveType, days }
  })

/** The day that stands for the year, the month or the day itself. */
const startOf = { Year: 4, Month: 7, Day: 10 }

function passbookOf(company: Company, person: Person, asked: PassbookQuestion): PassbookEntry[] {
  const { leaveSubTypeID, fromDate, toDate, frequency } = asked
  return entitledTo(company, person)
    .filter(({ id }) => !leaveSubTypeID || id === leaveSubTypeID)
    .flatMap(({ id, name, days }) => {
      const year = fromDate.slice(0, 4)
      const moves = [
        { date: `${year}-01-01`, credited: days, taken: 0 },
        ...leavesOf(company, person)
          .filter(({ subModule, from }) => subModule === id && from.startsWith(year))
          .map(leave => ({ date: leave.from, credited: 0, taken: leave.days ?? 0 })),
      ]
      const groups = new Map<string, PassbookEntry & { credited: number; taken: number }>()
      let balance = 0
      for (const { date, credited, taken } of moves) {
        balance += credited - taken
        if (date < fromDate || date > toDate) continue
        const start = date.slice(0, startOf[frequency]).padEnd(10, '-01')
        const group = groups.get(start) ?? { date: start, leaveType: name, credited: 0, taken: 0, balance }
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
    return entitledTo(company, person).map(({ id, name, days }) => {
      const taken = sum(
        leavesOf(company, person)
          .filter(({ subModule, from }) => subModule === id && from <= body.asOnDate)
          .map(({ days = 0 }) => days),
      )
      return {
        leaveSubTypeId: id,
        leaveTypeId: id,
        leaveTypeDescription: name,
        entitled: days,
        taken,
        balance: days - taken,
      }
    })
  },

  getOasleavecardDetails: (asking): Sent<TakenLeave>[] =>
    leavesOf(asking.company, ownerOf(asking))
      .filter(({ subModule }) => subModule === asking.body.leaveSubTypeId)
      .map(({ from, to, days = 0, remark = null, status }) => ({
        fromDate: from,
        toDate: to,
        noOfDays: days,
        remark,
        status,
      })),

  leavePassbookdata: ({ company, person, body }) => passbookOf(company, person, body),

  leaveTypeChangeApi: asking =>
    detailsOf(asking.body.leaveSubTypeID, takerOf(asking, asking.body.employeeCode)),

  getOptionalHolidayListMapping({ company, query }) {
    if (query.leaveSubTypeID !== optionalHoliday) return refuse('No data found')
    const today = todayOf(company)
    const year = Number(today.slice(0, 4))
    return [year, year + 1]
      .flatMap(holidaysOf)
      .filter(({ isOptional, holidayDate }) => isOptional && holidayDate >= today)
      .map(({ holidayDate, holidayName }, index) =>
        company.code === 'NEXT'
          ? { HolidayId: index + 1, HolidayDate: slashed(holidayDate), HolidayDsecription: holidayName }
          : { holidayId: index + 1, holidayDate: slashed(holidayDate), holidayDsecription: holidayName },
      )
  },

  getAgainstCompOff: asking => ({
    table1Data: workedDaysOf(asking.company, takerOf(asking, asking.body.employeeCode)),
  }),

  getParallelLmsExecution(asking) {
    const { manager } = takerOf(asking, asking.body.employeeCode)
    return asking.company.people
      .filter(({ code }) => code === manager)
      .map(({ code, firstName, lastName }) => ({
        level: 1,
        approverCode: code,
        approverName: `${firstName} ${lastName}`,
      }))
  },

  GetLMSProxyEmployeeList({ company, person, body }): Sent<Colleague>[] {
    const reports = reportsOf(company, person)
    if (body.TransType === 'EmpCount') return [{ code: String(reports.length), name: null }]
    const text = body.SearchText.toLowerCase()
    return reports
      .map(({ code, firstName, lastName, designation }) => ({
        code,
        name: `${firstName} ${lastName}`,
        designation,
      }))
      .filter(({ code, name }) => `${code} ${name}`.toLowerCase().includes(text))
  },

  getEmployeeLeaveList: (asking): Sent<LeaveType>[] =>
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
    return { noOfDays }
  },
}

export const core: Answers['core'] = {
  updateSpecialLeaveDetails({ company, person, body }) {
    specialDatesOf(company).set(person.code, body[0])
    return {}
  },

  leaveDateChange(asking) {
    const { noOfDays, confirm } = checkBody(asking)
    return confirm ? refuse(confirm, 2) : { Message: 'Success', Table2: { NoOfDays: noOfDays } }
  },

  leaveDateChange2: asking => ({
    Table1: 'No Rule Violation',
    Table2: { NoOfDays: checkBody(asking).noOfDays },
  }),

  dayPartChange: asking => ({ Table1: 'Success', Table2: { NoOfDays: checkBody(asking).noOfDays } }),

  validateLeaveApplication(asking) {
    const { noOfDays } = checkBody(asking)
    const { LeaveSubTypeID, Attachments, CompOffTrackIDs }: LeaveApplication = asking.body
    if (LeaveSubTypeID === sick && noOfDays > 2 && !Attachments.length)
      return refuse('A sick leave of more than two days needs a medical certificate. Please attach it.')
    if (LeaveSubTypeID === compensatoryOff && CompOffTrackIDs.length < noOfDays)
      return refuse('Please tick the days that you worked for this compensatory off.')
    return { Message: 'Success' }
  },

  applyLeave(asking) {
    const { company } = asking
    const { noOfDays } = checkBody(asking)
    const body: LeaveApplication = asking.body
    const taker = takerOf(asking, body.ApplyForEmployeeCode)
    const { type, from, to, fromPart, toPart } = askedBy(body)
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
        appliedBy: asking.person.code,
      },
    })
    return { Message: 'Ok' }
  },
}
