import { FormPage } from '../form/formPage'

/** HR takes back the resignation of the employee whom they picked. */
export default class HrRevokeForm extends FormPage {
  protected readonly viewLabel = 'e-Sep-hr-revoke'
  protected override readonly hasApprovalPanel = false
  protected override readonly elsewhere =
    this.flow.kind === 'hrRevoke' ? undefined : ('eResignHrRevoke' as const)

  protected override get formName() {
    return 'HrRevoke' as const
  }
}
