import { getCompanyCode, getEmployeeCode, getEmployeeName } from '#base/identity'
import { sessionVars } from '#base/vars'
import { hasSecret, readSecret, writeSecret } from '#device/secrets'
import { homeAddress } from '#frame/pages'

/** Whom this phone knows by a PIN. */
export interface BoundUser {
  name: string
  code: string
  /** The phone is bound, but the password is still asked for. */
  isBankUser: boolean
  isPensioner?: boolean
}

/** Of whoever is logged in. */
export const isPensionersLogin = () => homeAddress() === 'pensionerDashboard'

const mark = 'QPSet'
const marks = () => Object.keys(localStorage).filter(key => key.endsWith(mark))

/** Whether the phone is bound to somebody of this company. */
export const isBound = (company: string) =>
  hasSecret('detval') && (!marks().length || marks().includes(company.toUpperCase() + mark))

/** The employee to whom this phone is bound; nothing where there is none. */
export async function readBoundUser(company: string): Promise<BoundUser | undefined> {
  if (!isBound(company)) return
  const isBankUser = hasSecret('uudeBU')
  const details = await readSecret(isBankUser ? 'uudeBU' : 'uude')
  if (!details) return
  const [name = '', code = '', status] = details.split(',,')
  sessionVars.userdetailsECode = code
  return { name, code, isBankUser, isPensioner: status === 'pensioner' }
}

const keepDetails = ({ name, code, isBankUser, isPensioner }: BoundUser) =>
  writeSecret(isBankUser ? 'uudeBU' : 'uude', `${name},,${code}${isPensioner ? ',,pensioner' : ''}`)

/** The phone greets its user by what their last login has brought. */
export async function renewBoundUser() {
  const [name, code, isPensioner] = [getEmployeeName(), getEmployeeCode(), isPensionersLogin()]
  const bound = await readBoundUser(getCompanyCode())
  if (!name || bound?.code.toLowerCase() !== code) return
  if (bound.name !== name || bound.isPensioner !== isPensioner)
    await keepDetails({ ...bound, name, isPensioner })
}

/** Makes somebody the one whom this phone knows. */
export async function bindPhone(company: string, user: BoundUser, detval = 'Y') {
  await forgetBoundUser()
  await keepDetails(user)
  await writeSecret('detval', detval)
  localStorage.setItem(company.toUpperCase() + mark, 'Y')
}

export async function forgetBoundUser() {
  for (const key of ['detval', 'uude', 'uudeBU']) await writeSecret(key, undefined)
  for (const key of marks()) localStorage.removeItem(key)
  sessionVars.userdetailsECode = undefined
}
