/*
 * Answers the questions a form for the monthly allowances asks before saving: which months are
 * open, what each sub-type allows, and the vehicle, leave and fuel rate of a month. Most replies
 * are reshaped from one month record, so a change to that record shows in several of them. The
 * lists of open months and unused travel blocks are also what the saving code checks against, so
 * what is offered here and what is accepted there stay in step.
 */
import { endOfMonth, financialYear } from '#base/days'
import { day } from '#server/readDates'
import { firstDayOf } from '#suite/calendar'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { subTypeOf, typeOf } from '../catalogue'
import { dayFirst, lastMonths, monthId, monthName, readDay, standingClaims, todayIn } from './common'
import {
  entitlementsOf,
  hasOldConfiguration,
  liaisonAmount,
  type Month,
  monthOf,
  noVehicle,
  posts,
} from './months'
import { allowanceIds } from './types'

/** Of the last four months, those without a claim: both allowances pay for the same expenses. */
export function openMonths({ company, person }: Asking, year?: string) {
  // A claim's month is the date of its first line. Claims of both types are gathered, so one of
  // either type closes the month for the other.
  const claimed = [allowanceIds.ThreeInOne, allowanceIds.FiveInOne]
    .flatMap(typeId => standingClaims(company, person.code, typeId))
    .map(({ vouchers }) => vouchers[0]?.ClaimDate)
  return lastMonths(company, 4, year).filter(month => !claimed.includes(month))
}

/**
 * One employee has blocks; the others get an empty list, so any block they send is refused on
 * saving.
 */
export function leaveTravelBlocks({ company, person }: Asking) {
  if (person.code !== 'E1008') return []
  const used = standingClaims(company, person.code, allowanceIds.FiveInOne).flatMap(
    ({ details }) => (details.LeaveTravel as { EligibilityIDs?: string[] } | undefined)?.EligibilityIDs ?? [],
  )
  // The place in the list makes both the id and the year. If the financial year starts in 2024,
  // the first is block 1, from 01/04/2021 to 31/03/2022, and the fourth starts in 2024 with no
  // amount. Used blocks are removed last, so the rest keep their ids; claims store these, and a
  // new order would change their meaning.
  return [15_000.75, 20_000, 22_500, null]
    .map((EligibilityAmt, at) => {
      const year = financialYear(firstDayOf(company)).year - 3 + at
      return { ID: at + 1, FromDate: `01/04/${year}`, ToDate: `31/03/${year + 1}`, EligibilityAmt }
    })
    .filter(({ ID }) => !used.includes(String(ID)))
}

/**
 * Without a date in the body, the month is that of today.
 */
const askedMonth = ({ company, person, body }: Asking) =>
  monthOf(company, person.code, body.date ? readDay(body.date) : todayIn(company))

const liaisonRow = ({ isLiaisonOfficer }: Month) => ({
  LiaisonAmount: isLiaisonOfficer ? liaisonAmount : null,
  LiaisonOfficer: isLiaisonOfficer,
  PermanentlyOffic: isLiaisonOfficer,
  VehicleApplicable: true,
})

const dayRows = ({ days }: Month) =>
  Array.from({ length: days }, (_, at) => ({ ID: at + 1, Name: String(at + 1) }))

/**
 * The list is empty when the month lacks a rate or a vehicle; a rate of 0 counts as none.
 */
const rateRows = ({ fuelRate, vehicle }: Month) => (fuelRate && vehicle ? [{ fuelRate }] : [])

/**
 * Hidden sub-types are sent too, with IsView false, though saving refuses them. The balance is in
 * litres where the month's fuel goes by litres.
 */
function eligibility(asking: Asking) {
  const type = typeOf(asking.company, asking.body.claimTypeId)
  return entitlementsOf(askedMonth(asking), asking.body).map(({ id, code, isShown, most }) => ({
    ClaimSubTypeID: id,
    ClaimSubCode: code,
    ClaimSubDesc: subTypeOf(type, id).name,
    IsView: isShown,
    BalanceEligibility: most.toNumber(),
  }))
}

/**
 * Only the id and the name of a post are sent, and both lists of posts are the same.
 */
const postRows = () => posts.map(({ ID, Name }) => ({ ID, Name }))

export const microService: Answers['microService'] = {
  getBindClaimCheckApiConfig: ({ person }) => [{ Status: hasOldConfiguration(person.code) ? 1 : 2 }],

  getClaimMonths: asking =>
    openMonths(asking, asking.query.year).map(month => ({
      ID: monthId(month),
      Month: monthName(month),
      Date: dayFirst(month),
      NoOfDays: Number(endOfMonth(month).slice(8)),
      EmployeeGroup: 'Officers',
      EmployeeSubGroup: null,
    })),

  claim_get_sub_type_ms_v2: asking =>
    typeOf(asking.company, asking.query.ClaimTypeID).describe?.({ ...asking, body: {} }),

  getclaimingdetail: postRows,
  getworkingdetail: postRows,

  getVehicleDetail(asking) {
    const month = askedMonth(asking)
    return [
      {
        ...(month.vehicle ?? noVehicle),
        IsDocumentExpired: month.havePapersRunOut,
        NoOfWorkingDays: month.days - month.leave,
        LeaveCount: month.leave,
        SabaticalCount: month.sabbatical,
        WfhCount: month.homeDays,
        ForeignDays: month.foreignDays,
        NoteDesc: month.note,
      },
    ]
  },

  getFuelRate: asking => rateRows(askedMonth(asking)),

  // Unlike the calls that use askedMonth, this one needs a date, and in the form YYYY-MM-DD; it
  // does not fall back on today.
  getLiaisonPercentage({ company, person, body }) {
    const month = monthOf(company, person.code, day('YYYY-MM-DD')(body.date) ?? refuse('This is no date.'))
    return { table1: [liaisonRow(month)], table2: dayRows(month) }
  },

  // Gathers into one reply what the smaller calls give apart, from a single look at the month.
  // Without a vehicle, the fuel rate field carries the missing vehicle's own value, not an empty
  // list.
  getVehicleDetail_v2(asking) {
    const month = askedMonth(asking)
    return {
      vehicleDetail: month.vehicle ?? noVehicle,
      getFuelUnitsRateByFuelTypeId: month.vehicle && rateRows(month),
      bindLiaisonPercentage: liaisonRow(month),
      daysList: dayRows(month),
      getLeaveCountonMonth: {
        Count: month.leave,
        SabaticalCount: month.sabbatical,
        WFHCount: month.homeDays,
        ForeignDays: month.foreignDays,
      },
      noteDescSubtypeWise: [{ NoteDesc: month.note }],
      suspension: month.isSuspended
        ? {
            IsSuspension: true,
            Message: 'While you are under suspension, only newspaper and mobile are paid.',
          }
        : null,
    }
  },

  get3in1Eligibility: eligibility,
  get3in1Eligibility_v2: eligibility,
  get5in1Eligibility: eligibility,
  get5in1LtaEligibility: leaveTravelBlocks,
}
