import { isDay, today } from '#base/days'
import { stays } from '#frame/unsent'
import { html, state, t } from '#frame/view'
import { field } from '#ui/field'
import { submitting } from '#ui/form'
import { attendanceNavigationView } from '../navigation'
import { regularizationOf } from '../startRequest'
import { RegularizationForm } from './regularizationForm'

/** The same form without a day chosen before. */
export default class RegularizeLayout extends RegularizationForm {
  @state() private date = ''

  constructor() {
    super()
    stays<string>(this, 'date', { get: () => this.date, set: date => this.chooseDate(date) })
  }

  private async chooseDate(date: string) {
    this.date = date
    this.data = undefined
    const data = isDay(date) ? await regularizationOf(date) : undefined
    if (date === this.date) this.data = data
  }

  /** Enter in the day's field, which is no part of the form, only brings its times: they are to be looked at first. */
  override render() {
    return html`
      <main class="app-main">
        ${attendanceNavigationView()}
        <div class="form">
          ${field({
            label: t('Day to correct'),
            type: 'date',
            value: this.date,
            max: today(),
            ...this.form.mark('day'),
            isRequired: true,
            onChange: date => this.chooseDate(date),
          })}
          <form class="form" id="regularize" novalidate @submit=${submitting(this.apply)}>${this.fields()}</form>
        </div>
      </main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" form="regularize">${t('Submit request')}</button>
      </section>`
  }
}
