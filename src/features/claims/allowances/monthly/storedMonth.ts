/*
 * Shows a stored monthly claim for reading. `storedMonth` gives a `StoredClaim` the fetch, the
 * body and the saved ticks; that class loads the claim by the id in the address and hands it to
 * `monthClaimDetails`. The month's facts come first, then the rows with the leave travel line and
 * the files, and last the journey's own section. A caller that passes its own `amounts` replaces
 * the rows and nothing else.
 */
import { until } from 'lit/directives/until.js'
import { type AnyView, html, nothing, t } from '#frame/view'
import { findColleague } from '#ui/directory.server'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { table } from '#ui/table'
import { knownTotal, storedFiles } from '../../bank/read/claimParts'
import { vehicleDetails } from '../../bank/vehicleDetails'
import { claimMoney } from '../../core/money'
import type { AddressedClaim } from '../selection'
import { StoredClaim } from '../storedClaim'
import { getMonthlyClaimDetails, type MonthClaim } from './stored.server'
import { withLeaveTravel } from './withLeaveTravel'

/** The directory knows whose code it is. */
function superior(code: string) {
  const unnamed = t('Of the person stood in for')
  const named = findColleague(code).then(found =>
    found?.name ? t('Stood in for {name}', { name: found.name }) : unnamed,
  )
  // The code is readable at once, with the general line under it until the directory answers. The
  // catch turns a failed lookup into that same line, so the claim still shows without the
  // directory.
  return html`${code} <small class="d-block fw-normal">${until(
    named.catch(() => unnamed),
    unnamed,
  )}</small>`
}

/** The month, its days, the scale at which it was claimed, and the vehicle. */
function monthDetails(claim: MonthClaim) {
  // A `NoOfDays` of 0 becomes undefined and so counts as absent, while 0 days of leave or of work
  // from home is passed on as a number. The directory is asked only where there is a code.
  const values = {
    'Claim for the month of': claim.Month,
    'No of Days on Leave:': claim.LeaveCount,
    'Work From Home(Days) :': claim.WFHCount,
    'Claiming at higher scale': claim.HigherScalePost,
    'Working as': claim.WorkingAs,
    'Permanently Officiating': claim.IsPermanentlyOfficiating && t('Yes'),
    'No. Of Days': claim.NoOfDays || undefined,
    'Letter No.': claim.LetterNo,
    'Pf Index No.': claim.PfIndexNo && superior(claim.PfIndexNo),
    'Reporting Designation': claim.ReportingDesignation,
  }
  return html`${section({ title: t('Month') }, facts(values, { isInPairs: true }))} ${vehicleDetails(claim.vehicleDetail)}`
}

function claimedRows({ rows }: MonthClaim) {
  type Row = (typeof rows)[number]
  // A row without `Litre` gets no second line, so only what was claimed by litres names its rate.
  const name = ({ ClaimSubDesc, Litre, RatePerLitre }: Row) =>
    html`${t(ClaimSubDesc) || '–'} ${Litre ? html`<small class="d-block">${t('{litres} litres at {rate}', { litres: Litre.toString(), rate: claimMoney(RatePerLitre) })}</small>` : nothing}`
  // Cells and foot read the same field, so a column's total is that of the amounts above it. Both
  // fall back to a dash where `claimMoney` gives nothing to show.
  const column = (label: string, of: 'ClaimAmount' | 'ApprovedAmount') => ({
    label,
    cell: (row: Row) => claimMoney(row[of]) || '–',
    foot: claimMoney(knownTotal(rows.map(row => row[of]))) || '–',
    isNumber: true,
  })
  // The approved column appears once at least one row has an approved amount; until then the
  // claimed column stands alone.
  return table({
    label: t('Claim Details'),
    rows,
    columns: [
      { label: t('Sub Category'), cell: name, foot: t('Total Amount Payable') },
      column(t('Claimed'), 'ClaimAmount'),
      ...(rows.some(row => row.ApprovedAmount) ? [column(t('Approved'), 'ApprovedAmount')] : []),
    ],
  })
}

function leaveTravelDetails({ LeaveTravel: travel }: MonthClaim) {
  if (!travel) return nothing
  const values = {
    'Claim Amount': claimMoney(travel.ClaimAmount),
    'Exempt amount': claimMoney(travel.ExemptAmount),
    'Taxable amount': claimMoney(travel.TaxableAmount),
    'Journey (from, to)': travel.LTASource,
    Persons: travel.Persons.map(({ name }) => name).join(', '),
  }
  return section({ title: t('Leave Travel') }, facts(values, { isInPairs: true }))
}

/** A month's claim to read. `amounts` takes the place of its rows, for somebody who may change them. */
export const monthClaimDetails = (claim: MonthClaim, amounts: unknown = claimedRows(claim)) => html`
  ${monthDetails(claim)}
  ${section({ title: t('Claim Details') }, html`<div class="stack">${amounts} ${withLeaveTravel(claim.LeaveTravel)} ${storedFiles(claim.FilePath)}</div>`)}
  ${leaveTravelDetails(claim)}`

/** Either monthly form in read mode. */
export const storedMonth = (host: AnyView, selection: AddressedClaim) =>
  new StoredClaim<MonthClaim>(host, {
    // Asked for through a function, because the selection is filled from the address only when the
    // host connects. Outside read mode `claimToRead` is undefined, and so is the id.
    claimId: () => selection.claimToRead?.claimRequestId,
    fetch: getMonthlyClaimDetails,
    body: monthClaimDetails,
    // Each id is a place, counted from 0, in the type's disclaimers: an id of "2" belongs to the
    // third. Without this, `StoredClaim` would show them all as accepted.
    ticksOf: claim => claim.ObjDisclaimerList,
  })
