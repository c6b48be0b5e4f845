import { joinNames } from '#base/lines'
import { sessionVars } from '#base/vars'
import { hasSecret, readSecret, writeSecret } from '#device/secrets'
import { showPopup, showThirdPopup, tell } from '#frame/popups'
import { aborted, somethingWrong } from '#server/errors'

/** Whom this phone knows by a PIN. */
export interface BoundUser {
  name: string
  code: string
  /** The phone is bound, but the password is still asked for. */
  isBankUser: boolean
}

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
  const [name = '', code = ''] = details.split(',,')
  sessionVars.userdetailsECode = code
  return { name, code, isBankUser }
}

/** Makes somebody the one whom this phone knows. */
export async function bindPhone(company: string, { name, code, isBankUser }: BoundUser, detval = 'Y') {
  await forgetBoundUser()
  await writeSecret(isBankUser ? 'uudeBU' : 'uude', `${name},,${code}`)
  await writeSecret('detval', detval)
  localStorage.setItem(company.toUpperCase() + mark, 'Y')
}

/** Makes a PIN the employee's own on this phone. `proof` says who asks. */
export async function savePin(
  company: string,
  employee: string,
  QuickPin: string,
  proof: { Password: string } | { Token: string },
) {
  const { saveQuickPin } = await import('./login.server')
  let reply = await saveQuickPin(company, employee, { QuickPin, ...proof })
  if (reply.Code === 3 && reply.person?.TokenValue) {
    // The signed-in user chose the PIN in a dialog of the third level, which this one replaces.
    const ask = 'Token' in proof ? showThirdPopup : showPopup
    const answered = await ask('loginOtp', {
      message: reply.Message,
      token: reply.person.TokenValue,
    })
    if (!answered) throw aborted()
    reply = answered
  }
  if (reply.Code !== 1) {
    await tell(reply.Message || somethingWrong)
    throw aborted()
  }
  const { FirstName, LastName, EmployeeCode = employee } = reply.person ?? {}
  const name = joinNames(FirstName, LastName) || EmployeeCode
  await bindPhone(company, { name, code: EmployeeCode, isBankUser: false })
}

export async function forgetBoundUser() {
  for (const key of ['detval', 'uude', 'uudeBU']) await writeSecret(key, undefined)
  for (const key of marks()) localStorage.removeItem(key)
  sessionVars.userdetailsECode = undefined
}
