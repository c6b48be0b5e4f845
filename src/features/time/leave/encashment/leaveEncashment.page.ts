/*
 * Lets the user switch between applying for encashment and deciding on colleagues' requests. The
 * action decides what stands under the chips: with none, the employee's details and the history;
 * with 'apply', the form between these two; with 'decide', only the list of requests. The form
 * reports back through callbacks: onApplied closes it and loads the details and the history again,
 * while onRefused loads the history alone.
 */
import { inOneLine } from '#base/lines'
import { view } from '#frame/slot'
import { html, nothing, state, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { money } from '#ui/money'
import { beside, Fetched } from '#ui/states'
import { staying } from '#ui/staying'
import { chips } from '#ui/tabs'
import { daysText } from '../days'
import { type Encashment, employeeDetails, getLeaveEncashmentHistory } from './encashment.server'
import { ordinalDate } from './ordinalDate'

type Action = 'apply' | 'decide'

/**
 * Without an age the whole card is left out, even if a length of service came.
 */
const personFacts = ({ age, serviceLength }: Awaited<ReturnType<typeof employeeDetails>>) =>
  age
    ? html`<section class="card card-body my-2">${facts({ Age: age, 'Length of service': serviceLength })}</section>`
    : html``

const noHistory = () => ({
  icon: icon('cash-coin'),
  title: t('No leave paid out yet'),
  text: t('You can apply to be paid for leave that you will not take.'),
})

/** Leave paid out in place of being taken: asked for by employees, decided by approvers. */
export default class LeaveEncashment extends View<{ action?: Action; request?: string }> {
  @staying @state() private action?: Action
  @state() private isHistoryShown = true

  private employee = new Fetched(this, employeeDetails)
  private history = new Fetched(this, getLeaveEncashmentHistory, { isAddedTo: true })

  override connectedCallback() {
    // The route gives the first action, as in leaveEncashment/decide. It is set before the base
    // class connects the view, so it is in place for whatever connecting starts. The chips change
    // only the field afterwards, not the option.
    this.action = this.options.action
    super.connectedCallback()
  }

  /**
   * An arrow function, since it is handed to the form as a bare callback and would lose the page
   * as its this otherwise.
   */
  private start = () => {
    this.action = undefined
    this.employee.load()
    this.history.load()
  }

  override render() {
    return html`
      <main class="app-main">
        ${chips({
          label: t('What do you want to do?'),
          value: this.action,
          choices: [
            { value: 'apply', label: t('Apply Leave Encashment') },
            { value: 'decide', label: t('Approve or reject') },
          ],
          onChange: action => {
            this.action = action
          },
        })}
        ${this.action === 'decide' ? nothing : beside(this.employee, personFacts, t('Your details did not load'))}
        ${
          this.action === 'apply'
            ? view('encashmentForm', {
                onApplied: this.start,
                onRefused: this.history.load,
              })
            : nothing
        }
        ${this.action === 'decide' ? view('encashmentsToDecide', { first: this.options.request }) : nothing}
        ${this.action === 'decide' ? nothing : this.history.show(rows => this.past(rows), { empty: this.action ? undefined : noHistory() })}
      </main>`
  }

  private past(rows: Encashment[]) {
    // While an action is chosen, render passes no empty state, so the rows can arrive here empty.
    // Without this line a heading and a toggle would stand above nothing.
    if (!rows.length) return html``
    return html`
      <div class="head">
        <h2>${t('History')}</h2>
        <button
          class="btn btn-link"
          aria-expanded=${this.isHistoryShown}
          @click=${() => {
            this.isHistoryShown = !this.isHistoryShown
          }}
        >
          ${this.isHistoryShown ? t('Hide') : t('Show')}
        </button>
      </div>
      ${
        this.isHistoryShown
          ? html`<ul class="list-group">
              ${rows.map(
                ({ appliedDate, encashType, noOfDays, amount, status }) => html`
                  <li class="list-group-item">
                    <span
                      ><b>${encashType}, ${daysText(noOfDays)}</b
                      ><small>${inOneLine(ordinalDate(appliedDate), t(status))}</small></span
                    >
                    <b>${money(amount)}</b>
                  </li>`,
              )}
            </ul>`
          : nothing
      }`
  }
}
