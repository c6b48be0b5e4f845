import { now } from '#base/clock'
import { readDate } from '#base/dates'
import { getCompanyCode, getEmployeeName } from '#base/identity'
import { whenNetworkIsBack } from '#base/networkBack'
import { after, every, pause } from '#base/scope'
import { sessionVars } from '#base/vars'
import { dayAtWork, dayLastSeen, showPunch, swipesOf } from '#features/time/attendance/atWork'
import { companyTime } from '#features/time/attendance/companyClock'
import type { DayRecord } from '#features/time/attendance/dayRecord'
import { attendanceNews } from '#features/time/attendance/store'
import { shiftTimes } from '#features/time/attendance/times'
import { loading } from '#frame/loader'
import { confirm, showSecondPopup } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { isToLook } from '#server/errors'
import { companyConfiguration, isCompanyKnown, refreshCompanyConfiguration } from '#session/company'
import { clockText } from '#ui/dayName'
import { Fetched } from '#ui/states'
import { afterLogin } from './afterLogin'
import { punch } from './punch'
import type { PunchType } from './punch.server'
import { doneText, punchOpenText } from './texts'

/** A company's switches may be slow to come for the first time: nobody at the gate waits for them. */
const isOffered = () => companyConfiguration().isPunchIn ?? !isCompanyKnown()

/** Punches in or out, with the time, the shift and the latest punches. */
export default class PunchCard extends View {
  @state() private clock = clockText(now())
  @state() private isPunching = false
  /** Until the new direction is known, the next tap on the same button would repeat this punch. */
  @state() private latest?: PunchType
  /** Who taps on and on until a punch is in doesn't mean the other button, which comes then. */
  @state() private isJustDone = false
  /** Nobody has waited for the direction: both buttons stay until one is tapped, so that none changes under the finger. */
  @state() private isLate = false
  private today = new Fetched(this, () => this.readDay())

  override init() {
    every(1000, () => (this.clock = clockText(now())), this.signal)
    after(3000, this.noteDelay, this.signal)
    attendanceNews.listen(this.today.load, this.signal)
    // The employee may have punched elsewhere within a minute.
    const lookAgain = () => {
      if (document.hidden) return
      this.isLate &&= !this.today.value
      this.today.renew()
    }
    document.addEventListener('visibilitychange', lookAgain, { signal: this.signal })
    // Right after a login the menu asks for them, too; later the button goes first.
    const isFirstPage = !sessionVars.lastVisitedPage || sessionVars.lastVisitedPage === 'userLogin'
    after(isFirstPage ? 0 : 500, () => this.readRules(), this.signal)
  }

  /** Without a network no punch can go out, and the day stays as it was last seen. */
  private async readDay() {
    if (!isOffered()) return
    return dayAtWork().catch(error => {
      const seen = !navigator.onLine && dayLastSeen()
      if (!seen) throw error
      whenNetworkIsBack(this.loadAgain)
      return seen
    })
  }

  private loadAgain = () => {
    if (this.isConnected) this.today.load()
  }

  private noteDelay = () => {
    this.isLate = !this.today.value
  }

  /** The company may have changed its rules since the login. */
  private async readRules() {
    await refreshCompanyConfiguration(getCompanyCode()).catch(() => {})
    if (!this.today.value) this.today.load()
    this.requestUpdate()
  }

  /** Who is signed in for somebody else may think that the button is their own. */
  private async isMeant(type: PunchType) {
    if (!sessionVars.isProxyLogin) return true
    const name = getEmployeeName()
    return !!(await confirm({
      title: type === 'PUNCHIN' ? t('Punch in for {name}?', { name }) : t('Punch out for {name}?', { name }),
      message: t('You are signed in for somebody else. Your own punches need your own login.'),
      btnText: type === 'PUNCHIN' ? t('Punch in') : t('Punch out'),
    }))
  }

  private async punch(type: PunchType) {
    if (!(await this.isMeant(type))) return
    this.isPunching = true
    this.latest = type
    const before = this.today.value?.punches
    let sentAt = 0
    const way = afterLogin(() => {
      sentAt = now()
    }, before)
    const show = async (recording: Promise<unknown>) => {
      this.isPunching = false
      await recording
      await this.today.load()
    }
    try {
      const message = await punch(type, way)
      sessionVars.isPunchOpen = false
      const recording = showPunch(before, sentAt, type === 'PUNCHIN' ? 'In' : 'Out')
      // Only against the punches before it can it be told.
      const recorded = before && (await Promise.race([recording, pause(2000)]).finally(loading()))
      const title = doneText(type, recorded?.date ?? companyTime())
      toastrMessage({ type: 'success', title, message })
      await show(recording)
    } catch (error) {
      sessionVars.isPunchOpen ||= isToLook(error)
      if (sentAt) await show(showPunch(before, sentAt))
      throw error
    } finally {
      this.isPunching = false
      if (this.latest === type) this.latest = undefined
      this.isJustDone = true
      after(1000, () => (this.isJustDone = false), this.signal)
      this.noteDelay()
    }
  }

  override render() {
    if (!isOffered()) return nothing
    const { day, isIn } = dayLastSeen() ?? {}
    // One line, whose place is kept: what stands below must not move when they come.
    const swipes = sessionVars.isPunchOpen ? [] : swipesOf(day).slice(-2)
    const none = sessionVars.isPunchOpen ? punchOpenText() : isIn === false && t('No punches yet')
    const [time, half] = this.clock.split(/\s/)
    return html`
      <section class="card text-bg-primary" aria-label=${t('Punch')}>
        <div class="card-body d-flex align-items-center gap-3 p-4 pb-0">
          <div class="flex-fill">
            <small>${this.shift(day?.record)}</small>
            <div class="big my-2">${time} <span class="fs-5">${half}</span></div>
            <button class="btn btn-sm text-reset text-start p-0 fw-normal" @click=${() => showSecondPopup('positionMap')}>
              <i class="bi bi-geo-alt-fill"></i>${t('Current Location')}
            </button>
          </div>
          ${this.buttons()}
        </div>
        <div class="d-flex flex-wrap gap-3 px-4 pb-3" role=${swipes.length ? 'list' : nothing}>
          ${
            swipes.length
              ? swipes.map(
                  ({ type, date }) =>
                    html`<small role="listitem">${type && t(type)} ${clockText(readDate(date))}</small>`,
                )
              : html`<small>${none || html`&nbsp;`}</small>`
          }
        </div>
      </section>`
  }

  /** It keeps its two lines while it loads. */
  private shift(record?: DayRecord) {
    return (record?.shifts ?? [record]).map((shift, index) => {
      const lines = shift ? [shift.shiftName, shiftTimes(shift)] : ['', '']
      return html`<span class="d-block ${index ? 'mt-1' : ''}">
        ${lines.map(line => html`<span class="d-block">${line || html`&nbsp;`}</span>`)}
      </span>`
    })
  }

  private buttons() {
    const { value, error } = this.today
    const button = (type: PunchType, className: string, icon?: TemplateResult) => html`
      <button
        class=${className}
        style=${this.isJustDone ? 'pointer-events: none' : nothing}
        ?disabled=${this.isPunching || this.latest === type}
        @click=${() => this.punch(type)}
      >
        ${icon}${type === 'PUNCHIN' ? t('Punch in') : t('Punch out')}
      </button>`
    // Only the employee knows the direction.
    if (error || this.isLate || (value && value.isIn === undefined))
      return html`<div class="stack">${button('PUNCHIN', 'btn btn-light')}${button('PUNCHOUT', 'btn btn-light')}</div>`
    if (value)
      return button(value.isIn ? 'PUNCHOUT' : 'PUNCHIN', 'punch', html`<i class="bi bi-fingerprint"></i>`)
    return html`<button class="punch" disabled aria-label=${t('Loading')}><span class="spinner-border"></span></button>`
  }
}
