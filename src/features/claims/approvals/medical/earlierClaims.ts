/*
 * Draws the table of earlier dental claims that stands above the vouchers, with totals and the
 * files of its rows. A failed fetch gives a line to retry from instead.
 */
import { html, nothing, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { section } from '#ui/section'
import { type Fetched, failedLine } from '#ui/states'
import { table } from '#ui/table'
import { knownTotal, storedFiles } from '../../bank/read/claimParts'
import { claimMoney } from '../../core/money'
import type { EarlierMedicalClaim } from './medical.server'

/** The claimant's earlier dental claims with their bills; nothing where there are none. */
export function earlierClaims(fetched: Fetched<EarlierMedicalClaim[]>) {
  const rows = fetched.value
  // This must come before the test for rows: a failed fetch may have none, and would otherwise
  // vanish without a word.
  if (fetched.error || fetched.reason)
    return html`<div class="mt-3">${failedLine(fetched, t('The earlier claims did not load'))}</div>`
  if (!rows?.length) return nothing
  const title = t('Previous Dental Treatment Expense')
  const amounts = (label: string, of: 'billAmount' | 'approvedAmount') => ({
    label: t(label),
    // A missing amount shows a dash, and so does a total without known amounts: two bills of
    // ₹2,300 together, neither with an approved amount, end in '₹2,300' and '–'.
    cell: (row: EarlierMedicalClaim) => claimMoney(row[of]) || '–',
    foot: claimMoney(knownTotal(rows.map(row => row[of]))) || '–',
    isNumber: true,
  })
  const claim = ({ ClaimID, billDate }: EarlierMedicalClaim) =>
    html`${ClaimID}<small class="d-block text-nowrap">${dayText(billDate)}</small>`
  return section(
    { title },
    html`<div class="stack">
      ${table({
        label: title,
        rows,
        columns: [
          { label: t('Claim ID'), cell: claim, foot: t('Total') },
          amounts('Bill Amount', 'billAmount'),
          amounts('Approved Amount', 'approvedAmount'),
        ],
      })}
      ${storedFiles(rows.flatMap(row => row.FilePath))}
    </div>`,
  )
}
