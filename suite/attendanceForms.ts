/*
 * Answers read-only lookups in two groups, microService and core, from the day records, the shift
 * list and the list of people. One helper turns a day's record into swipe details, which the
 * correction answers send as they are and the shift-change answer extends. Both groups send the
 * same options and rights under different keys, so a change to those constants reaches both.
 */
import type {
  RegularizationOption,
  RegularizationRights,
  ShiftChangeData,
  SwipeDetails,
  WeeklyOffTables,
} from '../src/features/attendance/attendance.server'
import { addDays, dayOf, dayText, shiftsOf } from './attendance'
import type { Company, Person } from './company'
import type { Answers, Asking } from './suite'

// What the forms for a correction, another shift and another weekly off start with.

const blank = (text?: string | null) => text?.replace('T', ' ') ?? ''

/**
 * A punch that is missing goes out as an empty string, and one that is there loses its T:
 * 2024-05-01T09:02 becomes 2024-05-01 09:02.
 */
function swipeDetails(company: Company, person: Person, date: string): SwipeDetails {
  const { record } = dayOf(company, person, date)
  // A shift that ends earlier than it starts runs past midnight: 22:00 to 06:00 on 2024-05-01 is
  // scheduled to end at 2024-05-02 06:00.
  const isNight = record.shiftOut! < record.shiftIn!
  return {
    scheduleIn: `${date} ${record.shiftIn}`,
    scheduleOut: `${isNight ? addDays(date, 1) : date} ${record.shiftOut}`,
    actualIn: blank(record.inTime),
    actualOut: blank(record.outTime),
    preTime: '00:00',
    postTime: '00:00',
    totalWorked: record.workedMinutes,
    shiftName: record.result === 'WO' ? 'Weekly Off' : record.shiftName,
  }
}

const options: RegularizationOption[] = [
  { type: 'Regularization-TypeDropdown', title: 'Regularization' },
  ...[
    ['FORGOT', 'Forgot to punch'],
    ['READER', 'The reader was out of order'],
    ['VISIT', 'Visit to a customer or supplier'],
    ['CARD', 'New or lost card'],
  ].map(([title, desC1]) => ({ type: 'Regularization-Reason', title: title!, desC1 })),
]

const rights: RegularizationRights[] = [{ regulariseValid: 'Y', shiftchangeValid: 'Y' }]

/**
 * Gives an empty list, not an error, when nobody has the manager's code.
 */
const approversOf = ({ people }: Company, { manager }: Person) =>
  people
    .filter(({ code }) => code === manager)
    .map(({ firstName, lastName }) => ({ name: `${firstName} ${lastName}`, levelId: 1 }))

export const microService: Answers['microService'] = {
  getParallelRegularizationExecution: ({ company, person, body }) => ({
    configDetails: options,
    // The last two ask for a remark.
    validationDetails: ['0', '0', '0', '1', '0'].map(val => ({ val })),
    swipeRegDetailsOne: [swipeDetails(company, person, body.SelectedDate)],
    swipeRegDetailsTwo: rights,
    approverDetails: approversOf(company, person),
  }),

  shiftChangeInfo({ company, person, query }): ShiftChangeData {
    const date = query.SelectedDate!
    const day = swipeDetails(company, person, date)
    const { result } = dayOf(company, person, date).record
    // The dropdown leaves out the shift that the day already has. On a weekly off day.shiftName is
    // 'Weekly Off', so no shift is left out unless it bears that name.
    return {
      shiftDetails: [{ ...day, date: `${date}T00:00:00`, showDate: date, result, shiftChangeValid: 'Y' }],
      shiftDropDownValues: shiftsOf()
        .filter(({ name }) => name !== day.shiftName)
        .map(({ id, name, from, to }) => ({ shiftID: id, shiftName: `${name}, ${from} to ${to}` })),
    }
  },

  get_shift_details: () => shiftsOf().map(({ id, name }) => ({ ShiftID: id, ShiftName: name })),
}

/**
 * Turns 2024-05-01 into 01/05/2024.
 */
const dayFirst = (date: string) => date.split('-').reverse().join('/')

export const core: Answers['core'] = {
  aur_leave_type_change_hrs: () => ({}),

  // The dates are compared as text, which works only while the year stands first and the parts
  // have a fixed width. Today still gets its swipe details.
  regularization_info: ({ company, person, body }: Asking) => ({
    Table1: rights,
    Table2: options,
    // A day to come has nothing to correct.
    Table3:
      body.SelectedDate > dayText(company.now()) ? [] : [swipeDetails(company, person, body.SelectedDate)],
  }),

  get_weeklyoff_details_old({ company, person }): WeeklyOffTables {
    const today = dayText(company.now())
    return {
      Table2: shiftsOf().map(({ id, name }) => ({ ShiftId: id, ShiftName: name })),
      Table3: approversOf(company, person).map(({ name }) => ({ ApproverName: name })),
      Table4: [{ FROMDt: dayFirst(today), TODt: dayFirst(addDays(today, 30)) }],
    }
  },
}
