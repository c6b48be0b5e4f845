/*
 * Shows the present contribution with any request that is waiting, and takes a new percentage.
 * Submitting checks the form, fetches a request id, sends the update under that id, and then
 * reloads the contribution. The card of the waiting request is therefore drawn from the server's
 * data and not from what was typed.
 */
import { trackView } from '#device/analytics'
import { tell } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { badge } from '#ui/badge'
import { dayName } from '#ui/dayName'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { numeric } from '#ui/numeric'
import { Fetched, loadingRows } from '#ui/states'
import { getVPFDetails, getVPFRequestId, updateVPFData } from './vpf.server'

/** With the 12 % that everybody pays, the whole basic pay. */
const most = 88

/** The voluntary contribution to the provident fund. */
export default class Vpf extends View {
  private contribution = new Fetched(this, getVPFDetails)

  /**
   * The rule gives false for a good value and the message for a bad one. An empty field and 8.5
   * fail the digits pattern, 89 passes it but exceeds 88, and both 0 and 88 are allowed.
   */
  private form = new Form(this, { proposed: '' }, ({ proposed }) => ({
    proposed:
      !(/^\d+$/.test(proposed) && Number(proposed) <= most) &&
      t('Please enter a whole number from {min} to {max}.', { min: 0, max: most }),
  }))

  override init() {
    trackView('vpf_layout')
  }

  private propose = async () => {
    if (!this.form.check()) return
    // The update is sent under this id, so it has to be fetched first. Without one nothing is
    // sent, and the form keeps its value for another try.
    const id = await getVPFRequestId()
    if (!id) return tell(somethingWrong)
    // If this rejects, the steps below are skipped: no success message, no reset and no reload.
    await this.form.send(({ proposed }) => updateVPFData(id, Number(proposed)))
    toastrMessage({ type: 'success', message: t('Your request was sent.') })
    this.form.reset()
    // Loading again brings in the request just made, which then shows as pending.
    this.contribution.load()
  }

  /**
   * The Update button stands outside the form and submits it through its form attribute, so that
   * name and the form's id must stay the same. With novalidate the browser's own checks are off,
   * and the rule above decides.
   */
  override render() {
    return html`
      <main class="app-main">
        <div class="stack">${this.present()}</div>
        <div class="head"><h2>${t('Change your contribution')}</h2></div>
        <form class="form" id="vpfForm" novalidate @submit=${submitting(this.propose)}>
          ${field({
            label: t('Proposed contribution (%)'),
            inputMode: 'numeric',
            typing: numeric({ whole: 2, decimals: 0, max: most }),
            ...this.form.bind('proposed'),
          })}
          <small>${t('From 0 to {most} % of your basic pay, on top of the regular provident fund.', { most })}</small>
          <a href="#pay_slips">${t('Your payslip shows your basic pay.')}</a>
        </form>
      </main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" form="vpfForm">${t('Update')}</button>
      </section>`
  }

  /**
   * Both values are compared with undefined because 0 is a real percentage: a present 0 reads "0
   * %" and not "None", and a proposed 0 still shows its card.
   */
  private present() {
    return this.contribution.show(
      ({ CurrentValue, ProposedValue, RequestedOn }) => html`
        <section class="card">
          <div class="card-body">
            <small>${t('Present contribution')}</small>
            <div class="big mt-1">${CurrentValue === undefined ? t('None') : `${CurrentValue} %`}</div>
          </div>
        </section>
        ${
          ProposedValue === undefined
            ? nothing
            : html`<section class="card item flex-row" aria-label=${t('Your request')}>
                <span class="icon"><i class="bi bi-safe"></i></span>
                <span><b>${t('Proposed')}: ${ProposedValue} %</b><small>${dayName(RequestedOn)}</small></span>
                ${badge('warning', 'Pending')}
              </section>`
        }`,
      { loading: () => loadingRows(1) },
    )
  }
}
