import { attendanceNavigationView } from '#features/time/attendance/navigation'
import { html, t } from '#frame/view'
import { submitting } from '#ui/form'
import { LeaveForm } from './leaveForm'

export default class ApplyLeavePage extends LeaveForm {
  /** The chips above lead to the calendar and the holidays, where people look their dates up. */
  protected override readonly keptAs = 'leave'

  override render() {
    return html`
      <main class="app-main">
        ${attendanceNavigationView()} ${this.balances()} ${this.links()}
        <form class="form" id="applyLeave" novalidate @submit=${submitting(this.apply)}>${this.fields()}</form>
      </main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" form="applyLeave">${t('Submit request')}</button>
      </section>`
  }
}
