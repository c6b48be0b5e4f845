/*
 * Lets the user narrow the tickets by category, sub-category, priority, status and dates, and
 * closes with the resulting filter. The form starts from the filter in the options, and choices
 * stay in the form until Apply hands them over; Clear closes with the empty filter instead. The
 * three masters load apart from each other, so a failure of one is told above its own field.
 */
import { html, nothing, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { searchSeveral } from '#ui/searchList'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import {
  type ElvoraCategory,
  getcatesubcate,
  getpriorityMaster,
  getstatusmaster,
  type SubCategory,
} from './masters.server'
import { chosenAmong, type ElvoraFilter, isFiltered, noTicketFilter } from './rules'

const subCategoriesOf = (categories: ElvoraCategory[]) =>
  categories.flatMap(({ subCategories }) => subCategories)

export default class ElvoraApplyfilter extends View<
  { usertype: string; filter: ElvoraFilter },
  ElvoraFilter
> {
  private categories = new Fetched(this, getcatesubcate)
  private priorities = new Fetched(this, getpriorityMaster)
  private statuses = new Fetched(this, () => getstatusmaster(this.options.usertype))
  /**
   * Date inputs give year-month-day text, which sorts in date order, so a plain `<` is enough.
   * With no from-date the comparison is with an empty text, nothing is smaller, and a lone to-date
   * passes.
   */
  private form = new Form(
    this,
    noTicketFilter,
    ({ from, to }) => ({
      to: to && to < from && 'The to-date cannot be before the from-date.',
    }),
    { isSearch: true },
  )

  override init() {
    this.form.reset(this.options.filter)
  }

  /** Both stay in the master's order, and a sub-category goes with its category. */
  private tidy = () => {
    const { values } = this.form
    // Until the master is there, the chosen categories stand in for it; an empty list here would
    // drop the filter that the form was opened with.
    const categories = chosenAmong(this.categories.value ?? values.categories, values.categories)
    this.form.set({
      categories,
      subCategories: chosenAmong(subCategoriesOf(categories), values.subCategories),
    })
  }

  private applyFilters = () => {
    if (this.form.check()) this.close(this.form.values)
  }

  override render() {
    const { form } = this
    // Both steer other fields: without a category the sub-category is disabled, and without a
    // from-date the to-date is. A changed from-date also empties the to-date.
    const { categories, from } = form.values
    // Apply needs a choice. Clear also shows when the filter passed in was set, so a user who has
    // emptied the fields by hand can still remove it.
    const isChosen = isFiltered(form.values)
    const empty = t('Select')
    return sheet(this, {
      title: t('Filter'),
      body: html`
        ${failedLine(this.categories, t('The categories did not load'))}
        ${searchSeveral<ElvoraCategory>({ label: t('Category'), choices: this.categories.value, ...form.bind('categories', this.tidy) })}
        ${searchSeveral<SubCategory>({
          label: t('Sub-category'),
          choices: subCategoriesOf(categories),
          isDisabled: !categories.length,
          ...form.bind('subCategories', this.tidy),
        })}
        ${failedLine(this.priorities, t('The priorities did not load'))}
        ${select({ label: t('Priority'), empty, choices: this.priorities.value ?? [], ...form.bind('priority') })}
        ${failedLine(this.statuses, t('The statuses did not load'))}
        ${select({ label: t('Status'), empty, choices: this.statuses.value ?? [], ...form.bind('status') })}
        <div class="row">
          <div class="col">${field({ label: t('From'), type: 'date', ...form.bind('from', () => form.set({ to: '' })) })}</div>
          <div class="col">${field({ label: t('To'), type: 'date', min: from, isDisabled: !from, ...form.bind('to') })}</div>
        </div>`,
      foot: html`<div class="d-flex gap-2">
        ${
          isChosen || isFiltered(this.options.filter)
            ? html`<button class="btn btn-light flex-fill" type="button" @click=${() => this.close(noTicketFilter)}>${t('Clear')}</button>`
            : nothing
        }
        <button class="btn btn-primary flex-fill" ?disabled=${!isChosen}>${t('Apply')}</button>
      </div>`,
      onSubmit: this.applyFilters,
    })
  }
}
