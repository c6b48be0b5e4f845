/*
 * Widens what "Select All" chooses in the shared inbox: claims come in, requests of the sub-module
 * 'trf' stay out.
 */
import { controlsOf } from './cardControls'
import { Inbox } from './inbox'
import { type ApprovalRecord, isOneOf } from './record'

/** The same list, which always begins with everything that waits. */
export default class Notifications extends Inbox {
  protected readonly pageName = 'notifications'

  protected override isPicked(record: ApprovalRecord) {
    const { moduleCode, subModuleCode } = record
    const isClaim = isOneOf(moduleCode, 'claim') && controlsOf(record).box
    // The base takes neither the module 'claim' nor a record with a claimCode; 'trf' is ruled out
    // even where the base agrees.
    return (isClaim || super.isPicked(record)) && !isOneOf(subModuleCode, 'trf')
  }
}
