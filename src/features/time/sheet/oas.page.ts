/*
 * Lists a manager's people with their status on one day and marks them singly, all at once or
 * through the `attendanceMark` popup. The `AttendanceSheet` holds the day and the rules on who can
 * be marked; `Paged` holds the rows. These come through `fetch`, either by name or by status, and
 * choosing one way gives up the other. After a marking, `refresh` reads the whole list again as a
 * single page, so that the rows show what was stored.
 */
import { type Day, isDay, today } from '#base/days'
import { counted, dotted, inOneLine } from '#base/lines'
import { textMessages } from '#base/texts'
import { trackView } from '#device/analytics'
import { confirm, showPopup, tell } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { insist } from '#server/insist'
import { dayInWords, dayStepper } from '#ui/dayStepper'
import { Paged } from '#ui/paged'
import { avatar } from '#ui/person'
import { chips } from '#ui/tabs'
import { TypedSearch } from '#ui/typedSearch'
import { lockNotice, markBadge, markChoices, peopleText } from './parts'
import { AttendanceSheet, codeOf, meaningOf, sheetPhoto } from './sheet'
import { type AttendanceRow, type LegendEntry, oasMarkAttendance } from './sheet.server'

/** Marking everybody leaves weekly offs alone, and who has one of these anywhere in their status. */
const replaces = { weekoff: false, leave: true }
/**
 * Matches any part of the text: "H-" and "PH-" are both kept, while a plain "H" is not.
 */
const isKept = (status: string) => /NJ|H-|SOFF/.test(status)

/** A few people's names, or how many they are. */
const namesOf = (people: AttendanceRow[]) =>
  people.length > 5 ? peopleText(people.length) : people.map(({ EmpName }) => EmpName).join(', ')

/** The attendance of a manager's people on one day, to look through and to mark. */
export default class Oas extends View<{ code?: string; day?: Day }> {
  private sheet = new AttendanceSheet(this)
  private list = new Paged<AttendanceRow>(this, index => this.fetch(index), { size: 100, first: 1 })
  /**
   * A typed name replaces the filter. `fetch` searches by name only while `filter` is undefined,
   * so an empty string would not do here.
   */
  private name = new TypedSearch(this, () => {
    this.filter = undefined
    this.list.load()
  })
  /** The status on which the list is filtered, empty for all of them; undefined before one was chosen. */
  private filter?: string
  @state() private isMarkingAll = false
  /** The code of the employee whose choice of statuses is open. */
  @state() private openEmployee = ''

  /** Who comes from somebody's day finds both. */
  override connectedCallback() {
    // Both are set before the base class connects the view. The day is checked because it may be
    // any text, and an invalid one leaves the sheet's own day in place.
    const { code, day } = this.options
    if (code) this.name.set(code)
    if (day && isDay(day)) this.sheet.date = day
    super.connectedCallback()
  }

  override init() {
    trackView('oas_new_layout', 'oas')
    const close = () => {
      this.openEmployee = ''
    }
    // Also closes the choice after a status was tapped, as that click bubbles up to the document.
    // The signal takes the listener off again, which would otherwise outlive the page.
    document.addEventListener('click', close, { signal: this.signal })
  }

  private async fetch(pageIndex: number, pageSize?: number) {
    // The "All" chip sets an empty string, which is not undefined and so goes to `filter`, not to
    // `search`. The page sizes differ too: 100 by name and 200 by status, unless the caller asks
    // for another.
    const rows = await (this.filter === undefined
      ? this.sheet.search(this.name.text, pageIndex, pageSize ?? 100)
      : this.sheet.filter(this.filter, pageIndex, pageSize ?? 200))
    // Comes after the reply, and does nothing while the sheet has no cycle.
    this.keepToCycle()
    return rows
  }

  /** The day of the address may be older than what the sheet holds. */
  private keepToCycle() {
    const { cycle, date } = this.sheet
    // Compares the dates as text, which works for YYYY-MM-DD. With a cycle from 2024-05-01, that
    // day itself passes, while 2024-04-30 is swapped for today and the user is told.
    if (!cycle || date >= cycle.first) return
    this.sheet.date = today()
    tell('You have exceeded the current cycle limit!', textMessages.messageTitle.sorry)
  }

  /**
   * Page 1 with room for every employee of the sheet, still under the name or filter in force.
   */
  private readAll = () => this.fetch(1, this.sheet.empcount)

  private refresh(read = this.readAll) {
    // `hasMore: false` marks the list as complete, so no further pages are added to it. A caller
    // that already has the rows passes its own `read`, as `loadRest` does.
    return this.list.reload(async () => ({ rows: await read(), hasMore: false }))
  }

  /** Who marks all means also those further down, which have not come yet. */
  private async loadRest() {
    if (!this.list.hasMore) return
    // Read first and put into the list afterwards, so a failure leaves the rows as they were. If
    // it throws, `markAllAttendenceStatus` ends before it has asked or marked anything.
    const rows = await insist(this.readAll, 'The rest of the list did not load.')
    await this.refresh(async () => rows)
  }

  private filterBy(code: string) {
    this.filter = code
    // Clears the typed name, since a filtered list is not searched by name.
    this.name.set()
    this.list.load()
  }

  private showDate(date: string) {
    this.sheet.date = date
    this.isMarkingAll = false
    // Without a filter the same people stay and only need drawing for the new day. A filter picks
    // them by status, which depends on the day, so that list is read again.
    if (this.filter === undefined) this.requestUpdate()
    else this.list.load()
  }

  /** While a choice is open, a tap anywhere only closes it. */
  private showList(event: Event, { Emp_Code }: AttendanceRow) {
    // Otherwise the click would reach the document, whose listener would close at once what is
    // opened here.
    event.stopPropagation()
    // With A's choice open, a tap on B's status closes A's and does not open B's; that takes a
    // second tap.
    this.openEmployee = this.openEmployee ? '' : Emp_Code
  }

  private async mark(people: AttendanceRow[], status: string) {
    const employeeCodes = people.map(({ Emp_Code }) => Emp_Code)
    // Held from before the request, so the message names the day that was marked even if the user
    // has stepped to another one meanwhile.
    const { date } = this.sheet
    await oasMarkAttendance({ date, employeeCodes, status, ...replaces })
    const message = inOneLine(namesOf(people), dayInWords(date))
    toastrMessage({ type: 'success', title: t('Attendance marked'), message })
    await this.refresh()
  }

  private async markAllAttendenceStatus(status: string) {
    const { sheet } = this
    // Has to come before `list.rows` is read, or people on pages not yet loaded would be passed
    // over.
    await this.loadRest()
    // Two tests: the sheet's rules with leave included but weekly offs not, and then the statuses
    // that `isKept` protects.
    const people = this.list.rows.filter(row => sheet.canMark(row, replaces) && !isKept(sheet.statusOf(row)))
    if (!people.length)
      return tell(
        'Weekly offs and holidays are not changed, and there is nobody else on this list.',
        textMessages.messageTitle.sorry,
      )
    const { label } = meaningOf(sheet.legend.value!, status)
    // Those who can be marked only because leave may be replaced: they pass with `leave: true` and
    // fail with `leave: false`.
    const onLeave = people.filter(row => !sheet.canMark(row, { ...replaces, leave: false }))
    const markOf = (row: AttendanceRow) => meaningOf(sheet.legend.value!, codeOf(sheet.statusOf(row))).label
    const marks = counted(people.map(row => markOf(row) || t('Not marked')))
    // Compares the row objects themselves, which works because `people` was filtered from this
    // same list.
    const leftOut = this.list.rows.filter(row => !people.includes(row))
    // A part that doesn't apply becomes 0 and is filtered out below. With nobody on leave and two
    // people left out, the message has three lines: the day, what is replaced, and who is not
    // marked.
    const message = [
      dayInWords(sheet.date),
      t('This replaces: {marks}', { marks: inOneLine(...marks.map(mark => mark.join(' '))) }),
      onLeave.length && t('In place of their leave: {people}', { people: namesOf(onLeave) }),
      leftOut.length && t('Not marked: {people}', { people: namesOf(leftOut) }),
    ]
    const answer = await confirm({
      title: t('Mark {people} as {label}?', { people: namesOf(people), label }),
      message: message.filter(Boolean).join('\n'),
      btnText: t('Mark'),
    })
    // After a refusal the choice of statuses stays open.
    if (!answer) return
    this.isMarkingAll = false
    // The people were settled before the question, so those marked are the ones it was asked
    // about.
    await this.mark(people, status)
  }

  private async showMarkattend() {
    const { date, empcount } = this.sheet
    await showPopup('attendanceMark', { date, empcount, search: this.name.typed })
    // However the popup was closed: some days may have been marked before a later one failed.
    await this.refresh()
  }

  override render() {
    const { sheet } = this
    return html`
      <main class="app-main">
        ${dayStepper({
          date: sheet.date,
          limits: sheet.cycle,
          earliest: sheet.lock.value?.first,
          onDate: date => this.showDate(date),
        })}
        ${this.name.show(t('Name or code'))}
        ${sheet.legend.show(
          legend => html`
            ${this.filters(legend)} ${lockNotice(sheet)} ${this.head()}
            ${this.list.show(row => this.row(row, legend), {
              keyOf: ({ Emp_Code }) => Emp_Code,
              empty: {
                icon: html`<i class="bi bi-people"></i>`,
                title: t('Nobody found'),
                text:
                  this.name.text || this.filter
                    ? t('Try another name or status.')
                    : t('The people whose attendance you mark appear here.'),
              },
            })}`,
        )}
      </main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" ?disabled=${!sheet.empcount || !sheet.isOpen()} @click=${this.showMarkattend}>
          ${t('Mark attendance')}
        </button>
      </section>`
  }

  private filters(legend: LegendEntry[]) {
    // The filter compares codes, while the user sees the labels.
    const statuses = legend.map(({ code }) => ({ value: code, label: meaningOf(legend, code).label }))
    return chips({
      label: t('Status'),
      value: this.filter ?? '',
      choices: [{ value: '', label: t('All') }, ...statuses],
      onChange: code => this.filterBy(code),
    })
  }

  private head() {
    // As long as more pages may come, the number of rows is not the number of people, so the
    // heading gives no count.
    const { rows, hasMore } = this.list
    if (!rows.length) return nothing
    const toggle = () => {
      this.isMarkingAll = !this.isMarkingAll
    }
    return html`
      <div class="head mt-0">
        <h2>${hasMore ? t('People') : peopleText(rows.length)}</h2>
        ${
          this.sheet.isOpen()
            ? html`<button class="btn btn-link" aria-expanded=${this.isMarkingAll} @click=${toggle}>
                ${t('Mark all')}${
                  this.isMarkingAll
                    ? html`<i class="bi bi-chevron-up"></i>`
                    : html`<i class="bi bi-chevron-down"></i>`
                }
              </button>`
            : nothing
        }
      </div>
      ${
        this.isMarkingAll
          ? html`<div class="card card-body mb-2">
              ${this.choice(t('Mark all as'), status => this.markAllAttendenceStatus(status))}
            </div>`
          : nothing
      }`
  }

  private choice(label: string, choose: (status: string) => void) {
    // Serves both "Mark all" and a single row; `choose` gets the status code, not its label.
    return html`
      <div class="d-flex flex-wrap gap-2" role="group" aria-label=${label}>
        ${markChoices(this.sheet).map(
          ({ value, label }) =>
            html`<button class="btn btn-light btn-sm" @click=${() => choose(value)}>${label}</button>`,
        )}
      </div>`
  }

  private row(row: AttendanceRow, legend: LegendEntry[]) {
    const { sheet } = this
    const { Emp_Code, EmpName, Designation } = row
    const code = codeOf(sheet.statusOf(row))
    const meaning = meaningOf(legend, code)
    // The badge is a button only on an open day and if the present status is itself among
    // `allowedMarking`. Otherwise it is a plain badge, or nothing at all without a code.
    const isOpen = this.openEmployee === Emp_Code
    // Reads the day when it is tapped, and passes on the loaded legend so that the popup needn't
    // fetch one.
    const calendar = () => showPopup('attendance', { employee: row, date: sheet.date, legend })
    return html`
      <div class="list-group-item d-block py-0">
        <div class="d-flex align-items-center gap-2">
          <button class="item flex-fill px-0 border-0 bg-transparent text-start" @click=${calendar}>
            ${avatar(EmpName, sheetPhoto(row))}
            <span><b>${EmpName}</b><small>${dotted(Emp_Code, Designation)}</small></span>
          </button>
          ${
            sheet.isOpen() && sheet.allowedMarking.includes(code)
              ? html`<button
                  class="btn btn-link flex-shrink-0"
                  aria-label="${meaning.label}: ${EmpName}"
                  aria-expanded=${isOpen}
                  @click=${(event: Event) => this.showList(event, row)}
                >
                  ${markBadge(meaning)}<i class="bi bi-chevron-down"></i>
                </button>`
              : code && markBadge(meaning)
          }
        </div>
        ${isOpen ? html`<div class="pb-3">${this.choice(EmpName, status => this.mark([row], status))}</div>` : nothing}
      </div>`
  }
}
