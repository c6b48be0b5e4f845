/*
 * Leads an employee from a kind of encashment through a calculated amount to a declared
 * application. The chosen kind's id lives in the form, and the approvers, the balances and the
 * limit follow it. Calculating stores an amount with its day; a new kind, edited days or a new
 * calculation throws away the amount and the declaration, so what is sent is what was last worked
 * out. A saved application empties the form and calls onApplied, while a refused one leaves the
 * fields as they are and calls onRefused.
 */
import { type Day, today } from '#base/days'
import { getEmployeeCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { attendanceChanged } from '#features/time/attendance/store'
import { alert, tell } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { isSameId } from '#server/read'
import { approverBoxes } from '#ui/approvers'
import { select } from '#ui/choices'
import { facts } from '#ui/facts'
import { field, tick } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { money } from '#ui/money'
import { numeric } from '#ui/numeric'
import { Fetched, failedLine, nothingToChoose } from '#ui/states'
import { table } from '#ui/table'
import { allowing } from '#ui/typing'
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

const { messageTitle } = textMessages

/** The yearly payment needs nobody's sanction; the end of a service does. */
const restsOnSanction = (encashType: string) => !/year/i.test(encashType)

interface Options {
  onApplied: () => void
  onRefused: () => void
}

/** The application to have leave paid out. */
export default class EncashmentForm extends View<Options> {
  /** What the last calculation gave for the days in the field. */
  @state() private worked?: { on: Day; details: SalaryDetails }
  /**
   * Belongs to the amount on show: forgetAmount clears both, so a declaration never carries over
   * to a newly calculated amount.
   */
  @state() private isDeclared = false

  private kinds = new Fetched(this, getEncashmentTypes)
  /**
   * The key is the kind's id, undefined while no kind is chosen or the kinds have not loaded. The
   * two below use the same key, so all three turn to a new kind together.
   */
  private approvers = new Following(this, () => this.kind?.encashTypeID, getApproverDetails)
  private balances = new Following(this, () => this.kind?.encashTypeID, getLeaveBalanceDetails, {
    isAddedTo: true,
  })
  private most = new Following(this, () => this.kind?.encashTypeID, getMaxPLToEncash, { isAddedTo: true })

  private form = new Form(
    this,
    { kind: '', days: '', sanctionNo: '', comment: '' },
    ({ days }) => {
      // Where the limit isn't known, the server judges the days alone.
      const most = this.most.value?.maxPLBalance ?? Infinity
      // Empty days give 0 and other text gives NaN; neither is above 0, so both ask for a number.
      // With a limit of 10, 12 days return the message with the limit, and 8 days return false,
      // which stands for no error.
      return {
        days:
          Number(days) > 0
            ? Number(days) > most && `${t('You can have at most this many days paid out:')} ${most}`
            : 'Please enter the number of days.',
      }
    },
    { keepAs: () => 'leave encashment' },
  )

  /** An amount is of the day on which it was worked out. */
  private get calculated() {
    // Compared at each read, so an amount worked out before midnight no longer counts after it,
    // and submit has nothing to send until the user calculates again.
    return this.worked?.on === today() ? this.worked.details : undefined
  }

  private get kind(): EncashmentKind | undefined {
    // The form holds only the id, which kept fields can bring back before the kinds have loaded.
    // Until then this is undefined and the kind's fields stay away.
    return this.kinds.value?.find(({ encashTypeID }) => isSameId(encashTypeID, this.form.values.kind))
  }

  private async chooseKind(id: string) {
    // Looked up by the new id, as this.kind still gives the earlier choice until the form is set
    // below.
    const kind = this.kinds.value?.find(({ encashTypeID }) => isSameId(encashTypeID, id))
    if (kind?.message) await alert({ title: kind.encashType, message: t(kind.message) })
    // The days and the sanction number were entered for the earlier kind, so they start empty
    // again; the comment stays.
    this.form.set({ kind: id, days: '', sanctionNo: '' })
    this.forgetAmount()
  }

  /** An amount counts only for the days that it was worked out for. */
  private forgetAmount = () => {
    this.worked = undefined
    this.isDeclared = false
  }

  private calculate = async () => {
    const { kind } = this
    // Clears first, so that a calculation that fails leaves no earlier amount to submit.
    this.forgetAmount()
    if (!kind || !this.form.check()) return
    const { days } = this.form.values
    const details = await getSalaryDetails({ encashTypeID: kind.encashTypeID, noOfDays: Number(days) })
    // The user may have changed the kind or the days while the server was working. An answer for 7
    // days must not stand beside a 5 in the field, so it is dropped.
    if (kind !== this.kind || days !== this.form.values.days) return
    if (details.encashmentAmount) this.worked = { on: today(), details }
    else await tell('The amount could not be worked out.')
  }

  private submit = async () => {
    const { kind, calculated } = this
    // The button is disabled without a declaration, but the day can change between drawing it and
    // the click; then there is no amount of today and nothing is sent.
    if (!kind || !calculated?.encashmentAmount || !this.isDeclared) return
    const amount = calculated.encashmentAmount.toNumber()
    const { isSaved, message } = await this.form.send(({ days, sanctionNo, comment }) =>
      getSubmit(
        {
          employeeCode: getEmployeeCode(),
          encashTypeID: kind.encashTypeID,
          typeEncash: kind.typeEncash,
          noOfDays: Number(days),
          amount,
          sanctionNo,
          comment,
        },
        kind.encashType,
      ),
    )
    if (isSaved) {
      // Emptied before the page is told, as the page then takes this view away, and fields that
      // are still filled would be kept for the next visit.
      this.form.reset()
      attendanceChanged()
      await tell(message || 'Your request has been sent.', messageTitle.success)
      this.options.onApplied()
    } else {
      await tell(message || somethingWrong)
      // The limit is asked for anew, so that the next check judges the days by what the server
      // allows now.
      this.most.load()
      this.options.onRefused()
    }
  }

  override render() {
    return html`
      <section class="form">
        ${this.kinds.show(
          kinds =>
            select({
              label: t('Kind of encashment'),
              ...this.form.bind('kind'),
              empty: this.kind ? undefined : t('Select'),
              choices: kinds.map(({ encashTypeID, encashType }) => ({
                value: encashTypeID,
                label: encashType,
              })),
              onChange: id => this.chooseKind(id),
            }),
          { empty: nothingToChoose(t('No kinds of encashment to choose from')) },
        )}
        ${this.kind ? this.kindFields(this.kind) : nothing}
        ${this.calculated ? this.result(this.calculated) : nothing}
      </section>`
  }

  /**
   * Missing balances give no rows and a missing limit gives a dash. Neither keeps the user from
   * entering days and calculating.
   */
  private kindFields({ encashType }: EncashmentKind) {
    return html`
      ${facts([
        ...(this.balances.value ?? []).map(({ leaveType, balance }) => [leaveType, daysText(balance)]),
        ['Can be paid out', daysText(this.most.value?.maxPLBalance)],
      ])}
      ${failedLine(this.balances, t('The balance did not load'))}
      ${failedLine(this.most, t('The limit did not load'))}
      ${
        restsOnSanction(encashType)
          ? field({
              label: t('Sanction number'),
              maxLength: 25,
              hasCounter: true,
              typing: allowing(/[a-z\d/-]/i),
              ...this.form.bind('sanctionNo'),
            })
          : nothing
      }
      <div class="row">
        <div class="col-7">
          ${field({
            label: t('Number of days'),
            inputMode: 'numeric',
            typing: numeric({ decimals: 0 }),
            ...this.form.bind('days', this.forgetAmount),
          })}
        </div>
        <div class="col-5">
          <button class="btn btn-light w-100 mt-1" type="button" @click=${this.calculate}>${t('Calculate')}</button>
        </div>
      </div>
      ${failedLine(this.approvers, t('The approvers did not load'))}
      ${approverBoxes(this.approvers.value ?? [])}`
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
        label: t('Comment'),
        type: 'textarea',
        maxLength: 1000,
        hasCounter: true,
        ...this.form.bind('comment'),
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
