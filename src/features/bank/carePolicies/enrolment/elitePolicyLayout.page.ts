/*
 * Makes the elite policy's page by handing the chosen policy to the `eliteEnrolment` view.
 */
import { view } from '#frame/slot'
import { type ChosenPolicy, PolicyPage } from '../policyPage'

export default class ElitePolicy extends PolicyPage {
  protected override readonly enrolsIn = 'ambraelite'

  protected content = (policy: ChosenPolicy) => view('eliteEnrolment', policy)
}
