/*
 * Files and shows the two monthly allowances that bundle several sub-types into one claim. Both go
 * through the same saving code, which differs by type only in who may claim. Each line is checked
 * against what the month entitles the employee to, then kept with a second figure for the
 * employee's own scale, and filed as submitted. The month of a claim is read from its first line,
 * so its lines must share one date. Samples take the same path through the entitlements and the
 * kept figures.
 */
import { startOfMonth } from '#base/days'
import { type Company, findPerson, personOf } from '#suite/company'
import type { InPart } from '#suite/sent'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { type Amount, sum } from '#ui/money'
import { subTypeOf, typeOf } from '../catalogue'
import { vouchersOf } from '../saving'
import { claimFor, fileClaim, type Line, type SampleClaim, statusOf } from '../store'
import { decrypted, monthName, monthsAgo, readDay, storedFiles, submitted } from './common'
import { leaveTravelBlocks, openMonths } from './monthlyLookups'
import {
  type Claimed,
  entitlementsOf,
  goesByLitres,
  type Month,
  monthOf,
  noVehicle,
  postOf,
  recordOf,
} from './months'
import { allowanceIds } from './types'

/**
 * The limit is in litres for fuel that goes by litres, and in money otherwise. A sub-type that is
 * not shown for the month is refused like an unknown one.
 */
const mostFor = (month: Month, claimed: Claimed, { ClaimSubTypeID }: Line) =>
  entitlementsOf(month, claimed).find(({ id, isShown }) => isShown && id === Number(ClaimSubTypeID))?.most ??
  refuse('This sub-type cannot be claimed for the month.')

const isFuel = (month: Month, claimed: Claimed, line: Line) =>
  line.ClaimSubTypeID === '33' && goesByLitres(month, claimed)

function checkLine(month: Month, claimed: Claimed, line: Line, name: string) {
  const most = mostFor(month, claimed, line)
  // Litres are rounded only when that raises them: 45.6 counts as 46, while 45.4 stays. At a rate
  // of 100 the ceilings are 4600 and 4540, so a claim for the rounded litres fits either way.
  // Without a rate the ceiling is 0.
  const litres = most.round().gt(most) ? most.round() : most
  const ceiling = isFuel(month, claimed, line) ? litres.times(month.fuelRate ?? 0).round() : most
  if (sum([line.ClaimAmount]).lte(0)) refuse('Every sub-type needs an amount.')
  if (ceiling.lt(line.ClaimAmount!)) refuse(`${name} is above your eligibility for the month.`)
}

/** A line keeps what it would come to at the employee's own scale, and a conveyance its litres and rate. */
function kept(month: Month, claimed: Claimed & { Litre?: Amount; RatePerLitre?: Amount }, line: Line): Line {
  // Only the vehicle type is passed on, so posts claimed or worked in do not raise this figure.
  const own = mostFor(month, { isVehicleTypeId: claimed.isVehicleTypeId }, line)
  // OtherAmount is the smaller of the two: with 1500 at the own scale, a claim of 2000 keeps 1500
  // and one of 1200 keeps 1200. For fuel it is in litres, not in money.
  if (!isFuel(month, claimed, line))
    return { ...line, OtherAmount: own.lt(line.ClaimAmount!) ? own.toString() : line.ClaimAmount }
  const Litre = sum([claimed.Litre])
  return {
    ...line,
    Litre: Litre.toString(),
    RatePerLitre: String(claimed.RatePerLitre),
    OtherAmount: (own.lt(Litre) ? own : Litre).toString(),
  }
}

function save(sent: Asking, typeId: number) {
  const asking = decrypted(sent)
  const { company, person, body } = asking
  // What is left of the body becomes the details, from which getMonthlyClaimDetails reads the
  // posts, letter and days. The disclaimers are kept under a shorter name.
  const { XMLVariable1: _, ObjDisclaimerList: disclaimers, ...details } = body
  const lines = vouchersOf(asking)
  const first = startOfMonth(readDay(body.date))
  const month = monthOf(company, person.code, first)
  // Ties the body to the call it came by. The type must be a number; the same digits as text are
  // refused.
  if (body.claimTypeId !== typeId) refuse('This claim is of another type.')
  if (typeId === allowanceIds.FiveInOne && person.code === 'E1005')
    refuse('You are not eligible for this claim type.')
  // openMonths and the detail look only at the first line's date, so a line of another month would
  // go unnoticed there.
  if (lines.some(({ ClaimDate }) => ClaimDate !== first)) refuse('A row is not of the month that is claimed.')
  if (!openMonths(asking).includes(first)) refuse(`${monthName(first)} has been claimed already.`)
  // Days and leave must fit into the month: with 31 days and 4 of leave, 27 pass and 28 are
  // refused.
  if (Number(body.selectday || body.selectedDays || 0) + month.leave > month.days)
    refuse('The month has not so many days.')
  // Blocks used by a standing claim are no longer in this list. The ids are compared as text, as
  // claims keep them.
  const open = leaveTravelBlocks(asking).map(({ ID }) => String(ID))
  if (body.LeaveTravel?.EligibilityIDs.some((id: string) => !open.includes(id)))
    refuse('A block has been used already.')
  for (const line of lines)
    checkLine(month, body, line, subTypeOf(typeOf(company, typeId), line.ClaimSubTypeID).name)
  const vouchers = lines.map(line => kept(month, body, line))
  const claim = fileClaim(company, person, {
    typeId,
    vouchers,
    isSubmit: true,
    details: { ...details, disclaimers },
  })
  return good({ claimID: Number(claim.id) }, { message: submitted(claim) })
}

export const microService: Answers['microService'] = {
  save_apply_3in1_claim: asking => save(asking, allowanceIds.ThreeInOne),
  save_apply_5in1_claim: asking => save(asking, allowanceIds.FiveInOne),

  getMonthlyClaimDetails(asking) {
    const { company, query } = asking
    const claim = claimFor(asking, query.claimID)
    const { details, vouchers, employee, typeId } = claim
    const first = vouchers[0]?.ClaimDate ?? ''
    const month = monthOf(company, employee, first)
    const manager = findPerson(company, personOf(company, employee).manager)
    const isApproved = statusOf(company, claim) === 'Approved'
    // The month's leave, vehicle and note come from monthOf on reading, not from the claim. A
    // count of days that is 0 or missing shows as null.
    const head = {
      Month: monthName(first),
      vehicleDetail: goesByLitres(month, details) ? month.vehicle : noVehicle,
      LeaveCount: month.leave,
      WFHCount: typeId === allowanceIds.FiveInOne ? month.homeDays : null,
      HigherScalePost: postOf(details.claiming)?.Name ?? null,
      WorkingAs: postOf(details.working)?.Name ?? null,
      IsPermanentlyOfficiating: !!details.IsPermanentlyOfficiating,
      LetterNo: details.LetterNo ?? null,
      PfIndexNo: details.PfIndexNo ?? null,
      ReportingDesignation: details.IsPermanentlyOfficiating ? manager?.designation : null,
      NoOfDays: Number(details.selectday || details.selectedDays) || null,
      NoteDesc: month.note,
      LeaveTravel: (details.LeaveTravel ?? null) as InPart | null,
      FilePath: storedFiles(details.FilePath),
      ObjDisclaimerList: (details.disclaimers ?? null) as { id: number; isCheck: boolean }[] | null,
    }
    // An approved line without an approved amount of its own counts as approved in full. Before
    // approval the field is null.
    const rows = vouchers.map(line => ({
      claimSubTypeId: Number(line.ClaimSubTypeID),
      ClaimSubDesc: subTypeOf(typeOf(company, typeId), line.ClaimSubTypeID).name,
      ClaimAmount: Number(line.ClaimAmount),
      ApprovedAmount: isApproved ? Number(line.ApprovedAmount ?? line.ClaimAmount) : null,
      Litre: line.Litre ?? null,
      RatePerLitre: line.RatePerLitre ?? null,
      OtherAmount: line.OtherAmount ?? null,
    }))
    return { table1: [head], table2: rows }
  },
}

/** The lines and the details of a sample that claims all that a month gives. */
export function wholeMonth(
  company: Company,
  employee: string,
  ago: number,
  claimed: Claimed = {},
): Pick<SampleClaim, 'employee' | 'vouchers' | 'details'> {
  const ClaimDate = monthsAgo(company, ago)
  const month = recordOf(company, employee, ClaimDate)
  const vouchers = entitlementsOf(month, claimed)
    .filter(({ id, isShown }) => isShown && !(id === 101 && claimed.claiming))
    .map(({ id, most }) => {
      const line = { ClaimSubTypeID: String(id), ClaimDate }
      // The amount uses whole litres but the kept Litre does not: 45.6 litres at 100 give 4600,
      // with 45.6 kept beside it. checkLine's ceiling allows that amount.
      const total = isFuel(month, claimed, line)
        ? most
            .round()
            .times(month.fuelRate ?? 0)
            .round()
        : most
      const amounts = { BillAmount: total.toString(), ClaimAmount: total.toString() }
      return kept(month, { ...claimed, Litre: most, RatePerLitre: month.fuelRate }, { ...line, ...amounts })
    })
  return {
    employee,
    vouchers,
    details: { ...claimed, disclaimers: [0, 1, 2].map(id => ({ id, isCheck: true })) },
  }
}

/**
 * These lie five and six months back, beyond the last four that openMonths offers.
 */
export const claims: Answers['claims'] = company => [
  {
    id: '801',
    typeId: allowanceIds.ThreeInOne,
    status: 'Approved',
    daysAgo: 135,
    ...wholeMonth(company, 'E1001', 5),
  },
  {
    id: '802',
    typeId: allowanceIds.FiveInOne,
    status: 'Approved',
    daysAgo: 165,
    ...wholeMonth(company, 'E1001', 6),
  },
]
