/*
 * Turns one `Income` into a headline with the total tax and, below it, either a table or a bar
 * graph. `rowsOf` prepares the table and works out what is still to pay, while `graph` scales its
 * bars to the highest amount. Both cope with amounts that the server left out.
 */
import { html, nothing, state, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { type Money, numberLocale } from '#ui/money'
import { tableAmount } from '../payLines'
import { type Figure, figures } from './figures'
import type { Income } from './tax.server'

/** Of the highest bar, in pixels. */
const height = 140

/** 12.3L or 1.2M, or as the chosen language shortens it. */
function shortened(amount: Money) {
  // With the language 'hi', 'en-IN' becomes 'hi-IN', and the unchanged locale stands second in
  // case the first is not supported. `latn` keeps the digits 0 to 9 in every language.
  const locale = numberLocale()
  return new Intl.NumberFormat([locale.replace('en', document.documentElement.lang), locale], {
    notation: 'compact',
    maximumFractionDigits: 1,
    numberingSystem: 'latn',
  }).format(amount.toNumber())
}

function rowsOf({
  grossSalary,
  otherIncome,
  exemptions,
  taxableIncome,
  totalTax,
  taxDeducted,
}: Income): Figure[] {
  // Stays undefined if either amount is missing, so no balance is made up. With a tax of 1,47,326,
  // a deduction of 98,216 leaves 49,110 to pay; one of 1,60,000 gives -12,674, shown as 12,674
  // under the label for too much.
  const balance = taxDeducted && totalTax?.minus(taxDeducted)
  return [
    { label: 'Gross salary', amount: grossSalary },
    ...(otherIncome ? [{ label: 'Other income', amount: otherIncome }] : []),
    { label: 'Exemptions', amount: exemptions },
    { label: 'Taxable income', amount: taxableIncome },
    { label: 'Total tax', amount: totalTax },
    { label: 'Deducted so far', amount: taxDeducted },
    { label: balance?.lt(0) ? 'Deducted too much so far' : 'Still to pay', amount: balance?.abs() },
  ]
}

function graph({ grossSalary, otherIncome, exemptions, taxableIncome, totalTax }: Income) {
  // Other income gets a bar only if the server tells it; spreading undefined adds nothing.
  const bars = {
    Salary: grossSalary,
    ...(otherIncome && { Other: otherIncome }),
    Exempt: exemptions,
    Taxable: taxableIncome,
    Tax: totalTax,
  }
  // Missing and negative amounts count as 0, since a bar cannot be lower than that.
  const sizeOf = (amount?: Money) => Math.max(0, amount?.toNumber() ?? 0)
  // At least 1, so that a year of zeros does not divide by zero. With 11,47,200 as the highest, a
  // tax of 1,47,326 comes to 17.98 of 140 pixels, rounded up to 18.
  const highest = Math.max(1, ...Object.values(bars).map(sizeOf))
  return html`<div class="bars mt-3 mb-2" role="group" aria-label=${t('Graph')}>
    ${Object.entries(bars).map(
      ([label, amount]) => html`<div
        class="bar ${label === 'Tax' ? 'active' : ''}"
        role="img"
        aria-label="${t(label)}, ${tableAmount(amount)}"
        data-label=${amount ? shortened(amount) : '–'}
        style=${`--v:${Math.ceil((sizeOf(amount) / highest) * height)}`}
      ><i></i>${t(label)}</div>`,
    )}
  </div>`
}

/** A year's tax at a glance, as a table or as a graph. */
export default class TaxSummary extends View<{ income: Income }> {
  @state() private isGraph = false

  private toggle = () => {
    this.isGraph = !this.isGraph
  }

  override render() {
    const { income } = this.options
    return html`<section class="card">
      <div class="card-body pb-2">
        <div class="d-flex justify-content-between align-items-start mb-2">
          <div>
            <small>${t('Tax for the year')}</small>
            <div class="big mt-1 mb-2">${tableAmount(income.totalTax)}</div>
            ${income.regime ? badge('primary', `${income.regime} regime`) : nothing}
          </div>
          <button class="btn btn-icon" aria-label=${t(this.isGraph ? 'Show as table' : 'Show as graph')} @click=${this.toggle}>
            ${this.isGraph ? html`<i class="bi bi-table"></i>` : html`<i class="bi bi-bar-chart"></i>`}
          </button>
        </div>
        ${this.isGraph ? graph(income) : figures(t('Summary'), rowsOf(income))}
      </div>
    </section>`
  }
}
