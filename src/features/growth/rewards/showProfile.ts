import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'

declare global {
  interface SessionVars {
    /** Whose badges the profile page shows. */
    selectedEmployeeProfile: { employeeCode: string }
  }
}

/** Opens the page of what a person has given and received. */
export function showEmployeeRnRProfile(employeeCode: string) {
  sessionVars.selectedEmployeeProfile = { employeeCode }
  navigate('lbProfilePage')
}
