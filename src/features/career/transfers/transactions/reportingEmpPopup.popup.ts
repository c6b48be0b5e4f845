import { isDay } from '#base/days'
import { html } from '#frame/view'
import { PostAssignment } from './assignment'
import { TransactionPopup } from './transactionPopup'

/** Records that a relieved employee has arrived, and assigns their position. */
export default class ReportingEmpPopup extends TransactionPopup {
  protected readonly heading = 'Reporting'
  protected readonly actions = { approve: 'Submit' }
  /** None once the reporting is recorded. */
  private assignment?: PostAssignment

  protected override reportingFrom() {
    return this.stored.directedReportingDate
  }

  protected override willUpdate() {
    if (this.isOpen) this.assignment ??= new PostAssignment(this, this.options.transaction, this.employees)
  }

  protected override dateFaults() {
    const isGiven = isDay(this.shown.directedReportingDate)
    return { directedReportingDate: !isGiven && 'Please enter the directed reporting date.' }
  }

  /** The assignment stands above the rest: where both have faults, its own are led to. */
  protected override check() {
    const isGood = super.check()
    return (this.assignment?.check() ?? true) && isGood
  }

  protected override async ownPart() {
    return this.assignment?.sent
  }

  protected override fields() {
    return html`${this.assignment?.show()} ${this.dateField('directedReportingDate', !this.assignment?.hasReported)}`
  }
}
