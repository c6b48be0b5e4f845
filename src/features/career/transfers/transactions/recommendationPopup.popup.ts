import { addDays, type Day, weekdayOf } from '#base/days'
import { transferRemark } from '#features/career/positions/decision/remark'
import { html, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { relievingBounds, storedRelievingDate } from './dates'
import { actedOn } from './rules'
import { namesOf, TransactionPopup, tellAsIs } from './transactionPopup'
import { approved, type TransferOrderStatus } from './transactions.server'

/** Relieves the employees of an order from their present place. */
export default class RecommendationPopup extends TransactionPopup {
  protected readonly heading = 'Relieving'
  protected readonly actions = { approve: 'Relieve', reject: 'Reject' }
  protected override readonly boundsOf = relievingBounds

  /** A day on record holds, whatever the relieving date becomes; without one the next is proposed, unless it is a Sunday. */
  protected override reportingFrom(relievingDate: Day) {
    const { directedReportingDate } = this.stored
    if (directedReportingDate || !relievingDate) return directedReportingDate
    const next = addDays(relievingDate, 1)
    return weekdayOf(next) ? next : addDays(next, 1)
  }

  private get alerts() {
    return [...new Set(this.employees.map(({ alertMsg }) => alertMsg.trim()).filter(Boolean))]
  }

  override async init() {
    for (const message of this.alerts) if (!this.signal.aborted) await tellAsIs(t(message))
  }

  /** Here the status 1 means recommended: the relieving is still to come. */
  protected override get isOpen() {
    return true
  }

  protected override get isEditable() {
    return !this.alerts.length
  }

  /** The choice starts on the day after the relieving, but the same day passes. */
  protected override get binding() {
    return { directedReportingDate: { max: this.bounds!.directedReportingDate.max } }
  }

  protected override get isRemarkRequired() {
    return true
  }

  protected override faults() {
    const { remark, ...others } = super.faults()
    return { ...others, remark: remark && transferRemark }
  }

  /** Those whom this action passes over: another authority has to act first. */
  private leftOut(action: TransferOrderStatus) {
    const named = actedOn(this.employees, this.options.transaction.statusID, action)
    return this.employees.filter(one => !named.includes(one))
  }

  protected override async ownPart(status: TransferOrderStatus) {
    const leftOut = this.leftOut(status)
    if (leftOut.length)
      await tellAsIs(
        `${t('Transaction will be proceed within 2 days by upload authority for next relieving process.')}
${t('Not relieved yet: {names}', { names: namesOf(leftOut) })}`,
      )
    const named = this.employees.filter(one => !leftOut.includes(one))
    return named.length ? { EmployeeCodes: named.map(({ employeeCode }) => employeeCode) } : undefined
  }

  /** Relieving issues no letter. */
  protected override get dateNote() {
    const { relievingDate } = this.shown
    const ordered = storedRelievingDate(this.stored)
    return ordered && relievingDate && relievingDate !== ordered
      ? t("The employee's letter says {day}. A new one is issued in “{list}”.", {
          day: dayText(ordered),
          list: t('Transfer Order Admin View'),
        })
      : undefined
  }

  protected override fields() {
    const leftOut = this.alerts.length ? [] : this.leftOut(approved)
    const notes = [
      ...this.alerts.map(message => t(message)),
      ...leftOut.map(one =>
        t("{name} can't be relieved yet: the upload authority has to act first.", { name: namesOf([one]) }),
      ),
    ]
    return html`
      ${notes.map(note => html`<p class="box py-2"><i class="bi bi-lock"></i>${note}</p>`)}
      ${super.fields()}`
  }
}
