import './table.css'
import { html, nothing, type TemplateResult } from 'lit'

export interface Column<Row> {
  label: string
  cell: (row: Row, index: number) => unknown
  /** Stands at the right, and never breaks. */
  isNumber?: boolean
  /** Stands under the column: a sum, or in the first one "Total". */
  foot?: unknown
}

interface Table<Row> {
  /** What it shows, for screen readers. */
  label: string
  rows: readonly Row[]
  /** The first one names the row. */
  columns: readonly Column<Row>[]
}

/** A table for a card or a sheet. Where it is too wide, it scrolls sideways in there. */
export function table<Row>({ label, rows, columns }: Table<Row>): TemplateResult {
  const classOf = ({ isNumber }: Column<Row>) => (isNumber ? 'is-number' : nothing)
  const line = (cell: (column: Column<Row>) => unknown) => html`<tr>
    ${columns.map((column, index) =>
      index
        ? html`<td class=${classOf(column)}>${cell(column)}</td>`
        : html`<th class=${classOf(column)} scope="row">${cell(column)}</th>`,
    )}
  </tr>`
  return html`
    <div class="table-scroll" role="group" aria-label=${label} tabindex="0">
      <table class="table" aria-label=${label}>
        <thead>
          <tr>
            ${columns.map(column =>
              column.label
                ? html`<th class=${classOf(column)} scope="col">${column.label}</th>`
                : html`<td></td>`,
            )}
          </tr>
        </thead>
        <tbody>
          ${rows.map((row, index) => line(({ cell }) => cell(row, index)))}
        </tbody>
        ${columns.some(({ foot }) => foot !== undefined) ? html`<tfoot>${line(({ foot }) => foot)}</tfoot>` : nothing}
      </table>
    </div>`
}
