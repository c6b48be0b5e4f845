import { sessionVars } from '#base/vars'
import type { PolicyType } from '#features/bank/pensioner/medical/policies'
import { homeAddress, navigate } from '#frame/pages'
import { nothing, type TemplateResult, View } from '#frame/view'
import type { TransactionId } from './replies'

/** What a policy's card hands to the page that it opens. */
export interface ChosenPolicy {
  policyId: number
  policycode: string
  /** The draft to go on with. */
  selectedTransactionId?: TransactionId
}

declare global {
  interface SessionVars {
    ambraCare: ChosenPolicy
  }
}

/** A page about the policy that was chosen on its card. Without one it leads to the cards. */
export abstract class PolicyPage extends View {
  /** Makes it the page to enrol in this one policy. */
  protected readonly enrolsIn?: PolicyType
  private readonly chosen = sessionVars.ambraCare

  protected abstract content(policy: ChosenPolicy): TemplateResult

  protected get policy() {
    return !this.enrolsIn || this.enrolsIn === this.chosen?.policycode ? this.chosen : undefined
  }

  override init() {
    if (this.policy) return
    const isPensioner = homeAddress() === 'pensionerDashboard'
    navigate(isPensioner ? 'ambraCareLayout' : 'healthCareServicesLayout', { replace: true })
  }

  override onClose() {
    // Only the cards know whether there is a draft by now.
    if (this.enrolsIn) delete sessionVars.ambraCare
  }

  override render() {
    return this.policy ? this.content(this.policy) : nothing
  }
}
