/*
 * Shows the regularization form as a page on which the user first picks the day. Choosing a date
 * loads that day's data, and the loader hands over to the inherited `begin` once they are there.
 * Only then do the fields and the submit button appear. The inherited form reads the data through
 * the `data` getter and leaves the page through `done`.
 */
import { header } from '../../../frame/header'
import { navigate } from '../../../frame/pages'
import { view } from '../../../frame/slot'
import { html, state, t } from '../../../frame/view'
import { settings } from '../../../session/settings'
import { user } from '../../../session/user'
import { field } from '../../../ui/field'
import { Fetched, loadingRows } from '../../../ui/states'
import {
  getParallelRegularizationExecution,
  type RegularizationData,
  regularizationInfo,
} from '../attendance.server'
import { today } from '../store'
import { RegularizationForm } from './regularizationForm'

declare global {
  interface Pages {
    regularizeLayout: RegularizeLayout
  }
}

/** The same form without a day chosen before. */
export default class RegularizeLayout extends RegularizationForm {
  @state() private date = ''

  /**
   * The type is written out because the loader refers to `found` itself, which keeps TypeScript
   * from inferring it.
   */
  private found: Fetched<RegularizationData | undefined> = new Fetched(this, async () => {
    // Without a date the value is undefined, so neither fields nor button are drawn.
    if (!this.date) return
    // Anything other than "1", a missing user included, is sent as "0".
    const multiShiftKey = user?.multiShiftKey === '1' ? '1' : '0'
    const data = await (settings.isSelvaneCustomer
      ? regularizationInfo(this.date)
      : getParallelRegularizationExecution(this.date, { multiShiftKey }))
    // Set by hand before the loader returns, so that `data` already gives the new day when `begin`
    // runs.
    this.found.value = data
    this.begin()
    return data
  })

  protected override get data() {
    return this.found.value
  }

  override init() {
    header.set({ title: t('Regularize') })
  }

  protected override done() {
    navigate('my_swipes')
  }

  override render() {
    const submit = (event: SubmitEvent) => {
      event.preventDefault()
      this.apply()
    }
    // The button stands outside the form and submits it through its `form` attribute, so that name
    // and the form's id must stay the same.
    return html`
      <main class="app-main">
        ${view('attendanceNavigationView')}
        <form class="form" id="regularize" novalidate @submit=${submit}>
          ${field({
            id: 'regularizeDate',
            label: t('Day to correct'),
            type: 'date',
            value: this.date,
            max: today(),
            onChange: date => {
              this.date = date
              this.found.load()
            },
          })}
          ${this.found.show(data => (data ? this.fields() : html``), { loading: () => loadingRows(2) })}
        </form>
      </main>
      ${
        this.data
          ? html`<section class="app-actions">
              <button class="btn btn-primary w-100" form="regularize">${t('Submit request')}</button>
            </section>`
          : ''
      }`
  }
}
