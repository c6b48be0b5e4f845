import { FormPage } from '../form/formPage'

/** The employee asks to take their resignation back, or reads that request. */
export default class SelfRevoke extends FormPage {
  protected readonly viewLabel = 'e-Sep-SelfRevoke'

  protected override get formName() {
    return 'SelfRevoke' as const
  }
}
