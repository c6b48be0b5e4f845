import { type Day, endOfMonth, startOfMonth } from '#base/days'
import type { Company } from '#suite/company'
import { type Money, sum } from '#ui/money'
import { monthsAgo } from './common'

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

/** What the bank knows of a person in the month of a day. */
export function monthOf(company: Company, code: string, day: Day) {
  const is = (count: number, ...codes: string[]) =>
    startOfMonth(day) === monthsAgo(company, count) && (!codes.length || codes.includes(code))
  const days = Number(endOfMonth(day).slice(8))
  return {
    days,
    vehicle: vehicleOf(code),
    fuelRate: is(3, 'E1001', 'E1007') ? null : 95.41,
    leave: is(2, 'E1001') ? days : is(1) ? 2 : 0,
    sabbatical: is(3, 'E1008') ? 5 : 0,
    homeDays: is(1) ? 3 : 0,
    foreignDays: is(1, 'E1008') ? 10 : 0,
    havePapersRunOut: is(2, 'E1007'),
    isSuspended: code === 'E1003',
    /** Liaison officers are permanently officiating too. */
    isLiaisonOfficer: ['E1008', 'E1011'].includes(code),
    note: is(1) ? 'Conveyance is not paid for days of leave or of work from home.' : null,
  }
}
export type Month = ReturnType<typeof monthOf>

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
