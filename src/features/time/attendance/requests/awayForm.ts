/*
 * Runs the application form for outdoor duty or work from home on top of the rules in away.ts. The
 * form stores only what the user entered; days, effective times and faults are worked out from it
 * and from the usual times loaded for the first and last day. Changes to the dates go through
 * pick() or removeDay(), which keep the ends, the left-out days and the entries of a day in step.
 * Submitting waits for the loaded data, checks the form, asks whether the days are open, and only
 * then sends. A subclass supplies the kind and may replace finish().
 */
import { type Day, isDay } from '#base/days'
import { logEvent } from '#device/analytics'
import { daysText } from '#features/time/leave/days'
import { typingRests } from '#frame/focus'
import { confirm, tell } from '#frame/popups'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { failureText } from '#server/servers'
import { Approvers } from '#ui/approvers'
import { select } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { type Field, field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { failedLine, loadingRows, nothingToChoose } from '#ui/states'
import { getOutdoorInOutTime } from '../attendance.server'
import { applicability, dayOff, requestDateLimits } from '../store'
import { workingHours } from '../times'
import {
  type Away,
  type AwayEntered,
  type AwayKind,
  awayDates,
  awayFaults,
  awayOf,
  goAlong,
  pickDay,
  startWith,
} from './away'
import {
  applyAway,
  type Decider,
  getOutDoorData,
  type OutdoorType,
  shortLeaveReasons,
  type Times,
} from './requests.server'
import { requestIsIn } from './sendRequest'
import { longestText, shortLeaveFault } from './shortLeave'

interface Options {
  /** The days that were chosen already, in order. */
  dates?: Day[]
  /** Single days, each with its own remark; else one stretch of days with one remark. */
  isSeveral?: boolean
}

/** Asks for outdoor duty or for work from home. */
export abstract class AwayForm extends View<Options, boolean> {
  protected abstract readonly kind: AwayKind['kind']

  /**
   * `kind` comes from the subclass and may not be set while these initialisers run, so it is read
   * inside the callbacks only. The type is looked up in the loaded list, so for outdoor duty a
   * type that isn't in the list counts as not selected.
   */
  private form: Form<AwayEntered> = new Form(this, startWith([]), () => ({
    type: this.kind === 'OD' && !this.outdoorType && 'Please select outdoor type',
    ...awayFaults(this.away),
  }))

  private approvers = new Approvers(this, () => ({
    module: 'TNA',
    subModule: this.kind === 'OD' ? 'Outdoor' : 'WFH',
  }))
  private types = new Following(this, () => this.kind === 'OD', getOutDoorData)

  /** The date fields do without them: each day is checked when the form is sent. */
  private limits = new Following(
    this,
    () => (this.dates.length > 0 || this.away.isShortLeave) && { isShortLeave: this.away.isShortLeave },
    () => requestDateLimits(this.kind),
    { isAddedTo: true },
  )

  private usual = new Following(
    this,
    () => ({ first: this.dates.at(0) ?? '', last: this.dates.at(-1) ?? '' }),
    async ({ first, last }, signal) => {
      const usual = await getOutdoorInOutTime(first, last)
      const most = usual.maxODApplication
      // A maximum of 0, or none, means no limit. With a maximum of 5 and 6 chosen days, the user
      // is told and the days and common times are cleared; the type and remarks stay.
      if (!most || this.dates.length <= most) return usual
      // The other end may be on its way.
      await typingRests()
      // The wait gives the user time to change the other end. If that has aborted this request,
      // its verdict is about old dates and must not clear the new ones.
      if (!signal.aborted) {
        await tell(t('Maximum No. of Total outdoor day required is {most}.', { most }))
        this.form.set({ from: '', to: '', leftOut: [], times: {} })
      }
      return usual
    },
  )

  protected get isSeveral() {
    return !!this.options.isSeveral
  }

  protected get dates(): Day[] {
    return awayDates(this.form.values, this.isSeveral)
  }

  private get outdoorType() {
    // Undefined for as long as the types haven't loaded, which the form's check and apply() both
    // have to allow for.
    return this.types.value?.find(({ value }) => value === this.form.values.type)
  }

  private get away(): Away {
    // Worked out anew at each access, so it follows the form and the loaded times without being
    // stored. Take it once into a variable where several values must belong together.
    return awayOf(this.form.values, { kind: this.kind, isSeveral: this.isSeveral }, this.usual.value)
  }

  override connectedCallback() {
    // Fills the form from the options before the first update only; an element that is attached
    // again later keeps what was entered.
    if (!this.hasUpdated) this.form.reset(startWith(this.options.dates ?? []))
    super.connectedCallback()
  }

  override init() {
    const isOutdoor = this.kind === 'OD'
    logEvent(
      isOutdoor ? 'applyOutDoor' : 'applyWFH',
      isOutdoor ? 'apply_outdoor_popup' : 'apply_wfh_popup',
      'Mobile',
    )
  }

  /** The first and the last day; while one of them is missing, the other stands alone. */
  private get ends(): [from: Day, to: Day] {
    const { from, to } = this.form.values
    // Removed days at the edges move the ends: from the 1st to the 5th with the 1st left out, the
    // first day is the 2nd. With no days at all, the stored ends are used.
    return [this.dates.at(0) ?? from, this.dates.at(-1) ?? to]
  }

  /** What is entered stands. A day that was left out comes back only when it is picked itself. */
  private pick(end: 'from' | 'to', date: Day) {
    // An incomplete date is ignored, but an empty one goes on, because it clears this end.
    if (date && !isDay(date)) return
    const [from, to] = this.ends
    const { values } = this.form
    if (!date) {
      const isEmpty = !(end === 'from' ? to : from)
      // The other end is stored as it is shown. The left-out days are forgotten only once both
      // ends are empty, so clearing one end to correct it doesn't bring removed days back.
      return this.form.set({ from, to, [end]: date, ...(isEmpty && { leftOut: [] }) })
    }
    const leftOut = values.leftOut.filter(other => other !== date)
    // Picking the 10th as the first day of an empty form sets both ends to the 10th, with the last
    // one following. Picking the 12th then moves both; choosing the 15th as the last day makes
    // that end stay from then on.
    const picked = { ...values, ...pickDay(end, date, { ...values, from, to }), leftOut }
    // `this.dates` still gives the days before the change here, as the form is set only
    // afterwards. goAlong() needs both lists to carry a remark or short leave times over to the
    // new date.
    this.form.set({ ...picked, ...goAlong(picked, this.dates, awayDates(picked, this.isSeveral)) })
  }

  private removeDay(date: Day) {
    // A removed day is noted as left out while the stored ends stay as they are. The last
    // remaining day can't be removed.
    if (this.dates.length > 1) this.form.set({ leftOut: [...this.form.values.leftOut, date] })
    else tell(t('Please select atleast one date to apply outdoor.'))
  }

  /** Puts one remark on every day. */
  private async copyRemark() {
    const answer = await confirm({
      title: t('Use one remark for all dates?'),
      btnText: t('Use for all'),
      remark: 'required',
      remarkText: this.away.days[0]?.remark,
    })
    // Replaces the whole set of remarks, so texts kept for days that are no longer chosen go too.
    // Closing the question without an answer changes nothing.
    if (answer) this.form.set({ remarks: Object.fromEntries(this.dates.map(date => [date, answer.remark])) })
  }

  /** Asks for the days one after the other; the first closed one ends the application. */
  private async areOpen(dates: Day[]) {
    // The days are asked for in sequence, not in parallel, so the user gets one message and later
    // days aren't asked for after a closed one.
    for (const date of dates) {
      const { flag, fromDate, toDate } = await applicability(this.kind, date)
      if (flag) continue
      const between =
        this.kind === 'OD'
          ? 'Outdoor can be applied between {fromDate} to {toDate}'
          : 'Work from home can be applied between {fromDate} to {toDate}'
      tell(t(between, { fromDate, toDate }))
      return false
    }
    return true
  }

  private apply = async () => {
    const { values } = this.form
    // Both answers have to be in before the check: the type is checked against the loaded list,
    // and the usual times fill what the user left untouched.
    const usual = await this.usual.answer()
    await this.types.answer()
    // Compares by identity: if the form's values were replaced during the wait, for instance
    // because too many days were cleared, this submission ends and the user has to submit again.
    if (values !== this.form.values || !this.form.check()) return
    const { days, isShortLeave } = this.away
    if (isShortLeave) {
      // A short leave can't be checked without the usual times, so a failure to load them is told
      // and stops it. Other applications go on if the form itself has no faults.
      const wrong = usual
        ? days.map(day => shortLeaveFault(day, values.reason, usual)).find(Boolean)
        : failureText(this.usual.error)
      if (wrong) return void tell(t(wrong))
    }
    if (!(await this.areOpen(this.dates))) return
    // There is a first day here: awayFaults() reports a fault on one of the ends when the list is
    // empty, and the check above stops on it.
    const { inTime, outTime } = days[0]!
    // A short leave sends the times and remark of each day. Otherwise the days carry only date and
    // remark, and the times at the top apply to all of them.
    const application = {
      type: this.outdoorType?.id ?? 'WFH',
      inTime,
      outTime,
      days: isShortLeave ? days : days.map(({ date, remark }) => ({ date, remark })),
      ...(isShortLeave && values.reason && { reason: values.reason }),
    }
    // Short leave is tested first, so a short leave on several single days goes as
    // "applyShortLeave" and not as "multiapply".
    const key = isShortLeave ? 'applyShortLeave' : this.isSeveral ? 'multiapply' : 'applyOutDoor'
    const send = () => applyAway(key, this.approvers.insertApproverSelectionData(application))
    await this.finish(await this.form.send(send))
  }

  /** The application was accepted; the server may name those who decide on it. */
  protected finish(_deciders: Decider[]): unknown {
    // The deciders aren't needed here; they are passed for a subclass that replaces this method.
    return requestIsIn(this, t('Your request has been sent for approval.'), { day: this.dates[0] })
  }

  protected get heading() {
    return this.kind === 'OD' ? t('Apply outdoor duty') : t('Apply Work From Home')
  }

  override render(): TemplateResult {
    const { away } = this
    return sheet(this, {
      title: this.heading,
      body: html`
        ${this.kind === 'OD' ? this.types.show(types => this.typeChoice(types), { loading: () => loadingRows(1), empty: nothingToChoose(t('No outdoor types to choose from')) }) : nothing}
        ${this.dateFields(away)}
        ${failedLine(this.usual, t('The times of your shift did not load'))}
        ${away.isShortLeave ? this.shortLeaveFields() : this.commonTimes(away)}
        ${this.isSeveral ? this.cards(away) : this.stretchFields(away)}
        ${this.approvers.show()}`,
      foot: html`<button class="btn btn-primary w-100">${t('Submit request')}</button>`,
      onSubmit: this.apply,
    })
  }

  private typeChoice(types: OutdoorType[]) {
    return select({
      label: t('Outdoor type'),
      empty: this.form.values.type ? undefined : t('Select'),
      choices: types.map(({ value }) => ({ value, label: t(value) })),
      ...this.form.bind('type'),
    })
  }

  private dateFields({ isShortLeave, endsTooEarly }: Away) {
    const [first, last] = this.ends
    const { min, max } = this.limits.value ?? {}
    const date = (end: 'from' | 'to', options: Pick<Field, 'label' | 'value' | 'min' | 'error'>) =>
      field({
        ...this.form.mark(end),
        type: 'date',
        isRequired: true,
        max,
        // Goes through pick() and not straight to the form, because a change at one end may move
        // the other one and restore a left-out day.
        onChange: day => this.pick(end, day),
        ...options,
      })
    // A short leave in one stretch covers just its first day, so a last day would have no effect
    // and isn't asked for.
    if (isShortLeave && !this.isSeveral) return date('from', { label: t('Date'), value: first, min })
    return html`
      <div class="row">
        <div class="col-6">${date('from', { label: t('From'), value: first, min })}</div>
        <div class="col-6">
          ${date('to', { label: t('To'), value: last, min: first || min, ...(endsTooEarly && { error: this.form.faults.to }) })}
        </div>
      </div>`
  }

  private shortLeaveFields() {
    const minutes = this.usual.value?.slTimeConfig.value
    return html`
      ${select({
        label: t('Reason'),
        empty: this.form.values.reason ? undefined : t('Select'),
        choices: Object.entries(shortLeaveReasons).map(([value, label]) => ({ value, label: t(label) })),
        ...this.form.bind('reason'),
      })}
      ${minutes ? html`<p class="box">${longestText(minutes)}</p>` : nothing}`
  }

  /**
   * The id is "away" for the common times or the date for a short leave. Together with the name it
   * must match the keys of awayFaults(), such as "inTime_away", or the fault won't appear at its
   * field.
   */
  private timeFields(id: string, times: Times, onChange: (changed: Partial<Times>) => void) {
    const { locked, usual, isShortLeave } = this.away
    const [from, until] = isShortLeave ? [t('Away from'), t('Away until')] : [t('In time'), t('Out time')]
    // With a usual time of 09:00, entering 10:00 stores 10:00, and entering 09:00 again stores
    // undefined. awayOf() then falls back to the usual time, so the field follows it if the days
    // change. Locked times override whatever was entered, hence the disabled field.
    const time = (name: keyof Times, label: string) =>
      html`<div class="col-6">
        ${field({
          ...this.form.mark(`${name}_${id}`),
          isRequired: true,
          label,
          type: 'time',
          value: times[name],
          isDisabled: name in locked,
          // Back at the usual time it is no change.
          onChange: time => onChange({ [name]: time === usual[name] ? undefined : time }),
        })}
      </div>`
    return html`<div class="row">${time('inTime', from)}${time('outTime', until)}</div>`
  }

  private commonTimes({ days, times }: Away) {
    const { inTime, outTime } = times
    return html`
      ${this.timeFields('away', times, changed => this.form.set({ times: { ...this.form.values.times, ...changed } }))}
      <p class="box bg-primary-subtle text-primary justify-content-between" role="status">
        <b>${days.length ? daysText(days.length) : `${t('Days')}: --`}</b>
        ${inTime && outTime ? `${t('Working hours')} ${workingHours(inTime, outTime)}` : nothing}
      </p>
      ${this.dates.filter(dayOff).map(date => html`<p class="mb-0 small">${dayText(date)}: ${dayOff(date)}</p>`)}`
  }

  private shortTimes(day: Away['days'][number]) {
    return this.timeFields(day.date, day, changed => {
      const { shortTimes } = this.form.values
      // Merges at two levels: the other days keep their times, and this day keeps its other time
      // when only one changes.
      this.form.set({ shortTimes: { ...shortTimes, [day.date]: { ...shortTimes[day.date], ...changed } } })
    })
  }

  private stretchFields({ days, isShortLeave }: Away) {
    return html`
      ${isShortLeave ? days.map(day => this.shortTimes(day)) : nothing}
      ${field({ label: t('Remark'), type: 'textarea', ...this.form.bind('remark') })}`
  }

  private cards({ days, isShortLeave }: Away) {
    if (!days.length) return nothing
    return html`
      ${this.kind === 'WFH' ? html`<div class="head"><h2>${t('Work From Home')}</h2></div>` : nothing}
      ${days.map(day => this.card(day, isShortLeave))}
      ${
        days.length > 1
          ? html`<button class="btn btn-link" type="button" @click=${this.copyRemark}>
              ${t('Use one remark for all dates')}
            </button>`
          : nothing
      }`
  }

  private card(day: Away['days'][number], isShortLeave: boolean) {
    // The date is the key of the remark and of the short leave times, and also ends the field's
    // name, so a remark fault shows on the right card.
    const { date } = day
    const name = dayText(date)
    return html`
      <div class="d-flex gap-2 align-items-center" role="group" aria-label=${name}>
        <div class="form flex-fill">
          ${field({
            ...this.form.mark(`remark_${date}`),
            isRequired: true,
            label: `${t('Remark for')} ${name}`,
            type: 'textarea',
            value: day.remark,
            onInput: remark => this.form.set({ remarks: { ...this.form.values.remarks, [date]: remark } }),
          })}
          ${isShortLeave ? this.shortTimes(day) : nothing}
        </div>
        <button class="btn btn-icon" type="button" aria-label=${`${t('Remove')} ${name}`} @click=${() => this.removeDay(date)}>
          <i class="bi bi-x-lg"></i>
        </button>
      </div>`
  }
}
