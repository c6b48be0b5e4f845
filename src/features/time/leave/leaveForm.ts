import { validateImgPdfFile } from '#device/files'
import { requestIsIn } from '#features/time/attendance/requests/sendRequest'
import { isFieldShown, type LeaveType, leaveTypes } from '#features/time/attendance/store'
import { readDate, reFormateDateTimeObj } from '#frame/dates'
import { oneAtATime } from '#frame/oneAtATime'
import { alert, showSecondPopup } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { failureText } from '#server/servers'
import { logEvent } from '#session/analytics'
import { getEmployeeCode } from '#session/identity'
import { sessionVars } from '#session/vars'
import { Approvers, approverBoxes } from '#ui/approvers'
import { Attachments } from '#ui/attachments'
import { field, select, tick } from '#ui/field'
import { dayText } from '#ui/monthCalendar'
import { avatar } from '#ui/person'
import { PersonSearch } from '#ui/personSearch'
import { Fetched, loadingRows } from '#ui/states'
import { type Counted, countDays } from './countDays'
import { daysText } from './days'
import {
  applyLeave,
  type ChosenLeave,
  type Colleague,
  type DayPart,
  dayFirst,
  GetLMSProxyEmployeeList,
  getEmployeeLeaveList,
  type LeaveApplication,
  leaveBody,
  type OptionalHoliday,
  uploadDocumentLeave,
  validateLeaveApplication,
} from './leave.server'
import { balances, holidayChoice, toUseUpFirst, workedDayChoice } from './leaveParts'
import { type LeaveRules, readRules } from './rules'

const { messageTitle, messageSubject } = textMessages

export interface LeaveOptions {
  /** The id of the leave type; the user chooses one where it is missing. */
  type?: string
  /** The chosen days, as YYYY-MM-DD or DD/MM/YYYY. */
  fromDate?: string | null
  toDate?: string | null
}

const noDates = { fromDate: '', toDate: '', fromPart: 'Full Day', toPart: 'Full Day' } as const

const readDay = (text?: string | null) => {
  const date = reFormateDateTimeObj(text)
  return date ? dayText(date) : ''
}

/** A date field gives a date for every digit of the year. */
const isDay = (text: string) => text > '1900'

const addDays = (day: string, days: number) => {
  const date = readDate(day)
  date.setDate(date.getDate() + days)
  return dayText(date)
}

const partChoices = (parts: DayPart[]) => parts.map(part => ({ value: part, label: t(part) }))

const checkAttachment = (file: File) =>
  /\.(jpg|pdf|png)$/.test(file.name) ? validateImgPdfFile(file) : t('Invalid file type extension')

/** The application for leave, which a page and a popup show. */
export abstract class LeaveForm extends View<LeaveOptions, boolean> {
  @state() private leave: ChosenLeave = { type: '', ...noDates }
  @state() private remark = ''
  @state() private dueDate = ''
  /** The id of the optional holiday that the leave is for. */
  @state() private holiday = ''
  /** The `trackid` of each worked day that the leave is taken against. */
  @state() private workedDays: string[] = []
  /** A colleague is being looked for, who will take the leave. */
  @state() private isSearching = false
  /** What is missing shows after the first try to send. */
  @state() private isTried = false
  private changed: 'dates' | 'parts' = 'dates'
  private counting = new AbortController()

  private files = new Attachments(this, async file => (await uploadDocumentLeave(file)).data, {
    check: checkAttachment,
    nameOf: ({ fileName }) => fileName,
  })

  private approvers = new Approvers(this)

  private proxies = new Fetched(this, async () => (await GetLMSProxyEmployeeList('EmpCount')).data)

  private colleagues = new PersonSearch<Colleague>(
    this,
    async text => (await GetLMSProxyEmployeeList('EmpList', text)).data,
    colleague => this.applyFor(colleague),
  )

  private types = new Fetched<LeaveType[]>(this, async () => {
    const { colleague } = this.leave
    return colleague ? (await getEmployeeLeaveList(colleague.code)).data : leaveTypes()
  })

  private isBalanceSplit = new Fetched(this, () => isFieldShown('BalanceBifurcate'))

  private rules = new Fetched(this, async () => {
    const { type, colleague } = this.leave
    if (!type) return
    if (!colleague) this.approvers.ask({ module: 'LMS', subModule: type })
    return readRules(type, colleague?.code ?? getEmployeeCode())
  })

  private days = new Fetched(this, async () => {
    const { type, fromDate, toDate } = this.leave
    if (!type || !isDay(fromDate) || toDate < fromDate) return
    const { signal } = this.counting
    const counted = await countDays(await this.describeLeave(), this.changed, signal)
    signal.throwIfAborted()
    if (!counted) this.resetDates()
    else if (counted.corrected) this.leave = { ...this.leave, ...counted.corrected }
    return counted
  })

  override connectedCallback() {
    const { type = '', fromDate, toDate } = this.options
    this.leave = { ...this.leave, type, fromDate: readDay(fromDate), toDate: readDay(toDate) }
    super.connectedCallback()
  }

  override init() {
    logEvent(sessionVars.currentPage ?? '', 'Apply_leave_popup', 'Mobile')
  }

  override onClose() {
    this.counting.abort()
  }

  private get type() {
    return this.types.value?.find(({ applyFor }) => applyFor === this.leave.type)
  }

  /** The servers want the leave type's name too. */
  private async describeLeave() {
    const types = this.types.value ?? (await leaveTypes())
    const type = types.find(({ applyFor }) => applyFor === this.leave.type)
    return { ...this.leave, description: type?.leaveType ?? '' }
  }

  /** Asks how many days the leave takes, in place of any question still open. */
  private count(changed: 'dates' | 'parts') {
    this.changed = changed
    this.counting.abort()
    this.counting = new AbortController()
    this.days.value = undefined
    return this.days.load()
  }

  private resetDates() {
    this.leave = { ...this.leave, ...noDates }
    this.holiday = ''
    this.dueDate = ''
    this.days.value = undefined
  }

  private chooseType = (type: string) => {
    // Days that were chosen before any type are for the first one.
    if (this.leave.type || this.holiday) this.resetDates()
    this.leave = { ...this.leave, type }
    this.workedDays = []
    this.rules.value = undefined
    this.rules.load()
    this.count('dates')
  }

  /** For a colleague the last of their leave types stands chosen; for oneself the one chosen before, if any. */
  private async applyFor(colleague?: Colleague) {
    const { type } = this.leave
    this.isSearching = false
    this.leave = { ...this.leave, colleague, type: '' }
    this.types.value = undefined
    await this.types.load()
    const types = this.types.value ?? ([] as LeaveType[])
    const shown = colleague ? types.at(-1) : types.find(({ applyFor }) => applyFor === type)
    this.chooseType(shown?.applyFor ?? '')
  }

  private chooseDates(fromDate: string, toDate: string) {
    const { fromPart } = this.leave
    const { isMaternityLeave, maxDays = 0 } = this.rules.value ?? {}
    const hasFixedLength = isMaternityLeave && maxDays >= 1 && fromDate !== this.leave.fromDate
    this.leave = {
      ...this.leave,
      fromDate,
      toDate: hasFixedLength && isDay(fromDate) ? addDays(fromDate, Math.floor(maxDays) - 1) : toDate,
      // A longer leave can't begin with a morning.
      fromPart: fromPart === 'First Half' && toDate !== fromDate ? 'Full Day' : fromPart,
    }
    this.dueDate = ''
    this.count('dates')
  }

  private chooseHoliday(id: string, holidays: OptionalHoliday[]) {
    const day = readDay(holidays.find(({ holidayId }) => holidayId === id)?.holidayDate)
    this.resetDates()
    if (!day) return
    this.holiday = id
    this.leave = { ...this.leave, fromDate: day, toDate: day }
    this.count('dates')
  }

  private chooseParts(parts: Partial<ChosenLeave>) {
    this.leave = { ...this.leave, ...parts }
    this.count('parts')
  }

  private get missing() {
    const { type, fromDate, toDate } = this.leave
    const needed = t('This field is required.')
    const isBackwards = isDay(fromDate) && isDay(toDate) && toDate < fromDate
    return {
      type: type ? '' : needed,
      fromDate: isDay(fromDate) ? '' : needed,
      toDate: isBackwards ? t('The last day is before the first one.') : isDay(toDate) ? '' : needed,
      remark: this.remark.trim() ? '' : needed,
    }
  }

  protected apply = async () => {
    this.isTried = true
    if (this.isSearching || Object.values(this.missing).some(Boolean)) {
      await this.updateComplete
      this.querySelector<HTMLElement>('.is-invalid, [role=combobox]')?.focus()
      return
    }
    await this.send()
  }

  private send = oneAtATime(async () => {
    if (!this.rules.value) await this.rules.load()
    if (!this.days.value) await this.count(this.changed)
    const { noOfDays, refusal } = this.days.value ?? ({} as Partial<Counted>)
    if (!this.rules.value || !noOfDays || refusal) return

    const body: LeaveApplication = {
      ...leaveBody(await this.describeLeave()),
      DueDate: this.dueDate && dayFirst(this.dueDate),
      NoOfDays: noOfDays,
      Reason: this.remark.trim(),
      Attachments: this.files.list.map(({ data }) => data),
      CompOffTrackIDs: this.workedDays,
    }
    const application = this.leave.colleague ? body : this.approvers.insertApproverSelectionData(body)
    const validated = await validateLeaveApplication(application)
    this.signal.throwIfAborted()
    if (validated.Code !== 1 || validated.Message !== 'Success')
      return void alert({ title: t(messageTitle.errorTitle), message: t(validated.Message) })
    const applied = await applyLeave(application)
    if (applied.Code !== 1 || applied.Message !== 'Ok')
      return void alert({ title: t(messageTitle.sorry), message: t(applied.Message) })
    logEvent('leave', 'applied', `type_${this.leave.type}`)
    await requestIsIn(this, t(messageSubject.leaveSuccessfullyApplied))
  })

  /** The form's content; its button stands where the page or the popup has it. */
  protected fields(): TemplateResult {
    if (this.isSearching) return html`${this.employeeChoice()}${this.colleagues.show()}`
    return html`
      ${this.employeeChoice()}
      ${this.types.show(types => this.typeChoice(types), { loading: () => loadingRows(1) })}
      ${this.rules.show(rules => (rules ? this.ruleFields(rules) : html``), { loading: () => html`` })}
      ${this.dateFields()}
      ${this.result()}
      ${field({
        id: 'leaveRemark',
        label: t('Remark'),
        type: 'textarea',
        value: this.remark,
        error: this.isTried ? this.missing.remark : '',
        onInput: remark => {
          this.remark = remark
        },
      })}
      ${this.files.show()}
      ${this.deciders()}
      ${this.links()}`
  }

  private employeeChoice() {
    const { colleague } = this.leave
    const count = this.proxies.value?.[0]?.code
    if (!count || count === '0') return nothing
    return html`
      ${tick({
        label: t('For a colleague'),
        isSwitch: true,
        isOn: this.isSearching || !!colleague,
        onChange: isOn => {
          this.isSearching = isOn
          if (!isOn && colleague) this.applyFor()
        },
      })}
      ${
        colleague && !this.isSearching
          ? html`<div class="box">
              ${avatar(colleague.name, undefined, 'sm')}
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

  private typeChoice(types: LeaveType[]) {
    const { colleague, type } = this.leave
    const left = ({ baLance }: LeaveType) =>
      baLance === undefined ? '' : `, ${daysText(Number(baLance))} ${t('left')}`
    return html`
      ${select({
        id: 'leavetype',
        label: t('Leave type'),
        value: type,
        empty: type ? undefined : t('Select'),
        error: this.isTried ? this.missing.type : '',
        choices: types.map(one => ({
          value: one.applyFor,
          label: one.leaveType + left(one),
          isDisabled: !colleague && one.applyable !== 'Apply' && one.applyFor !== type,
        })),
        onChange: this.chooseType,
      })}
      ${this.type && !colleague && this.isBalanceSplit.value ? balances(this.type) : nothing}`
  }

  /** What else there is to know before asking; the form stays as it is below. */
  private links() {
    const { sickLeaveText } = this.rules.value ?? ({} as Partial<LeaveRules>)
    const link = (label: string, open: () => unknown) =>
      html`<button class="btn btn-link" type="button" @click=${open}>${label}</button>`
    return html`
      <div class="d-flex gap-4">
        ${link(t('Leave card'), () => showSecondPopup('leaveCard'))}
        ${link(t('Passbook'), () => showSecondPopup('leavePassbook', { leaveType: this.leave.type }))}
        ${
          sickLeaveText?.length
            ? link(t('Deductions'), () =>
                showSecondPopup('sickLeaveDetailsPopup', { content: sickLeaveText }),
              )
            : nothing
        }
      </div>`
  }

  private ruleFields({ holidays, compOffDates, exhaustedLeaveTypeDesc }: LeaveRules) {
    const exhausted = this.types.value?.find(({ applyFor }) => applyFor === exhaustedLeaveTypeDesc)
    return html`
      ${exhausted ? toUseUpFirst(exhausted) : nothing}
      ${holidays.length ? holidayChoice(holidays, this.holiday, id => this.chooseHoliday(id, holidays)) : nothing}
      ${
        compOffDates
          ? workedDayChoice(compOffDates, this.workedDays, chosen => {
              this.workedDays = chosen
            })
          : nothing
      }`
  }

  private dateFields() {
    const { fromDate, toDate, fromPart, toPart } = this.leave
    const { minDate, maxDate, dueDate } = this.rules.value ?? ({} as Partial<LeaveRules>)
    const isOneDay = !toDate || fromDate === toDate
    const isFrozen = !!this.holiday
    const hasWholeDays = isFrozen || !!sessionVars.aus
    return html`
      <div class="row">
        <div class="col-7">
          ${field({
            id: 'leaveStartDate',
            label: t('From'),
            type: 'date',
            value: fromDate,
            min: minDate,
            max: maxDate,
            isDisabled: isFrozen,
            error: this.isTried ? this.missing.fromDate : '',
            onChange: date => this.chooseDates(date, toDate),
          })}
        </div>
        <div class="col-5">
          ${select({
            id: 'applyLeavePeriodStart',
            label: t('Part'),
            value: fromPart,
            choices: partChoices(
              isOneDay ? ['Full Day', 'First Half', 'Second Half'] : ['Full Day', 'Second Half'],
            ),
            isDisabled: hasWholeDays,
            onChange: part => this.chooseParts({ fromPart: part as DayPart }),
          })}
        </div>
        <div class="col-7">
          ${field({
            id: 'leaveEndDate',
            label: t('To'),
            type: 'date',
            value: toDate,
            min: fromDate || minDate,
            max: maxDate,
            isDisabled: isFrozen,
            error: this.isTried || isDay(toDate) ? this.missing.toDate : '',
            onChange: date => this.chooseDates(fromDate, date),
          })}
        </div>
        <div class="col-5">
          ${select({
            id: 'applyLeavePeriodEnd',
            label: t('Part'),
            value: isOneDay ? fromPart : toPart,
            choices: partChoices(isOneDay ? [fromPart] : ['Full Day', 'First Half']),
            isDisabled: hasWholeDays || isOneDay,
            onChange: part => this.chooseParts({ toPart: part as DayPart }),
          })}
        </div>
      </div>
      ${
        dueDate
          ? field({
              id: 'leaveDueDate',
              label: t('Due date'),
              type: 'date',
              value: this.dueDate,
              onChange: date => {
                this.dueDate = date
              },
            })
          : nothing
      }`
  }

  /** How many days the leave takes and how many remain. */
  private result() {
    if (!this.leave.type) return nothing
    const { error, isLoading, value } = this.days
    if (error)
      return html`
        <p class="box justify-content-between" role="alert">
          ${failureText(error)}
          <button class="btn btn-link" type="button" @click=${this.days.load}>${t('Retry')}</button>
        </p>`
    if (value?.refusal)
      return html`<p class="box bg-danger-subtle text-danger-emphasis" role="alert">${value.refusal}</p>`
    const days = value?.noOfDays ?? 0
    const left = this.type?.baLance === undefined ? undefined : Number(this.type.baLance) - days
    return html`
      <p class="box bg-primary-subtle text-primary justify-content-between" role="status">
        <b>${isLoading ? t('Counting…') : daysText(days)}</b>
        ${left === undefined || isLoading ? nothing : `${daysText(left)} ${days ? t('left after this') : t('left')}`}
      </p>`
  }

  /** Who decides; the user may choose others for a leave of their own. */
  private deciders() {
    const choice = this.leave.colleague ? nothing : this.approvers.show()
    const approvers = this.rules.value?.approvers ?? []
    if (choice !== nothing || !approvers.length) return choice
    return approverBoxes(approvers.map(({ approverName }) => approverName))
  }
}
