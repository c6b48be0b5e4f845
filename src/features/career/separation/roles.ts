import { onceALogin } from '#base/once'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { type Read, record, yes } from '#server/read'
import { microService, orNone } from '#server/servers'

const roles = record({ isEnableManagerHrInitiation: yes, managerFlag: yes, hrFlag: yes })

declare global {
  interface SessionVars {
    eSepRoleConfiguration: Read<typeof roles>
    /** "HR" where the list of employees was opened for everybody, and not for one's team. */
    menuInitiate: 'HR' | ''
  }
}

export const getESepRoleConfiguration = onceALogin(() =>
  microService.get('getESepRoleConfiguration', undefined, roles, orNone).then(found => {
    sessionVars.eSepRoleConfiguration = found
    return found
  }),
)

function initiatesAs(role: 'managerFlag' | 'hrFlag') {
  const known = sessionVars.eSepRoleConfiguration
  return !!known?.isEnableManagerHrInitiation && known[role]
}

export const initiatesForTeam = () => initiatesAs('managerFlag')
export const initiatesForAll = () => initiatesAs('hrFlag')
export const initiatesForOthers = () => initiatesForTeam() || initiatesForAll()

export function openEmployees(menuInitiate: SessionVars['menuInitiate']) {
  sessionVars.menuInitiate = menuInitiate
  navigate('eResignManagerInitiate')
}

/** Takes HR to the start of a separation, where the company lets them begin one. */
export function checkForHRInit() {
  if (initiatesForAll()) openEmployees('HR')
}

/** The menu means one's team, whatever list was open before. */
export async function beforeManagerInitiation() {
  sessionVars.menuInitiate = ''
}
