import { showPopup } from '#frame/popups'
import { html, t } from '#frame/view'
import { fold } from '#ui/fold'
import { Fetched } from '#ui/states'
import { noDays } from '../rules'
import { employeeOf } from '../store'
import { ActionPopup } from './actionPopup'
import { getRosterPatterns, type RateCards } from './actions.server'
import { patternPlan } from './plans'

/** A longer list would hide the form under it. */
const fewPeople = 4

/** The chosen people's rate cards. From here they get another card, or a pattern alone. */
export default class PresentRateCards extends ActionPopup<{ cards: RateCards }> {
  private patterns = new Fetched(this, async () => (await getRosterPatterns()) ?? [])

  protected get plan() {
    return patternPlan(this.patterns.value)
  }

  /** Days that the user has entered go on with them. */
  private handOver = () => {
    const days = this.form.isChanged ? this.target.days : noDays
    this.form.letGo()
    return showPopup('applyRateCard', { ...this.options, days })
  }

  override render() {
    const rows = this.rows()
    const body = html`
      <button class="btn btn-light" type="button" @click=${this.handOver}>${t('Change rate card')}</button>
      ${fold(`${t('Present rate cards')} (${rows.length})`, rows, rows.length <= fewPeople)}
      <h2>${t('Or apply a pattern')}</h2>
      ${this.patterns.show(() => this.fields())}`
    return this.sheet(t('Rate cards'), body, t('Apply Pattern'))
  }

  /** The servers may leave out whose card is whose; a single person's is the first. */
  private rows() {
    const codes = this.options.employeesCode.split(',')
    const cards = this.options.cards.employeePayGroup
    const isNamed = cards.some(({ employeeCode }) => employeeCode)
    if (codes.length > 1 && cards.length && !isNamed)
      return cards.map(
        ({ payGroupDescription }) => html`<div class="item px-0"><span>${payGroupDescription}</span></div>`,
      )
    return codes.map(code => {
      const card = codes.length === 1 ? cards[0] : cards.find(({ employeeCode }) => employeeCode === code)
      return html`<div class="item px-0">
        <span><b>${employeeOf(code)?.EmployeeName || code}</b> <small>${card?.payGroupDescription || t('No rate card')}</small></span>
      </div>`
    })
  }
}
