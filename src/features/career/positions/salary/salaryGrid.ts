import { html, type TemplateResult, t } from '#frame/view'
import { money } from '#ui/money'
import { table } from '#ui/table'
import { firstOfEach } from '../doubles'
import { headOf, type SalaryRow } from './salary.server'

const amounts = (structure: SalaryRow[]) => (head: SalaryRow) => {
  const row = structure.find(one => headOf(one) === headOf(head))
  return html`${money(row?.yearlyValue) || '-'}<small class="d-block">${money(row?.monthlyRate)}</small>`
}

/** The current structure beside the revised one, in letters that fit both on a narrow phone. */
export const salaryGrid = (current: SalaryRow[], revised: SalaryRow[]): TemplateResult => html`
  <div style="font-size: clamp(0.875rem, 4.1vw, 1rem)">
    ${table({
      label: t('Salary'),
      rows: firstOfEach([...revised, ...current], headOf),
      columns: [
        { label: t('Pay head'), cell: row => row.payHeadDescription || row.headCode },
        { label: t('Current'), cell: amounts(current), isNumber: true },
        { label: t('Revised'), cell: amounts(revised), isNumber: true },
      ],
    })}
  </div>
  <p class="small">${t('Yearly amounts, with the monthly rate below.')}</p>`
