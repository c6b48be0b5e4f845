/*
 * Lets an employee look through their attendance month by month, choose days and start requests
 * for them. The month and the chosen days are the page's state: a change of month loads it through
 * fetched, while the days are read back with seenMonth, which also serves chosen days outside the
 * month on show. With nothing chosen the page offers requests as tiles; with days chosen it lists
 * these and moves the requests to a bar that hands them on. News of a changed attendance empties
 * the choice and loads again.
 */
import { formatDate, readDate } from '#base/dates'
import { thisMonth } from '#base/days'
import { dotted } from '#base/lines'
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { monthCalendar } from '#ui/monthCalendar'
import { coming, Fetched, failedState } from '#ui/states'
import { staying } from '#ui/staying'
import { fitted } from '#ui/tiles'
import { toggled } from '#ui/toggled'
import { usually } from '#ui/usually'
import type { LeaveType } from './attendance.server'
import { monthList } from './monthList'
import { attendanceNavigationView } from './navigation'
import { applyForLeave, type RequestButton, requestButtons } from './startRequest'
import { type AttendanceDay, attendanceMonth, attendanceNews, type Month, seenMonth } from './store'
import { shiftText } from './times'

declare global {
  interface SessionVars {
    /** That of a request which has just been sent, YYYY-MM: the calendar opens there. */
    requestedMonth: string
  }
}

const nameOfDay = (date: string, format: Intl.DateTimeFormatOptions) => formatDate(readDate(date), format)

/** "24 and 25 March", "30 March and 2 April", "3 to 9 March". */
function daysText(days: string[]) {
  // The days must be sorted and at least one, as only the first and last are read. Three days, 23
  // March, 25 March and 1 April, become "23 March to 1 April", gaps and all; just two are joined
  // with "and".
  const [first, last] = [days[0]!, days.at(-1)!]
  const isOneMonth = first.slice(0, 7) === last.slice(0, 7)
  const end = nameOfDay(last, { day: 'numeric', month: 'long' })
  if (first === last) return end
  const start = nameOfDay(first, isOneMonth ? { day: 'numeric' } : { day: 'numeric', month: 'long' })
  return `${start} ${days.length === 2 ? t('and') : t('to')} ${end}`
}

/** What a day is. One to come has its shift, whatever was asked for it, unless it is free. */
function textOf({ text, status, record }: AttendanceDay) {
  // The shift is told when there are no other words, or when the status is neither empty nor leave
  // and the clock has no result yet. A pending request on a coming day so reads as shift and
  // request; a holiday known by its name alone, with an empty status, reads without a shift.
  const hasShift = !text || (status && status !== 'leave' && !record?.result)
  return dotted(hasShift && record && shiftText(record), text)
}

/** The employee's own month, and the way to every request about it. */
export default class MySwipes extends View {
  /** YYYY-MM */
  @staying @usually(thisMonth) private month!: string
  @staying @state() private chosen: string[] = []

  /** What another page has asked for shows at once. */
  private fetched = new Fetched<Month>(this, () =>
    attendanceMonth(...this.shown, this.hasUpdated ? 5000 : undefined),
  )

  constructor() {
    super()
    // The requested month wins over the kept one, and is deleted right after reading so that it
    // steers a single opening of the page.
    this.month = sessionVars.requestedMonth ?? this.month
    delete sessionVars.requestedMonth
  }

  private get shown() {
    return this.month.split('-').map(Number) as [year: number, month: number]
  }

  override async init() {
    trackView('attendance', 'mySwipes')
    // The news may name a day, and the page then turns to its month; without one it stays where it
    // is. The choice goes first, since the chosen days may be the very ones just asked for.
    attendanceNews.listen(day => {
      this.chosen = []
      this.month = day?.slice(0, 7) ?? this.month
      this.fetched.load()
    }, this.signal)
    // The first answer is awaited before asking anew, so the two don't overlap. After a failure
    // nothing is renewed, and the error stays with its retry button.
    await this.fetched.answered
    // A decision may have come since.
    if (!this.fetched.error) this.fetched.renew()
  }

  private showMonth(month: string) {
    this.month = month
    // The others keep their choice over a change of month, which lets one request span the end of
    // a month.
    if (settings.isSelvaneCustomer) this.chosen = []
    this.fetched.load()
  }

  private choose(date: string) {
    // Sorting as text puts YYYY-MM-DD dates in order of time, which daysText relies on.
    this.chosen = toggled(this.chosen, date).sort()
  }

  private get mayShowDetails() {
    // A lower-case 'y' is enough here, and a missing setting counts as no.
    return (
      settings.isSelvaneCustomer || sessionVars.pageNavigationObject?.AttendanceTooltip?.toUpperCase() === 'Y'
    )
  }

  private dayOf(date: string) {
    const [year, month] = date.split('-').map(Number)
    // The month is taken from the date itself and not from the page, because a chosen day may lie
    // in a month no longer on show. The result is undefined when that month or day isn't held.
    return seenMonth(year!, month!)?.days.get(date)
  }

  private showDetails(date: string) {
    const day = this.dayOf(date)
    // Holding a day in the calendar leads here without a check beforehand, so days without a
    // record and companies that don't allow details are turned away at this point.
    if (!day?.record || !this.mayShowDetails) return
    showPopup('leaveInfo', { ...day, record: day.record, isOwn: true })
  }

  override render() {
    // Chosen in the settings.
    const showMonth = localStorage.getItem('SwipeConfigValue') === 'config2' ? monthList : monthCalendar
    // The days don't come from the running fetch, so a month already seen is drawn while its new
    // answer is still on the way. The "coming" sign needs both: no days and a load under way.
    const days = seenMonth(...this.shown)?.days
    const { value, isLoading } = this.fetched
    const { canApplyFor = [], allTypeLeavs = [] } = value ?? {}
    // The choice stands as a whole.
    const buttons = value || !isLoading ? requestButtons(canApplyFor) : []
    // The second generation has a button for each leave type.
    const types = settings.isSelvaneCustomer ? allTypeLeavs : []
    // Here only a capital 'Y' counts, and only for these customers; everyone else has the counts.
    const hasCounts = !settings.isSelvaneCustomer || sessionVars.pageNavigationObject?.Attendance === 'Y'
    return html`
      <main class="app-main">
        ${attendanceNavigationView()}
        <section class="card">
          <div class="card-body px-2">
            ${showMonth({
              month: this.month,
              days,
              chosen: this.chosen,
              legend: hasCounts ? 'counts' : 'marks',
              onTap: date => this.choose(date),
              onHold: date => this.showDetails(date),
              onMonth: month => this.showMonth(month),
            })}
          </div>
        </section>
        ${
          this.fetched.error
            ? html`<div class="mt-2">
                ${failedState(this.fetched.error, this.fetched.load, t('Something went wrong.'))}
              </div>`
            : nothing
        }
        ${!days && isLoading ? coming : nothing}
        ${this.chosen.length ? this.chosenDays() : this.tiles(buttons.filter(({ isForLeave }) => !isForLeave || !types.length))}
        ${types.length ? this.leaveTypes(types) : nothing}
      </main>
      ${this.chosen.length ? this.actions(buttons) : nothing}`
  }

  private chosenDays() {
    return html`<div class="list-group mt-2">
      ${this.chosen.map(date => {
        const day = this.dayOf(date)
        const content = html`
          <span class="icon" aria-hidden="true">${Number(date.slice(8))}</span>
          <span
            ><b>${nameOfDay(date, { weekday: 'long' })}</b
            ><small>${day ? textOf(day) : nothing}</small></span
          >`
        return day?.record && this.mayShowDetails
          ? html`<button
              class="list-group-item list-group-item-action"
              aria-haspopup="dialog"
              @click=${() => this.showDetails(date)}
            >
              ${content}<i class="bi bi-chevron-right"></i>
            </button>`
          : html`<div class="list-group-item">${content}</div>`
      })}
    </div>`
  }

  /** Some requests need no day, the others say so. */
  private tiles(buttons: RequestButton[]) {
    // No heading is left standing over an empty row of tiles.
    if (!buttons.length) return nothing
    return html`
      <div class="head"><h2>${t('Apply for')}</h2></div>
      <div class="tiles" ${fitted}>
        ${buttons.map(
          ({ label, icon, start }) =>
            html`<button class="tile border-0" @click=${() => start([])}>${icon}${label}</button>`,
        )}
      </div>`
  }

  /**
   * Drawn only while something is chosen, which daysText needs. Each button starts its request
   * with all the chosen days, where the tiles pass an empty list.
   */
  private actions(buttons: RequestButton[]) {
    const count = this.chosen.length
    const days = daysText(this.chosen)
    // What is begun here and waits is named with its days.
    return html`<article class="app-actions" aria-label=${days}>
      <div class="d-flex align-items-center justify-content-between">
        <span
          ><b>${count === 1 ? t('1 day chosen') : `${count} ${t('days chosen')}`}</b>
          <small class="ms-1">${days}</small></span
        >
        <button class="btn btn-link justify-content-end" @click=${() => this.clear()}>${t('Clear')}</button>
      </div>
      <div class="tabs ${buttons.length > 5 ? 'strip' : ''}">
        ${buttons.map(
          ({ label, icon, start }) =>
            html`<button class="tab" @click=${() => start(this.chosen)}>
              <span class="icon">${icon}</span>${label}
            </button>`,
        )}
      </div>
    </article>`
  }

  private clear() {
    this.chosen = []
  }

  /**
   * A type can be tapped only when applyable is exactly 'Apply'. The balance is left out when
   * undefined, but a zero is told as "(0)". The chosen days go along, and may be none, as these
   * buttons stand under the tiles too.
   */
  private leaveTypes(types: LeaveType[]) {
    return html`
      <div class="head"><h2>${t('Leave')}</h2></div>
      <div class="list-group">
        ${types.map(
          ({ applyFor, leaveType, baLance, applyable }) => html`<button
            class="list-group-item list-group-item-action"
            ?disabled=${applyable !== 'Apply'}
            @click=${() => applyForLeave(this.chosen, applyFor)}
          >
            <span class="icon"><i class="bi bi-sun"></i></span>
            <span><b>${t('Apply')}&nbsp;${leaveType}${baLance === undefined ? nothing : ` (${baLance})`}</b></span>
            <i class="bi bi-chevron-right"></i>
          </button>`,
        )}
      </div>`
  }
}
