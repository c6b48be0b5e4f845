/*
 * Shows a transaction of a transfer order in a sheet and submits what the user decides. A subclass
 * supplies the heading and the button labels and, where needed, bounds, fields and its own part of
 * the request. The form keeps only what was touched, and `shown` lays that over the stored values,
 * so that the fields, the check of the order and the request read the same dates. A tap on a
 * button runs the check, then the subclass's part, then the sending, and closes with the submitted
 * status.
 */
import { type Day, today } from '#base/days'
import { textMessages } from '#base/texts'
import { outdated, recount } from '#features/approvals/decide'
import { remarkFault } from '#features/career/positions/decision/remark'
import { alert } from '#frame/popups'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { field, tick } from '#ui/field'
import { type Fault, type Faults, Form } from '#ui/form'
import { checkReadable, sendAll } from '#ui/sending'
import { sheet } from '#ui/sheet'
import {
  type BoundsOf,
  followingDate,
  storedRelievingDate,
  type TransferOrderBounds,
  type TransferOrderDates,
} from './dates'
import { boundsFaults, orderFault } from './rules'
import { attachmentList, employeeSummary } from './summary'
import {
  approved,
  rejected,
  submitRecommendedAndRelieveingEmpRequest,
  type TransferOrderDetails,
  type TransferOrderEmployee,
  type TransferOrderStatus,
  type TransferOrderStep,
  type TransferOrderSubmission,
  type TransferOrderTransaction,
} from './transactions.server'

interface Options {
  step: TransferOrderStep
  transaction: TransferOrderTransaction
  /** With at least one employee. */
  details: TransferOrderDetails
}

/** What is undefined has not been touched. */
interface Entries extends Partial<TransferOrderDates> {
  isJoiningTime?: boolean
  letterId?: string
  remark: string
}

const dateLabels = { relievingDate: 'Relieving date', directedReportingDate: 'Directed reporting date' }

/**
 * The message is shown as given; only the title and the button are translated.
 */
export const tellAsIs = (message: string) =>
  alert({ title: t(textMessages.messageTitle.alert), message, btnText: t('Close') })

export const namesOf = (employees: TransferOrderEmployee[]) =>
  employees.map(({ name, employeeCode }) => name || employeeCode).join(', ')

/** A transaction with its dates, joining time, remark and attachments; gives the status that was submitted. */
export abstract class TransactionPopup extends View<Options, TransferOrderStatus> {
  protected abstract readonly heading: string
  /** The labels of the buttons. */
  protected abstract readonly actions: { approve: string; reject?: string }
  protected readonly boundsOf?: BoundsOf
  protected readonly joiningTime: string = 'Joining time granted'
  /** What was tapped last. */
  private action?: TransferOrderStatus
  /**
   * Dates and tick start undefined, so that `shown` falls back on the stored values.
   */
  protected form = new Form<Entries>(this, { remark: '' }, () => this.faults())

  protected get employees() {
    return this.options.details.transferPosEmpDetails
  }

  /** The last employee's values count for all. */
  protected get stored() {
    return this.employees.at(-1)!
  }

  /** It can be acted on: it has a remark and buttons. */
  protected get isOpen() {
    // Any status other than 1 and 2 leaves it open.
    return ![approved, rejected].includes(this.options.transaction.statusID)
  }

  /** Its dates and joining time can be changed, and its main button pressed. */
  protected get isEditable() {
    return this.isOpen
  }

  /** Whoever says no says why. */
  protected get isRemarkRequired() {
    return this.action === rejected
  }

  /** The directed reporting date until it is touched: it follows the relieving date. */
  protected reportingFrom(relievingDate: Day): Day | undefined {
    return followingDate(this.stored, relievingDate)
  }

  /**
   * `??` rather than `||` keeps a date that the user has emptied empty, instead of bringing the
   * stored one back. With 2027-01-31 entered as the relieving date, an untouched reporting date is
   * worked out from that day and not from the stored one.
   */
  protected get shown() {
    const { stored } = this
    const entries = this.form.values
    const relievingDate = entries.relievingDate ?? storedRelievingDate(stored)
    return {
      relievingDate,
      directedReportingDate: entries.directedReportingDate ?? this.reportingFrom(relievingDate) ?? '',
      isJoiningTime: entries.isJoiningTime ?? stored.isJoiningTime,
    }
  }

  protected get bounds() {
    return this.boundsOf?.(this.stored, this.shown.relievingDate, today())
  }

  /** The bounds that the check holds the dates to. */
  protected get binding(): Partial<TransferOrderBounds> | undefined {
    return this.bounds
  }

  protected dateFaults(): { [Name in keyof TransferOrderDates]?: Fault } {
    const { relievingDate, directedReportingDate } = boundsFaults(this.form.values, this.binding)
    // The order is judged on the shown dates, so a new relieving date can put a fault on a
    // reporting date nobody has touched. It hides a fault of the bounds on the same field.
    return { relievingDate, directedReportingDate: orderFault(this.shown) || directedReportingDate }
  }

  protected faults(): Faults<Entries> {
    const { remark } = this.form.values
    // An empty remark passes unless it is required; one that is filled in is checked either way.
    return { ...this.dateFaults(), remark: (this.isRemarkRequired || remark) && remarkFault(remark) }
  }

  protected check() {
    return this.form.check()
  }

  /** What the popup sends beside the common entries; nothing where no request is due. */
  protected async ownPart(
    _status: TransferOrderStatus,
  ): Promise<Partial<TransferOrderSubmission> | undefined> {
    return {}
  }

  private async onClickSubmit(Status: TransferOrderStatus) {
    // Has to precede the check, which asks for a remark only if this is a rejection.
    this.action = Status
    if (!this.check() || !checkReadable(this)) return
    // A subclass can stop here with undefined: nothing is sent and the popup stays open.
    const own = await this.ownPart(Status)
    if (!own) return
    const { step: Step, transaction } = this.options
    // Read after the wait, so that the request carries the entries as they are now.
    const { relievingDate, directedReportingDate, isJoiningTime } = this.shown
    // Settled once for the request and for the names told afterwards. It stands behind `...own`
    // below, so that an undefined list there can't replace it.
    const EmployeeCodes = own.EmployeeCodes ?? this.employees.map(({ employeeCode }) => employeeCode)
    const message = await sendAll(this, () =>
      submitRecommendedAndRelieveingEmpRequest(transaction, {
        Step,
        Status,
        RelievingDate: relievingDate,
        DirectedReportingDate: directedReportingDate,
        IsJoiningTime: isJoiningTime,
        Remark: this.form.values.remark,
        ...own,
        EmployeeCodes,
      }),
    ).catch(error => {
      // The error is thrown on, so neither the success message nor the closing is reached, and the
      // entries stay.
      outdated.tell()
      throw error
    })
    // Comes before the message, so as not to wait until the user closes it.
    recount()
    // One's own order names nobody. Elsewhere only those who were sent are named: one code out of
    // two employees gives one name.
    const others =
      Step === 'MyTransferOrder'
        ? []
        : this.employees.filter(({ employeeCode }) => EmployeeCodes.includes(employeeCode))
    const told = t(message || 'The transaction has been submitted.')
    await alert({ title: t('Success'), message: [told, ...others.map(one => namesOf([one]))].join('\n') })
    this.close(Status)
  }

  /**
   * The limits come from `bounds` and not from `binding`, so a subclass can show limits other than
   * those it checks. `isDisabled` can lock an editable field but can't open a locked one.
   */
  protected dateField(name: keyof TransferOrderDates, isDisabled = false, note?: string) {
    const { min, max } = this.bounds?.[name] ?? {}
    return field({
      label: t(dateLabels[name]),
      type: 'date',
      ...this.form.bind(name),
      value: this.shown[name],
      min: min || undefined,
      max: max || undefined,
      isDisabled: isDisabled || !this.isEditable,
      note,
    })
  }

  /** What stands below the relieving date. */
  protected get dateNote(): string | undefined {
    return undefined
  }

  /** What stands between the employees and the joining time. */
  protected fields(): TemplateResult {
    return html`${this.dateField('relievingDate', false, this.dateNote)} ${this.dateField('directedReportingDate')}`
  }

  /** What stands at the end. */
  protected more(): unknown {
    return nothing
  }

  /**
   * Only the main button depends on `isEditable`: an order that is locked but still open can be
   * rejected.
   */
  private buttons() {
    const { approve, reject } = this.actions
    return html`<div class="d-flex gap-2">
      ${
        reject
          ? html`<button class="btn btn-light flex-fill" @click=${() => this.onClickSubmit(rejected)}>${t(reject)}</button>`
          : nothing
      }
      <button class="btn btn-primary flex-fill" ?disabled=${!this.isEditable} @click=${() => this.onClickSubmit(approved)}>
        ${t(approve)}
      </button>
    </div>`
  }

  override render() {
    const { transaction, details } = this.options
    return sheet(this, {
      title: t(this.heading),
      body: html`
        <div class="form">
          ${this.employees.map(employee => employeeSummary(employee, transaction))} ${this.fields()}
          ${tick({
            label: t(this.joiningTime),
            ...this.form.bind('isJoiningTime'),
            isOn: this.shown.isJoiningTime,
            isDisabled: !this.isEditable,
          })}
          ${this.isOpen ? field({ label: t('Remark'), ...this.form.bind('remark') }) : nothing}
        </div>
        ${attachmentList(details)} ${this.more()}`,
      foot: this.isOpen ? this.buttons() : undefined,
    })
  }
}
