/*
 * Edits a copy of the status and year of a list's filter. Changes gather in `changed` and are laid
 * over the options at each render; submitting closes the sheet with both values, and the options
 * themselves are never written to.
 */
import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { sheet } from '#ui/sheet'
import type { InboxFilter } from './approvals.server'
import { requestStatuses, thisYear } from './filters'

type Chosen = Pick<InboxFilter, 'selectedStatus' | 'selectedYear'>

/** Chooses the state and the year of the requests that a list shows. */
export default class ApprovalFilter extends View<Chosen, Chosen> {
  @state() private changed: Partial<Chosen> = {}

  private change(changed: Partial<Chosen>) {
    // Builds a new object instead of writing into the old one, keeping the other field's change
    // and letting the reactive state notice the assignment.
    this.changed = { ...this.changed, ...changed }
  }

  override render() {
    // The later spread wins even where it holds undefined. Choosing all years gives an empty
    // value, `Number('')` is 0, and so `selectedYear: undefined` is stored, which overrides a 2024
    // from the options. Leaving out undefined keys would bring 2024 back.
    const { selectedStatus, selectedYear } = { ...this.options, ...this.changed }
    const year = thisYear()
    return sheet(this, {
      title: t('Filter'),
      onSubmit: () => this.close({ selectedStatus, selectedYear }),
      body: html`
        ${select({
          id: 'approvalStatusFilter',
          label: t('Status'),
          value: selectedStatus,
          choices: requestStatuses.map(({ value, label }) => ({ value, label: t(label) })),
          onChange: selectedStatus => this.change({ selectedStatus }),
        })}
        ${select({
          id: 'approvalYearFilter',
          label: t('Year'),
          value: selectedYear,
          empty: t('All years'),
          choices: [
            { value: year, label: `${t('This Year')}, ${year}` },
            { value: year - 1, label: `${t('Last Year')}, ${year - 1}` },
          ],
          onChange: year => this.change({ selectedYear: Number(year) || undefined }),
        })}`,
      foot: html`<button class="btn btn-primary w-100">${t('Show requests')}</button>`,
    })
  }
}
