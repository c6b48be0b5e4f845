import { navigate } from '#frame/pages'
import { sessionVars } from '#session/vars'
import type { ApprovalRecord } from './record'

declare global {
  /** What the separation pages start from; they declare their own fields. */
  interface Separation {
    /** The entry in the list of requests. */
    NotificationID: ApprovalRecord['id']
    notificationData: ApprovalRecord
    /** Opened by whoever decides. */
    managerFlow: boolean
    /** The pages forget what they showed before. */
    reset: boolean
  }
  interface SessionVars {
    eSeparation: Partial<Separation>
    eSepRoleConfiguration: { isEnableManagerHrInitiation?: boolean; managerFlag?: boolean; hrFlag?: boolean }
    /** In whose name a separation is begun. */
    menuInitiate: string
  }
}

/** Opens a resignation, or its withdrawal, for whoever decides on it. */
export function openSeparation(record: ApprovalRecord, page: 'eResignationForm' | 'eSepRevokeApproval') {
  sessionVars.eSeparation = {
    ...sessionVars.eSeparation,
    NotificationID: record.id,
    notificationData: record,
    managerFlow: true,
    reset: true,
  }
  navigate(page)
}

/** Takes HR to the start of a separation, where the company lets them begin one. */
export function checkForHRInit() {
  const { isEnableManagerHrInitiation, hrFlag } = sessionVars.eSepRoleConfiguration ?? {}
  if (!isEnableManagerHrInitiation || !hrFlag) return
  sessionVars.menuInitiate = 'HR'
  navigate('eResignManagerInitiate')
}
