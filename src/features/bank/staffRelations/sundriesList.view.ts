/*
 * Shows one sub-tab: its choices, a search box or a form for an employee's number, and the paged
 * list below. What is typed is kept apart from `text`, which is what the list was last asked with.
 * New questions pass through `ask`, which stores the text, brings the search box into line and
 * loads the cards; reloading, clearing and picking a colleague all end there. Where the sub-tab
 * wants a number, no list is requested until one has been fetched.
 */
import { sessionVars } from '#base/vars'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { findColleagues } from '#ui/directory.server'
import { field } from '#ui/field'
import { filterButton, searchRow } from '#ui/filterButton'
import { submitting } from '#ui/form'
import { found } from '#ui/found'
import { Paged } from '#ui/paged'
import { PersonSearch } from '#ui/personSearch'
import { chips } from '#ui/tabs'
import { TypedSearch } from '#ui/typedSearch'
import { without } from '#ui/typing'
import { getSelectedSundriesFilters } from './calls/statusFilter'
import { staffPageSize } from './staffService'
import { type CaseCard, type Grant, granted, reloading, type SubItem } from './subItem'

declare global {
  interface SessionVars {
    /** The PF index that each sub-tab has last fetched, for the return to what was written about the employee. */
    fetchedNumbers: Record<string, string>
  }
}

/** What a sub-tab shows: its controls, and the list that they narrow. */
export default class SundriesList extends View<{ subItem: SubItem; grants: Grant[] }> {
  /** By the sub-tab's code. */
  @found @state() private chosen: Record<string, string> = {}
  /**
   * The digits as they stand in the field. They may differ from `text` until the form is
   * submitted, and `render` hides the list while they do.
   */
  @state() private employeeNumber = ''
  /** What the rows on show were asked with; their further pages must fit them, whatever is typed meanwhile. */
  @state() private text = ''

  private search = new TypedSearch(this, () => this.reload(), {
    leastLength: 3,
    typing: (text, before) => this.subItem.search?.typing?.(text, before) ?? text,
  })

  /**
   * The field holds digits only, so a code such as 'E1001' is cut down to '1001' before it is
   * shown and asked for. Both values then agree, and the list appears without a press on "Fetch".
   */
  private colleagues = new PersonSearch(this, findColleagues, ({ code }) => {
    this.employeeNumber = code.replace(/\D/g, '')
    this.ask(this.employeeNumber)
  })

  /**
   * While a number is awaited the page is empty and nothing is sent to the server.
   */
  private cards = new Paged<CaseCard>(
    this,
    async page => (this.isWaiting ? [] : this.subItem.list({ text: this.text, choice: this.choice, page })),
    { size: staffPageSize, first: 1 },
  )

  /**
   * Takes up the number last fetched in this sub-tab. A cleared one is stored as '', which counts
   * as none.
   */
  override init() {
    const number = this.leastDigits && sessionVars.fetchedNumbers?.[this.subItem.fieldCode]
    if (!number) return
    this.employeeNumber = number
    this.ask(number)
  }

  private get subItem() {
    return this.options.subItem
  }

  private get choices() {
    return granted(this.subItem.choices ?? [], this.options.grants)
  }

  /**
   * Falls back to the first choice that the user's grants allow, and to '' where the sub-tab has
   * none.
   */
  private get choice() {
    return this.chosen[this.subItem.fieldCode] ?? this.choices[0]?.value ?? ''
  }

  private get leastDigits() {
    return this.subItem.leastDigits?.(this.choice)
  }

  private get isWaiting() {
    return !!this.leastDigits && !this.text
  }

  /**
   * `text` must be set before `load`, because the loader reads it from the view. The record of
   * numbers is replaced by a copy with this sub-tab's entry changed, which keeps the others'
   * numbers.
   */
  private ask(text: string) {
    this.text = text
    if (this.leastDigits)
      sessionVars.fetchedNumbers = { ...sessionVars.fetchedNumbers, [this.subItem.fieldCode]: text }
    this.search.set(text)
    this.cards.load()
  }

  /**
   * With a number, the one last fetched is asked for again, not one half typed; otherwise the
   * search box's current text counts.
   */
  private reload = () => this.ask(this.leastDigits ? this.text : this.search.typed)

  /**
   * The new choice is stored before clearing, since `leastDigits` depends on it and decides in
   * `ask` whether the number is recorded. Choosing the current one again leaves the list and the
   * entries as they are.
   */
  private choose = (choice: string) => {
    if (choice === this.choice) return
    this.chosen = { ...this.chosen, [this.subItem.fieldCode]: choice }
    this.clear()
  }

  private clear = () => {
    this.employeeNumber = ''
    this.ask('')
  }

  /**
   * The disabled button also blocks the Enter key, as a browser doesn't submit a form whose
   * default button is disabled. Too short a number therefore can't reach `ask` from here.
   */
  private numberForm(leastDigits: number) {
    const number = this.employeeNumber
    const clear = { label: t('Clear'), icon: html`<i class="bi bi-x-lg"></i>`, onClick: this.clear }
    return html`
      <form class="d-flex gap-2 mb-2" novalidate @submit=${submitting(() => this.ask(number))}>
        <div class="flex-fill">
          ${field({
            id: 'search_emp_h',
            label: t('PF index'),
            value: number,
            inputMode: 'numeric',
            typing: without(/\D/),
            button: number ? clear : undefined,
            onInput: typed => {
              this.employeeNumber = typed
            },
          })}
        </div>
        <button class="btn btn-light" ?disabled=${number.length < leastDigits}>${t('Fetch')}</button>
      </form>`
  }

  /**
   * The list is loaded again only if the filter popup gives true; closing it without a change
   * leaves the rows alone.
   */
  private searchBar() {
    const { search, hasStatusFilter } = this.subItem
    if (!search) return nothing
    const box = this.search.show(t(search.label))
    if (!hasStatusFilter) return box
    const filter = reloading(this.reload, () => showPopup('callForExplanationFilterPopupView'))
    return searchRow(box, filterButton(getSelectedSundriesFilters().length, filter))
  }

  private list() {
    const { head, action, empty = 'No data found.' } = this.subItem
    return html`
      ${head?.(this.text, this.reload)}
      ${
        action
          ? html`<button class="btn btn-primary w-100 mb-2" @click=${reloading(this.reload, action.run)}>
              <i class="bi bi-plus-lg"></i>${t(action.label)}
            </button>`
          : nothing
      }
      ${this.cards.show(card => card(this.reload), { empty: { title: t(empty) }, className: 'stack' })}`
  }

  /**
   * With 1002 fetched and 1001 typed, the search by name takes the place of the list and its head.
   * Typing 1002 again brings them back without a fetch, since `text` has stayed 1002.
   */
  override render() {
    const { leastDigits } = this
    // What is entered for an employee must not go on under another one's number.
    const isOther = !!leastDigits && this.employeeNumber !== this.text
    const choices = this.choices.map(({ value, label }) => ({ value, label: t(label) }))
    return html`
      ${choices.length > 1 ? chips({ label: t('Show'), value: this.choice, choices, onChange: this.choose }) : nothing}
      ${leastDigits ? this.numberForm(leastDigits) : this.searchBar()}
      ${this.isWaiting || isOther ? this.colleagues.show(t('Find by name')) : this.list()}`
  }
}
