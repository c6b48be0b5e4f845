/*
 * Lays out one out-of-pocket claim for reading. `outOfPocketDetails` sets the order: heading,
 * month and kind, the officer's note, the claimed days with their total, the remarks, the approval
 * and the uploaded files. The controls in it are disabled and only display values. An approver's
 * `entry` takes the place of the remarks while the claim has none, and follows them where it has
 * some.
 */
import { inOneLine } from '#base/lines'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { radios } from '#ui/choices'
import { dayText, toldTime } from '#ui/dayName'
import { facts } from '#ui/facts'
import { tick } from '#ui/field'
import { section } from '#ui/section'
import { claimHeading, labelledAmount, storedFiles } from '../../bank/read/claimParts'
import { claimMoney } from '../../core/money'
import type { ClaimedDay, OutOfPocket } from './outOfPocket.server'

/**
 * The keys are the values that `Kind` may take in `outOfPocket.server`, so a new kind needs an
 * entry here as well. The names are translated where they are shown, and their order is that of
 * the radios.
 */
export const expenseKinds = {
  Holiday: 'Sunday / Holiday Payment',
  ExtendedHours: 'Extended Business Hrs',
} as const

function claimedDay(day: ClaimedDay) {
  // Serves as the heading and as the article's accessible name, such as "Sunday, 21 Jun 2026"; a
  // dash stands in where neither day nor date is known.
  const name = inOneLine(t(day.Day), dayText(day.ClaimDate)) || '–'
  // A missing time or duration shows as a dash, but the exception's reason is left out altogether
  // when there is none.
  return html`<article class="stack border rounded-4 p-3" aria-label=${name}>
    <b class="d-flex justify-content-between gap-2"><span>${name}</span><span>${claimMoney(day.Amount)}</span></b>
    ${facts({ 'In Time': toldTime(day.InTime), 'Out Time': toldTime(day.OutTime), Duration: day.Duration }, { missing: '–' })}
    ${day.ExceptionReason ? facts({ 'Exception Reason': day.ExceptionReason }) : nothing}
  </article>`
}

/**
 * An empty list gives no section, so no title stands over nothing.
 */
const filesUnder = (title: string, files: OutOfPocket['FilePath']) =>
  files.length ? section({ title }, html`<div class="stack">${storedFiles(files)}</div>`) : nothing

function month(claim: OutOfPocket) {
  const dates = {
    'Submitted Date': dayText(claim.SubmittedDate),
    'Payment Date': dayText(claim.PaymentDate),
  }
  // The radios show both kinds with the claim's own checked, or neither where it has no kind.
  // `onChange` has nothing to do, as they are disabled.
  return html`<div class="stack gap-3 mt-3">
    ${facts(dates, { missing: '–', isInPairs: true })}
    ${facts({ 'Holiday / Extn Business Hrs Claiming for the month': claim.Month }, { missing: '–' })}
    ${radios({
      id: 'kindOfWork',
      label: t('Kind of work'),
      value: claim.Kind,
      choices: Object.entries(expenseKinds).map(([value, name]) => ({ value, label: t(name) })),
      isDisabled: true,
      onChange: () => {},
    })}
  </div>`
}

/**
 * The tick is shown on for every claim and is not read from a field; the id, name and designation
 * under it come from the claim.
 */
const approvingOfficer = ({ ApproverId, ManagerName, ManagerDesignation }: OutOfPocket) =>
  section(
    { title: t('Approval') },
    html`<div class="stack">
      ${tick({ label: t('Approval taken from DGM/GM/CGM/DMD'), isOn: true, isDisabled: true, onChange: () => {} })}
      ${facts(
        { 'DGM/GM/CGM/DMD PF ID': ApproverId, Name: inOneLine(ManagerName, ManagerDesignation) },
        { missing: '–', isInPairs: true },
      )}
    </div>`,
  )

/** An out-of-pocket claim to read. `entry` is an approver's field for the remark. */
export const outOfPocketDetails = (claim: OutOfPocket, entry?: TemplateResult) => html`
  ${claimHeading({ ...claim, ClaimID: claim.claimRequestId, PrintFileName: '' }, 'PF Index No')} ${month(claim)}
  ${filesUnder(t('Upload file for Sunday / Holiday payment Approved note'), claim.ApprovedNote)}
  ${section(
    { title: t('Claimed days') },
    html`<div class="stack">${claim.days.map(claimedDay)} ${labelledAmount(t('Total Amount Claimed'), claim.TotalAmount)}</div>`,
  )}
  ${entry && !claim.ApproverRemarks ? nothing : html`<div class="mt-3">${facts({ 'Approver Remarks': claim.ApproverRemarks }, { missing: '–' })}</div>`}
  ${entry}
  ${approvingOfficer(claim)} ${filesUnder(t('Uploaded File'), claim.FilePath)}`
