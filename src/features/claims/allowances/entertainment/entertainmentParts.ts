/*
 * Draws an entertainment claim for reading: its past payments as a table, and its month, role and
 * amounts as a list of facts. entertainmentFigures takes a partial claim, so the form can use it
 * while the amounts are still on their way, and entertainmentDetails uses it for a whole claim.
 * Which rows it fills depends on which keys the caller passes, not just on their values.
 */
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import type { Fetched } from '#ui/states'
import { storedFiles } from '../../bank/read/claimParts'
import { claimMoney } from '../../core/money'
import { reimbursementHistory } from '../foldedCard'
import type { Entertainment, PaidMonth } from './entertainment.server'

/**
 * The month goes through t and the year is shown as it came. reimbursementHistory deals with
 * loading, failure and an empty list, so the cells here can count on a row.
 */
export const entertainmentHistory = (history: Fetched<PaidMonth[] | undefined>) =>
  reimbursementHistory(history, [
    { label: t('Year'), cell: row => row.Year },
    { label: t('Month'), cell: row => t(row.Month) },
    { label: t('Major CDS Role'), cell: row => row.MajorRole },
    { label: t('Number of Days'), cell: row => row.NoOfDays, isNumber: true },
    { label: t('Paid Amount'), cell: row => claimMoney(row.PaidAmount), isNumber: true },
    { label: t('Actual Amount'), cell: row => claimMoney(row.ActualAmount), isNumber: true },
    { label: t('Difference Amount'), cell: row => claimMoney(row.DifferenceAmount), isNumber: true },
  ])

/** What follows from a month and a scale. What is named but not known yet keeps its place. */
export function entertainmentFigures(claim: Partial<Entertainment>) {
  // A key that is absent gives false, while a key that is present without a value gives a dash: `{
  // payableScale: undefined }` yields '–', and `{}` yields false. A caller that wants no value for
  // a row must therefore leave the key out, not set it to undefined.
  const known = (name: keyof Entertainment, value = claim[name]) => name in claim && (value || '–')
  const values = {
    Month: known('Month'),
    'Major Role Held During Month': known('MajorRole'),
    'Annual Eligibility(Major Role)': known('AnnualEligibility', claimMoney(claim.AnnualEligibility)),
    'Bill Amount': known('billAmount', claimMoney(claim.billAmount)),
    'Claim Amount': known('claimAmount', claimMoney(claim.claimAmount)),
    'Payable Scale': known('payableScale'),
  }
  return html`<div class="stack gap-3">
    ${facts(values, { isInPairs: true })}
    ${claim.ApproverName ? html`<p class="box py-2">${t('Reporting Manager :')} ${claim.ApproverName}</p>` : nothing}
  </div>`
}

/** An entertainment claim to read. */
export const entertainmentDetails = (claim: Entertainment) =>
  section(
    { title: t('Claim Details') },
    html`<div class="stack">
      ${entertainmentFigures(claim)} ${storedFiles(claim.FilePath)}
      ${claim.ApproverRemarks ? facts({ 'Approver Remark': claim.ApproverRemarks }) : nothing}
    </div>`,
  )
