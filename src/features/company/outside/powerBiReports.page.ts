import { keyed } from 'lit/directives/keyed.js'
import { html, state, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { emptyState, Fetched } from '#ui/states'
import { tabs } from '#ui/tabs'
import { getPowerBiReports, type Report } from './reports.server'

/** The company's reports: the first one with its pages. */
export default class PowerBiReports extends View {
  @state() private chosen = 0
  private reports = new Fetched(this, getPowerBiReports)

  override render() {
    return html`
      <main class="app-main app-wide d-flex flex-column">
        ${this.reports.show(reports => this.show(reports), {
          empty: {
            icon: icon('bar-chart'),
            title: t('No reports yet'),
            text: t('Reports that your company shares with you appear here.'),
          },
        })}
      </main>`
  }

  private show(reports: Report[]) {
    const { embedUrl, reportName, pages } = reports[0]!
    const address = embedUrl && new URL(embedUrl, location.href)
    if (address && pages[this.chosen]) address.searchParams.set('pageName', pages[this.chosen]!.name)
    return html`
      <div class="strip mb-2" role="list" aria-label=${t('Reports')}>
        ${reports.map(
          (report, index) => html`<div class="item" role="listitem" aria-current=${index === 0}>
            <i class="bi bi-easel2"></i><span>${index ? report.reportName : html`<b>${report.reportName}</b>`}</span>
          </div>`,
        )}
      </div>
      ${tabs({
        label: t('Pages'),
        value: this.chosen,
        choices: pages.map(({ name, displayName }, index) => ({
          value: index,
          label: displayName || name || `${index + 1}`,
        })),
        onChange: index => {
          this.chosen = index
        },
      })}
      ${
        address
          ? // In a frame that stays, another address would be one more step for "back".
            keyed(
              address.href,
              html`<iframe class="flex-fill w-100 border-0 rounded-4" title=${reportName || t('Reports')} src=${address.href}></iframe>`,
            )
          : emptyState({ title: t('This report cannot be shown here') })
      }`
  }
}
