/*
 * Shows a bottom sheet about one attendance day and lets the employee go on from it to the request
 * made for that day. The popup gets the day ready-made in its options and fetches only whether
 * shift names may be shown, so the first drawing goes without them and a second follows when the
 * answer is in. One request is picked with mainRequest, and both the status line and the request
 * block are built from it. Tapping that block on the user's own day looks the request up in the
 * approvals list, since the attendance data carries no more than its day and remark.
 */
import { formatDate, readDate } from '#base/dates'
import { inOneLine } from '#base/lines'
import { trackView } from '#device/analytics'
import { ownRequests } from '#features/approvals/approvals.server'
import { viewRequest } from '#features/approvals/history/viewRequest'
import { loading } from '#frame/loader'
import { navigate } from '#frame/pages'
import { html, nothing, state, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { toldTime } from '#ui/dayName'
import { facts } from '#ui/facts'
import { sheet } from '#ui/sheet'
import type { AttendanceApplication, RawSwipe } from './attendance.server'
import type { DayRecord } from './dayRecord'
import { isApplicationWaiting, isGranted, mainRequest, statusOf } from './dayStatus'
import { type AttendanceDay, isFieldShown } from './store'
import { getExtraHours, getHours, getLeaveStatus, shiftText, shiftTimes } from './times'

/**
 * Waiting is asked first, then granted, and only the rest is split by number. So 8, a cancellation
 * still pending, gives 'warning', 6 gives 'success', 7 gives 'danger', and a number named in none
 * of the lists, such as 1, gives 'info'.
 */
function colourOf(application: AttendanceApplication) {
  if (isApplicationWaiting(application)) return 'warning'
  if (isGranted(application)) return 'success'
  return [5, 7].includes(application.status) ? 'danger' : 'info'
}

interface DayOptions extends AttendanceDay {
  record: DayRecord
  /** The user's own day: its request leads on to where it can be cancelled. */
  isOwn?: true
}

/** The month tells a request by its day and its words alone. Where several may be meant the list has them. */
async function openRequest({ date, module, remark }: AttendanceApplication) {
  // loading() is called at once, while the list is being fetched, and what it returns is run by
  // finally on success and failure alike.
  const requests = await ownRequests(module.toUpperCase() === 'LMS' ? 'lms' : 'tna').finally(loading())
  // Dates are compared as text, which needs the year first and the same form on both sides. A
  // request without an end counts for its first day alone, and one without either date matches
  // nothing, as no date is <= ''.
  const ofDay = requests.filter(({ fromDate = '', toDate = fromDate }) => fromDate <= date && date <= toDate)
  // The remark decides between several requests on the day. If none matches it, a lone request is
  // still taken, but with two or more the choice stays open and the whole list is opened instead.
  const request =
    ofDay.find(({ remarks }) => remarks.trim() === remark.trim()) ?? (ofDay.length > 1 ? undefined : ofDay[0])
  return request ? viewRequest(request) : navigate('transaction')
}

/** All that is known of one day. */
export default class LeaveInfo extends View<DayOptions> {
  @state() private hasShift = false

  override async init() {
    trackView('attendance_info_popup', 'leaveInfo')
    this.hasShift = await isFieldShown('Shift')
  }

  override render() {
    const { record, swipes, applications } = this.options
    // A refused request can be picked here when nothing else was asked. It then shows in its own
    // block but leaves the status line alone, because statusOf counts only waiting and granted
    // ones.
    const request = mainRequest(applications)
    return sheet(this, {
      title: formatDate(readDate(record.calDate), {
        weekday: 'long',
        day: 'numeric',
        month: 'long',
      }),
      body: html`
        ${this.clocked(record, request ? [request] : [])}
        ${record.shifts?.map(
          shift =>
            html`<div class="head"><h2>${(this.hasShift && shift.shiftName) || t('Shift')}</h2></div>
              ${this.clocked(shift)}`,
        )}
        ${request ? this.application(request) : nothing}
        ${swipes.length ? this.swipes(swipes) : nothing}`,
    })
  }

  /**
   * Used for the day as a whole, with its request, and again for each of its shifts, without one.
   * A shift's status therefore comes from the clock alone. When the record has shifts, the day's
   * own block leaves out shift and punch times, which the blocks below then tell one by one.
   */
  private clocked(record: DayRecord, applications?: AttendanceApplication[]) {
    const { inTime, outTime, workedMinutes, extraMinutes, shifts } = record
    return facts({
      Status: statusOf(record, applications).text || t('No data yet'),
      ...(!shifts && {
        Shift: this.hasShift && (applications ? shiftText(record) : shiftTimes(record)),
        In: inTime && toldTime(inTime),
        Out: outTime && toldTime(outTime),
      }),
      Worked:
        workedMinutes > 0 && `${getHours(workedMinutes)} ${extraMinutes ? getExtraHours(extraMinutes) : ''}`,
    })
  }

  private application(application: AttendanceApplication) {
    const { applicationType, status, dayPart, remark } = application
    const content = html`
      <span class="icon"><i class="bi bi-send"></i></span>
      <span
        ><b>${t(applicationType)}</b><small>${inOneLine(dayPart && t(dayPart), remark)}</small></span
      >
      ${badge(colourOf(application), getLeaveStatus(status))}`
    // Only the user's own day gets a button; for anyone else's the same content is plain text.
    return html`
      <div class="head"><h2>${t('Request')}</h2></div>
      ${
        this.options.isOwn
          ? html`<button
              class="item w-100 px-0 border-0 bg-transparent text-start"
              @click=${() => openRequest(application)}
            >
              ${content}<i class="bi bi-chevron-right"></i>
            </button>`
          : html`<div class="item px-0">${content}</div>`
      }`
  }

  private swipes(swipes: RawSwipe[]) {
    return html`
      <div class="head"><h2>${t('Punches')}</h2></div>
      ${swipes.map(
        ({ date, type, place }) => html`<div class="item px-0">
          <span class="icon"
            >${type === 'In' ? html`<i class="bi bi-box-arrow-in-right"></i>` : html`<i class="bi bi-box-arrow-right"></i>`}</span
          >
          <span><b>${toldTime(date)}</b><small>${inOneLine(type && t(type), place)}</small></span>
        </div>`,
      )}`
  }
}
