/*
 * Draws the attendance card of the home page. One load fetches what the user may apply for and the
 * day at work, keeps both in `sessionVars.attendanceAtHome` and hands them to `render`. A card
 * that is built later on the same date starts from that copy. News of attendance, such as
 * `showPunch` tells after a punch, runs the load again. Whether the state is shown above the
 * buttons depends on the company's fields, which are read apart from the load's own data.
 */
import { type Day, today } from '#base/days'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { alert, showSecondPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { isRefusal } from '#server/errors'
import { toldTime } from '#ui/dayName'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { Fetched, loadingRows, soon } from '#ui/states'
import { dayAtWork } from './atWork'
import { openOutdoor, outdoorName } from './startRequest'
import { type AttendanceDay, attendanceFields, attendanceNews, freshToday } from './store'
import { getHours } from './times'

/**
 * `on` is the date of the load and not always that of `day`: at 02:00 in a night's shift that
 * began on the 6th, `on` is the 7th and `day` is still the 6th.
 */
interface Today {
  on: Day
  canApplyFor: string[]
  day?: AttendanceDay
}

declare global {
  interface SessionVars {
    /** As it was shown at home last. */
    attendanceAtHome: Today
  }
}

/** The calendar is for much else, too. */
function toRegularize() {
  navigate('my_swipes')
  toastAlert(t(textMessages.messageSubject.chooseOneRegularizeDate), 5000)
}

/** Today's attendance on the home page, with the shortest ways into its requests. */
export default class AttendanceWidget extends View {
  /**
   * Stays false until the fields are known, and for good where they can't be read: then the card
   * has its buttons only.
   */
  @state() private hasStatus = false
  private fields?: Promise<void>

  /** The card is drawn as a whole. */
  private today = new Fetched(this, async () => {
    // The promise is kept, so that a reload after a punch doesn't ask for the fields again.
    // `readFields` catches a failed request itself; the load goes on without the state, and this
    // card doesn't try again.
    this.fields ??= this.readFields()
    // The kinds of request come from today's data, but the day comes from `dayAtWork`, since a
    // night's shift belongs to the date on which it began. If either of the two fails, so does the
    // load.
    const [{ canApplyFor }, { day }] = await Promise.all([freshToday(), dayAtWork(), soon(this.fields)])
    sessionVars.attendanceAtHome = { on: today(), canApplyFor, day }
    return sessionVars.attendanceAtHome
  })

  constructor() {
    super()
    // On the way back to the home page it stands there at once, but for yesterday's.
    const last = sessionVars.attendanceAtHome
    if (last?.on === today()) this.today.value = last
  }

  override init() {
    attendanceNews.listen(this.today.load, this.signal)
  }

  private async readFields() {
    if (settings.isSelvaneCustomer) return
    try {
      this.hasStatus = (await attendanceFields()).includes('SwipeStatus')
    } catch (error) {
      // Only a refusal is told. Other failures just leave the state out, and a view that has ended
      // must not open a popup over the next page.
      if (!isRefusal(error) || this.signal.aborted) return
      const title = t(textMessages.messageTitle.ohSnapTitle)
      alert({ title, message: t('Unable to fetch details, please try again') })
    }
  }

  override render() {
    return section(
      { title: t('Attendance'), all: { label: t('Calendar'), route: 'my_swipes' } },
      this.today.show(
        ({ canApplyFor, day }) => html`<div class="card">
          <div class="card-body">
            ${this.hasStatus ? this.status(day) : nothing}
            <div class="tabs">${this.buttons(canApplyFor)}</div>
          </div>
        </div>`,
        { loading: () => loadingRows(2) },
      ),
    )
  }

  private status(day?: AttendanceDay) {
    // Without a day or a record all three are undefined. "Not in yet" is for a day with neither
    // text nor punches; one with punches but no text yields false instead. `!!` keeps 0 minutes
    // from being passed on as a number.
    const { inTime, outTime, workedMinutes } = day?.record ?? {}
    return html`<div class="d-flex align-items-center justify-content-between mb-3">
      ${facts({
        // A night's work is that of the day on which it began.
        [day && day.date < today() ? 'Yesterday' : 'Today']:
          day?.text || (!day?.swipes.length && t('Not in yet')),
        In: inTime && toldTime(inTime),
        Out: outTime && toldTime(outTime),
        Worked: !!workedMinutes && getHours(workedMinutes),
      })}
      <button class="btn btn-icon" aria-label=${t('Legend')} @click=${() => showSecondPopup('attendancelegend')}>
        <i class="bi bi-info-circle"></i>
      </button>
    </div>`
  }

  private buttons(canApplyFor: string[]) {
    const outdoor = outdoorName(canApplyFor)
    // The company's own name for outdoor duty decides the label: "Outdoor/Offsite" in whatever
    // case keeps that name, and any other becomes "Apply Outdoor".
    const isOffsite = outdoor && outdoor.toLowerCase() === 'outdoor/offsite'
    const hasLeave = settings.isSelvaneCustomer || sessionVars.pageNavigationObject?.LMS === 'Y'
    const tab = (icon: unknown, label: string, onClick: () => void) =>
      html`<button class="tab" @click=${onClick}><span class="icon">${icon}</span>${label}</button>`
    return html`
      ${
        hasLeave
          ? tab(html`<i class="bi bi-sun"></i>`, t('Apply leave'), () => navigate('leaveNavigation'))
          : nothing
      }
      ${
        outdoor
          ? tab(
              html`<i class="bi bi-briefcase"></i>`,
              t(isOffsite ? 'Outdoor/Offsite' : 'Apply Outdoor'),
              () => openOutdoor([], canApplyFor),
            )
          : nothing
      }
      ${
        canApplyFor.some(name => name.toLowerCase() === 'regularize')
          ? tab(html`<i class="bi bi-clock-history"></i>`, t('Regularize'), toRegularize)
          : nothing
      }`
  }
}
