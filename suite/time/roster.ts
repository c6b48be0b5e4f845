import type { RosterEmployee, RosterRequest, RosterShift } from '#features/time/roster/roster.server'
import type { Answers } from '#suite/suite'

const shifts: RosterShift[] = [
  { ShiftId: '1', ShiftName: 'General', shiftColorCodeId: '1', OrderNo: 1 },
  { ShiftId: '2', ShiftName: 'Morning', shiftColorCodeId: '5', OrderNo: 2 },
  { ShiftId: '3', ShiftName: 'Night', shiftColorCodeId: '9', OrderNo: 3 },
  { ShiftId: '-0.01', ShiftName: 'No shift', shiftColorCodeId: '0', OrderNo: 4 },
]

const readDay = (text: string) => {
  const [day, month, year] = text.split('/').map(Number)
  return Date.UTC(year!, month! - 1, day)
}

const dayText = (time: number) => `${new Date(time).toISOString().slice(0, 10)}T00:00:00`

/** The days from one date to another, each with the shift that a person works in that week. */
function shiftsOf(number: number, from: number, to: number) {
  const days = Math.round((to - from) / 86_400_000) + 1
  return Array.from({ length: days }, (_, index) => {
    const time = from + index * 86_400_000
    const week = Math.floor(time / 604_800_000)
    return { Date: dayText(time), ShiftID: shifts[(week + number) % 3]!.ShiftId }
  })
}

export const core: Answers['core'] = {
  fetchRosterDetails({ company, person, body }) {
    const { FromDate, ToDate, SearchText = '', PageIndex, PageSize } = body as RosterRequest
    const [from, to] = [readDay(FromDate), readDay(ToDate)]
    const team = company.people.filter(
      ({ manager, firstName, lastName, code }) =>
        manager === person.code &&
        `${firstName} ${lastName} ${code}`.toLowerCase().includes(SearchText.toLowerCase()),
    )
    const start = (Number(PageIndex) - 1) * PageSize
    return {
      Table1: [{ FromDate: dayText(from + 29 * 86_400_000), Todate: dayText(to) }],
      Table2: {
        EmployeeList: team.slice(start, start + PageSize).map(
          ({ code, firstName, lastName, photo }, index): RosterEmployee => ({
            EmployeeCode: code,
            EmployeeName: `${firstName} ${lastName}`,
            EmployeePhoto: photo,
            ShiftsList: shiftsOf(index, from, to),
          }),
        ),
      },
      Table3: [{ CountMessage: `${team.length} employees` }],
    }
  },
  fetchShiftWiseResourceCount: () => ({
    Table1: shifts,
    Table2: { Shifts: shifts },
    Table3: [{ ApplyWOPatternAccess: '1' }],
    Table4: [{ RosterTransfer: '1' }],
  }),
}
