/*
 * Opens the shared application popup on a draft that already exists, with its id, child and
 * entered details taken from the options.
 */
import type { Id } from '#server/read'
import { Steps } from '#ui/steps'
import type { ScholarshipTransaction } from '../requests/requests.server'
import type { ScholarshipDependant } from '../scholarship.server'
import { ApplicationPopup, formSteps, type ScholarshipKind } from './applicationPopup'
import { draftDetails } from './details'

interface Options {
  tranId: Id
  detail: ScholarshipTransaction['detail']
  dependant: ScholarshipDependant
}

/** A draft, taken up where it was left. */
export default class EditRequestScholarship extends ApplicationPopup<Options> {
  protected readonly kind: ScholarshipKind = {
    title: 'Edit request',
    approverFields: { name: 'employeeName', level: 'levelId' },
    isNewFileFixed: true,
  }
  protected readonly steps = new Steps<string>(this, formSteps)

  override connectedCallback() {
    const { tranId, detail, dependant } = this.options
    this.transactionId = tranId
    this.dependant = dependant
    // The draft is put in place before the base class connects, so that whatever it does then
    // finds the id, the child and the filled fields.
    this.details.startWith(draftDetails(detail))
    super.connectedCallback()
  }
}
