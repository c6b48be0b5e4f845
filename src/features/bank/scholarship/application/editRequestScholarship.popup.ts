import type { RecordId } from '#features/bank/schemeReplies'
import { Steps } from '#ui/steps'
import type { Transaction } from '../requests/requests.server'
import type { Dependant } from '../scholarship.server'
import { ApplicationPopup, formSteps, type Kind } from './applicationPopup'
import { detailsOf } from './details'

declare global {
  interface Popups {
    editRequestScholarship: EditRequestScholarship
  }
}

interface Options {
  tranId: RecordId
  detail: Transaction['detail']
  dependant: Dependant
}

/** A draft, taken up where it was left. */
export default class EditRequestScholarship extends ApplicationPopup<Options> {
  protected readonly kind: Kind = {
    title: 'Edit request',
    approverFields: { name: 'employeeName', level: 'levelId' },
    isNewFileFixed: true,
  }
  protected readonly steps = new Steps<string>(this, formSteps)

  override connectedCallback() {
    super.connectedCallback()
    const { tranId, detail, dependant } = this.options
    this.transactionId = tranId
    this.dependant = dependant
    this.details.startWith(detailsOf(detail))
  }
}
