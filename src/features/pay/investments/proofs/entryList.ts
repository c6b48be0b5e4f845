/*
 * Renders proof entries as cards, or as boxes when they stand on a sheet. It keeps no state: the
 * caller passes the entries and may add a function that supplies the controls at the end of each
 * row. An entry with amounts of a previous employer gets a nested view, which fetches the names of
 * the figures by itself.
 */
import { dotted } from '#base/lines'
import { view } from '#frame/slot'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { badge } from '#ui/badge'
import { money } from '#ui/money'
import type { ProofEntry } from '../records'
import { openStoredDocument } from './documents'

/**
 * An empty path gives nothing, so an entry without an address proof has no button for it. The
 * address is asked for on the click, not while the list is drawn.
 */
const documentLink = (label: string, path: string) =>
  path
    ? html`<button class="btn btn-link btn-sm px-0" @click=${() => openStoredDocument(path)}>
        <i class="bi bi-paperclip"></i>${label}
      </button>`
    : nothing

/** What tells one bill or policy from the next. */
const origin = ({ entered: { SupplierName, ReceiptNumber, PolicyNumber } }: ProofEntry) =>
  dotted(SupplierName, ReceiptNumber, PolicyNumber)

interface Options {
  /** The entries stand on a sheet, not on the page. */
  isInset?: boolean
  /**
   * Called with each entry whenever the list is rendered; without it the end of the row stays
   * empty.
   */
  controls?: (entry: ProofEntry) => TemplateResult
}

/** Proof entries, each with its amount and its documents. */
export const proofEntries = (entries: ProofEntry[], { isInset, controls }: Options = {}) => html`
  <div class="stack">
    ${entries.map(
      entry => html`<div class=${isInset ? 'box d-block pt-3' : 'card px-3 pt-3 pb-1'} role="group" aria-label=${entry.InvestmentName}>
        <div class="d-flex justify-content-between gap-3">
          <span><b>${entry.InvestmentName}</b><small class="d-block">${origin(entry)}</small></span>
          <b class="text-nowrap">${money(entry.entered.DeclaredAmount)}</b>
        </div>
        ${entry.PreviousEmployerAmounts ? html`<div class="mt-2">${view('employerAmounts', { entry })}</div>` : nothing}
        <div class="d-flex flex-wrap align-items-center gap-2">
          ${documentLink(t('Document'), entry.File_Path)}
          ${documentLink(t('Address proof'), entry.RentedAddressPath)}
          ${entry.File_Path ? nothing : html`<small class="py-2">${t('No document')}</small>`}
          ${entry.entered.IsFlagged ? badge('warning', 'Flagged') : nothing}
          <span class="d-flex ms-auto">${controls?.(entry)}</span>
        </div>
      </div>`,
    )}
  </div>`
