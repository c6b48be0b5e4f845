/*
 * Builds the read-only answers that fill the attendance forms. A day's attendance record is turned
 * by detailsIn into planned and actual times with the time before and after the shift, and both
 * answer tables below send that shape to the forms. The choices of reason and the rights are
 * constants shared by the two tables. Nothing here stores a request; reasonNamed is exported so
 * that a submitted short name can be turned back into its text.
 */
import { addDays } from '#base/days'
import { todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { inPart, slashed } from '#suite/sent'
import type { Answers, Asking } from '#suite/suite'
import { attendanceOn } from './attendance'
import { clockOf } from './swipes'
import { shiftsOf, shiftWithTimes } from './workDays'

// What the forms for a correction, another shift and another weekly off start with.

const blank = (text: string | null) => text?.replace('T', ' ') ?? null

/** hh:mm; 00:00 where the one time isn't before the other. */
const lengthOf = (from: string | null, to: string | null) =>
  clockOf(from && to ? Math.max(0, (Date.parse(to) - Date.parse(from)) / 60_000) : 0)

/**
 * A shift that ends at an earlier clock time than it starts runs past midnight, so its end is put
 * on the next day: 22:00 to 06:00 on 10 March ends on 11 March at 06:00. Arriving at 08:40 for
 * 09:00 gives a preTime of 20 minutes, and arriving late gives 00:00. On a weekly off or holiday
 * both extra times stay 00:00, as there is no shift to measure against.
 */
function detailsIn(record: ReturnType<typeof attendanceOn>['record'], shiftID: string | null = null) {
  const date = record.calDate.slice(0, 10)
  const isNight = record.shiftOut! < record.shiftIn!
  const scheduleIn = `${date} ${record.shiftIn}`
  const scheduleOut = `${isNight ? addDays(date, 1) : date} ${record.shiftOut}`
  const isDayOff = ['WO', 'H'].includes(record.result)
  return {
    scheduleIn,
    scheduleOut,
    actualIn: blank(record.inTime),
    actualOut: blank(record.outTime),
    preTime: isDayOff ? '00:00' : lengthOf(record.inTime, scheduleIn),
    postTime: isDayOff ? '00:00' : lengthOf(scheduleOut, record.outTime),
    totalWorked: record.workedMinutes,
    shiftName: record.result === 'WO' ? 'Weekly Off' : record.shiftName,
    shiftID,
  }
}

const swipeDetails = (company: Company, person: Person, date: string) =>
  detailsIn(attendanceOn(company, person, date).record)

/** The shifts of a day, in their order whichever is asked for. */
function shiftDetails(company: Company, person: Person, date: string) {
  // A day without parts falls back to the whole record, so the form gets at least one row, then
  // with a null shiftID.
  const { record, parts } = attendanceOn(company, person, date)
  return parts.size ? [...parts].map(([id, part]) => detailsIn(part, id)) : [detailsIn(record)]
}

/**
 * The first row has no text of its own, so reasonNamed gives back its title, as it does for a name
 * that is not in the list.
 */
const options: { type: string; title: string; desC1: string | null | undefined }[] = [
  { type: 'Regularization-TypeDropdown', title: 'Regularization', desC1: null },
  ...[
    ['FORGOT', 'Forgot to punch'],
    ['READER', 'The reader was out of order'],
    ['VISIT', 'Visit to a customer or supplier'],
    ['CARD', 'New or lost card'],
  ].map(([title, desC1]) => ({ type: 'Regularization-Reason', title: title!, desC1 })),
]

/** The text of a regularization's reason, which the form sends by its short name. */
export const reasonNamed = (name: string) =>
  String(options.find(({ title }) => title === name)?.desC1 ?? name)

const rights = [{ regulariseValid: 'Y', shiftchangeValid: 'Y' }]

const approversOf = ({ people }: Company, { manager }: Person) =>
  people
    .filter(({ code }) => code === manager)
    .map(({ firstName, lastName }) => ({ name: `${firstName} ${lastName}`, levelId: 1 }))

export const microService: Answers['microService'] = {
  getParallelRegularizationExecution: ({ company, person, body }) => ({
    configDetails: options,
    // The last two ask for a remark.
    validationDetails: ['0', '0', '0', '1', '0'].map(val => ({ val })),
    swipeRegDetailsOne:
      body.multiShiftKey === '1'
        ? shiftDetails(company, person, body.SelectedDate)
        : [swipeDetails(company, person, body.SelectedDate)],
    swipeRegDetailsTwo: rights,
  }),

  // The shift the person already has is left out of the choices. On a weekly off day.shiftName is
  // "Weekly Off", so the shift planned for that day stays on offer.
  shiftChangeInfo({ company, person, query }) {
    const date = query.SelectedDate!
    const day = swipeDetails(company, person, date)
    return {
      shiftDetails: [day],
      shiftDropDownValues: shiftsOf()
        .filter(({ name }) => name !== day.shiftName)
        .map(shift => ({ shiftID: Number(shift.id), shiftName: shiftWithTimes(shift) })),
    }
  },

  get_shift_details: () => shiftsOf().map(({ id, name }) => inPart({ ShiftID: Number(id), ShiftName: name })),
}

export const core: Answers['core'] = {
  aur_leave_type_change_hrs: () => ({}),

  // The dates are compared as YYYY-MM-DD text, which sorts like the calendar; today itself still
  // gets its row.
  regularization_info: ({ company, person, body }: Asking) =>
    inPart({
      Table1: rights,
      Table2: options,
      // A day to come has nothing to correct.
      Table3: body.SelectedDate > todayOf(company) ? [] : [swipeDetails(company, person, body.SelectedDate)],
    }),

  get_weeklyoff_details_old({ company, person }) {
    const today = todayOf(company)
    return {
      Table2: shiftsOf().map(({ id, name }) => ({ ShiftId: Number(id), ShiftName: name })),
      Table3: approversOf(company, person).map(({ name }) => ({ ApproverName: name })),
      Table4: { FROMDt: slashed(today), TODt: slashed(addDays(today, 30)) },
    }
  },
}
