import { isDay } from '#base/days'
import { html } from '#frame/view'
import { Assignment } from './assignment'
import { TransactionPopup } from './transactionPopup'

declare global {
  interface Popups {
    reportingEmpPopup: ReportingEmpPopup
  }
}

/** Records that a relieved employee has arrived, and assigns their position. */
export default class ReportingEmpPopup extends TransactionPopup {
  protected readonly heading = 'Reporting'
  protected readonly actions = { approve: 'Submit' }
  protected override readonly followsRelieving = false
  /** None once the reporting is recorded. */
  private assignment?: Assignment

  protected override willUpdate() {
    if (this.isOpen) this.assignment ??= new Assignment(this, this.options.transaction, this.employees)
  }

  protected override dateFaults() {
    return [!isDay(this.shown.directedReportingDate) && 'Please enter the directed reporting date.']
  }

  protected override faults() {
    return [...(this.assignment?.faults ?? []), ...super.faults()]
  }

  protected override async ownPart() {
    return this.assignment?.sent
  }

  protected override fields() {
    return html`${this.assignment?.show()} ${this.dateField('directedReportingDate', !this.assignment?.hasReported)}`
  }
}
