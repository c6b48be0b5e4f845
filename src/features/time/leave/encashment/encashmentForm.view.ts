import { attendanceChanged } from '#features/time/attendance/store'
import { alert, tell } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { html, nothing, state, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { isSameId } from '#server/read'
import { getEmployeeCode } from '#session/identity'
import { approverBoxes } from '#ui/approvers'
import { isReadable } from '#ui/entry'
import { facts } from '#ui/facts'
import { field, select, tick } from '#ui/field'
import { Following } from '#ui/following'
import { money } from '#ui/money'
import { Fetched, failedLine } from '#ui/states'
import { table } from '#ui/table'
import { allowing, numeric } from '#ui/typing'
import { daysText } from '../days'
import {
  type EncashmentKind,
  getApproverDetails,
  getEncashmentTypes,
  getLeaveBalanceDetails,
  getMaxPLToEncash,
  getSalaryDetails,
  getSubmit,
  type SalaryDetails,
} from './encashment.server'

declare global {
  interface Views {
    encashmentForm: EncashmentForm
  }
}

const { messageTitle } = textMessages

/** The application to have leave paid out. */
export default class EncashmentForm extends View<{ onApplied: () => void; onRefused: () => void }> {
  @state() private kind?: EncashmentKind
  @state() private days = ''
  @state() private sanctionNo = ''
  @state() private comment = ''
  /** What the last calculation gave for the days in the field. */
  @state() private calculated?: SalaryDetails
  @state() private isDeclared = false
  @state() private error = ''

  private kinds = new Fetched(this, getEncashmentTypes)
  private approvers = new Following(this, () => this.kind?.encashTypeID, getApproverDetails)
  private balances = new Following(this, () => this.kind?.encashTypeID, getLeaveBalanceDetails)
  private most = new Following(this, () => this.kind?.encashTypeID, getMaxPLToEncash)

  private async chooseKind(id: string) {
    const kind = this.kinds.value?.find(({ encashTypeID }) => isSameId(encashTypeID, id))
    if (kind?.message) await alert({ title: kind.encashType, message: t(kind.message) })
    this.kind = kind
    this.sanctionNo = ''
    this.setDays('')
  }

  /** An amount counts only for the days that it was worked out for. */
  private setDays(days: string) {
    this.days = days
    this.error = ''
    this.calculated = undefined
    this.isDeclared = false
  }

  private calculate = async () => {
    const { kind, days } = this
    if (!isReadable(this)) return
    // Where the limit isn't known, the server judges the days alone.
    const most = this.most.value?.maxPLBalance ?? Infinity
    this.setDays(days)
    if (!(Number(days) > 0)) this.error = t('Please enter the number of days.')
    else if (Number(days) > most) this.error = `${t('You can have at most this many days paid out:')} ${most}`
    if (this.error || !kind) return
    const details = await getSalaryDetails({ encashTypeID: kind.encashTypeID, noOfDays: Number(days) })
    if (kind !== this.kind || days !== this.days) return
    if (details.encashmentAmount) this.calculated = details
    else this.error = t('The amount could not be worked out.')
  }

  private submit = async () => {
    const { kind, calculated } = this
    if (!kind || !calculated?.encashmentAmount || !this.isDeclared || !isReadable(this)) return
    const { code, message } = await getSubmit({
      employeeCode: getEmployeeCode(),
      encashTypeID: kind.encashTypeID,
      typeEncash: kind.typeEncash,
      noOfDays: Number(this.days),
      amount: calculated.encashmentAmount.toNumber(),
      sanctionNo: this.sanctionNo,
      comment: this.comment,
    })
    if (code === 1) {
      attendanceChanged()
      await tell(message || 'Your request has been sent.', messageTitle.success)
      this.options.onApplied()
    } else {
      await tell(message || somethingWrong)
      this.most.load()
      this.options.onRefused()
    }
  }

  override render() {
    return html`
      <section class="form">
        ${this.kinds.show(kinds =>
          select({
            id: 'encash_type_h',
            label: t('Kind of encashment'),
            value: this.kind?.encashTypeID,
            empty: this.kind ? undefined : t('Select'),
            choices: kinds.map(({ encashTypeID, encashType }) => ({
              value: encashTypeID,
              label: encashType,
            })),
            onChange: id => this.chooseKind(id),
          }),
        )}
        ${this.kind ? this.kindFields(this.kind) : nothing}
        ${this.calculated ? this.result(this.calculated) : nothing}
      </section>`
  }

  private kindFields({ hasSanctionNo }: EncashmentKind) {
    return html`
      ${facts([
        ...(this.balances.value ?? []).map(({ leaveType, balance }) => [leaveType, daysText(balance)]),
        ['Can be paid out', daysText(this.most.value?.maxPLBalance)],
      ])}
      ${failedLine(this.balances, t('The balance did not load'))}
      ${failedLine(this.most, t('The limit did not load'))}
      ${
        hasSanctionNo
          ? field({
              id: 'sanction_no',
              label: t('Sanction number'),
              value: this.sanctionNo,
              maxLength: 25,
              hasCounter: true,
              typing: allowing(/[a-z\d/-]/i),
              onInput: text => {
                this.sanctionNo = text
              },
            })
          : nothing
      }
      <div class="row">
        <div class="col-7">
          ${field({
            id: 'encashedno',
            label: t('Number of days'),
            value: this.days,
            inputMode: 'numeric',
            error: this.error,
            typing: numeric({ decimals: 0 }),
            onInput: days => this.setDays(days),
          })}
        </div>
        <div class="col-5">
          <button class="btn btn-light w-100 mt-1" type="button" @click=${this.calculate}>${t('Calculate')}</button>
        </div>
      </div>
      ${failedLine(this.approvers, t('The approvers did not load'))}
      ${approverBoxes((this.approvers.value ?? []).map(({ approverName }) => approverName))}`
  }

  private result({ salaries, encashmentAmount }: SalaryDetails) {
    return html`
      <section class="card card-body">
        <h2>${t('Salary details')}</h2>
        ${table({
          label: t('Salary details'),
          rows: salaries,
          columns: [
            { label: t('Component'), cell: ({ salaryDetails }) => salaryDetails },
            { label: t('CTC'), cell: ({ ctcAmount }) => money(ctcAmount), isNumber: true },
            { label: t('Encashment'), cell: ({ amount }) => money(amount), isNumber: true },
          ],
        })}
      </section>
      <p class="box bg-primary-subtle text-primary justify-content-between" role="status">
        ${t('Encashment Amount:')}<b>${money(encashmentAmount)}</b>
      </p>
      ${field({
        id: 'detail_com_h',
        label: t('Comment'),
        type: 'textarea',
        value: this.comment,
        maxLength: 1000,
        hasCounter: true,
        onInput: comment => {
          this.comment = comment
        },
      })}
      ${tick({
        label: t('I declare that these details are true.'),
        isOn: this.isDeclared,
        onChange: isDeclared => {
          this.isDeclared = isDeclared
        },
      })}
      <button class="btn btn-primary" type="button" ?disabled=${!this.isDeclared} @click=${this.submit}>
        ${t('Submit')}
      </button>`
  }
}
