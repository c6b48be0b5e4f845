/*
 * Shows the components of a salary in a sheet, as a table with a monthly and a yearly amount, or
 * an empty state when the server sends no rows.
 */
import { html, t, View } from '#frame/view'
import { money } from '#ui/money'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import { type Column, table } from '#ui/table'
import type { Salary } from './employeeCreation.server'

type SalaryColumn = Column<Salary['Table'][number]>

/** As the server tells it, without a sum: its rows may hold deductions, or a total. */
export default class SalaryBreakup extends View<{ title: string; data: Salary }> {
  override render() {
    const { title, data } = this.options
    const rows = data.Table
    // Both amount columns differ just in their label and the field they read. An amount for which
    // money() gives an empty text shows as '--'.
    const amounts = (label: string, period: 'Monthly' | 'Yearly'): SalaryColumn => ({
      label,
      cell: row => money(row[period]) || '--',
      isNumber: true,
    })
    const columns: SalaryColumn[] = [
      { label: t('Component'), cell: row => row.Component },
      amounts(t('A month'), 'Monthly'),
      amounts(t('A year'), 'Yearly'),
    ]
    return sheet(this, {
      title,
      body: rows.length
        ? html`<div class="small">${table({ label: title, rows, columns })}</div>`
        : emptyState({ title: t('No data found') }),
    })
  }
}
