import { ref } from 'lit/directives/ref.js'
import { formatDate, readDate } from '#base/dates'
import { type Day, isDay, today, writeDay } from '#base/days'
import { getEmployeeCode, isOwnCode } from '#base/identity'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { logEvent } from '#device/analytics'
import { type FileRule, offerOf, photosAndPdfs } from '#device/chosenFiles'
import { requestIsIn } from '#features/time/attendance/requests/sendRequest'
import { isFieldShown, type LeaveType, leaveTypes, leaveTypesOn } from '#features/time/attendance/store'
import { showSecondPopup, tell, tellError } from '#frame/popups'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import type { Id } from '#server/read'
import { failureText } from '#server/servers'
import { Approvers, approverBoxes } from '#ui/approvers'
import { Attachments } from '#ui/attachments'
import { select } from '#ui/choices'
import { field, tick } from '#ui/field'
import { Following } from '#ui/following'
import { type Faults, Form } from '#ui/form'
import { avatar, faceOf } from '#ui/person'
import { PersonSearch } from '#ui/personSearch'
import { coming, Fetched, failedLine, loadingRows } from '#ui/states'
import { reveal } from '#ui/tabs'
import { dayCounter } from './countDays'
import { daysText } from './days'
import {
  applyLeave,
  type ChosenLeave,
  type Colleague,
  type DayPart,
  GetLMSProxyEmployeeList,
  getAgainstCompOff,
  getEmployeeLeaveList,
  getParallelLmsExecution,
  type LeaveApplication,
  leaveBody,
  optionalHolidaysOf,
  type Stretch,
  type TypeAndTaker,
  uploadDocumentLeave,
  validateLeaveApplication,
} from './leave.server'
import { balanceLine, toUseUpFirst, workedDayChoice } from './leaveParts'
import { fixedLength, readRules, stretchOf } from './rules'

const { messageTitle, messageSubject } = textMessages

const thisYear = () => today().slice(0, 4)

interface LeaveOptions {
  /** The id of the leave type; the user chooses one where it is missing. */
  type?: string
  fromDate?: Day
  toDate?: Day
}

/** What the user entered. The leave that follows from it is `stretchOf`'s business. */
interface Entered extends Stretch {
  /** Who takes the leave, if not the user. */
  colleague?: Colleague
  type: string
  /** The id of the optional holiday that the leave is for. */
  holiday: string
  dueDate: Day
  /** The `trackid` of each worked day that the leave is taken against. */
  workedDays: Id[]
  remark: string
}

const noDates = {
  fromDate: '',
  toDate: '',
  fromPart: 'Full Day',
  toPart: 'Full Day',
  holiday: '',
  dueDate: '',
} as const

const needed = 'This field is required.'
const endsTooEarly = 'The last day is before the first one.'
const noTypes = 'No leave types to choose from'

const refusal = (reason: string) =>
  html`<p class="box bg-danger-subtle text-danger-emphasis" role="alert">${reason}</p>`

const attachable: FileRule = {
  endings: photosAndPdfs,
  typeText: () => `${t('Invalid file type extension')}. ${offerOf(attachable)}`,
}

/** The application for leave, which a page and a popup show. */
export abstract class LeaveForm extends View<LeaveOptions, boolean> {
  /** The name under which what was entered waits for the user's return. */
  protected readonly keptAs?: string
  /** A colleague is being looked for. */
  @state() private isSearching = false

  private form: Form<Entered> = new Form<Entered>(
    this,
    { type: '', ...noDates, workedDays: [], remark: '' },
    values => this.faultsOf(values),
    { keepAs: () => this.keptAs },
  )

  private files = new Attachments(this, uploadDocumentLeave, {
    takes: attachable,
    photo: { width: 680, height: 840, quality: 100 },
    nameOf: ({ fileName }) => fileName,
  })
  private proxies = new Fetched(this, () => GetLMSProxyEmployeeList('EmpCount'))

  private colleagues = new PersonSearch<Colleague>(
    this,
    text => GetLMSProxyEmployeeList('EmpList', text),
    colleague => this.applyFor(colleague),
  )

  private isBalanceSplit = new Fetched(
    this,
    async () => !settings.isSelvaneCustomer && isFieldShown('BalanceBifurcate'),
  )

  private types = new Following(
    this,
    () => ({ code: this.colleague?.code }),
    // What another page has asked for shows at once.
    ({ code }): Promise<LeaveType[]> =>
      code ? getEmployeeLeaveList(code) : leaveTypes(this.hasUpdated ? 5000 : undefined),
    { isAddedTo: true },
  )

  /** The last day that may be chosen is often that of the year. */
  private rules = new Following(this, () => this.typeAndTaker, readRules, { isAddedTo: true })
  private holidays = new Following(this, () => this.typeAndTaker, optionalHolidaysOf)
  private usualApprovers = new Following(this, () => this.typeAndTaker, getParallelLmsExecution)
  private compOffDates = new Following(
    this,
    () => this.rules.value?.isCompensatoryOff && this.typeAndTaker,
    getAgainstCompOff,
  )

  /** The user may choose who decides on a leave of their own. */
  private approvers = new Approvers(
    this,
    () => !this.colleague && this.type && { module: 'LMS', subModule: this.type.applyFor },
  )

  private days = new Following(
    this,
    () => this.toCount,
    dayCounter(() => this.form.set(noDates)),
    // There a refusal is told, and empties the dates.
    { isOnce: settings.isSelvaneCustomer },
  )

  /** The leave types with the balances of another year than this one: what is taken then goes off those. */
  private typesThen = new Following(
    this,
    () =>
      !this.colleague &&
      this.otherYear &&
      `${this.otherYear}-${this.otherYear < thisYear() ? '12-31' : '01-01'}`,
    date => leaveTypesOn(date, 5000),
    { isAddedTo: true },
  )

  override connectedCallback() {
    const { type = '', fromDate = '', toDate = '' } = this.options
    if (!this.hasUpdated) this.form.reset({ type, fromDate, toDate })
    super.connectedCallback()
  }

  override async init() {
    logEvent(sessionVars.currentPage ?? '', 'Apply_leave_popup', 'Mobile')
    await this.types.answered
    // A decision may have changed the balances since.
    if (!this.types.error) this.types.renew()
  }

  private get colleague() {
    return this.form.values.colleague
  }

  /** For a colleague the last of their leave types stands chosen where the user has chosen none. */
  private get type(): LeaveType | undefined {
    const { type: chosen } = this.form.values
    const types = this.types.value ?? []
    return chosen ? types.find(({ applyFor }) => applyFor === chosen) : this.colleague && types.at(-1)
  }

  private get typeAndTaker(): TypeAndTaker | undefined {
    return this.type && { type: this.type.applyFor, employeeCode: this.colleague?.code ?? getEmployeeCode() }
  }

  /** The leave type is for certain holidays alone. */
  private get isForHoliday() {
    return !!this.holidays.value?.length
  }

  /** The one that was chosen from the list, or whose day was, in the calendar. */
  private get holiday() {
    const { holiday, fromDate } = this.form.values
    const { value = [] } = this.holidays
    return (
      value.find(({ holidayId }) => holidayId === holiday) ??
      value.find(({ holidayDate }) => holidayDate === fromDate)
    )
  }

  /** The days that the entries and the leave type's rules make. */
  private get wanted() {
    return stretchOf(this.form.values, {
      holiday: this.isForHoliday ? (this.holiday?.holidayDate ?? '') : undefined,
      length: fixedLength(this.rules.value),
      isByWholeDays: sessionVars.aus,
    })
  }

  /** The same as the server corrected them: what is shown and applied for. */
  private get stretch(): Stretch {
    return this.days.value?.corrected ?? this.wanted
  }

  /** In the second generation dates are refused in an alert, and emptied: not while the last day may still be chosen. */
  private get awaitsEnd() {
    const { fromDate, toDate } = this.wanted
    return settings.isSelvaneCustomer && !this.isForHoliday && !this.form.values.toDate && fromDate === toDate
  }

  /** The rules of the leave type, or the holidays that it is for, aren't known yet. */
  private get awaitsRules() {
    return !this.rules.value || this.holidays.isLoading
  }

  /** There is a leave to count once its type's rules have had their say. */
  private get toCount(): ChosenLeave | undefined {
    const { type, wanted } = this
    const isWhole = isDay(wanted.fromDate) && isDay(wanted.toDate) && wanted.fromDate <= wanted.toDate
    if (!type || this.awaitsRules || !isWhole || this.awaitsEnd) return undefined
    return { ...wanted, type: type.applyFor, description: type.sentName, colleague: this.colleague?.code }
  }

  private faultsOf({ remark }: Entered): Faults<Entered> {
    if (this.isSearching) return { colleague: 'Please choose the colleague.' }
    const { fromDate, toDate } = this.stretch
    return {
      type: !this.type && this.missingType,
      ...(this.isForHoliday
        ? { holiday: !this.holiday && needed }
        : {
            fromDate: !isDay(fromDate) && needed,
            toDate: isDay(toDate) ? toDate < fromDate && endsTooEarly : needed,
          }),
      remark: !remark.trim() && needed,
    }
  }

  /** Without types there is no field that could be marked. */
  private get missingType() {
    const { value: types, error } = this.types
    return types?.length ? needed : error ? failureText(error) : noTypes
  }

  private chooseType = (type: string) => {
    // Days that were chosen before any type are for the first one; a colleague's may stand there unasked.
    const hasChosen = this.type && this.form.values.type
    this.form.set({ ...(hasChosen && noDates), type, workedDays: [] })
  }

  private applyFor(colleague?: Colleague) {
    this.form.set({ colleague, holiday: '', workedDays: [] })
    this.isSearching = false
    this.form.hideFaults()
  }

  /** Ties a date or a day part to its field. A change starts from what the user sees. */
  private bind(name: keyof Stretch) {
    const isDate = name === 'fromDate' || name === 'toDate'
    return {
      ...this.form.mark(name),
      value: this.stretch[name],
      isRequired: isDate,
      onChange: (value: string) =>
        this.form.set({
          ...this.days.value?.corrected,
          // One that nobody has chosen follows the first day.
          toDate: this.form.values.toDate && this.stretch.toDate,
          ...(isDate && { dueDate: '' }),
          [name]: value,
        }),
    }
  }

  protected apply = async () => {
    if (this.isSearching) return void this.form.check()
    if (this.awaitsEnd) this.form.set({ toDate: this.wanted.toDate })
    const { values } = this.form
    await this.types.answer()
    await this.rules.answer()
    await this.holidays.answer()
    if (!this.form.check()) return
    const counted = await this.days.answer()
    // The user went on filling in the form meanwhile, or was told that the dates are refused.
    if (values !== this.form.values || this.signal.aborted) return
    const leave = this.toCount
    if (!leave || !counted) return tellError(failureText(this.rules.error ?? this.days.error))
    if (!counted.noOfDays) return tellError(counted.refusal ?? 'You need no leave on these dates.')
    const chosen = { ...leave, ...counted.corrected }
    await this.send({
      ...leaveBody(chosen),
      DueDate: writeDay(values.dueDate, 'DD/MM/YYYY'),
      NoOfDays: counted.noOfDays,
      Reason: values.remark.trim(),
      Attachments: this.files.data,
      CompOffTrackIDs: values.workedDays,
    })
  }

  /** A colleague's waits as if they had asked, even where the user decides on it. */
  private get isToDecide() {
    return !!this.colleague && isOwnCode(this.usualApprovers.value?.[0]?.code ?? '')
  }

  private get sentText() {
    const [approver] = this.usualApprovers.value ?? []
    if (!this.colleague) return t(messageSubject.leaveSuccessfullyApplied)
    const isSent = t("{name}'s leave request has been sent.", { name: this.colleague.name })
    if (!approver?.name) return isSent
    const waits = this.isToDecide
      ? t('It is waiting for your approval, under Pending Actions.')
      : t('It is waiting for {name}.', { name: approver.name })
    return `${isSent} ${waits}`
  }

  private async send(body: LeaveApplication) {
    // A colleague's stands in their own calendar.
    const day = this.colleague ? undefined : this.stretch.fromDate
    const { sentText } = this
    const next = this.isToDecide ? 'approvals' : undefined
    const application = this.colleague ? body : this.approvers.insertApproverSelectionData(body)
    const validated = await validateLeaveApplication(application)
    this.signal.throwIfAborted()
    if (validated.Code !== 1 || validated.Message !== 'Success')
      return void tellError(t(validated.Message || somethingWrong))
    const { isSaved, message } = await this.form.send(() => applyLeave(application))
    if (!isSaved) return void tell(message || somethingWrong, messageTitle.sorry)
    logEvent('leave', 'applied', `type_${body.LeaveSubTypeID}`)
    await requestIsIn(this, sentText, { day, next })
  }

  /** The form's content; its button stands where the page or the popup has it. */
  protected fields(): TemplateResult {
    if (this.isSearching)
      return html`${this.employeeChoice()}${this.colleagues.show(undefined, this.form.mark('colleague'))}`
    return html`
      ${this.employeeChoice()}
      ${this.types.show(types => this.typeChoice(types), {
        loading: () => loadingRows(1),
        empty: { title: t(noTypes) },
      })}
      ${this.isForHoliday ? this.holidayField() : nothing}
      ${this.dateFields()}
      ${this.ruleFields()}
      ${this.result()}
      ${field({ label: t('Remark'), type: 'textarea', ...this.form.bind('remark') })}
      ${this.files.show()}
      ${this.deciders()}`
  }

  private employeeChoice() {
    const { colleague } = this
    const count = this.proxies.value?.[0]?.code
    if (!count || count === '0') return this.proxies.isLoading ? loadingRows(1) : nothing
    return html`
      ${tick({
        label: t('For a colleague'),
        isSwitch: true,
        isOn: this.isSearching || !!colleague,
        onChange: isOn => {
          this.isSearching = isOn
          this.form.hideFaults()
          if (!isOn && colleague) this.applyFor()
        },
      })}
      ${
        colleague && !this.isSearching
          ? html`<div class="box">
              ${avatar(colleague.name, faceOf(colleague.code), 'sm')}
              <span><small>${colleague.designation}</small><b>${colleague.name}</b></span>
              <button class="btn btn-link ms-auto" type="button" @click=${() => {
                this.isSearching = true
              }}>
                ${t('Change')}
              </button>
            </div>`
          : nothing
      }`
  }

  /** The year in which the leave begins, where that isn't this one. */
  private get otherYear() {
    const { fromDate } = this.wanted
    const year = fromDate.slice(0, 4)
    return isDay(fromDate) && year !== thisYear() && year
  }

  /** A leave type with the balance of the year in which the leave begins; nothing where that isn't known. */
  private inItsYear = (type: LeaveType) =>
    this.otherYear ? this.typesThen.value?.find(({ applyFor }) => applyFor === type.applyFor) : type

  /** "4 Jan": the day for which the balances on show hold, where they aren't those of this year. */
  private get balanceDay() {
    if (!this.otherYear || this.typesThen.isLoading) return ''
    return formatDate(readDate(this.wanted.fromDate), { day: 'numeric', month: 'short' })
  }

  private isOpenTo = (type: LeaveType) => !!this.colleague || type.applyable === 'Apply' || type === this.type

  /** What most people come for. A tap chooses the type. */
  protected balances() {
    const { types, typesThen, type, isSearching, balanceDay: date } = this
    if (types.isLoading && !types.value) return coming
    const known = (types.value ?? []).flatMap(one => {
      const { baLance } = (typesThen.isLoading ? one : this.inItsYear(one)) ?? {}
      return baLance === undefined ? [] : [{ one, baLance }]
    })
    if (isSearching || !known.length) return nothing
    return html`<div class="strip mb-2" role="group" aria-label=${t('Leave balance')}>
      ${known.map(
        ({ one, baLance }) => html`<button
          class="item border-0 text-start ${one === type ? 'bg-primary-subtle' : ''}"
          aria-pressed=${one === type}
          ?disabled=${!this.isOpenTo(one)}
          ${ref(one.applyFor === this.form.values.type ? reveal : undefined)}
          @click=${() => one === type || this.chooseType(one.applyFor)}
        >
          <span>
            <b>${date ? t('{days} on {date}', { days: daysText(baLance), date }) : daysText(baLance)}</b>
            <small>${one.leaveType}</small>
          </span>
        </button>`,
      )}
    </div>`
  }

  private typeChoice(types: LeaveType[]) {
    const { colleague, typesThen, type } = this
    const shown = type && (typesThen.isLoading ? type : this.inItsYear(type))
    const left = (one: LeaveType) => {
      const { baLance } = this.inItsYear(one) ?? {}
      return baLance === undefined ? '' : `, ${daysText(baLance)} ${t('left')}`
    }
    return html`
      ${select({
        ...this.form.bind('type'),
        label: t('Leave type'),
        value: type?.applyFor,
        empty: type ? undefined : t('Select'),
        choices: types.map(one => ({
          value: one.applyFor,
          label: one === type ? one.leaveType : one.leaveType + left(one),
          isDisabled: !this.isOpenTo(one),
        })),
        onChange: this.chooseType,
      })}
      ${shown ? balanceLine(shown, !colleague && !!this.isBalanceSplit.value, this.balanceDay) : nothing}
      ${failedLine(typesThen, t('The balance did not load'))}`
  }

  /** What else there is to know of the balances, above the form. The card and the passbook are the user's own. */
  protected links() {
    const { sickLeaveText } = this.rules.value ?? {}
    const isOwn = !this.colleague && !this.isSearching
    const link = (label: string, open: () => unknown) =>
      html`<button class="btn btn-link" type="button" @click=${open}>${label}</button>`
    return html`
      <div class="d-flex gap-4">
        ${
          isOwn
            ? [
                link(t('Leave card'), () => showSecondPopup('leaveCard')),
                link(t('Passbook'), () =>
                  showSecondPopup('leavePassbook', { leaveType: this.type?.applyFor }),
                ),
              ]
            : nothing
        }
        ${
          sickLeaveText?.length
            ? link(t('Deductions'), () =>
                showSecondPopup('sickLeaveDetailsPopup', { content: sickLeaveText }),
              )
            : nothing
        }
      </div>`
  }

  /** They come a moment after the leave type was chosen: the dates above them stay where they are. */
  private ruleFields() {
    const { rules, compOffDates, form } = this
    const toExhaust = this.types.value?.find(
      ({ applyFor }) => applyFor === rules.value?.exhaustedLeaveTypeDesc,
    )
    const exhausted = toExhaust && this.inItsYear(toExhaust)
    return html`
      ${failedLine(rules, t('The rules of this leave did not load'))}
      ${exhausted ? toUseUpFirst(exhausted) : nothing}
      ${failedLine(this.holidays, t('The optional holidays did not load'))}
      ${failedLine(compOffDates, t('The days that you worked did not load'))}
      ${
        compOffDates.value
          ? workedDayChoice(compOffDates.value, form.values.workedDays, workedDays =>
              form.set({ workedDays }),
            )
          : nothing
      }`
  }

  /** It gives the dates below it. */
  private holidayField() {
    return select({
      ...this.form.bind('holiday'),
      label: t('Optional holiday'),
      value: this.holiday?.holidayId,
      isRequired: true,
      empty: t('Select Holiday'),
      choices: (this.holidays.value ?? []).map(({ holidayId, holidayDate, holidayDsecription }) => ({
        value: holidayId,
        label: `${writeDay(holidayDate, 'DD/MM/YYYY')} (${holidayDsecription})`,
      })),
      onChange: holiday => this.form.set({ ...noDates, holiday }),
    })
  }

  private dateFields() {
    const { fromDate, toDate } = this.stretch
    const { minDate, maxDate, dueDate } = this.rules.value ?? {}
    const isOneDay = !toDate || fromDate === toDate
    const isFrozen = this.isForHoliday
    const date = (name: 'fromDate' | 'toDate', label: string, min: Day | undefined, isDisabled: boolean) =>
      html`<div class="col-7">${field({ label, type: 'date', min, max: maxDate, isDisabled, ...this.bind(name) })}</div>`
    const part = (name: 'fromPart' | 'toPart', parts: DayPart[]) =>
      html`<div class="col-5">
        ${select({
          label: name === 'fromPart' ? t('First day') : t('Last day'),
          choices: [...new Set([...parts, this.stretch[name]])].map(value => ({ value, label: t(value) })),
          isDisabled: isFrozen || sessionVars.aus,
          ...this.bind(name),
        })}
      </div>`
    return html`
      <div class="row">
        ${date('fromDate', t('From'), minDate, isFrozen)}
        ${part('fromPart', isOneDay ? ['Full Day', 'First Half', 'Second Half'] : ['Full Day', 'Second Half'])}
        ${date('toDate', t('To'), fromDate || minDate, isFrozen || !!fixedLength(this.rules.value))}
        ${part('toPart', isOneDay ? [] : ['Full Day', 'First Half'])}
      </div>
      ${dueDate ? field({ label: t('Due date'), type: 'date', ...this.form.bind('dueDate') }) : nothing}`
  }

  /** How many days the leave takes and how many remain. */
  private result() {
    const { days, rules, type } = this
    const { fromDate, toDate } = this.wanted
    if (!type || !isDay(fromDate) || !isDay(toDate) || this.awaitsEnd) return nothing
    if (toDate < fromDate) return this.form.error('toDate') ? nothing : refusal(t(endsTooEarly))
    if (days.error) return failedLine(days, failureText(days.error))
    // The days are counted by the type's rules. Where these did not load, their own line says so.
    if (!rules.value && rules.error) return nothing
    if (days.value?.refusal) return refusal(days.value.refusal)
    const isCounting = this.awaitsRules || days.isLoading
    const count = days.value?.noOfDays ?? 0
    const isInOneYear = fromDate.slice(0, 4) === toDate.slice(0, 4)
    const balance = isInOneYear ? this.inItsYear(type)?.baLance : undefined
    return html`
      <p class="box bg-primary-subtle text-primary justify-content-between" role="status">
        <b>${isCounting ? t('Counting…') : daysText(count)}</b>
        ${balance === undefined || isCounting ? nothing : `${daysText(balance - count)} ${t('left after this')}`}
      </p>`
  }

  private deciders() {
    const people = (this.usualApprovers.value ?? []).filter(({ name }) => name)
    return this.approvers.show(
      people.length
        ? approverBoxes(people)
        : html`${failedLine(this.usualApprovers, t('The approvers did not load'))}`,
    )
  }
}
