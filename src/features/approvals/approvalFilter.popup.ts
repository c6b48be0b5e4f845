import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { sheet } from '#ui/sheet'
import type { InboxFilter } from './approvals.server'
import { requestStatuses, thisYear } from './filters'

declare global {
  interface Popups {
    approvalFilter: ApprovalFilter
  }
}

type Chosen = Pick<InboxFilter, 'selectedStatus' | 'selectedYear'>

/** Chooses the state and the year of the requests that a list shows. */
export default class ApprovalFilter extends View<Chosen, Chosen> {
  @state() private status = ''
  @state() private year?: number

  override connectedCallback() {
    super.connectedCallback()
    this.status = this.options.selectedStatus
    this.year = this.options.selectedYear
  }

  override render() {
    const year = thisYear()
    return sheet(this, {
      title: t('Filter'),
      onSubmit: () => this.close({ selectedStatus: this.status, selectedYear: this.year }),
      body: html`
        ${select({
          id: 'approvalStatusFilter',
          label: t('Status'),
          value: this.status,
          choices: requestStatuses.map(({ value, label }) => ({ value, label: t(label) })),
          onChange: status => {
            this.status = status
          },
        })}
        ${select({
          id: 'approvalYearFilter',
          label: t('Year'),
          value: this.year,
          empty: t('All years'),
          choices: [
            { value: year, label: `${t('This Year')}, ${year}` },
            { value: year - 1, label: `${t('Last Year')}, ${year - 1}` },
          ],
          onChange: chosen => {
            this.year = Number(chosen) || undefined
          },
        })}`,
      foot: html`<button class="btn btn-primary w-100">${t('Show requests')}</button>`,
    })
  }
}
