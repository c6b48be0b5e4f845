/*
 * Fills the policy page with the wizard in its care form, passing on the chosen policy.
 */
import { view } from '#frame/slot'
import { type ChosenPolicy, PolicyPage } from '../policyPage'

export default class CarePolicy extends PolicyPage {
  protected override readonly enrolsIn = 'ambrahealthcare'

  protected content = (policy: ChosenPolicy) => view('policyWizard', { ...policy, kind: 'care' })
}
