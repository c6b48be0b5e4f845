import { sessionVars } from '#base/vars'

const panelRoles = ['IPanelMembers', 'iPanelCMember']

/** Undefined while the user's roles aren't known. */
export const hasPanelRole = () =>
  sessionVars.employeeInfo?.roles.roleDescriptions?.some(role => panelRoles.includes(role))

export interface PanelRoles {
  isChairman: boolean
  isMember: boolean
}

/**
 * As what the user sits on a panel. For one who is both it depends on the panel's chairman: nothing until that is known.
 */
export function roleOnPanel({ isChairman, isMember }: PanelRoles, ownCode: string, chairmanCode?: string) {
  if (!isChairman) return isMember ? 'member' : undefined
  if (!isMember) return 'chairman'
  if (chairmanCode !== undefined)
    return chairmanCode.trim().toLowerCase() === ownCode.toLowerCase() ? 'chairman' : 'member'
}
