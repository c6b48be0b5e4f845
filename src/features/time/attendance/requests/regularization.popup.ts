/*
 * Shows the regularization form as a sheet for a day whose data comes with the options, so the
 * user has no date to choose.
 */
import { html, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { sheet } from '#ui/sheet'
import type { RegularizationData } from '../attendance.server'
import { RegularizationForm } from './regularizationForm'

export default class Regularization extends RegularizationForm<RegularizationData> {
  override connectedCallback() {
    // Set before the base class connects, so that the day is already known by then.
    this.data = this.options
    super.connectedCallback()
  }

  override render() {
    return sheet(this, {
      title: t('Regularize'),
      body: html`${facts({ Date: dayText(this.options.regDate) })} ${this.fields()}`,
      foot: html`<button class="btn btn-primary w-100">${t('Submit request')}</button>`,
      onSubmit: this.apply,
    })
  }
}
