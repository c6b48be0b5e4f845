import { FormPage } from '../form/formPage'

/** HR takes back the resignation of the employee whom they picked. */
export default class HrRevokeForm extends FormPage {
  protected readonly viewLabel = 'e-Sep-hr-revoke'
  protected override readonly hasApprovalPanel = false

  protected override get given() {
    return this.flow.kind === 'hrRevoke' ? this.flow : undefined
  }

  protected override get list() {
    return 'eResignHrRevoke' as const
  }

  protected override get formName() {
    return 'HrRevoke' as const
  }
}
