import { remembered } from './store'
import { user } from './user'
import { sessionVars } from './vars'

declare global {
  interface SessionVars {
    /** What the login screen's fields hold. */
    typedCompanyCode: string
    typedEmployeeCode: string
    /** The code of the employee who is bound to this device. */
    userdetailsECode: string
  }
}

const atLogin = () => !user && sessionVars.currentPage === 'userLogin'

/** In upper case. At the login screen only the typed code counts; elsewhere the remembered one comes first. */
export function getCompanyCode() {
  const known =
    !atLogin() &&
    (remembered('SelvaneRememberCompanyCode') ||
      (user ? user.TokenValue || user.company_name : remembered('SelvaneRememberBLCompanyCode')))
  return (known || sessionVars.typedCompanyCode?.trim() || '').toUpperCase()
}

/** In lower case. */
export function getEmployeeCode() {
  const code =
    user?.EmployeeCode ||
    user?.EmpCode ||
    user?.Empcode ||
    (atLogin() && sessionVars.typedEmployeeCode) ||
    remembered('SelvaneRememberEmployeeCode') ||
    ((localStorage.getItem('uude') || localStorage.getItem('uudeBU')) && sessionVars.userdetailsECode) ||
    ''
  return code.toLowerCase()
}

/** Whether a code, in whatever case, is the user's. */
export const isOwnCode = (code?: string) => code?.toLowerCase() === getEmployeeCode()

/** How a request to the core web service names the login. */
export const loginFields = () => ({ Token: user?.authToken ?? '', TokenValue: getCompanyCode() })

export function getEmployeeName({ isSalutation = false } = {}) {
  if (!user) return ''
  const { Salutation, FirstName = '', middleName, LastName } = user
  return [
    isSalutation && Salutation ? `${Salutation} ` : '',
    FirstName,
    middleName ? ` ${middleName}` : '',
    LastName ? ` ${LastName}` : '',
  ].join('')
}
