import { getCompanyCode } from '#base/identity'
import { onceALogin } from '#base/once'
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { getESepRoleConfiguration } from '#features/career/separation/roles'
import { prefetch } from '#frame/screens'
import { quiet } from '#server/servers'
import { refreshCompanyConfiguration } from '#session/company'
import { afterPunchButton } from '../home/punchFirst'
import { type AwardRoles, type EmployeeMenuItem, employeeMenu, rnrGetUserRoles } from './menu.server'
import { loadPins } from './pins'

declare global {
  interface SessionVars {
    awardDashboardConfig: AwardRoles
    /** The entry of the HR handbook. */
    hrHandBook: EmployeeMenuItem
    /** The company's name for its tickets. */
    Helpdeskname: string
    /** The company's name for its wall. */
    socialwallName: string
  }
}

/** The company's own list of features, which names some of them. */
async function getEmployeeMenu() {
  if (settings.isSelvaneCustomer) return
  const { menu } = await employeeMenu()
  const entryOf = (code: string) => menu.find(({ screenCode }) => screenCode.toLowerCase() === code)
  sessionVars.hrHandBook = entryOf('hrhandbook')
  sessionVars.socialwallName = entryOf('socialwall')?.screenDescription
  sessionVars.Helpdeskname = entryOf('elvora')?.screenDescription
}

/** Who takes part in awards sees their dashboard. */
async function getAwardRoles() {
  if (sessionVars.pageNavigationObject?.RNR !== 'Y') return
  sessionVars.awardDashboardConfig = (await rnrGetUserRoles(quiet)).data
}

const readCompany = onceALogin(() => refreshCompanyConfiguration(getCompanyCode()))

const reads = [onceALogin(getEmployeeMenu), onceALogin(getAwardRoles), getESepRoleConfiguration, loadPins]

/** Gets what the menu shows; the menu is of use without it too. The next caller asks for what failed. */
export const readMenu = () => Promise.allSettled(reads.map(read => read()))

/** The same after a login, when nobody needs the menu yet. */
export async function prepareMenu() {
  await Promise.allSettled([readCompany(), afterPunchButton()])
  prefetch('popup', 'sideMenu')
  await readMenu()
}
