import { saveAndOpen } from '#device/files'
import { html, t } from '#frame/view'
import type { Id } from '#server/read'
import { fileRow } from '#ui/attachments'
import { decisionBadge } from '#ui/badge'
import { fileNameIn } from '#ui/documents'
import { facts } from '#ui/facts'
import { type Amount, type Currency, sum } from '#ui/money'
import { noDocument } from '#ui/storedAttachment'
import { claimMoney } from '../../core/money'
import { type ClaimHeader, getClaimPrint } from './header.server'

/** Whose claim it is; the screens name the employee's code each in their own way. */
export const claimHeading = (header: ClaimHeader, codeLabel: 'PF Index No' | 'Employee Code') =>
  html`<div class="stack gap-3">
    ${facts({ 'Claim Type': header.ClaimType }, { missing: '–' })}
    ${facts(
      {
        'Claim Id': header.ClaimID,
        [codeLabel]: header.EmployeeCode,
        'Employee Name': header.EmployeeName,
        Status: decisionBadge(header.Status),
      },
      { missing: '–', isInPairs: true },
    )}
  </div>`

/** An amount beside its label, which may be long. */
export const labelledAmount = (label: string, value: Amount, currency?: Currency) =>
  html`<p class="box justify-content-between py-2 small">${label} <b class="text-nowrap fs-6">${claimMoney(value, currency) || '–'}</b></p>`

/** Missing where none of the amounts is known. */
export const knownTotal = (amounts: Amount[]) => (amounts.some(Boolean) ? sum(amounts) : undefined)

/** A voucher's bills, each by its whole address, which ends with its name. */
export const storedFiles = (files: { blobPath?: string }[]) =>
  files.flatMap(({ blobPath = '' }) => (fileNameIn(blobPath) ? fileRow(blobPath) : []))

/** The same for who decides: they must know that there is none, and not where only its `name` has come. */
export function storedBill(files: { blobPath?: string }[], name = '') {
  const rows = storedFiles(files)
  return rows.length ? rows : facts({ Attachment: name }, { missing: '–' })
}

async function downloadPDF(claimId: Id, name: string) {
  const pdf = await getClaimPrint(claimId)
  if (!pdf) return noDocument()
  return saveAndOpen({ address: `data:application/pdf;base64,${pdf}`, name: `${name}.pdf` })
}

/** `nameOf` gives the file's name without its extension. */
export const pdfButton = (
  claimId: Id,
  header?: ClaimHeader,
  nameOf = () => `${header?.PrintFileName ?? ''}${Date.now()}`,
) => html`
  <button class="btn btn-light w-100" @click=${() => downloadPDF(claimId, nameOf())}>
    <i class="bi bi-download"></i>${t('Download PDF')}
  </button>`

/** The vouchers of a claim that is read. Whoever sees the first one knows how many there are. */
export const voucherBlocks = (contents: unknown[]) =>
  contents.map((content, index) => {
    const name = `${t('Voucher')} ${index + 1}`
    return html`<article class="stack border rounded-4 p-3" aria-label=${name}>
      <b>${contents.length > 1 ? t('{count} of {total}', { count: name, total: contents.length }) : name}</b>${content}
    </article>`
  })
