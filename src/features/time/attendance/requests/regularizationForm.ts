import './regularizationForm.css'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { tellError } from '#frame/popups'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { isSameId } from '#server/read'
import { Approvers } from '#ui/approvers'
import { type Choice, select } from '#ui/choices'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import {
  getParallelRegularizationExecution,
  punched,
  type RegularizationData,
  type SwipeDetails,
} from '../attendance.server'
import { dayOff } from '../store'
import { flexiTimeDiff, outsideShift, timeSpan } from '../times'
import { applyRegularization } from './requests.server'
import { requestIsIn } from './sendRequest'
import { totalBox } from './totalBox'

const { messageTitle, messageSubject } = textMessages

const none = '00:00'

/** The time between the times asked for, as 8:5; the out time may be on the next day. */
export function totalDuration(inTime: string, outTime: string, day: Partial<SwipeDetails>) {
  if (!inTime || !outTime) return
  const isOff = day.shiftName?.toLowerCase() === 'weekly off'
  const postTime = day.postTime ?? none
  const endsToday =
    isOff && (day.scheduleOut ?? none) > postTime ? outTime > inTime && outTime > postTime : outTime > inTime
  return flexiTimeDiff(inTime, outTime, endsToday)
}

function choicesOf({ regularizeReasons, shiftDetails }: Partial<RegularizationData> = {}) {
  const isOffered = (title: string) =>
    title === 'Regularization'
      ? shiftDetails?.regulariseValid
      : settings.isSelvaneCustomer || shiftDetails?.shiftchangeValid
  return {
    actions: (regularizeReasons ?? [])
      .filter(({ type, title }) => type === 'Regularization-TypeDropdown' && isOffered(title))
      .map(({ title }) => ({ value: title, label: t(title) })),
    reasons: (regularizeReasons ?? [])
      .filter(({ type }) => type === 'Regularization-Reason')
      .map(({ title, desC1 }) => ({ value: title, label: t(desC1 || title) })),
  }
}

interface Correction {
  /** The id of one of the day's several shifts. */
  shift?: string
  action?: string
  reason?: string
  inTime?: string
  outTime?: string
  remark: string
}

/** The shifts among which the user chooses. Those without ids can't be told apart: the first stands for the day. */
const severalShifts = ({ swipeDetails = [] }: Partial<RegularizationData> = {}) =>
  swipeDetails.length > 1 && swipeDetails.every(({ shiftID = '' }) => shiftID !== '') ? swipeDetails : []

/** What was chosen, as far as the day offers it; else the only one that there is. */
function offered(choices: Choice[], chosen?: string) {
  if (choices.some(({ value }) => value === chosen)) return chosen!
  return choices.length === 1 ? String(choices[0]!.value) : ''
}

/** Asks for the correction of a day, as a page and as a popup. */
export abstract class RegularizationForm<Options = unknown> extends View<Options, boolean> {
  /** The day to correct and what may be asked for on it. */
  @state() protected data?: RegularizationData
  private approvers = new Approvers(this, () => ({ module: 'TNA', subModule: 'Regularization' }))

  /** What is undefined follows from the day. */
  protected form = new Form<Correction>(this, { remark: '' }, () => {
    const { action, reason, inTime, outTime, remark } = this.entered
    return {
      day: !this.data && messageSubject.chooseOneRegularizeDate,
      shift: !!this.data && !this.shift && 'Please select a shift.',
      action: !action && 'Please select an action.',
      reason: this.asksReason && !reason && 'Please select a reason.',
      inTime: !inTime && 'In time is mandatory',
      outTime: !outTime && 'Out time is mandatory',
      remark: this.data?.needsRemark && !remark.trim() && 'Remark is mandatory',
    }
  })

  /**
   * What is to be corrected. None of several shifts is taken for granted: the times asked for replace those that the shift
   * has.
   */
  private get shift(): SwipeDetails | undefined {
    const shifts = severalShifts(this.data)
    return shifts.length
      ? shifts.find(({ shiftID }) => isSameId(shiftID, this.form.values.shift))
      : this.data?.swipeDetails[0]
  }

  /** Starts with what is known of the shift, so that only what is wrong has to be changed. */
  private get entered(): Required<Omit<Correction, 'shift'>> {
    const { actualIn, actualOut, scheduleIn, scheduleOut } = this.shift ?? {}
    const { actions, reasons } = choicesOf(this.data)
    const { action, reason, inTime, outTime, remark } = this.form.values
    return {
      action: offered(actions, action),
      reason: offered(reasons, reason),
      inTime: inTime ?? punched(actualIn) ?? scheduleIn ?? '',
      outTime: outTime ?? punched(actualOut) ?? scheduleOut ?? '',
      remark,
    }
  }

  private get asksReason() {
    return !this.data || choicesOf(this.data).reasons.length > 0
  }

  private async chooseShift({ regDate, swipeDetails }: RegularizationData, shift: string) {
    const isChosen = ({ shiftID }: SwipeDetails) => isSameId(shiftID, shift)
    try {
      const data = await getParallelRegularizationExecution(regDate, swipeDetails.find(isChosen)?.shiftID)
      const newer = data.swipeDetails.find(isChosen) ?? data.swipeDetails[0]
      if (!newer) return tellError(messageSubject.regularizeNotAllowed)
      // The server may answer with this shift alone.
      const shifts = swipeDetails.map(one => (isChosen(one) ? { ...newer, shiftID: one.shiftID } : one))
      this.data = { ...data, swipeDetails: shifts }
      this.form.set({ shift })
    } finally {
      // After a failure the list shows the former shift again.
      this.requestUpdate()
    }
  }

  protected apply = async () => {
    const { regDate: date = '' } = this.data ?? {}
    const { isSaved, message } = await this.form.send(({ remark }) => {
      const application = { date, shiftID: this.shift?.shiftID, ...this.entered, remark: remark.trim() }
      return applyRegularization(this.approvers.insertApproverSelectionData(application))
    })
    if (!isSaved) return tellError(messageSubject.regularizeFail)
    if (message) await requestIsIn(this, message, { title: messageTitle.alert, day: date })
    else await requestIsIn(this, t(messageSubject.regularizeAppliedSuccess), { day: date })
  }

  /** They stand there before the day is known, and take what is typed. */
  protected fields(): TemplateResult {
    const { data } = this
    const day: Partial<SwipeDetails> = this.shift ?? {}
    const shifts = severalShifts(data)
    const { actions, reasons } = choicesOf(this.data)
    const { form, entered } = this
    const shown = (name: keyof typeof entered) => form.bind(name, { shown: entered[name] })
    const dayFirst = data ? undefined : t('Choose the day first')
    const duration = totalDuration(entered.inTime, entered.outTime, day)
    return html`
      ${
        data && this.shift
          ? facts(
              {
                // It may be worked, but not by mistake.
                ...(dayOff(data.regDate) && { Day: dayOff(data.regDate) }),
                Shift: day.shiftName,
                Worked: `${day.totalWorked ?? 0} mins`,
                // Midnight at both ends is a day off.
                Scheduled: day.scheduleIn !== day.scheduleOut && timeSpan(day.scheduleIn, day.scheduleOut),
                Actual: timeSpan(punched(day.actualIn), punched(day.actualOut)),
                ...outsideShift(day.preTime, day.postTime),
              },
              { isInPairs: true, missing: '–' },
            )
          : html`<p class="day-to-come">
              ${data ? t('Choose a shift to see its times and your punches.') : t('Choose a day to see its shift and your punches.')}
            </p>`
      }
      ${
        data && shifts.length
          ? select({
              ...form.bind('shift'),
              label: t('Shift to correct'),
              empty: this.shift ? undefined : t('Select'),
              value: this.shift?.shiftID,
              choices: shifts.map(({ shiftID = '', shiftName }) => ({
                value: shiftID,
                label: shiftName || String(shiftID),
              })),
              onChange: shift => this.chooseShift(data, shift),
            })
          : nothing
      }
      ${select({
        label: t('Action'),
        empty: entered.action ? undefined : (dayFirst ?? t('Select Action')),
        choices: actions,
        ...shown('action'),
      })}
      ${
        this.asksReason
          ? select({
              label: t('Reason'),
              empty: entered.reason ? undefined : (dayFirst ?? t('Select')),
              choices: reasons,
              ...shown('reason'),
            })
          : nothing
      }
      <div class="row">
        <div class="col-6">${field({ label: t('In time'), type: 'time', ...shown('inTime') })}</div>
        <div class="col-6">${field({ label: t('Out time'), type: 'time', ...shown('outTime') })}</div>
      </div>
      ${totalBox(duration, entered.inTime, entered.outTime)}
      ${field({ label: t('Remark'), type: 'textarea', ...form.bind('remark') })}
      ${this.approvers.show()}`
  }
}
