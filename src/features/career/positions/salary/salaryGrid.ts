import { html, nothing, type TemplateResult, t } from '#frame/view'
import { money } from '#ui/money'
import { table } from '#ui/table'
import { firstOfEach } from '../doubles'
import { headOf, type SalaryRow } from './salary.server'

const amounts = (structure: SalaryRow[]) => (head: SalaryRow) => {
  const row = structure.find(one => headOf(one) === headOf(head))
  return html`${money(row?.yearlyValue) || '-'}<small class="d-block">${money(row?.monthlyRate)}</small>`
}

/** The yearly cost against the present one: a digit too few or too many shows. It is the last row but one. */
function difference(current: SalaryRow[], revised: SalaryRow[]) {
  const cost = revised.at(-2)
  const now = cost && current.find(row => headOf(row) === headOf(cost))?.yearlyValue
  if (!now || !cost.yearlyValue || cost.yearlyValue.eq(now)) return nothing
  const amount = money(cost.yearlyValue.minus(now).abs())
  const values = { payHead: cost.payHeadDescription || cost.headCode, amount }
  return html`<p>
    ${
      cost.yearlyValue.gt(now)
        ? t('{payHead}: {amount} a year more than now', values)
        : t('{payHead}: {amount} a year less than now', values)
    }
  </p>`
}

/** The current structure beside the revised one, in letters that fit both on a narrow phone. */
export const salaryGrid = (current: SalaryRow[], revised: SalaryRow[]): TemplateResult => html`
  ${difference(current, revised)}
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
