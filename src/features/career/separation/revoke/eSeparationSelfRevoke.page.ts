import { FormPage } from '../form/formPage'
import type { SeparationDetails } from '../separation.server'

declare global {
  interface Pages {
    eSeparationSelfRevoke: SelfRevoke
  }
}

/** The employee asks to take their resignation back, or reads that request. */
export default class SelfRevoke extends FormPage {
  protected readonly viewLabel = 'e-Sep-SelfRevoke'

  protected override get formName() {
    return 'SelfRevoke' as const
  }

  protected override lacksRecord({ fieldData }: SeparationDetails) {
    return fieldData.id === 0
  }
}
