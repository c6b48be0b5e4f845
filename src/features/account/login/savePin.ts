import { joinNames } from '#base/lines'
import { showPopup, showThirdPopup, tell } from '#frame/popups'
import { aborted, somethingWrong } from '#server/errors'
import { bindPhone, isPensionersLogin } from '#session/boundUser'
import { type PinProof, saveQuickPin } from './login.server'

/** Makes a PIN the employee's own on this phone. `proof` says who asks. */
export async function savePin(company: string, employee: string, QuickPin: string, proof: PinProof) {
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
  const { FirstName, middleName, LastName, EmployeeCode = employee, StatusCode } = reply.person ?? {}
  const name = joinNames(FirstName, middleName, LastName) || EmployeeCode
  const isPensioner = isPensionersLogin() || StatusCode?.toLowerCase() === 'pensioner'
  await bindPhone(company, { name, code: EmployeeCode, isBankUser: false, isPensioner })
}
