/*
 * Asks the servers for an employee's month and brings the replies into one `MonthFigures`.
 * `getMonthFigures` picks the route by `isOld`: the chain needs the vehicle before it can ask for
 * the fuel rate, while the combined reply is reshaped by its decoder. Both routes share the
 * decoders for the rate and the liaison row, so a change to either affects both.
 */
import { type Day, writeDay } from '#base/days'
import { count, first, map, number, record, text, yes } from '#server/read'
import { microService, orNone, quiet } from '#server/servers'
import { amount } from '#ui/money'
import { getVehicleDetail, isVehicle, vehicle } from '../../bank/vehicle.server'
import { readStep } from '../steps'
import { conveyanceId, type MonthFigures } from './month'
import { type ConfiguredMonthly, choices } from './setUp.server'

const liaison = record({
  LiaisonOfficer: yes,
  VehicleApplicable: yes,
  PermanentlyOffic: yes,
})

/**
 * Takes the rate from the first row; without a row it is undefined.
 */
const rate = map(first(record({ fuelRate: amount })), row => row?.fuelRate)

interface Question extends ConfiguredMonthly {
  date: Day
}

/**
 * The claim type stays text here and the date goes as month/day/year, such as '151' and
 * '11/01/2026'.
 */
export const getFuelRate = ({ claimTypeId, date }: Question, fuelTypeId: string, noOfWorkingDays: number) =>
  microService.post(
    'getFuelRate',
    {
      claimTypeId,
      claimSubTypeID: conveyanceId,
      fuelTypeId,
      date: writeDay(date, 'MM/DD/YYYY'),
      noOfWorkingDays,
    },
    rate,
    orNone,
  )

/**
 * Unlike the fuel rate request, this one sends the claim type as a number and the date
 * unformatted: 151 and '2026-11-01'.
 */
export const getLiaisonPercentage = ({ claimTypeId, date }: Question) =>
  microService.post(
    'getLiaisonPercentage',
    { date, claimTypeID: Number(claimTypeId) },
    record({ table1: first(liaison), table2: choices }),
    orNone,
  )

async function byChain(question: Question, signal: AbortSignal): Promise<MonthFigures> {
  const row = await readStep('getVehicleDetails', signal, () =>
    getVehicleDetail(question.claimTypeId, question.date),
  )
  // Neither request needs the other's answer, so they run together; if one fails, the whole month
  // fails. The rate is asked for only where the row is a vehicle, as its fuel type and working
  // days are part of the question.
  const [fuelRate, { table1, table2 }] = await Promise.all([
    row && isVehicle(row)
      ? readStep(undefined, signal, () => getFuelRate(question, row.fuelTypeId, row.noOfWorkingDays))
      : undefined,
    readStep('getLiaisonPercentage', signal, () => getLiaisonPercentage(question)),
  ])
  // Without a row the counts become 0, but `homeDays` stays undefined, so unknown differs from
  // none. This route sets no `suspension`, and the combined one no `havePapersRunOut`.
  return {
    vehicle: row,
    fuelRate,
    liaison: table1,
    days: table2,
    leaveCount: row?.leaveCount ?? 0,
    sabbaticalCount: row?.sabaticalCount ?? 0,
    homeDays: row?.wfhCount,
    foreignDays: row?.foreignDays ?? 0,
    note: row?.noteDesc ?? '',
    havePapersRunOut: row?.isDocumentExpired,
  }
}

/**
 * `suspension` turns from a flag into a text. The `||` also replaces an empty message, so somebody
 * suspended has a text that tests as true.
 */
const combined = map(
  record({
    vehicleDetail: first(vehicle),
    getFuelUnitsRateByFuelTypeId: rate,
    bindLiaisonPercentage: first(liaison),
    daysList: choices,
    getLeaveCountonMonth: first(
      record({ Count: count, SabaticalCount: count, WFHCount: number, ForeignDays: count }),
    ),
    noteDescSubtypeWise: first(record({ NoteDesc: text })),
    suspension: first(record({ IsSuspension: yes, Message: text })),
  }),
  ({ getLeaveCountonMonth: leave, suspension, ...reply }): MonthFigures => ({
    vehicle: reply.vehicleDetail,
    fuelRate: reply.getFuelUnitsRateByFuelTypeId,
    liaison: reply.bindLiaisonPercentage,
    days: reply.daysList,
    leaveCount: leave?.Count ?? 0,
    sabbaticalCount: leave?.SabaticalCount ?? 0,
    homeDays: leave?.WFHCount,
    foreignDays: leave?.ForeignDays ?? 0,
    note: reply.noteDescSubtypeWise?.NoteDesc ?? '',
    suspension: suspension?.IsSuspension
      ? suspension.Message || 'You are under suspension in this month.'
      : undefined,
  }),
)

export const getVehicleDetail_v2 = ({ claimTypeId, date }: Question) =>
  microService.post(
    'getVehicleDetail_v2',
    { claimTypeId: Number(claimTypeId), date: writeDay(date, 'MM/DD/YYYY') },
    combined,
    quiet,
  )

/** The same record from either configuration: a chain of requests, or one combined reply. */
export const getMonthFigures = (question: Question, signal: AbortSignal) =>
  question.isOld
    ? byChain(question, signal)
    : readStep('getVehicleDetails', signal, () => getVehicleDetail_v2(question))
