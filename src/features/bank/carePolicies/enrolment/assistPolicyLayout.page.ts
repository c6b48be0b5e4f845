import { tellError } from '#frame/popups'
import { view } from '#frame/slot'
import { html } from '#frame/view'
import { Following } from '#ui/following'
import { type ChosenPolicy, PolicyPage } from '../policyPage'
import { goBack } from './enrolment'
import { getZonalOfficeFault } from './enrolment.server'
import { policyHeading } from './pieces'

/** Only those whose zonal office is on record get to the steps. */
export default class AssistPolicy extends PolicyPage {
  protected override readonly enrolsIn = 'ambrahealthassist'

  private mayEnrol = new Following(
    this,
    () => this.given,
    () => this.getAdditionalDetails(),
    { isOnce: true },
  )

  private async getAdditionalDetails() {
    const fault = await getZonalOfficeFault()
    if (fault && !this.signal.aborted) tellError(fault).then(() => goBack(this))
    return !fault
  }

  protected content(policy: ChosenPolicy) {
    return this.mayEnrol.value
      ? view('policyWizard', { ...policy, kind: 'assist' })
      : html`<main class="app-main">${policyHeading(policy.policycode)}${this.mayEnrol.show(() => html``)}</main>`
  }
}
