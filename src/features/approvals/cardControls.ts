import { settings } from '#base/settings'
import { dayFacts } from './card'
import { isOwnForm, openerOf, type Told, tellerOf } from './details'
import { type ApprovalRecord, isOneOf } from './record'

declare global {
  interface Settings {
    /** Approvers may open the details of extra time and comp-off. */
    enableApprovalsForET: boolean
  }
}

/** What an approver can do on a request's card. */
export interface CardControls {
  /** Can be ticked, to decide on several at once. */
  box: boolean
  /** The name of the button that opens the details. */
  details?: 'Details' | 'View'
  reject: boolean
  approve: boolean
}

const detailed = [
  'ec',
  'claim',
  'travel',
  'geoconfig',
  'compensationandbenefits',
  'recruitmentcommon',
  'recruitment',
  'transfer',
  'ed',
  'badge',
  'shift roster',
]
const actionable = [...detailed, 'timesheet', 'tna', 'lms', 'er', 'oneuseronedevice', 'pensionerprofile']
const ticked = ['tna', 'lms', 'ec', 'claim', 'travel', 'geoconfig', 'badge', 'ed']
const decidedElsewhere = ['shortlisting', 'noofpostassigned', 'configurationchange']
const claimsWithoutDetails = ['MobileRegistration', 'CriticalIllness', 'LFC', 'FurnitureFixture']

type Rule = (record: ApprovalRecord) => boolean

/** The exceptions that each generation of servers knows. */
const generations: Record<string, Record<'hasNoDetails' | 'cannotApprove' | 'cannotReject', Rule>> = {
  first: {
    hasNoDetails: ({ moduleCode, subModuleCode, claimCode }) =>
      (isOneOf(subModuleCode, 'extratime', 'compoff') && !settings.enableApprovalsForET) ||
      isOneOf(moduleCode, 'recruitmentcommon') ||
      claimsWithoutDetails.includes(claimCode),
    cannotApprove: ({ moduleCode, claimCode }) =>
      isOneOf(moduleCode, 'claim', 'shift roster') || isOneOf(claimCode, 'hrlpv'),
    cannotReject: ({ moduleCode, claimCode }) =>
      isOneOf(moduleCode, 'shift roster') || isOneOf(claimCode, 'hrlpv'),
  },
  second: {
    hasNoDetails: ({ subModuleCode }) =>
      isOneOf(subModuleCode, 'extratime') && !settings.enableApprovalsForET,
    cannotApprove: () => false,
    cannotReject: () => false,
  },
}

/** Its decision needs a remark and a checklist. */
export const isTransfer: Rule = ({ subModuleCode }) => isOneOf(subModuleCode, 'transferpositioncode')

const isResignation: Rule = ({ moduleCode, subModuleCode }) =>
  moduleCode === 'ESEP' && subModuleCode === 'EResignation'

/** These open pages of their own. */
const isViewed: Rule = record =>
  isResignation(record) ||
  (record.moduleCode === 'ER' && record.subModuleCode === 'ERevoke') ||
  isOneOf(record.moduleCode, 'pensionerprofile') ||
  isTransfer(record)

function detailsName(record: ApprovalRecord): CardControls['details'] {
  const { moduleCode, subModuleCode, approvalStatusString: status } = record
  const isBadge = isOneOf(moduleCode, 'badge') && isOneOf(subModuleCode, 'badge')
  if (isTransfer(record)) return 'View'
  if (status === 'Approved') return isBadge || isResignation(record) ? 'View' : undefined
  if (status === 'Rejected') return isBadge || isViewed(record) ? 'View' : 'Details'
  if (status !== 'Pending') return
  if (isViewed(record)) return 'View'
  if (isOneOf(subModuleCode, ...decidedElsewhere, 'interviewscheduling')) return
  return ['TNA', 'LMS'].includes(moduleCode) || isOneOf(moduleCode, ...detailed) ? 'Details' : undefined
}

export function controlsOf(record: ApprovalRecord): CardControls {
  const rules = generations[settings.isSelvaneCustomer ? 'second' : 'first']!
  const { moduleCode, subModuleCode, approvalStatusString: status } = record
  const details = openerOf(record) && !rules.hasNoDetails(record) ? detailsName(record) : undefined
  const isPending = status === 'Pending' && !isOwnForm(record)
  const isDecidable =
    isTransfer(record) ||
    (isPending && isOneOf(moduleCode, ...actionable) && !isOneOf(subModuleCode, ...decidedElsewhere))
  return {
    details,
    box: isPending && isOneOf(moduleCode, ...ticked) && !rules.cannotApprove(record),
    approve: isDecidable && !rules.cannotApprove(record),
    // A request whose details open in a dialog is rejected there.
    reject:
      isDecidable && details !== 'Details' && !rules.cannotReject(record) && !isOneOf(subModuleCode, 'trf'),
  }
}

/**
 * The one rule for all that is decided on in the list: what there is to read of a request without its details. Nothing
 * where that isn't all, or doesn't come: then it is decided there.
 */
export async function toldOf(record: ApprovalRecord): Promise<Told | undefined> {
  const told = await tellerOf(record)?.(record).catch(() => undefined)
  return told || (controlsOf(record).details ? undefined : dayFacts(record.fromDate, record.toDate))
}
