import { type Day, eachDay, endOfMonth, startOfMonth } from '#base/days'
import { firstDayOf } from '#suite/calendar'
import { type Company, personOf } from '#suite/company'
import { partOn } from '#suite/time/attendance'
import { isWorkday, requestsOn } from '#suite/time/workDays'
import { type Money, sum } from '#ui/money'

/** Their servers still answer each step of a month by itself. */
export const hasOldConfiguration = (code: string) => ['E1007', 'E1011'].includes(code)

const car = {
  VehicleType: 'Car',
  VehicleNumber: 'MH12 QR 7315',
  CubicCapacity: 1197,
  FuelType: 'Petrol',
  FuelTypeId: 1,
  ReimbursementType: 'By litres',
  IsReimbursementTypeID: false,
}

const scooter = { ...car, VehicleType: 'Scooter', VehicleNumber: 'MH12 TD 0442', CubicCapacity: null }

export const noVehicle = {
  VehicleType: 'No Vehicle',
  VehicleNumber: null,
  CubicCapacity: null,
  FuelType: null,
  FuelTypeId: null,
  ReimbursementType: null,
  IsReimbursementTypeID: false,
}

const vehicleOf = (code: string) =>
  ['E1009', 'E1011'].includes(code) ? undefined : code === 'E1001' ? car : scooter

/** What the bank has on record of a person's month. */
export function recordOf(company: Company, code: string, day: Day) {
  const is = (monthsBefore: number, ...codes: string[]) =>
    startOfMonth(day) === startOfMonth(firstDayOf(company), -monthsBefore) && codes.includes(code)
  return {
    days: Number(endOfMonth(day).slice(8)),
    vehicle: vehicleOf(code),
    fuelRate: is(3, 'E1001', 'E1007') ? null : 95.41,
    sabbatical: is(3, 'E1008') ? 5 : 0,
    foreignDays: is(1, 'E1008') ? 10 : 0,
    havePapersRunOut: is(2, 'E1007'),
    isSuspended: code === 'E1003',
    /** Liaison officers are permanently officiating too. */
    isLiaisonOfficer: ['E1008', 'E1011'].includes(code),
    leave: 0,
    homeDays: 0,
    note: null as string | null,
  }
}

export type Month = ReturnType<typeof recordOf>

/** The same with the days away that the person's calendar has. */
export function monthOf(company: Company, code: string, day: Day): Month {
  const record = recordOf(company, code, day)
  const person = personOf(company, code)
  const workdays = eachDay(startOfMonth(day), endOfMonth(day)).filter(date =>
    isWorkday(company, person, date),
  )
  const daysOf = (kind: 'LMS' | 'WFH') =>
    workdays.reduce((sum, date) => {
      const granted = requestsOn(company, person, date).find(
        ({ module, subModule, status }) => status === 'Approved' && [module, subModule].includes(kind),
      )
      return sum + (granted ? (/half/i.test(partOn(granted, date) ?? '') ? 0.5 : 1) : 0)
    }, 0)
  const [leave, homeDays] = [daysOf('LMS'), daysOf('WFH')]
  return {
    ...record,
    // Who is away on every working day is so for the whole month.
    leave: leave === workdays.length ? record.days : leave,
    homeDays,
    note: leave || homeDays ? 'Conveyance is not paid for days of leave or of work from home.' : null,
  }
}

export const liaisonAmount = 250

/** What a whole month in each pays, in per cent of one's own scale. */
export const posts = [
  { ID: 2, Name: 'Scale II', percent: 150 },
  { ID: 3, Name: 'Scale III', percent: 200 },
]

export const postOf = (id: unknown) => posts.find(({ ID }) => ID === Number(id))

/** What a lookup or a save says about the scale and the vehicle. */
export interface Claimed {
  claiming?: unknown
  selectday?: unknown
  working?: unknown
  /** Of officiating. */
  selectedDays?: unknown
  isVehicleTypeId?: unknown
}

export const goesByLitres = (month: Month, claimed: Claimed) => !!month.vehicle && !claimed.isVehicleTypeId

function raiseOf({ days }: Month, { claiming, selectday, working, selectedDays }: Claimed) {
  const post = postOf(working) ?? postOf(claiming) ?? posts[0]!
  const raisedDays = postOf(working) ? days : Number(postOf(claiming) ? selectday : selectedDays) || 0
  return (base: Money) => base.plus(base.times((post.percent - 100) * raisedDays).div(100 * days))
}

/** The month's entitlement for each sub-type; a conveyance by litres is given in litres. */
export function entitlementsOf(month: Month, claimed: Claimed) {
  const raised = raiseOf(month, claimed)
  const isByLitres = goesByLitres(month, claimed)
  const daysAtWork = Math.max(0, month.days - month.leave - month.homeDays - month.foreignDays)
  const conveyance = raised(sum([isByLitres ? 45 : 1200]))
    .times(daysAtWork)
    .div(month.days)
  const entertainment = raised(sum([500])).plus(month.isLiaisonOfficer ? liaisonAmount : 0)
  return [
    { id: 31, code: 'Newspaper', isShown: true, most: raised(sum([300])).round() },
    { id: 32, code: 'Entertainment', isShown: !month.isSuspended, most: entertainment.round() },
    { id: 33, code: 'Conveyance', isShown: !month.isSuspended, most: conveyance.round(isByLitres ? 1 : 0) },
    { id: 101, code: 'Mobile3in1', isShown: !!month.vehicle, most: sum([400]) },
  ]
}
