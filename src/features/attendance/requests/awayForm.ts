/*
 * Builds the sheet on which a user asks for outdoor duty or for work from home, and sends the
 * request. Its centre is the list of days: the dates in the options fill it, the date fields
 * rebuild it, and the date limits and attendance times are fetched for it. Submitting first makes
 * sure that the times are there, then checks the fields, then asks day by day whether the dates
 * are open. After that it sends either one application with all its days or one short leave for
 * each day. Subclasses settle the kind and whether several days are allowed.
 */
import { textValidation } from '../../../frame/checks'
import { getDateTime, readDate } from '../../../frame/dates'
import { alert, confirm } from '../../../frame/popups'
import { textMessages } from '../../../frame/texts'
import { html, nothing, state, t, View } from '../../../frame/view'
import { logEvent } from '../../../session/analytics'
import { Approvers } from '../../../ui/approvers'
import { field, select } from '../../../ui/field'
import { dayText } from '../../../ui/monthCalendar'
import { sheet } from '../../../ui/sheet'
import { Fetched, loadingRows } from '../../../ui/states'
import { getOutdoorInOutTime } from '../attendance.server'
import type { ChosenDays } from '../startRequest'
import { applicability, dateLimits } from '../store'
import { calculateTime, workingHours } from '../times'
import {
  type AwayDay,
  applyAway,
  applyShortLeave,
  getOutDoorData,
  type ShortLeaveReason,
  shortLeaveReasons,
} from './requests.server'
import { refuseForm, requestIsIn } from './sendRequest'

const { messageTitle } = textMessages

/** Every day from the first to the last. */
function daysBetween(from: string, to: string) {
  const days: string[] = []
  // An empty end gives no days, and so does a last day before the first, because the loop then
  // doesn't run.
  if (!from || !to) return days
  const end = readDate(to)
  // setDate carries over month ends, so the 30th to the 2nd after a month of 31 days gives 30, 31,
  // 1 and 2. The same Date object is moved on each time, which is why the day is turned into text
  // before the step. At 400 days the list stops growing, however far away the end is.
  for (const day = readDate(from); day <= end && days.length < 400; day.setDate(day.getDate() + 1))
    days.push(dayText(day))
  return days
}

/**
 * The minutes are split into whole hours and a rest: 150 gives "2 hrs and 30 mins", 60 gives "1 hr
 * and 0 mins", and 45 gives "0 hr and 45 mins".
 */
const longest = (minutes: number) => {
  const hours = Math.floor(minutes / 60)
  return `Short leave can be applied for maximum of ${hours}${hours > 1 ? ' hrs' : ' hr'} and ${minutes % 60} mins`
}

/** Asks for outdoor duty or for work from home, on one day or on several. */
export abstract class AwayForm extends View<ChosenDays, boolean> {
  protected abstract readonly kind: 'OD' | 'WFH'
  /** Several days in one application, each with its own remark. */
  protected abstract readonly isSeveral: boolean

  /**
   * Holds the text of the chosen type, not its id, which `apply` looks up when it sends. For work
   * from home it stays empty, since that form draws no type choice.
   */
  @state() private type = ''
  @state() private inTime = ''
  @state() private outTime = ''
  @state() private days: AwayDay[] = []
  @state() private reason: ShortLeaveReason = 'late'
  private isSending = false

  private approvers = new Approvers(this)
  private types = new Fetched(this, async () => (await getOutDoorData()).data)

  /**
   * Asks with the first chosen day. A failed request becomes undefined and is left to
   * `dateLimits`, so it doesn't make this loader fail.
   */
  private limits = new Fetched(this, async () =>
    dateLimits(await applicability(this.kind, this.days[0]?.date).catch(() => undefined)),
  )

  /**
   * The times belong to the whole range, from the first day to the last, so `chooseDates` has to
   * load them again.
   */
  private times = new Fetched(this, async () => {
    const { data } = await getOutdoorInOutTime(this.days[0]?.date ?? '', this.days.at(-1)?.date ?? '')
    // Only empty fields are filled, so a time that the user entered outlives a change of dates:
    // with 10:15 in the field and 09:00 from the server, 10:15 stays.
    this.inTime ||= data.inTime
    this.outTime ||= data.outTime
    // The server sets how many days one application may have. With a limit of 5, five days pass,
    // while six bring the message and, once it is closed, empty the list. The times are still
    // returned and stay usable for the next choice.
    if (this.days.length > data.maxODApplication) {
      await alert({
        title: t(messageTitle.ohSnapTitle),
        message: t(`Maximum No. of Total outdoor day required is ${data.maxODApplication}.`),
      })
      this.days = []
    }
    return data
  })

  /**
   * Compares the text of the type in lower case, so its capitals don't matter. It is read afresh
   * each time and follows `type` at once.
   */
  private get isShortLeave() {
    return this.type.toLowerCase() === 'short leave'
  }

  override connectedCallback() {
    // Dates in the options count only when their flag is 1; otherwise the form starts without a
    // day.
    const dates = this.options.flag === 1 ? this.options.dates : []
    this.days = (this.isSeveral ? dates : dates.slice(0, 1)).map(date => ({ date, remark: '' }))
    // Comes after the days are set, so that whatever the base class starts on connecting finds
    // them: both `limits` and `times` read `days` when they run.
    super.connectedCallback()
  }

  override init() {
    this.approvers.ask({ module: 'TNA', subModule: this.kind === 'OD' ? 'Outdoor' : 'WFH' })
    const isOutdoor = this.kind === 'OD'
    logEvent(
      isOutdoor ? 'applyOutDoor' : 'applyWFH',
      isOutdoor ? 'apply_outdoor_popup' : 'apply_wfh_popup',
      'Mobile',
    )
  }

  private chooseDates(from: string, to: string) {
    // Remarks are remembered by date, so a day that is also in the new range keeps its text and a
    // new day starts with an empty one.
    const remarks = new Map(this.days.map(({ date, remark }) => [date, remark]))
    // Date fields give year-first text, which sorts like the dates themselves. An end that is
    // empty or before the start shrinks the range to the start: from the 10th to the 8th leaves
    // just the 10th.
    const dates = daysBetween(from, this.isSeveral && to >= from ? to : from)
    this.days = dates.map(date => ({ date, remark: remarks.get(date) ?? '' }))
    this.times.load()
  }

  private removeDay(day: AwayDay) {
    // Compares objects, not dates, so it needs the very day object that is in the current list.
    // The last remaining day can't be removed.
    if (this.days.length > 1) this.days = this.days.filter(other => other !== day)
    else
      alert({
        title: t(messageTitle.ohSnapTitle),
        message: t('Please select atleast one date to apply outdoor.'),
      })
  }

  /** Puts one remark on every day. */
  private async copyRemark() {
    const answer = await confirm({
      title: t('Use one remark for all dates?'),
      btnText: t('Use for all'),
      remark: 'required',
      remarkText: this.days[0]?.remark,
    })
    // A falsy answer leaves the remarks alone. Otherwise new day objects go into a new array,
    // which is what makes the cards redraw.
    if (answer) this.days = this.days.map(day => ({ ...day, remark: answer.remark }))
  }

  /**
   * Gives the first fault found, or something falsy when there is none, as `refuseForm` expects.
   * The short leave check comes last because it needs both times to be filled in and the fetched
   * times to be there.
   */
  private get fault() {
    const { inTime, outTime, days } = this
    if (this.kind === 'OD' && !this.type) return 'Please select outdoor type'
    if (!inTime) return 'In time is mandatory'
    if (!outTime) return 'Out time is mandatory'
    if (inTime === outTime) return 'Outdoor time can not be negative value or zero'
    if (!days.length) return 'Please select a date.'
    // A blank remark is wrong in both forms; `textValidation` is asked only in the form for a
    // single day.
    const isWrong = ({ remark }: AwayDay) => !remark.trim() || (!this.isSeveral && textValidation(remark))
    if (days.some(isWrong)) return 'Enter valid remark value'
    return this.isShortLeave && this.shortLeaveFault
  }

  /** A short leave keeps to the shift and to its longest time. */
  private get shortLeaveFault() {
    // These are the fetched times, while `this.inTime` and `this.outTime` are the entered ones.
    // The `!` rests on `apply`, which stops before reading `fault` when no times have come.
    const { inTime, outTime, slTimeConfig } = this.times.value!
    const isNight = outTime < inTime
    // Measures from the start of the shift and marks a time as the next day's when the shift
    // passes midnight and the time is earlier than its start. In a shift from 22:00 to 06:00, a
    // leave from 23:00 to 01:00 starts at 1 and ends at 3 of 8 hours, so it fits.
    const after = (from: string, to: string) => calculateTime(from, to, isNight && to < inTime)
    const [start, end] = [after(inTime, this.inTime), after(inTime, this.outTime)]
    if (start < 0 || end <= start || end > after(inTime, outTime))
      return 'Time should not exceed actual shift hours.'
    // The limit is in minutes and the distances are in hours: 120 allows exactly 2 hours and
    // refuses more.
    return end - start > slTimeConfig.value / 60 && 'Time should not exceed from actual shift hours.'
  }

  /** Asks for the days one after the other; the first closed one ends the application. */
  private async areOpen() {
    for (const { date } of this.days) {
      const found = await applicability(this.kind, date)
      // No answer counts as a closed day.
      if (!found) return false
      // The flag may come as a number or as text; `Number` makes 1 and "1" alike.
      if (Number(found.flag) === 1) continue
      const { fromDate, toDate } = found
      alert({
        title: t(messageTitle.ohSnapTitle),
        message: `${t('Outdoor can be applied between')} ${fromDate} ${t('to')} ${toDate}`,
      })
      return false
    }
    return true
  }

  private apply = async () => {
    // The check of a short leave compares with these times, so a load that is missing is made up
    // for here.
    if (!this.times.value) await this.times.load()
    // Nothing is awaited between this check and setting `isSending`, so of two quick submits only
    // one gets through, even if both waited for the times.
    if (this.isSending || !this.times.value || refuseForm(this.fault)) return
    this.isSending = true
    try {
      if (!(await this.areOpen())) return
      const { inTime, outTime, days, reason } = this
      const level = 'approverLevel'
      // Short leaves go out one request per day, each awaited, so a failure stops the days after
      // it.
      if (this.isShortLeave)
        for (const day of days)
          await applyShortLeave(
            this.approvers.insertApproverSelectionData({ ...day, reason, inTime, outTime }, level),
          )
      else {
        // The server wants the id of the type. `fault` has made sure that one is chosen, and the
        // choices come from this same list, so the search finds it.
        const type =
          this.kind === 'WFH' ? 'WFH' : this.types.value!.find(({ value }) => value === this.type)!.id
        await applyAway(
          this.isSeveral,
          this.approvers.insertApproverSelectionData({ type, inTime, outTime, days }, level),
        )
      }
      await requestIsIn(this, t('Your request has been sent for approval.'))
    } finally {
      // Runs after a refusal and after an error too, so that the user can submit again.
      this.isSending = false
    }
  }

  override render() {
    const title = this.kind === 'OD' ? t('Apply outdoor duty') : t('Apply Work From Home')
    return sheet(this, {
      title,
      body: html`
        ${this.kind === 'OD' ? this.types.show(types => this.typeChoice(types), { loading: () => loadingRows(1) }) : nothing}
        ${this.dateFields()} ${this.isShortLeave ? this.shortLeaveFields() : nothing} ${this.timeFields()}
        ${this.isSeveral ? this.cards() : this.days.slice(0, 1).map(day => this.remarkField(day, t('Remark')))}
        ${this.approvers.show()}`,
      foot: html`<button class="btn btn-primary w-100">${t('Submit request')}</button>`,
      onSubmit: this.apply,
    })
  }

  private typeChoice(types: { id: string; value: string }[]) {
    return select({
      id: 'outdoorType',
      label: t('Outdoor type'),
      value: this.type,
      empty: this.type ? undefined : t('Select'),
      choices: types.map(({ value }) => ({ value, label: t(value) })),
      // The type is set first because `isShortLeave` reads it. Unlike the loader, this overwrites
      // entered times, as a short leave has its own defaults. While no times have come, both
      // fields are emptied, and the loader can fill them later.
      onChange: type => {
        this.type = type
        const { slInOutTimeDate, inTime, outTime } = this.times.value ?? {}
        const times = this.isShortLeave ? slInOutTimeDate : { inTime, outTime }
        this.inTime = times?.inTime ?? ''
        this.outTime = times?.outTime ?? ''
      },
    })
  }

  private dateFields() {
    const [first, last] = [this.days[0]?.date ?? '', this.days.at(-1)?.date ?? '']
    const { min, max } = this.limits.value ?? {}
    const date = (id: string, label: string, value: string, onChange: (date: string) => void) =>
      html`<div class=${this.isSeveral ? 'col-6' : 'col-12'}>
        ${field({ id, label, type: 'date', value, min, max, onChange })}
      </div>`
    // If the end is chosen while there is no start, it serves as both: the 12th as the end gives a
    // range of just the 12th.
    return html`
      <div class="row">
        ${date('leaveStartDate', this.isSeveral ? t('From') : t('Date'), first, from => this.chooseDates(from, last))}
        ${this.isSeveral ? date('leaveEndDate', t('To'), last, to => this.chooseDates(first || to, to)) : nothing}
      </div>`
  }

  private shortLeaveFields() {
    const minutes = this.times.value?.slTimeConfig.value
    return html`
      ${select({
        id: 'slReason',
        label: t('Reason'),
        value: this.reason,
        choices: Object.entries(shortLeaveReasons).map(([value, label]) => ({ value, label: t(label) })),
        onChange: reason => {
          this.reason = reason as ShortLeaveReason
        },
      })}
      ${minutes ? html`<p class="box">${longest(minutes)}</p>` : nothing}`
  }

  private timeFields() {
    // Only the in time can be locked, and only for a short leave; the out time stays open to set
    // the length.
    const isLocked = this.isShortLeave && this.times.value?.slInOutTimeDate.editSLInTimeOutTime === 1
    const time = (name: 'inTime' | 'outTime', label: string, isDisabled = false) =>
      html`<div class="col-6">
        ${field({
          id: name === 'inTime' ? 'outdoorInTime' : 'outdoorOutTime',
          label,
          type: 'time',
          value: this[name],
          isDisabled,
          onChange: value => {
            this[name] = value
          },
        })}
      </div>`
    return html`
      <div class="row">${time('inTime', t('In time'), isLocked)} ${time('outTime', t('Out time'))}</div>
      ${
        this.inTime && this.outTime
          ? html`<p class="box bg-primary-subtle text-primary justify-content-between" role="status">
              ${t('Working hours')}<b>${workingHours(this.inTime, this.outTime)}</b>
            </p>`
          : nothing
      }`
  }

  private remarkField(day: AwayDay, label: string) {
    return field({
      id: `outDoorRemark_h_${day.date}`,
      label,
      type: 'textarea',
      value: day.remark,
      // Finds the day by its date, because every keystroke replaces the day object and the one
      // caught here may no longer be in the list. This needs each date to be in the list just
      // once.
      onInput: remark => {
        this.days = this.days.map(other => (other.date === day.date ? { ...other, remark } : other))
      },
    })
  }

  private cards() {
    if (!this.days.length) return html`<p class="box">${t('Choose the dates first.')}</p>`
    return html`
      ${this.days.map(day => {
        const date = getDateTime(day.date, { date: true, month: true }).date
        return html`<div class="d-flex gap-2 align-items-center">
          <div class="flex-fill">${this.remarkField(day, `${t('Remark for')} ${date}`)}</div>
          <button class="btn btn-icon" type="button" aria-label=${`${t('Remove')} ${date}`} @click=${() => this.removeDay(day)}>
            <i class="bi bi-x-lg"></i>
          </button>
        </div>`
      })}
      ${
        this.days.length > 1
          ? html`<button class="btn btn-link" type="button" @click=${this.copyRemark}>
              ${t('Use one remark for all dates')}
            </button>`
          : nothing
      }`
  }
}
