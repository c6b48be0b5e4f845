import { html, t } from '#frame/view'
import { sheet } from '#ui/sheet'
import { LeaveForm } from './leaveForm'

export default class ApplyLeavePopup extends LeaveForm {
  override render() {
    return sheet(this, {
      title: t('Apply for leave'),
      body: html`${this.links()} ${this.fields()}`,
      foot: html`<button class="btn btn-primary w-100">${t('Submit request')}</button>`,
      onSubmit: this.apply,
    })
  }
}
