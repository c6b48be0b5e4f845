import { FormPage } from '../form/formPage'
import type { SeparationDetails } from '../separation.server'

/** The employee asks to take their resignation back, or reads that request. */
export default class SelfRevoke extends FormPage {
  protected readonly viewLabel = 'e-Sep-SelfRevoke'

  protected override get formName() {
    return 'SelfRevoke' as const
  }

  /** Until it is sent nobody has decided: what the path says is still of the resignation. */
  protected override page(details: SeparationDetails) {
    const { revoke, workFlow } = details
    const people = revoke.id ? workFlow : workFlow.map(step => ({ ...step, status: undefined }))
    return super.page({ ...details, workFlow: people })
  }
}
