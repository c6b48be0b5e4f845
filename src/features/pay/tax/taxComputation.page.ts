/*
 * Shows a year's income tax in four tabs under a choice of the financial year. Each tab has a
 * `Following` that takes its year from `yearFor` and fetches with it, so changing the tab or the
 * year is what starts a request. What arrives goes to a view of its own for the summary and the
 * salary, and to a plain card of figures for the other two tabs. The link to the simulator stands
 * outside all this and is there even without any year.
 */
import { textMessages } from '#base/texts'
import { track, trackView } from '#device/analytics'
import { tell } from '#frame/popups'
import { view } from '#frame/slot'
import { html, state, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { tabs } from '#ui/tabs'
import { FinancialYears } from '../financialYears'
import { figuresCard } from './figures'
import { getExemptions, getFinYear, getSalary, getSummary, getTaxation } from './tax.server'

const labels = { summary: 'Summary', salary: 'Salary', exemption: 'Exemption', tax: 'Tax' }

type Tab = keyof typeof labels

/**
 * The title is translated here, but `text` has to come translated already.
 */
const none = (title: string, text?: string) => ({
  icon: html`<i class="bi bi-percent"></i>`,
  title: t(title),
  text,
})

/**
 * A refusal is told in a popup, and the income is then undefined, so the tab behind it shows its
 * empty state and not an error.
 */
async function fetchSummary(year: string, signal: AbortSignal) {
  trackView('tax_summary_view')
  const { income, refusal } = await getSummary(year, signal)
  if (refusal) tell(refusal, textMessages.messageTitle.noDataFetch)
  return income
}

function fetchSalary(year: string, signal: AbortSignal) {
  track('Tax_Computation', 'salary_page', '')
  return getSalary(year, signal)
}

/** How a year's income tax comes about. */
export default class TaxComputation extends View {
  @state() private tab: Tab = 'summary'

  private years = new FinancialYears(this, getFinYear)

  /** Only the open tab is asked for. */
  private contents = {
    summary: new Following(this, () => this.yearFor('summary'), fetchSummary),
    salary: new Following(this, () => this.yearFor('salary'), fetchSalary),
    exemption: new Following(this, () => this.yearFor('exemption'), getExemptions),
    tax: new Following(this, () => this.yearFor('tax'), getTaxation),
  }

  /**
   * Gives false for the tabs that are not open, which keeps them from asking for anything.
   */
  private yearFor(tab: Tab): string | false {
    return this.tab === tab && this.years.year
  }

  override init() {
    trackView('tax_commputation_layout')
  }

  private open = (tab: Tab) => {
    // Pressing the open tab again refreshes it. The comparison must come before `tab` is set,
    // since afterwards it would hold for every press and load a newly opened tab anew as well.
    if (tab === this.tab) this.contents[tab].loadAnew()
    this.tab = tab
  }

  override render() {
    const empty = none('No tax computation yet', t('It appears here once you have been paid.'))
    const choices = (Object.keys(labels) as Tab[]).map(value => ({ value, label: t(labels[value]) }))
    return html`<main class="app-main stack">
      ${this.years.show(
        () => html`
          ${this.years.select()}
          <div>
            ${tabs({ label: t('Tax computation'), value: this.tab, choices, onChange: this.open })}
            <div role="tabpanel" aria-label=${t(labels[this.tab])}>${this.content()}</div>
          </div>`,
        { empty },
      )}
      <div class="list-group">
        <a class="list-group-item list-group-item-action" href="#taxSimulatorLayout">
          <span class="icon"><i class="bi bi-calculator"></i></span>
          <span><b>${t('Compare the tax regimes')}</b><small>${t('Simulator and earlier choices')}</small></span>
          <i class="bi bi-chevron-right"></i>
        </a>
      </div>
    </main>`
  }

  private content() {
    const { tab, contents } = this
    const empty = none('Nothing for this year')
    if (tab === 'summary') return contents.summary.show(income => view('taxSummary', { income }), { empty })
    if (tab === 'salary') return contents.salary.show(months => view('taxSalary', { months }), { empty })
    // Exemptions and taxation are both rows of a label and an amount, so one card serves the two.
    return contents[tab].show(rows => figuresCard(t(labels[tab]), rows), { empty })
  }
}
