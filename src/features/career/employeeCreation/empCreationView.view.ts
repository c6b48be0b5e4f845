/*
 * Draws one tab of the record as a list of names and values, with a button for the salary where
 * there is one. The page owns the fetch in `details` and hands it over, so this view only shows
 * its state. `tabValues` turns the rows into values by field key, `shownValue` prepares each for
 * its control type, and `drawn` gives it its look.
 */
import { showPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { emptyState, type Fetched } from '#ui/states'
import {
  getSalaryBreakup,
  type NewEmployeeField,
  type NewEmployeeTab,
  type TabDetails,
} from './employeeCreation.server'
import { shownValue, tabValues } from './values'

/**
 * Texts are dealt with first, so only booleans get further: 'Radio' becomes a word, and other
 * types a checkbox that can't be changed.
 */
function drawn({ FieldName, ControlType }: NewEmployeeField, value: string | boolean) {
  if (typeof value === 'string') return value || html``
  if (ControlType === 'Radio') return t(value ? 'Yes' : 'No')
  return html`<span class="form-check">
    <input class="form-check-input" type="checkbox" aria-label=${t(FieldName)} .checked=${value} disabled />
  </span>`
}

/** One tab of a new employee's record, to read. */
export default class EmpCreationView extends View<{
  ecStagingId: string
  tab: NewEmployeeTab
  details: Fetched<TabDetails>
  /** What the other tabs say, for one that says nothing of it: who decides needn't look for it. */
  hasSalary: boolean
}> {
  /**
   * Fetched only on a click, and anew each time. The popup gets the view's signal.
   */
  private showSalaryBreakup = async () => {
    const data = await getSalaryBreakup(this.options.ecStagingId)
    await showPopup('salaryBreakup', { title: t('Salary Break Up'), data }, this.signal)
  }

  override render() {
    return this.options.details.show(details => this.fields(details))
  }

  private fields({ fields, rows }: TabDetails) {
    if (!fields.length) return emptyState({ title: t('No data found') })
    const values = tabValues(rows)
    const shown = fields.map(field => ({
      field,
      value: shownValue(field.ControlType, values[field.FieldKey]),
    }))
    // The tab's own answers go before those of the others: with [false] here the button is hidden
    // even if `options.hasSalary` is true. Only a tab without a 'Radio' field uses that option.
    const answers = shown.filter(({ field }) => field.ControlType === 'Radio').map(({ value }) => value)
    const hasSalary = answers.length ? answers.includes(true) : this.options.hasSalary
    return html`<section class="card card-body gap-3" role="tabpanel" aria-label=${t(this.options.tab.TabName)}>
      ${facts(
        shown.map(({ field, value }) => [field.FieldName || field.FieldKey, drawn(field, value)]),
        { isInPairs: true },
      )}
      ${
        hasSalary
          ? html`<button class="btn btn-light" @click=${this.showSalaryBreakup}>${t('Show Salary Breakup')}</button>`
          : nothing
      }
    </section>`
  }
}
