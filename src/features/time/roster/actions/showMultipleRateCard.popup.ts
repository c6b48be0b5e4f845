import { showPopup } from '#frame/popups'
import { html, t } from '#frame/view'
import { fold } from '#ui/fold'
import { Fetched } from '#ui/states'
import { employeeOf } from '../store'
import { ActionPopup } from './actionPopup'
import { getRosterPatterns, type RateCards } from './actions.server'
import { patternPlan } from './plans'

declare global {
  interface Popups {
    showMultipleRateCard: PresentRateCards
  }
}

/** A longer list would hide the form under it. */
const fewPeople = 4

/** The chosen people's rate cards. From here they get another card, or a pattern alone. */
export default class PresentRateCards extends ActionPopup<{ cards: RateCards }> {
  private patterns = new Fetched(this, async () => (await getRosterPatterns()) ?? [])

  protected get plan() {
    return patternPlan(this.patterns.value)
  }

  private handOver = () => showPopup('applyRateCard', this.options)

  override render() {
    const codes = this.options.employeesCode.split(',')
    const rows = codes.map(code => this.row(code))
    const body = html`
      <button class="btn btn-light" type="button" @click=${this.handOver}>${t('Change rate card')}</button>
      ${fold(`${t('Present rate cards')} (${codes.length})`, rows, codes.length <= fewPeople)}
      <h2>${t('Or keep the cards and give a pattern')}</h2>
      ${this.patterns.show(() => this.fields())}`
    return this.sheet(t('Rate cards'), body, t('Apply Pattern'))
  }

  private row(code: string) {
    const card = this.options.cards.employeePayGroup.find(({ employeeCode }) => employeeCode === code)
    return html`<div class="item px-0">
      <span><b>${employeeOf(code)?.EmployeeName || code}</b> <small>${card?.payGroupDescription || t('No rate card')}</small></span>
    </div>`
  }
}
