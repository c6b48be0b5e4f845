/*
 * Applies for work from home through the shared away form, and adds a closing page for
 * applications over several days. finish keeps the deciders it is given, which makes render swap
 * the form for a list of them; Ok then closes the popup with true.
 */
import { html, nothing, state, t } from '#frame/view'
import { mailText } from '#ui/mailText'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { attendanceChanged } from '../store'
import { AwayForm } from './awayForm'
import type { Decider } from './requests.server'

export default class ApplyWorkFromHome extends AwayForm {
  protected override readonly kind = 'WFH'
  /** Those who decide on single days, once the application is in. */
  @state() private deciders?: Decider[]

  protected override finish(deciders: Decider[]) {
    // The list needs several days, at least one decider and a popup that is still on the page;
    // otherwise the inherited ending runs.
    if (!this.isSeveral || !deciders.length || !this.isConnected) return super.finish(deciders)
    this.deciders = deciders
    // This path skips the inherited finish, so the change is made known here, by the first date.
    attendanceChanged(this.dates[0])
  }

  override render() {
    if (!this.deciders) return super.render()
    return sheet(this, {
      title: this.heading,
      body: html`
        <p role="status">${t('Your request has been sent for approval.')}</p>
        <div class="list-group">${this.deciders.map(decider => this.decider(decider))}</div>`,
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.close(true)}>${t('Ok')}</button>`,
    })
  }

  private decider({ name, levelId, email, mobileNumber, employeePhoto }: Decider) {
    return html`
      <div class="list-group-item">
        ${avatar(name, employeePhoto)}
        <span>
          <b>${name || '-'}</b>
          <small>${t('Approver')}-${levelId}</small>
          <small>${mailText(email || '-')}</small>
          ${mobileNumber ? html`<small>${mobileNumber}</small>` : nothing}
        </span>
      </div>`
  }
}
