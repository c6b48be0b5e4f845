import './searchList.css'
import { html, nothing, type TemplateResult } from 'lit'
import { live } from 'lit/directives/live.js'
import { asSearched, straightQuotes } from '#base/plainText'
import { after } from '#base/scope'
import { endSearch } from '#frame/searched'
import { state, t, View } from '#frame/view'
import { isAborted } from '#server/errors'
import { failureText } from '#server/servers'
import { type Choice, isSameChoice } from './choice'
import { afterPress, keepFault } from './entry'
import { faultText, noteText } from './field'

/** A row of the list. An entry may carry more, and is handed back whole. */
export interface Entry extends Choice {
  /** A second line, which is searched too. */
  detail?: string
}

export interface Search<T extends Entry> {
  id?: string
  label: string
  /**
   * All entries, which the list narrows, and nothing before they have come; or a request for those that fit a text, sent
   * without the loader.
   */
  choices: readonly T[] | undefined | ((text: string) => Promise<T[]>)
  /** Characters before a list shows: none for given entries, 2 for fetched ones. */
  leastLength?: number
  /** Milliseconds between the last key and the request, 250 unless given. */
  delay?: number
  /** What stands before a row's text. */
  picture?: (entry: T) => TemplateResult
  /** Says that nothing fits. */
  noMatch?: string
  /** Stands in the field while nothing is chosen. */
  empty?: string
  error?: string
  /** A short line under the field. */
  note?: string
  isRequired?: boolean
  isDisabled?: boolean
}

interface Options<T extends Entry> extends Search<T> {
  chosen: readonly T[]
  /** The field's text while nobody types. */
  text?: string
  /** A search box with its list in the page, in place of a field whose list floats. */
  isBox?: boolean
  onType?: (text: string) => void
  /** A text that names no entry is a fault; one entry goes with its text. */
  onEmpty?: () => void
  /** Enter searches for the text itself; the list only suggests, and floats. */
  onSearch?: () => void
  onChoose: (entry: T) => void
}

const mostRows = 100

/** What is searched in each entry, made once for all keys that are typed. */
const texts = new WeakMap<readonly Entry[], string[]>()

function textsOf(entries: readonly Entry[]) {
  const known = texts.get(entries)
  if (known) return known
  const made = entries.map(({ label, detail = '' }) => asSearched(`${label} ${detail}`.trim()))
  texts.set(entries, made)
  return made
}

/** The entries that hold every word of the text, those that begin with it first. */
export function matching<T extends Entry>(entries: readonly T[], text: string): T[] {
  const wanted = asSearched(text.trim())
  const words = wanted.split(/\s+/)
  const texts = textsOf(entries)
  const first: T[] = []
  const others: T[] = []
  entries.forEach((entry, index) => {
    const text = texts[index]
    if (!text || !words.every(word => text.includes(word))) return
    const list = text.startsWith(wanted) ? first : others
    list.push(entry)
  })
  return [...first, ...others]
}

const isSame = (a: Entry) => (b: Entry) => isSameChoice(a.value, b.value)

const pickOne = () => t('Please pick from the results, or empty this field.')

let lists = 0

class SearchList<T extends Entry> extends View<Options<T>> {
  @state() private typed?: string
  @state() private isOpen = false
  /** The row that the arrow keys have reached. */
  @state() private reached = -1
  /** The answer to the text as it stands; none while it is awaited. */
  @state() private answer?: { found: T[] } | { failure: unknown }
  private asking?: AbortController
  /** What is wrong with the text of a field that was left. */
  @state() private fault?: string
  /** The form around was drawn with one that is gone. */
  private isMended = false
  private hasLeft = false
  /** The field's text was typed, not chosen. */
  private isOwnText = false
  private readonly listId = `search${++lists}`

  override init() {
    const { signal } = this
    addEventListener('scroll', this.place, { signal, capture: true, passive: true })
    visualViewport?.addEventListener('resize', this.place, { signal })
  }

  override onClose() {
    this.asking?.abort()
  }

  private get wanted() {
    return this.typed?.trim() ?? ''
  }

  private get isInPage() {
    return !!this.options.isBox && !this.options.onSearch
  }

  private get leastLength() {
    const { choices, leastLength = typeof choices === 'function' ? 2 : 0 } = this.options
    return leastLength
  }

  /** None while the text is too short or the answer hasn't come. */
  private get found(): T[] | undefined {
    const { choices } = this.options
    if (!choices || !this.isOpen || this.wanted.length < this.leastLength) return undefined
    if (typeof choices !== 'function') return matching(choices, this.wanted)
    return this.answer && 'found' in this.answer ? this.answer.found : undefined
  }

  private open(delay = 0) {
    const { choices } = this.options
    this.shut()
    this.isOpen = true
    if (typeof choices !== 'function' || this.wanted.length < this.leastLength) return
    this.asking = new AbortController()
    const { signal } = this.asking
    const ask = async () => {
      try {
        const found = await choices(this.wanted)
        if (signal.aborted) return
        this.answer = { found }
      } catch (failure) {
        if (signal.aborted) return
        if (isAborted(failure)) this.shut()
        else this.answer = { failure }
      }
      this.settleLate()
    }
    after(delay, ask, signal)
  }

  /** The next key takes the place of what was chosen or searched for, and goes on with a text of one's own. */
  private selectFormer({ target }: Event) {
    const { text = '', onSearch } = this.options
    const isUnfinished = this.isOwnText && (!onSearch || text.length < this.leastLength)
    if (this.typed === undefined && !isUnfinished) (target as HTMLInputElement).select()
  }

  private press(event: Event) {
    if (this.isOpen) return
    this.selectFormer(event)
    this.open()
  }

  private shut() {
    this.asking?.abort()
    this.answer = undefined
    this.reached = -1
    this.isOpen = false
  }

  private type(event: Event) {
    this.typed = straightQuotes((event.target as HTMLInputElement).value)
    this.isOwnText = true
    this.tellFault()
    this.open(this.options.delay ?? 250)
    this.options.onType?.(this.typed)
  }

  private choose(entry: T) {
    if (entry.isDisabled) return
    this.forget()
    this.shut()
    this.options.onChoose(entry)
  }

  /** Those whose name was typed out in full, or else the second line, such as a person's code. */
  private get namesakes() {
    const { wanted, found = [] } = this
    const named = (plain: (text: string) => string, part: 'label' | 'detail' = 'label') =>
      found.filter(entry => wanted && plain((entry[part] ?? '').trim()) === plain(wanted))
    const exactly = named(text => text.toLowerCase())
    if (exactly.length) return exactly
    const alike = named(asSearched)
    return alike.length ? alike : named(asSearched, 'detail')
  }

  /** The only one of that name is as good as chosen. */
  private get named() {
    const [named, other] = this.namesakes
    return other ? undefined : named
  }

  private leave = () => {
    const { isBox, onEmpty, onType } = this.options
    if (this.isInPage) return this.holdUp()
    this.hasLeft = true
    if (onEmpty && this.typed !== undefined) {
      // Its list may have been closed since.
      if (!this.isOpen) this.open()
      return this.settle()
    }
    if (onType && !isBox && this.named) return this.choose(this.named)
    this.typed = undefined
    this.shut()
  }

  /** The results stay to pick from. Until then the text is a fault of the form around it, if there is one. */
  private holdUp() {
    const isPart = !!this.querySelector('input')!.form && !!this.wanted
    this.tellFault(isPart ? pickOne() : undefined)
  }

  /** A text that names no entry stays, and is a fault. */
  private settle() {
    const { choices, onEmpty } = this.options
    const { wanted, answer } = this
    const isAsked = typeof choices === 'function' && wanted.length >= this.leastLength
    const isAwaited = !choices || (isAsked && !answer)
    if (wanted && isAwaited) return this.tellFault(this.fault ?? t('The list has not loaded yet.'))
    const { named } = this
    if (named && !this.options.chosen.some(isSame(named))) return this.choose(named)
    if (named) this.forget()
    else if (wanted) {
      if (answer && 'failure' in answer) this.tellFault(failureText(answer.failure))
      else this.tellFault(this.namesakes.length ? pickOne() : t('“{wanted}” is not in the list.', { wanted }))
    } else {
      this.typed = undefined
      onEmpty?.()
    }
    this.shut()
  }

  /** The list has come after all. Who is back in the field picks from it. */
  private settleLate() {
    if (this.hasLeft) this.settle()
    else if (!this.isInPage) this.tellFault()
  }

  private tellFault(fault?: string) {
    if (this.fault && fault !== this.fault) this.isMended = true
    this.fault = fault
    keepFault(this.querySelector('input')!, fault)
  }

  /** Another entry, set by the form, takes the place of what was typed; one that it takes away takes the text along. */
  protected override willUpdate(changed: Map<string, unknown>) {
    const before = changed.get('options') as Options<T> | undefined
    if (!before) return
    this.isMended = false
    const { choices, text } = this.options
    if (!before.choices && choices && this.fault) this.settleLate()
    else if (before.text !== text && (this.hasLeft || !text)) this.forget()
  }

  private forget() {
    this.typed = undefined
    this.isOwnText = false
    this.tellFault()
  }

  private key(event: KeyboardEvent) {
    if (event.isComposing || event.key.length === 1) return
    const rows = this.found?.slice(0, mostRows) ?? []
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      const last = rows.length - 1
      if (!this.isOpen) this.open()
      else if (event.key === 'ArrowDown') this.reached = this.reached < last ? this.reached + 1 : 0
      else this.reached = this.reached > 0 ? this.reached - 1 : last
    } else if (event.key === 'Enter' && this.options.onSearch && !rows[this.reached]) {
      const input = this.querySelector('input')!
      this.shut()
      // A text that is too short is refused, and typed on.
      if (!input.value || input.value.length >= this.leastLength) {
        this.forget()
        endSearch(input)
      }
      this.options.onSearch()
    } else if (event.key === 'Enter' && (this.isOpen || this.options.isBox || this.typed !== undefined)) {
      const entry = rows[rows.length === 1 ? 0 : this.reached]
      if (entry) this.choose(entry)
      else if (!rows.length) this.open()
    } else if (event.key === 'Escape' && this.querySelector('.search-results')) {
      // The list closes, not the popup around it.
      event.stopPropagation()
      this.shut()
    } else return
    event.preventDefault()
  }

  /** A floating list hangs under its field, or over it where the keyboard leaves more room there. */
  private place = () => {
    const list = this.querySelector<HTMLElement>('[popover]')
    if (!list) return
    const gap = 4
    const { top, bottom, left, width } = this.querySelector('input')!.getBoundingClientRect()
    const { offsetTop = 0, height = innerHeight } = visualViewport ?? {}
    const above = top - offsetTop - 2 * gap
    const below = offsetTop + height - bottom - 2 * gap
    const isBelow = below >= Math.min(above, 200)
    Object.assign(list.style, {
      left: `${left}px`,
      width: `${width}px`,
      top: `${isBelow ? bottom + gap : top - gap}px`,
      translate: isBelow ? '' : '0 -100%',
      maxHeight: `${Math.min(isBelow ? below : above, 320)}px`,
    })
  }

  protected override updated() {
    // In the top layer, no popup's edge cuts it off.
    this.querySelector<HTMLElement>('[popover]')?.togglePopover?.(true)
    this.place()
    this.querySelector('.is-reached')?.scrollIntoView({ block: 'nearest' })
  }

  override render() {
    const {
      id = `${this.listId}_text`,
      label,
      text = '',
      empty,
      isBox,
      isRequired,
      isDisabled,
    } = this.options
    const given = this.isMended ? undefined : this.options.error
    // Under a box the results still stand to pick from: only a check tells.
    const error = this.isInPage ? given : (this.fault ?? given)
    const { found } = this
    const rows = this.hasLeft ? [] : (found?.slice(0, mostRows) ?? [])
    const notice = this.notice(found)
    const input = html`<input
      class="${isBox ? 'form-control' : 'form-select'} ${error ? 'is-invalid' : ''}"
      id=${id}
      role="combobox"
      autocomplete="off"
      spellcheck="false"
      placeholder=${isBox ? label : empty || ' '}
      aria-label=${isBox ? label : nothing}
      enterkeyhint=${this.options.onSearch ? 'search' : nothing}
      aria-autocomplete="list"
      aria-expanded=${rows.length > 0}
      aria-controls=${rows.length ? this.listId : nothing}
      aria-activedescendant=${rows[this.reached] ? `${this.listId}_${this.reached}` : nothing}
      aria-describedby=${error ? `${id}_error` : nothing}
      aria-invalid=${error ? 'true' : 'false'}
      .value=${live(this.typed ?? text)}
      ?required=${isRequired}
      ?disabled=${isDisabled}
      @click=${this.press}
      @focus=${(event: FocusEvent) => {
        this.hasLeft = false
        this.selectFormer(event)
      }}
      @input=${this.type}
      @keydown=${this.key}
      @blur=${() => afterPress(this.leave)}
      @reset=${this.forget}
    />`
    return html`
      ${
        isBox
          ? html`<div class="search"><i class="bi bi-search"></i>${input}</div>`
          : html`<div class="form-floating">${input}<label for=${id}>${label}</label></div>`
      }
      ${noteText(this.options.note)} ${faultText(error, id)}
      <span class="visually-hidden" role="status">${found?.length ? t('{count} found', { count: found.length }) : notice}</span>
      ${rows.length || notice ? this.results(rows, notice) : nothing}`
  }

  /** What stands in place of the rows, or under them. */
  private notice(found: T[] | undefined) {
    const { isBox, noMatch = t('Nothing found') } = this.options
    if (!this.isOpen || this.hasLeft) return ''
    if (this.wanted.length < this.leastLength) {
      const hint =
        this.leastLength > 1
          ? t('Type at least {count} characters', { count: this.leastLength })
          : t('Type to search')
      return isBox && !this.wanted ? '' : hint
    }
    if (this.answer && 'failure' in this.answer) return failureText(this.answer.failure)
    if (!found) return t('Searching…')
    if (!found.length) return noMatch
    return found.length > mostRows ? t('Type more to find the others') : ''
  }

  private results(rows: T[], notice: string) {
    const { label } = this.options
    const hasFailed = this.answer && 'failure' in this.answer
    const keepFocus = (event: Event) => event.preventDefault()
    return html`
      <div class="search-results" popover=${this.isInPage ? nothing : 'manual'} tabindex="-1" @mousedown=${keepFocus}>
        ${
          rows.length
            ? html`<div class="list-group" id=${this.listId} role="listbox" aria-label=${label}>
                ${rows.map((entry, index) => this.row(entry, index))}
              </div>`
            : nothing
        }
        ${
          notice
            ? html`<div class="item">
                <span><small>${notice}</small></span>
                ${
                  hasFailed
                    ? html`<button class="btn btn-light btn-sm" type="button" @click=${() => this.open()}>${t('Retry')}</button>`
                    : nothing
                }
              </div>`
            : nothing
        }
      </div>`
  }

  private row(entry: T, index: number) {
    const { chosen, picture } = this.options
    const isChosen = chosen.some(isSame(entry))
    return html`<div
      class="list-group-item ${index === this.reached ? 'is-reached' : ''}"
      id="${this.listId}_${index}"
      role="option"
      aria-selected=${isChosen}
      aria-disabled=${entry.isDisabled ? 'true' : nothing}
      @click=${() => this.choose(entry)}
    >
      ${picture?.(entry)}
      <span>${entry.detail ? html`<b>${entry.label}</b> <small>${entry.detail}</small>` : entry.label}</span>
      ${isChosen ? html`<i class="bi bi-check-lg text-primary"></i>` : nothing}
    </div>`
  }
}

customElements.define('hr-search-list', SearchList)

const searchList = <T extends Entry>(options: Options<T>) =>
  html`<hr-search-list .options=${options}></hr-search-list>`

/** A search box that hands over what is picked, and is empty again. */
export const searchAndPick = <T extends Entry>(options: Search<T> & { onChoose: (entry: T) => void }) =>
  searchList({ ...options, chosen: [], isBox: true })

type Suggesting<T extends Entry> = Search<T> &
  Required<Pick<Options<T>, 'text' | 'onType' | 'onSearch' | 'onChoose'>>

/** A search box that keeps its text, and suggests entries while the user types. */
export const searchOrPick = <T extends Entry>(options: Suggesting<T>) =>
  searchList({ ...options, chosen: [], isBox: true })

interface SearchField<T extends Entry> extends Search<T> {
  value: T | undefined
  onChange: (entry: T | undefined) => void
  /** Makes an entry of a text that names none, where that is allowed. */
  ofText?: (text: string) => T
}

/** A field for one entry, which stays until another is chosen, or the text is emptied and the field left. */
export const searchField = <T extends Entry>({ value, onChange, ofText, ...options }: SearchField<T>) =>
  searchList({
    ...options,
    chosen: value ? [value] : [],
    text: value?.label,
    ...(ofText
      ? { onType: (text: string) => onChange(text.trim() ? ofText(text.trim()) : undefined) }
      : { onEmpty: () => onChange(undefined) }),
    onChoose: onChange,
  })

interface SearchSelect extends Omit<Search<Choice>, 'choices'> {
  value: string | number | undefined
  /** Nothing before they have come. */
  choices: readonly Choice[] | undefined
  onChange: (value: string) => void
}

/** A `select` for a long list: the same options, and the same value. */
export const searchSelect = ({ value, onChange, ...options }: SearchSelect) =>
  searchField({
    ...options,
    value: value === '' ? undefined : options.choices?.find(choice => isSameChoice(choice.value, value)),
    onChange: choice => onChange(String(choice?.value ?? '')),
  })

interface SearchSeveral<T extends Entry> extends Search<T> {
  value: readonly T[]
  onChange: (entries: T[]) => void
}

/** A field for several entries, which stand under it, each to be taken out again. */
export function searchSeveral<T extends Entry>({ value, onChange, ...options }: SearchSeveral<T>) {
  const remove = (entry: T) => onChange(value.filter(other => !isSame(entry)(other)))
  const toggle = (entry: T) => (value.some(isSame(entry)) ? remove(entry) : onChange([...value, entry]))
  return html`<div>
    ${searchList({ ...options, chosen: value, onEmpty: () => {}, onChoose: toggle })}
    ${value.map(
      entry => html`<button
        class="chip search-chosen"
        type="button"
        aria-label="${t('Remove')} ${entry.label}"
        ?disabled=${options.isDisabled}
        @click=${() => remove(entry)}
      >
        ${entry.label}<i class="bi bi-x-lg"></i>
      </button>`,
    )}
  </div>`
}
