/*
 * Puts a check before the policy wizard in its assist form: the user's zonal office has to be
 * known. While the check runs or after it fails, the page shows just the policy's heading and the
 * state of the check. A fault is explained in a dialog, and then the page goes back.
 */
import { textMessages } from '#base/texts'
import { alert, showPopup, tellError } from '#frame/popups'
import { view } from '#frame/slot'
import { html, t } from '#frame/view'
import { checkRole } from '#session/roles'
import { Following } from '#ui/following'
import { type ChosenPolicy, PolicyPage } from '../policyPage'
import { goBack } from './enrolment'
import { getZonalOfficeFault } from './enrolment.server'
import { policyHeading } from './pieces'

const wayForPensioners =
  'The bank does not know yet which zonal office (ZO) looks after you. Call a nodal officer, and ask them to tell the HRMS team:'

/** Only those whose zonal office is on record get to the steps. */
export default class AssistPolicy extends PolicyPage {
  protected override readonly enrolsIn = 'ambrahealthassist'

  /**
   * Its value is true only when the check found no fault, and `content` opens the wizard on
   * nothing else.
   */
  private mayEnrol = new Following(
    this,
    () => this.given,
    () => this.getAdditionalDetails(),
    { isOnce: true },
  )

  private async getAdditionalDetails() {
    const fault = await getZonalOfficeFault()
    // `refuse` isn't awaited, so the result is already false while its dialog is open. If the page
    // was left in the meantime, there is neither a message nor a step back.
    if (fault && !this.signal.aborted) this.refuse(fault)
    return !fault
  }

  /** A pensioner knows neither a ZO nor the HRMS team, and gets the numbers of those who can help. */
  private async refuse({ message, isUnknown }: { message: string; isUnknown?: boolean }) {
    // Only a pensioner with an unknown office is offered the officers, and only the main button
    // opens their popup. Every branch then goes on to `goBack`.
    if (!isUnknown || !checkRole(['pensioner'])) await tellError(message)
    else if ((await this.offerOfficers(message)) === 'main')
      await showPopup('pensionerMedicalHelpPopup', { isForOfficers: true }, this.signal)
    goBack(this)
  }

  private offerOfficers = (message: string) =>
    alert({
      title: t(textMessages.messageTitle.errorTitle),
      message: `${t(wayForPensioners)}\n\n“${t(message)}”`,
      btnText: t('Nodal officers'),
      secondBtnTxt: t('Close'),
    })

  protected content(policy: ChosenPolicy) {
    return this.mayEnrol.value
      ? view('policyWizard', { ...policy, kind: 'assist' })
      : html`<main class="app-main">${policyHeading(policy.policycode)}${this.mayEnrol.show(() => html``)}</main>`
  }
}
