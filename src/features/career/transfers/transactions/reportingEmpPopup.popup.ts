import { isDay, today } from '#base/days'
import { confirm } from '#frame/popups'
import { html, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { PostAssignment } from './assignment'
import { namesOf, TransactionPopup } from './transactionPopup'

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

  /** The new position holds at once, whatever the day. */
  private async hasArrived() {
    const day = this.shown.directedReportingDate
    if (day <= today()) return true
    const title = t('Has {names} arrived already?', { names: namesOf(this.employees) })
    return !!(await confirm({
      title,
      message: t('Expected by {day}', { day: dayText(day) }),
      btnText: t('Yes'),
    }))
  }

  protected override async ownPart() {
    return (await this.hasArrived()) ? this.assignment?.sent : undefined
  }

  protected override fields() {
    return html`${this.assignment?.show()} ${this.dateField('directedReportingDate', !this.assignment?.hasReported)}`
  }
}
