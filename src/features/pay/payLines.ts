import { html, nothing, t } from '#frame/view'
import { type Amount, type Money, money, sum } from '#ui/money'

/** One pay head of a month's pay. */
export interface PayLine {
  name: string
  /** "Earning", "Deduction", or a kind that doesn't touch the net pay; '' where it isn't known. */
  type: string
  amount?: Money
}

const headingOf = ({ type }: PayLine) =>
  /^earning/i.test(type) ? 'Earnings' : /^deduction/i.test(type) ? 'Deductions' : type

const under = (heading: string, lines: PayLine[]) => lines.filter(line => headingOf(line) === heading)

/** Unknown where an amount is missing. */
const totalOf = (lines: PayLine[]) =>
  lines.every(({ amount }) => amount) ? sum(lines.map(({ amount }) => amount)) : undefined

/** An amount in a table, where a missing one has to be seen as missing. */
export const tableAmount = (amount: Amount) => money(amount) || '–'

/** As it is read. Nothing where no line is known as an earning. */
export function netPayOf(lines: PayLine[]) {
  const earnings = under('Earnings', lines)
  if (!earnings.length) return ''
  const [earned, deducted] = [totalOf(earnings), totalOf(under('Deductions', lines))]
  const isKnown = lines.every(({ type }) => type)
  return tableAmount(isKnown && earned && deducted ? earned.minus(deducted) : undefined)
}

/** The lines under the headings of their kinds, with the sums. */
export function payTable(lines: PayLine[]) {
  const netPay = netPayOf(lines)
  const hasKinds = lines.some(({ type }) => type)
  // Lines of no known kind have no sum: deductions would count as pay.
  const group = (heading: string) => html`<tbody>
    ${hasKinds ? html`<tr><th scope="rowgroup">${t(heading || 'Other')}</th><td class="fw-bold">${heading && tableAmount(totalOf(under(heading, lines)))}</td></tr>` : nothing}
    ${under(heading, lines).map(({ name, amount }) => html`<tr><th class="fw-normal" scope="row">${name}</th><td>${tableAmount(amount)}</td></tr>`)}
  </tbody>`
  return html`<section class="card">
    <div class="card-body py-2">
      <table class="table" aria-label=${t('Pay heads')}>
        ${[...new Set(lines.map(headingOf))].map(group)}
        ${
          netPay
            ? html`<tfoot>
                <tr><th class="border-0" scope="row">${t('Net pay')}</th><td class="border-0 fw-bold">${netPay}</td></tr>
              </tfoot>`
            : nothing
        }
      </table>
    </div>
  </section>`
}
