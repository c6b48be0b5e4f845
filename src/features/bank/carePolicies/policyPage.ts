import { sessionVars } from '#base/vars'
import type { PolicyType } from '#features/bank/pensioner/medical/policies'
import { homeAddress } from '#frame/pages'
import type { TemplateResult } from '#frame/view'
import type { Id } from '#server/read'
import { HandedPage } from '#ui/handedPage'

/** What a policy's card hands to the page that it opens. */
export interface ChosenPolicy {
  policyId: number
  policycode: string
  /** The draft to go on with. */
  selectedTransactionId?: Id
}

declare global {
  interface SessionVars {
    ambraCare: ChosenPolicy
  }
}

/** A page about the policy that was chosen on its card. Without one it leads to the cards. */
export abstract class PolicyPage extends HandedPage<ChosenPolicy> {
  /** Makes it the page to enrol in this one policy. */
  protected readonly enrolsIn?: PolicyType
  private readonly chosen = sessionVars.ambraCare

  protected abstract content(policy: ChosenPolicy): TemplateResult

  protected get given() {
    return !this.enrolsIn || this.enrolsIn === this.chosen?.policycode ? this.chosen : undefined
  }

  protected get list() {
    return homeAddress() === 'pensionerDashboard' ? 'ambraCareLayout' : 'healthCareServicesLayout'
  }

  override onClose() {
    // Only the cards know whether there is a draft by now.
    if (this.enrolsIn) delete sessionVars.ambraCare
  }

  override render() {
    return this.content(this.handed)
  }
}
