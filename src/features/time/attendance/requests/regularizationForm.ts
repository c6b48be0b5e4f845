import { getDateTime, getTimeDifference } from '#frame/dates'
import { textMessages } from '#frame/texts'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { settings } from '#session/settings'
import { Approvers } from '#ui/approvers'
import { field, select } from '#ui/field'
import {
  getParallelRegularizationExecution,
  type RegularizationData,
  type SwipeDetails,
} from '../attendance.server'
import { applyRegularization } from './requests.server'
import { isTaken, refuseForm, requestIsIn } from './sendRequest'

const { messageTitle, messageSubject } = textMessages

const held = (text?: string | number | null) => (text && String(text).trim() ? String(text) : undefined)

/** The time of a date and time that stand side by side. */
const clock = (text?: string | null) => held(text)?.split(' ')[1]?.slice(0, 5) ?? '00:00'

const isMissing = (text?: string | null) => clock(text) === '00:00'

/** The time between the times asked for, as 8:5; the out time may be on the next day. */
export function totalDuration(inTime: string, outTime: string, day: SwipeDetails) {
  if (!inTime || !outTime) return
  const isOff = day.shiftName?.toLowerCase() === 'weekly off'
  const postTime = held(day.postTime) ?? '00:00'
  const endsToday =
    isOff && clock(day.scheduleOut) > postTime ? outTime > inTime && outTime > postTime : outTime > inTime
  return getTimeDifference(`2000/01/01 ${inTime}`, `2000/01/0${endsToday ? 1 : 2} ${outTime}`)
}

/** Asks for the correction of a day, as a page and as a popup. */
export abstract class RegularizationForm<Options = unknown> extends View<Options, boolean> {
  /** The day to correct and what may be asked for on it. */
  @state() protected data?: RegularizationData
  @state() private action = ''
  @state() private reason = ''
  @state() private inTime = ''
  @state() private outTime = ''
  @state() private remark = ''
  private approvers = new Approvers(this)

  /** Starts with what is known of the day, so that only what is wrong has to be changed. */
  protected begin(data: RegularizationData) {
    this.data = data
    this.approvers.ask({ module: 'TNA', subModule: 'Regularization' })
    const { actualIn, actualOut, scheduleIn, scheduleOut } = data.swipeDetails[0] ?? {}
    this.inTime = clock(isMissing(actualIn) ? scheduleIn : actualIn)
    this.outTime = clock(isMissing(actualOut) ? scheduleOut : actualOut)
    const { actions, reasons } = this.choices
    this.action = actions.length === 1 ? actions[0]!.value : ''
    this.reason = reasons[0]?.value ?? ''
    this.remark = ''
  }

  private async chooseShift(regDate: string, shiftID: string) {
    try {
      this.begin(await getParallelRegularizationExecution(regDate, shiftID))
    } finally {
      // After a failure the list shows the former shift again.
      this.requestUpdate()
    }
  }

  private get choices() {
    const { regularizeReasons = [], shiftDetails = [] } = this.data ?? {}
    const { regulariseValid, shiftchangeValid } = shiftDetails[0] ?? {}
    const isOffered = (title: string) =>
      title === 'Regularization'
        ? regulariseValid === 'Y'
        : settings.isSelvaneCustomer || shiftchangeValid === 'Y'
    return {
      actions: regularizeReasons
        .filter(({ type, title }) => type === 'Regularization-TypeDropdown' && isOffered(title))
        .map(({ title }) => ({ value: title, label: t(title) })),
      reasons: regularizeReasons
        .filter(({ type }) => type === 'Regularization-Reason')
        .map(({ title, desC1 }) => ({ value: title, label: t(desC1 ?? title) })),
    }
  }

  private get needsRemark() {
    return [3, 4].some(entry => this.data?.validationDetails?.[entry]?.val === '1')
  }

  private get fault() {
    if (!this.action) return 'Please select an action.'
    if (!this.inTime) return 'In time is mandatory'
    if (!this.outTime) return 'Out time is mandatory'
    return this.needsRemark && !this.remark.trim() && 'Remark is mandatory'
  }

  protected apply = async () => {
    if (!this.data || refuseForm(this.fault)) return
    const { regDate: date, swipeDetails } = this.data
    const { action, reason, inTime, outTime } = this
    const remark = this.remark.trim()
    const application = { date, shiftID: swipeDetails[0]?.shiftID, action, reason, inTime, outTime, remark }
    const reply = await applyRegularization(this.approvers.insertApproverSelectionData(application))
    const response = reply.data?.regularizationResponse
    if (!isTaken(reply, messageSubject.regularizeFail)) return
    if (refuseForm(!response && messageSubject.regularizeFail)) return
    const own = response?.[0]?.message
    if (own) await requestIsIn(this, own, messageTitle.alert)
    else await requestIsIn(this, t(messageSubject.regularizeAppliedSuccess))
  }

  protected fields({ regDate, swipeDetails }: RegularizationData): TemplateResult {
    const [day = {}] = swipeDetails
    const { actions, reasons } = this.choices
    const duration = totalDuration(this.inTime, this.outTime, day)
    const time = (name: 'inTime' | 'outTime', id: string, label: string) =>
      html`<div class="col-6">
        ${field({
          id,
          label,
          type: 'time',
          value: this[name],
          onChange: value => {
            this[name] = value
          },
        })}
      </div>`
    return html`
      <dl class="facts">
        <div><dt>${t('Date')}</dt><dd>${getDateTime(regDate, { shotDate: true }).date}</dd></div>
        <div><dt>${t('Shift')}</dt><dd>${held(day.shiftName) ?? '--'}</dd></div>
        <div><dt>${t('Scheduled')}</dt><dd>${clock(day.scheduleIn)} – ${clock(day.scheduleOut)}</dd></div>
        <div><dt>${t('Actual')}</dt><dd>${clock(day.actualIn)} – ${clock(day.actualOut)}</dd></div>
        <div><dt>${t('Before and after')}</dt><dd>${held(day.preTime) ?? '00:00'} + ${held(day.postTime) ?? '00:00'}</dd></div>
        <div><dt>${t('Worked')}</dt><dd>${held(day.totalWorked) ?? 0} mins</dd></div>
      </dl>
      ${
        swipeDetails.length > 1
          ? select({
              id: 'selectMultiShift',
              label: t('Shift to correct'),
              value: day.shiftID,
              choices: swipeDetails.map(({ shiftID = '', shiftName }) => ({
                value: shiftID,
                label: shiftName ?? shiftID,
              })),
              onChange: shiftID => this.chooseShift(regDate, shiftID),
            })
          : nothing
      }
      ${select({
        id: 'regularizeSelectAction',
        label: t('Action'),
        value: this.action,
        empty: this.action ? undefined : t('Select Action'),
        choices: actions,
        onChange: action => {
          this.action = action
        },
      })}
      ${
        reasons.length
          ? select({
              id: 'regularizeSelectReason',
              label: t('Reason'),
              value: this.reason,
              choices: reasons,
              onChange: reason => {
                this.reason = reason
              },
            })
          : nothing
      }
      <div class="row">
        ${time('inTime', 'applyRegularizeClockIn', t('In time'))}
        ${time('outTime', 'applyRegularizeClockOut', t('Out time'))}
      </div>
      ${
        duration
          ? html`<p class="box bg-primary-subtle text-primary justify-content-between" role="status">
              ${t('Total')}<b>${duration} ${t('Hrs')}</b>
            </p>`
          : nothing
      }
      ${field({
        id: 'regularizationRemark',
        label: t('Remark'),
        type: 'textarea',
        value: this.remark,
        isRequired: this.needsRemark,
        onInput: remark => {
          this.remark = remark
        },
      })}
      ${this.approvers.show()}`
  }
}
