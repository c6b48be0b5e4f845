/*
 * Shows the loaded people by day and shift, and lets the user tick several to act on them
 * together. The day, the shift filter and the list live in the shared roster store; the page
 * itself keeps the selection and which tools are open. What is listed follows from the store, who
 * is chosen from the list and the ticks, and the target of the action buttons from who is chosen.
 * A new day or a change of the plan clears the ticks, while leaving for a person's page and coming
 * back restores them.
 */
import type { Day } from '#base/days'
import { onBack } from '#frame/back'
import { header } from '#frame/header'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { stays } from '#frame/unsent'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { dayStepper } from '#ui/dayStepper'
import { tick } from '#ui/field'
import { found } from '#ui/found'
import { icon } from '#ui/icon'
import { longList } from '#ui/longList'
import { longPress } from '#ui/longPress'
import { monthCalendar } from '#ui/monthCalendar'
import { Selection } from '#ui/selection'
import { emptyState, Fetched, failedLine, failedState, loadingRows } from '#ui/states'
import { directApplyShift, rosterButtons, showShiftDetails } from './actions/actions'
import type { RosterTarget } from './actions/actions.server'
import { showFiltersPopup } from './openFilters'
import { outdatedLine, plainShift, rosterName, rosterPerson, shiftLabel } from './parts'
import { fetchRosterTeamDetails, type RosterEmployee, type RosterShift } from './roster.server'
import { everyShift, filterTotal, noShift, oneDay, onShift } from './rules'
import {
  dayShown,
  isLoaded,
  isToCatchUp,
  lastDay,
  reach,
  refreshRoster,
  renewPhotos,
  roster,
  usualDay,
} from './store'

/**
 * With a count the label becomes "Filter, 3", so the number is also there for those who do not see
 * the badge; 0 shows neither.
 */
const toolButton = (label: string, sign: TemplateResult, onClick: () => unknown, count = 0) =>
  html`<button class="btn btn-icon" aria-label=${count ? `${label}, ${count}` : label} @click=${onClick}>
    ${sign}${count ? html`<span class="count">${count}</span>` : nothing}
  </button>`

/** Who was ticked, on which day and among whom. */
interface Ticked {
  codes: string[]
  selecting: 'button' | 'press'
  /**
   * This field and the next bear the names of the roster's own fields, because the setter of
   * `ticked` passes them to `roster().set` as they are.
   */
  currentRosterDate: Day
  selectedShiftId: string
}

/** Who has which shift on a day, and the way to give several people another. */
export default class RosterPage extends View {
  /** How the selection began. After a long press a tap on a row ticks it; otherwise it opens the person. */
  @state() private selecting?: 'button' | 'press'
  @state() private isSearching = false
  @state() private hasCalendar = false
  /** YYYY-MM, where the calendar has left the day's month. */
  @state() private month?: string

  /**
   * The watched value, for reading; changes go through the imported `roster().set`.
   */
  private roster = roster().watch(this)
  /**
   * People are known by their code, so ticks survive a reloaded list with new objects, and can be
   * restored from codes alone.
   */
  private selection = new Selection<Pick<RosterEmployee, 'EmployeeCode'>>(
    this,
    ({ EmployeeCode }) => EmployeeCode,
  )
  private teams = new Fetched(this, () => fetchRosterTeamDetails(this.signal))
  /**
   * Also run again when the search is closed.
   */
  private catchingUp = new Fetched(this, async () => {
    if (!isToCatchUp()) return renewPhotos()
    await refreshRoster({ isBeside: true })
    // The first reply names the day to begin with, which may lie beyond the days asked for.
    await reach(oneDay(dayShown()), { isBeside: true })
  })
  /** No selection outlasts a change of one of these. A list that comes late leaves it alone. */
  private selectedFrom: unknown[] = []

  constructor() {
    super()
    stays<Ticked>(this, 'ticked', {
      isEntered: true,
      get: () => this.ticked,
      set: ticked => {
        this.ticked = ticked
      },
    })
  }

  /** A tap on a name leads to that person, and the way back to those who were ticked. */
  @found private get ticked(): Ticked | undefined {
    const codes = this.selection.rows.map(({ EmployeeCode }) => EmployeeCode)
    const { selecting } = this
    // Without a mode or without ticks there is nothing to bring back, and the setter ignores
    // undefined.
    if (!selecting || !codes.length) return undefined
    return { codes, selecting, currentRosterDate: dayShown(), selectedShiftId: this.roster.selectedShiftId }
  }

  private set ticked(ticked: Ticked | undefined) {
    if (!ticked) return
    const { codes, selecting, ...shown } = ticked
    // Day and shift go back first, so that the restored codes meet the list they were ticked in.
    roster().set(shown)
    this.selecting = selecting
    this.selection.choose(codes.map(EmployeeCode => ({ EmployeeCode })))
  }

  override init() {
    onBack(() => {
      // Read before `unSelectAll` clears it: the return value tells whether this step back ended a
      // selection.
      const wasSelecting = !!this.selecting
      this.unSelectAll()
      return wasSelecting
    }, this.signal)
  }

  protected override willUpdate() {
    const from = [dayShown(), this.roster.changes]
    // The first pass only notes the values, or ticks restored before it would be lost. Afterwards
    // another day or a raised `changes` ends the selection, before this render uses it.
    if (this.hasUpdated && from.some((value, index) => value !== this.selectedFrom[index])) this.unSelectAll()
    this.selectedFrom = from
  }

  protected override updated() {
    // Only a selection begun by a long press is counted in the header; otherwise the count is
    // undefined.
    const selectedCount = this.selecting === 'press' ? this.chosen.length : undefined
    // This runs after every render, so the header is set only when the number differs, and not by
    // a page that has been taken out of the document.
    if (this.isConnected && selectedCount !== header.value.selectedCount) header.set({ selectedCount })
  }

  private get listed() {
    return onShift(this.roster.rosterEmployeeList, this.roster.selectedShiftId, dayShown())
  }

  private get chosen() {
    // Ticks of people who are no longer listed do not count, so an action reaches nobody out of
    // sight.
    return this.listed.filter(this.selection.has)
  }

  private get target(): RosterTarget {
    // Two people "A1" and "B2" give "A1,B2" and the number 2. With nobody chosen the number is 0,
    // which `directApplyShift` turns away.
    const codes = this.chosen.map(({ EmployeeCode }) => EmployeeCode)
    return {
      employeesCode: codes.join(','),
      numberOfEmployees: codes.length,
      from: 'genericUser',
      days: oneDay(dayShown()),
    }
  }

  selectAllItems() {
    this.selection.choose(this.listed)
  }

  unSelectAll() {
    this.selecting = undefined
    this.selection.choose([])
  }

  private activateMultiSelect = () => {
    if (this.selecting) this.unSelectAll()
    else this.selecting = 'button'
  }

  private hold(employee: RosterEmployee) {
    // Also turns a selection begun by the button into one where a tap on the row ticks.
    this.selecting = 'press'
    this.selection.set(employee, true)
  }

  private tap(employee: RosterEmployee) {
    if (this.selecting === 'press') return this.selection.set(employee, !this.selection.has(employee))
    // The code becomes part of a path, so characters such as a slash have to be encoded.
    navigate(`employeeRosterDetails/${encodeURIComponent(employee.EmployeeCode)}`)
  }

  private showHideCalendar = () => {
    this.hasCalendar = !this.hasCalendar
  }

  private showDay = async (day: Day) => {
    // Lets the calendar open next time at the month of the day shown.
    this.month = undefined
    this.hasCalendar = false
    // Awaited before the date is set, so the page does not turn to the new day while its data is
    // still being fetched.
    await reach(oneDay(day))
    // The usual day is stored as undefined, not as a date, so the page goes on following whatever
    // the usual day is.
    roster().set({ currentRosterDate: day === usualDay() ? undefined : day })
    renewPhotos()
  }

  private toggleSearch = () => {
    this.isSearching = !this.isSearching
    if (!this.isSearching) this.catchingUp.load()
  }

  private tapShift(shift: RosterShift) {
    // The same chip has two meanings: during a selection it gives its shift to those ticked,
    // otherwise it filters the list. The chips for all and for no shift are disabled during a
    // selection, as neither is a shift to give.
    if (this.selecting) return directApplyShift(shift, this.target)
    roster().set({ selectedShiftId: shift.ShiftId })
  }

  override render() {
    const { error, load } = this.catchingUp
    const isLoading = this.catchingUp.isLoading || !!this.roster.loading
    // Only a day that is not loaded gives way to the placeholder or the failure with its retry; a
    // refresh of a loaded day leaves the list in view.
    if (!isLoaded(oneDay(dayShown())))
      return html`<main class="app-main">${isLoading ? loadingRows() : failedState(error, load)}</main>`
    return html`
      <main class="app-main">
        ${this.day()}
        ${this.shiftStrip()}
        <div class="d-flex flex-wrap align-items-center">
          ${this.selecting ? this.selectAll() : this.tools()}
          <button class="btn btn-link ms-auto" @click=${this.activateMultiSelect}>
            ${t(this.selecting ? 'Cancel' : 'Multi Select')}
          </button>
        </div>
        ${this.isSearching ? html`<div ?hidden=${!!this.selecting}>${view('rosterSearch')}</div>` : nothing}
        <div class="stack">
          ${this.isSearching ? nothing : outdatedLine()}
          ${failedLine(this.teams, t('The teams did not load'))} ${this.list()}
        </div>
      </main>
      ${
        this.chosen.length
          ? html`<section class="app-actions" aria-label=${t('Actions')}>${rosterButtons(this, this.target)}</section>`
          : nothing
      }`
  }

  private day() {
    // The month is the start of the day: "2030-05-17" gives "2030-05". Leafing changes `month`
    // alone; the day stays until one is tapped.
    const calendar = () =>
      monthCalendar({
        month: this.month ?? dayShown().slice(0, 7),
        days: undefined,
        chosen: [dayShown()],
        onTap: this.showDay,
        onMonth: month => {
          this.month = month
        },
      })
    return html`<section class="card mb-2 px-2 pt-2">
      ${dayStepper({
        date: dayShown(),
        limits: { first: '1900-01-01', last: '2999-12-31' },
        earliest: this.roster.rights.BackDatedFromDate,
        latest: lastDay(),
        onDate: this.showDay,
      })}
      ${this.hasCalendar ? html`<div class="pb-2">${calendar()}</div>` : nothing}
    </section>`
  }

  private shiftStrip() {
    const { shiftList, selectedShiftId, rosterEmployeeList } = this.roster
    // Made in the form of a shift, so it is drawn, counted and tapped like the others. The number
    // on a chip is the people with that shift on the day shown, whatever filter is on.
    const all = plainShift(everyShift, t('All'))
    return html`<div class="strip roster-shifts" role="group" aria-label=${t('Shifts')}>
      ${[all, ...shiftList].map(shift => {
        const isChosen = shift.ShiftId === selectedShiftId
        return html`<button
          class="chip ${isChosen ? 'active' : ''}"
          aria-pressed=${isChosen}
          ?disabled=${!!this.selecting && [everyShift, noShift].includes(shift.ShiftId)}
          @click=${() => this.tapShift(shift)}
        >
          ${shiftLabel(shift)}${` ${onShift(rosterEmployeeList, shift.ShiftId, dayShown()).length}`}
        </button>`
      })}
    </div>`
  }

  private tools() {
    const { finalSelectedUnits, appliedCodes } = this.roster
    // While the teams are loading or have failed the list is empty, and the button for them is
    // left out.
    const teams = this.teams.value ?? []
    const selectTeam = () => showPopup('rosterTeamSelectPopup', { teams })
    return html`<div class="d-flex flex-fill">
      ${toolButton(t('Calendar'), icon('calendar3'), this.showHideCalendar)}
      ${
        this.isSearching
          ? toolButton(t('Close search'), icon('x-lg'), this.toggleSearch)
          : html`${toolButton(t('Search'), icon('search'), this.toggleSearch)}
            ${toolButton(t('Filter'), icon('sliders'), () => showFiltersPopup(this.signal), filterTotal(finalSelectedUnits, appliedCodes))}`
      }
      ${toolButton(t('Shift details'), icon('info-circle'), () => showShiftDetails(this.signal))}
      ${teams.length ? toolButton(t('Teams'), icon('people'), selectTeam) : nothing}
    </div>`
  }

  private selectAll() {
    // The getters filter the list at each read, so they are read once here. "Select all" needs a
    // list that is not empty, or 0 of 0 would show it as ticked.
    const { listed, selection, chosen } = this
    return html`<div class="d-flex flex-fill align-items-center gap-2 px-3">
      ${tick({
        label: t('Select all'),
        isOn: listed.length > 0 && chosen.length === listed.length,
        onChange: isOn => selection.choose(isOn ? listed : []),
      })}
      <b role="status">(${chosen.length})</b>
    </div>`
  }

  private list() {
    const { listed } = this
    const { rosterEmployeeList, rosterRecordsCounts } = this.roster
    // Nobody in the roster at all, told with the roster's own text; the next case has people, but
    // none on the chosen shift that day.
    if (!rosterEmployeeList.length)
      return emptyState({
        icon: icon('people'),
        title: t('No employees found'),
        text: t(rosterRecordsCounts),
      })
    if (!listed.length)
      return emptyState({ icon: icon('people'), title: t('Nobody has this shift on this day') })
    return html`
      ${longList(listed, employee => this.row(employee), { keyOf: ({ EmployeeCode }) => EmployeeCode })}
      <small class="text-center">${rosterRecordsCounts}</small>`
  }

  private row(employee: RosterEmployee) {
    // The box stands beside the button, not inside it, so ticking it does not open the person. It
    // shows in both ways of selecting.
    return html`<div class="list-group-item roster-row gap-0 p-0 ${this.selection.has(employee) ? 'is-chosen' : ''}">
      ${this.selecting ? html`<label class="form-check">${this.selection.box(employee, rosterName(employee))}</label>` : nothing}
      <button class="item" @click=${() => this.tap(employee)} ${longPress(() => this.hold(employee))}>
        ${rosterPerson(employee, dayShown())}
      </button>
    </div>`
  }
}
