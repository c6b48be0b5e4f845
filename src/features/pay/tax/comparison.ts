/*
 * Draws the tax under the old and the new regime as one card, with a sentence on top that says
 * which is cheaper and by how much.
 */
import './comparison.css'
import { html, nothing, t } from '#frame/view'
import { money } from '#ui/money'
import { table } from '#ui/table'
import { tableAmount } from '../payLines'
import type { Comparison } from './simulator.server'

/**
 * The keys name the fields read from each regime, and their order is the order of the rows.
 */
const labels = {
  grossSalary: 'Income',
  exemptions: 'Exemptions',
  taxableIncome: 'Taxable',
  incomeTax: 'Income tax',
  cess: 'Cess',
}

function verdict({ oldRegime, newRegime }: Comparison) {
  // Old minus new: 50,000 against 42,000 gives 8,000 in favour of the new regime, and the reverse
  // gives −8,000, shown without its sign. If either total is missing, there is no verdict. Equal
  // totals give an amount object that is still truthy, hence the separate test for 0.
  const saved = newRegime.totalTax && oldRegime.totalTax?.minus(newRegime.totalTax)
  if (!saved) return nothing
  if (saved.eq(0)) return html`<h2 class="mb-2">${t('The tax is the same under both regimes.')}</h2>`
  return html`
    <small>${t(saved.gt(0) ? 'The new regime saves you' : 'The old regime saves you')}</small>
    <div class="big mt-1 mb-3">${money(saved.abs())}</div>`
}

/** The tax under both regimes, side by side. */
export function regimesCompared(comparison: Comparison) {
  const column = (label: string, regime: Comparison['oldRegime']) => ({
    label,
    cell: (name: keyof typeof labels) => tableAmount(regime[name]),
    foot: tableAmount(regime.totalTax),
    isNumber: true,
  })
  return html`<section class="card tax-comparison" aria-label=${t('Tax under both regimes')}>
    <div class="card-body pb-2">
      ${verdict(comparison)}
      ${table({
        label: t('Tax calculation'),
        rows: Object.keys(labels) as (keyof typeof labels)[],
        columns: [
          { label: '', cell: name => t(labels[name]), foot: t('Total tax') },
          column(t('Old regime'), comparison.oldRegime),
          column(t('New regime'), comparison.newRegime),
        ],
      })}
    </div>
  </section>`
}
