/*
 * Draws a two-column table of labelled amounts, either bare or within a card.
 */
import { html, t } from '#frame/view'
import type { Money } from '#ui/money'
import { table } from '#ui/table'
import { tableAmount } from '../payLines'

export interface Figure {
  /**
   * Not yet translated: the table passes it through t, while its own label is used as given.
   */
  label: string
  amount?: Money
}

/** Amounts, each beside what it is. */
export const figures = (label: string, rows: Figure[]) =>
  table({
    label,
    rows,
    columns: [
      { label: t('Particulars'), cell: row => t(row.label) },
      { label: t('Amount'), cell: row => tableAmount(row.amount), isNumber: true },
    ],
  })

export const figuresCard = (label: string, rows: Figure[]) =>
  html`<section class="card"><div class="card-body py-2">${figures(label, rows)}</div></section>`
