/*
 * Signs in guards, who are not employees, and trades their lasting tokens for service tokens.
 * nonEmployeeScanLogin checks number and PIN and then either asks for a one-time password or hands
 * out a refresh token at once. nonEmployeeConfirmOTP completes the first way, and
 * nonEmployeeGenerateRefreshToken turns a token into one for the services. All of them meet in
 * tokensOf, which give fills and findToken searches.
 */
import type { Company, Person } from '#suite/company'
import { type Answers, kept, refuse, type Suite } from '#suite/suite'

/** The lasting tokens of the guards. */
const tokensOf = kept(() => new Map<string, Person>())

const give = (company: Company, guard: Person) => {
  const token = crypto.randomUUID()
  tokensOf(company).set(token, guard)
  return token
}

/**
 * A token does not say to which company it belongs, so each company's map is tried. The result is
 * undefined for an unknown token, and the callers have to refuse that themselves.
 */
const findToken = (suite: Suite, token: string) => {
  for (const company of suite.companies.values()) {
    const guard = tokensOf(company).get(token)
    if (guard) return { company, guard }
  }
}

/** The second guard needs a one-time password, the third has a PIN that somebody else chose. */
const accept = (company: Company, guard: Person) => ({
  refreshToken: give(company, guard),
  isPasswordResetRequired: guard.code === '9000000003' && guard.pin === '1234',
  token: null,
})

export const microService: Answers['microService'] = {
  nonEmployeeScanLogin({ suite, body, decrypt }) {
    const { subscription, mobileNumber, pin, syncVal } = body
    const company = suite.company(subscription)
    const guard = company.guards.find(({ code }) => code === mobileNumber)
    if (!guard || decrypt(pin, syncVal) !== guard.pin) return refuse('The mobile number or the PIN is wrong.')
    // Only one of token and refreshToken is filled, which tells the client whether the one-time
    // password comes next.
    return guard.code === '9000000002'
      ? { refreshToken: null, isPasswordResetRequired: false, token: give(company, guard) }
      : accept(company, guard)
  },
  nonEmployeeConfirmOTP({ suite, body, decrypt }) {
    const { token, otp, syncVal } = body
    const found = findToken(suite, token) ?? refuse('Please sign in again.')
    if (decrypt(otp, syncVal) !== '123456')
      return refuse('The one-time password is wrong. In the demo company it is 123456.')
    return accept(found.company, found.guard)
  },
  nonEmployeeGenerateRefreshToken({ suite, body }) {
    const found = findToken(suite, body.authToken)
    if (!found) return refuse('', 0, { errorMessge: 'Provided Auth Token does not exists or expired' })
    return { token: suite.token({ company: found.company, person: found.guard }) }
  },
  nonEmployeeResetPin({ person, body, decrypt }) {
    const { oldPin, newPin, syncVal } = body
    if (decrypt(oldPin, syncVal) !== person.pin) return refuse('The old PIN is wrong.')
    // accept compares the guard's current PIN at each sign-in, so a PIN that differs from the
    // given one also ends the demand for a reset.
    person.pin = decrypt(newPin, syncVal)
  },
}

export const open: Answers['open'] = [
  'nonEmployeeScanLogin',
  'nonEmployeeConfirmOTP',
  'nonEmployeeGenerateRefreshToken',
]
