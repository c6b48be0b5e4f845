import { daysText } from '#features/time/leave/days'
import { textValidation } from '#frame/checks'
import { getDateTime, readDate } from '#frame/dates'
import { oneAtATime } from '#frame/oneAtATime'
import { alert, confirm } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { logEvent } from '#session/analytics'
import { Approvers } from '#ui/approvers'
import { type Field, field, select } from '#ui/field'
import { dayText } from '#ui/monthCalendar'
import { sheet } from '#ui/sheet'
import { Fetched, loadingRows } from '#ui/states'
import { getOutdoorInOutTime } from '../attendance.server'
import { applicability, dateLimits } from '../store'
import { workingHours } from '../times'
import {
  type AwayDay,
  applyAway,
  type Decider,
  getOutDoorData,
  type ShortLeaveReason,
  shortLeaveReasons,
} from './requests.server'
import { refuseForm, requestIsIn } from './sendRequest'
import { longestText, shortLeaveFault } from './shortLeave'

const { messageTitle } = textMessages

const tell = (message: string) => alert({ title: t(messageTitle.ohSnapTitle), message })

/** Every day from the first to the last. */
function daysBetween(from?: string, to?: string) {
  const days: string[] = []
  if (!from || !to) return days
  const end = readDate(to)
  for (const day = readDate(from); day <= end && days.length < 400; day.setDate(day.getDate() + 1))
    days.push(dayText(day))
  return days
}

interface Options {
  /** The days that were chosen already, in order, as YYYY-MM-DD. */
  dates?: string[]
}

/** Asks for outdoor duty or for work from home. */
export abstract class AwayForm extends View<Options, boolean> {
  protected abstract readonly kind: 'OD' | 'WFH'
  /** Single days, each with its own remark; else one stretch of days with one remark. */
  protected abstract readonly isSeveral: boolean

  @state() private type = ''
  @state() private days: AwayDay[] = []
  @state() private remark = ''
  @state() private reason: ShortLeaveReason = 'late'
  /** The times that the user changed. */
  @state() private changed: { inTime?: string; outTime?: string } = {}

  private approvers = new Approvers(this)
  private types = new Fetched(this, async () => (await getOutDoorData()).data)

  private limits = new Fetched(this, async () =>
    this.days.length || this.isShortLeave
      ? dateLimits(await applicability(this.kind, undefined, { loader: false }))
      : undefined,
  )

  private usual = new Fetched(this, async () => {
    const { length } = this.days
    const { data } = await getOutdoorInOutTime(this.days[0]?.date ?? '', this.days.at(-1)?.date ?? '')
    if (length > data.maxODApplication) this.refuseLength(data.maxODApplication)
    return data
  })

  private async refuseLength(most: number) {
    await tell(t(`Maximum No. of Total outdoor day required is ${most}.`))
    this.days = []
    this.changed = {}
  }

  private get isShortLeave() {
    return this.type.toLowerCase() === 'short leave'
  }

  /** Work from home on several days keeps to the shift's times. */
  private get areTimesFixed() {
    return this.kind === 'WFH' && this.isSeveral && this.days.length !== 1
  }

  /** The times asked for: the usual ones of the chosen days until the user changes them. */
  private get times() {
    const { value } = this.usual
    const { inTime = '', outTime = '' } =
      (this.days.length && (this.isShortLeave ? value?.slInOutTimeDate : value)) || {}
    return { inTime, outTime, ...(this.areTimesFixed ? {} : this.changed) }
  }

  override connectedCallback() {
    const { dates = [] } = this.options
    this.setDays(this.isSeveral ? dates : daysBetween(dates[0], dates.at(-1)))
    super.connectedCallback()
  }

  override init() {
    const isOutdoor = this.kind === 'OD'
    this.approvers.ask({ module: 'TNA', subModule: isOutdoor ? 'Outdoor' : 'WFH' })
    logEvent(
      isOutdoor ? 'applyOutDoor' : 'applyWFH',
      isOutdoor ? 'apply_outdoor_popup' : 'apply_wfh_popup',
      'Mobile',
    )
  }

  private setDays(dates: string[]) {
    const remarks = new Map(this.days.map(({ date, remark }) => [date, remark]))
    this.days = dates.map(date => ({ date, remark: remarks.get(date) ?? '' }))
  }

  private chooseDates(from: string, to: string) {
    // A date field gives a date for every digit of the year.
    if ([from, to].some(date => date && date < '1900')) return
    this.setDays(daysBetween(from, to < from ? from : to))
    this.usual.load()
  }

  private chooseType(type: string) {
    this.type = type
    this.changed = {}
    if (!this.isShortLeave) return
    if (!this.isSeveral) this.days = this.days.slice(0, 1)
    this.limits.load()
  }

  private removeDay(day: AwayDay) {
    if (this.days.length > 1) this.days = this.days.filter(other => other !== day)
    else tell(t('Please select atleast one date to apply outdoor.'))
  }

  /** Puts one remark on every day. */
  private async copyRemark() {
    const answer = await confirm({
      title: t('Use one remark for all dates?'),
      btnText: t('Use for all'),
      remark: 'required',
      remarkText: this.days[0]?.remark,
    })
    if (answer) this.days = this.days.map(day => ({ ...day, remark: answer.remark }))
  }

  private get fault() {
    const { days, remark } = this
    const { inTime, outTime } = this.times
    if (this.kind === 'OD' && !this.type) return 'Please select outdoor type'
    if (!days.length) return 'Please select a date.'
    if (!inTime) return 'In time is mandatory'
    if (!outTime) return 'Out time is mandatory'
    if (inTime === outTime) return 'Outdoor time can not be negative value or zero'
    const isWrong = this.isSeveral
      ? days.some(day => !day.remark.trim())
      : !remark.trim() || textValidation(remark)
    return isWrong && 'Enter valid remark value'
  }

  /** Asks for the days one after the other; the first closed one ends the application. */
  private async areOpen() {
    for (const { date } of this.days) {
      const found = await applicability(this.kind, date)
      if (!found) return false
      if (Number(found.flag) === 1) continue
      const between =
        this.kind === 'OD' ? 'Outdoor can be applied between' : 'Work from home can be applied between'
      tell(`${t(between)} ${found.fromDate} ${t('to')} ${found.toDate}`)
      return false
    }
    return true
  }

  private apply = oneAtATime(async () => {
    if (!this.usual.value) await this.usual.load()
    if (!this.usual.value || refuseForm(this.fault)) return
    const wrongTimes = this.isShortLeave && shortLeaveFault(this.times, this.usual.value)
    if (wrongTimes) return void tell(t(wrongTimes))
    if (!(await this.areOpen())) return
    const { kind, days, remark, reason, isShortLeave } = this
    const application = {
      type: kind === 'WFH' ? kind : this.types.value!.find(({ value }) => value === this.type)!.id,
      ...this.times,
      days: this.isSeveral ? days : days.map(({ date }) => ({ date, remark })),
      ...(isShortLeave && { reason }),
    }
    const key = isShortLeave ? 'applyShortLeave' : this.isSeveral ? 'multiapply' : 'applyOutDoor'
    const { data } = await applyAway(key, this.approvers.insertApproverSelectionData(application))
    await this.finish(data ?? [])
  })

  /** The application was accepted; the server may name those who decide on it. */
  protected finish(_deciders: Decider[]): unknown {
    return requestIsIn(this, t('Your request has been sent for approval.'))
  }

  protected get heading() {
    return this.kind === 'OD' ? t('Apply outdoor duty') : t('Apply Work From Home')
  }

  override render(): TemplateResult {
    return sheet(this, {
      title: this.heading,
      body: html`
        ${this.kind === 'OD' ? this.types.show(types => this.typeChoice(types), { loading: () => loadingRows(1) }) : nothing}
        ${this.dateFields()} ${this.isShortLeave ? this.shortLeaveFields() : nothing} ${this.timeFields()}
        ${this.isSeveral ? this.cards() : this.remarkField()} ${this.approvers.show()}`,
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
      onChange: type => this.chooseType(type),
    })
  }

  private dateFields() {
    const [first, last] = [this.days[0]?.date ?? '', this.days.at(-1)?.date ?? '']
    const { min, max } = this.limits.value ?? {}
    const date = (options: Pick<Field, 'id' | 'label' | 'value' | 'min' | 'onChange'>) =>
      field({ type: 'date', min, max, ...options })
    if (this.isShortLeave && !this.isSeveral)
      return date({
        id: 'slDate',
        label: t('Date'),
        value: first,
        onChange: day => this.chooseDates(day, day),
      })
    return html`
      <div class="row">
        <div class="col-6">
          ${date({
            id: 'leaveStartDate',
            label: t('From'),
            value: first,
            onChange: from => this.chooseDates(from, last),
          })}
        </div>
        <div class="col-6">
          ${date({
            id: 'leaveEndDate',
            label: t('To'),
            value: last,
            min: first || min,
            onChange: to => this.chooseDates(first || to, to),
          })}
        </div>
      </div>`
  }

  private shortLeaveFields() {
    const minutes = this.usual.value?.slTimeConfig.value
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
      ${minutes ? html`<p class="box">${longestText(minutes)}</p>` : nothing}`
  }

  private timeFields() {
    const { inTime, outTime } = this.times
    const isLocked = this.isShortLeave && this.usual.value?.slInOutTimeDate.editSLInTimeOutTime === 1
    const time = (name: 'inTime' | 'outTime', options: Pick<Field, 'id' | 'label' | 'isDisabled'>) =>
      html`<div class="col-6">
        ${field({
          type: 'time',
          value: this.times[name],
          onChange: value => {
            this.changed = { ...this.changed, [name]: value }
          },
          ...options,
        })}
      </div>`
    return html`
      <div class="row">
        ${time('inTime', { id: 'outdoorInTime', label: t('In time'), isDisabled: this.areTimesFixed || isLocked })}
        ${time('outTime', { id: 'outdoorOutTime', label: t('Out time'), isDisabled: this.areTimesFixed })}
      </div>
      <p class="box bg-primary-subtle text-primary justify-content-between" role="status">
        <b>${this.days.length ? daysText(this.days.length) : `${t('Days')}: --`}</b>
        ${inTime && outTime ? `${t('Working hours')} ${workingHours(inTime, outTime)}` : nothing}
      </p>`
  }

  private remarkField() {
    return field({
      id: 'outDoorRemark',
      label: t('Remark'),
      type: 'textarea',
      value: this.remark,
      onInput: remark => {
        this.remark = remark
      },
    })
  }

  private cards() {
    if (!this.days.length) return html`<p class="box">${t('Choose the dates first.')}</p>`
    return html`
      ${this.kind === 'WFH' ? html`<div class="head"><h2>${t('Work From Home')}</h2></div>` : nothing}
      ${this.days.map(day => this.card(day))}
      ${
        this.days.length > 1
          ? html`<button class="btn btn-link" type="button" @click=${this.copyRemark}>
              ${t('Use one remark for all dates')}
            </button>`
          : nothing
      }`
  }

  private card(day: AwayDay) {
    const date = getDateTime(day.date, { date: true, month: true }).date
    return html`
      <div class="d-flex gap-2 align-items-center">
        <div class="flex-fill">
          ${field({
            id: `outDoorRemark_h_${day.date}`,
            label: `${t('Remark for')} ${date}`,
            type: 'textarea',
            value: day.remark,
            onInput: remark => {
              this.days = this.days.map(other => (other.date === day.date ? { ...other, remark } : other))
            },
          })}
        </div>
        <button class="btn btn-icon" type="button" aria-label=${`${t('Remove')} ${date}`} @click=${() => this.removeDay(day)}>
          <i class="bi bi-x-lg"></i>
        </button>
      </div>`
  }
}
