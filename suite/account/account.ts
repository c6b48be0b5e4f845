/*
 * Answers the suite's requests for signing in by password, PIN, kept token or the company's own
 * page, and for resetting a password or lifting a lock. A handler finds company and person, checks
 * what proves them, and then builds the reply, for several of them through letIn. The handlers
 * share one Account per person and one list of bound phones per company. A step that needs a
 * one-time password first is parked in the Account as a function, which confirmLoginOTP runs
 * later. A failed check ends in refuse, which throws, so the lines after it can count on the
 * check.
 */
import type { LoginRequest, ResetDetails, ResetOtpRequest } from '#features/account/login/login.server'
import type { KmsLoginRequest, SignInResult } from '#session/keptSession'
import type { ThemeRecord } from '#session/theme'
import { type Company, findPerson, type Person } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, kept, refuse, type Suite } from '#suite/suite'
import { webPage } from '#suite/webPage'
import { cardOf } from './identity'
import { loginReply, statusOf } from './login'

/** Only these are asked for more at login: to go on although they are signed in elsewhere, or a one-time password. */
const asksMore: Record<string, 2 | 3> = { 'AMBRA.E1003': 2, 'AMBRA.E1002': 3 }

/** What the company knows of a person's logins. */
interface Account {
  wrongPasswords: number
  wrongPins: number
  /** The one-time password on its way to them, and what it lets go on. */
  otp?: string
  waiting?: () => object
  /** Signs them in without a password. */
  tokens: Set<string>
}

const accountsOf = kept(() => new Map<string, Account>())

/**
 * Makes the account when it is first asked for and puts it into the map, so every caller changes
 * the same object and counts, tokens and waiting steps last from one request to the next.
 */
export function accountOf(company: Company, { code }: Person) {
  const accounts = accountsOf(company)
  const account = accounts.get(code) ?? { wrongPasswords: 0, wrongPins: 0, tokens: new Set() }
  accounts.set(code, account)
  return account
}

/** A phone on which an employee signs in with a PIN. */
export interface BoundDevice {
  employee: string
  DeviceId: string
  DeviceManufacturerName: string
  DeviceOS: string
  /** In ms. */
  since: number
}

/**
 * checkPin lets in only phones on this list; saveQuickPin puts them there.
 */
export const boundDevices = kept(() => [] as BoundDevice[])

const mask = (text: string) => text.replace(/(?<=^..)[^@]+(?=@|..$)/, hidden => '•'.repeat(hidden.length))

/**
 * Gives the message for the caller to pass on. A `where` that is handed in goes into it as it
 * stands, so it has to be masked already. A waiting step isn't touched, which is why resendOTP can
 * call this in the middle of a login.
 */
export function sendOtp(company: Company, person: Person, where = mask(person.mobile)) {
  accountOf(company, person).otp = '123456'
  return `A one-time password is on its way to ${where}. In the demo company it is always 123456.`
}

/**
 * A right password is used up, so it can't serve twice; after a wrong one it still stands for
 * another try.
 */
export function takeOtp(company: Company, person: Person, typed: string) {
  const account = accountOf(company, person)
  if (!account.otp || typed !== account.otp) refuse('The one-time password is wrong.')
  account.otp = undefined
}

function checkPassword(company: Company, person: Person | undefined, password: string) {
  const wrong = 'The employee code or the password is wrong.'
  // An unknown code gets the same words as a wrong password, so the reply doesn't tell which codes
  // exist.
  if (!person) return refuse(wrong)
  const account = accountOf(company, person)
  // Stands before the comparison, so that a locked login refuses even the right password. The
  // fifth wrong one still gets the usual refusal; from the sixth try on it is this one, until
  // resetPassword or verifyResetPasswordOTP sets the count to 0.
  if (account.wrongPasswords >= 5)
    return refuse('Your login is locked. Please unlock it, then sign in again.')
  if (password === person.password) account.wrongPasswords = 0
  else {
    account.wrongPasswords++
    return refuse(wrong)
  }
  return person
}

/** Goes on at once, or after a one-time password where the person needs one. */
function afterOtp(company: Company, person: Person, goOn: () => object) {
  const id = `${company.code}.${person.code}`
  if (asksMore[id] !== 3) return goOn()
  // Nothing of the step has run yet. Another request that has to wait replaces this one, as an
  // account holds a single step.
  accountOf(company, person).waiting = goOn
  // The id, such as "AMBRA.E1002", goes out as TokenValue. The app sends it back with the one-time
  // password, and readWaiting splits it at the dot.
  return refuse(sendOtp(company, person), 3, { Table1: [{ TokenValue: id }] })
}

/** Lets a known person in, unless the server wants to know more first. */
function letIn(
  suite: Suite,
  company: Company,
  person: Person,
  { Confirmed }: { Confirmed?: 2 },
  kept?: { SAuthToken: string }[],
) {
  // The app asks the user, then sends the same request again with Confirmed, which gets past this
  // line.
  if (asksMore[`${company.code}.${person.code}`] === 2 && !Confirmed)
    refuse('You are signed in on another device. Sign out there and go on here?', 2)
  // loginReply is called within the function, so someone who owes a one-time password has no login
  // until it is right.
  return afterOtp(company, person, () => ({
    ...loginReply(suite, company, person, kept?.[0]?.SAuthToken),
    ...(kept && { Table3: kept }),
  }))
}

/** Who waits for a one-time password. */
function readWaiting(suite: Suite, token: string) {
  const [companyCode, code = ''] = token.split('.')
  const company = suite.company(companyCode)
  const person = findPerson(company, code) ?? refuse('Please sign in again.')
  return { company, person, account: accountOf(company, person) }
}

function passwordLogin({ suite, body, decrypt }: Asking) {
  const { Empcode, TokenValue, Password, SyncValue } = body as LoginRequest
  const company = suite.company(TokenValue)
  return {
    company,
    person: checkPassword(company, findPerson(company, Empcode), decrypt(Password, SyncValue)),
  }
}

/** A token for those who stay signed in; the bank allows it to nobody. */
function keptToken(company: Company, person: Person) {
  // An empty list, not undefined: letIn then still puts a Table3 into the reply, with no token in
  // it.
  if (company.code === 'AMBRA') return []
  const SAuthToken = crypto.randomUUID()
  accountOf(company, person).tokens.add(SAuthToken)
  return [{ SAuthToken }]
}

function unseal({ suite, body, decrypt }: Asking) {
  // The sealed text is the inside of a JSON object without its braces: `"QuickPin":"1234"` is read
  // as `{"QuickPin":"1234"}`. The person may be missing, so each caller has to check for that.
  const fields = JSON.parse(`{${decrypt(body.input, body.syncVal)}}`)
  const company = suite.company(fields.SubscriptionName)
  return { fields, company, person: findPerson(company, fields.EmployeeCode) }
}

function checkPin(asking: Asking) {
  const { fields, company, person } = unseal(asking)
  // Person and phone have to match in the same entry, since several people may have bound one
  // phone. This comes before the PIN is looked at, so a try from an unbound phone doesn't count as
  // a wrong PIN.
  const isBound = boundDevices(company).some(
    ({ employee, DeviceId }) => employee === person?.code && DeviceId === fields.DeviceId,
  )
  if (!person || !isBound)
    return refuse('This phone is not bound to you any more. Please set your PIN again.')
  const account = accountOf(company, person)
  if (fields.QuickPin === person.pin) account.wrongPins = 0
  else if (++account.wrongPins >= 3) return refuse('Your PIN is locked, Please reset PIN to process.')
  else return refuse('The PIN is wrong.')
  return { fields, company, person }
}

/** Signs in by a token that was given before. */
function tokenLogin({ suite, body, decrypt }: Asking) {
  const { EmployeeCode, SubscriptionName, SAuthToken, SyncValKms } = body as KmsLoginRequest
  const company = suite.company(SubscriptionName)
  const person = findPerson(company, EmployeeCode)
  const token = decrypt(SAuthToken, SyncValKms)
  // The token stays in the set after use, so it works again and again until something deletes it.
  if (!person || !accountOf(company, person).tokens.has(token))
    return refuse('Please sign in with your password.')
  return loginReply(suite, company, person, token)
}

/**
 * Slashes count as dashes, and only the end has to agree: "1990/04/12" fits "1990-04-12" as well
 * as a bare "04-12". A missing text counts as empty.
 */
const sameDay = (typed = '', date: string) => typed.replaceAll('/', '-').endsWith(date)

/** The companies' own themes; a company without one has the app's. */
export const themes = kept((company): { record?: ThemeRecord } =>
  company.code === 'AMBRA' ? { record: { themeChanges: { '--primary': '#280071' } } } : {},
)

export const core: Answers['core'] = {
  'Auth/Login'(asking) {
    const { company, person } = passwordLogin(asking)
    const request = asking.body as LoginRequest
    const Table3 = request.KeepSignedIn ? keptToken(company, person) : []
    return letIn(asking.suite, company, person, request, Table3)
  },
  proxyLogin(asking) {
    const { company, person } = passwordLogin(asking)
    // The password checked above is the asking person's own. The login is then for the other one,
    // and is open to that employee's manager and to admins.
    const other = findPerson(company, asking.body.ProxyEmpCode)
    if (!other || (other.manager !== person.code && !person.roles.includes('admin')))
      return refuse('You may not sign in as this employee.')
    // Nobody stays signed in as somebody else: no token is made, and Table3 is emptied.
    const reply = { ...loginReply(asking.suite, company, other), Table3: null }
    // This one is paid through the accounting service.
    return company.code === 'NEXT' && other.code === 'E1004' ? { ...reply, pageCookies: { aus: '6' } } : reply
  },
  kmsLogin: tokenLogin,
  checkKMSlogin: tokenLogin,
  loginWithQP(asking) {
    const { fields, company, person } = checkPin(asking)
    // The unsealed fields go along because Confirmed, where the user has agreed to go on, is among
    // them.
    return letIn(asking.suite, company, person, fields)
  },
  bfTokenLogin(asking) {
    const { fields, company, person } = unseal(asking)
    // These are the tokens that tokenLogin takes, too, but here letIn follows, so the questions in
    // asksMore are still put.
    if (!person || !accountOf(company, person).tokens.has(fields.BFToken))
      return refuse('Please sign in with your password.')
    return letIn(asking.suite, company, person, fields)
  },
  confirmLoginOTP({ suite, body, decrypt }) {
    const { TokenValue, otp, syncVal } = body
    const { company, person, account } = readWaiting(suite, TokenValue)
    // Has to come before the waiting step, which may be a login or the saving of a PIN: a wrong
    // one-time password throws here and leaves that step unrun.
    takeOtp(company, person, decrypt(otp, syncVal))
    return inPart(account.waiting!())
  },
  resendOTP({ suite, body }) {
    const { company, person } = readWaiting(suite, body.TokenValue)
    return { Message: sendOtp(company, person) }
  },
  retrieveCompanyCode({ suite, body }) {
    // Only the typed text is put in lower case, so the people's e-mail addresses have to be kept
    // that way to be found.
    const contact = String(body.EmailOrMobile).toLowerCase()
    for (const company of suite.companies.values())
      for (const { email, mobile } of company.people)
        if (contact === email || contact === mobile)
          return {
            Message: `Your company code is on its way to ${mask(contact)}. In the demo company it is ${company.code}.`,
          }
    return refuse('Nobody is known by this e-mail address or mobile number.')
  },
  saveQuickPin(asking) {
    const { fields, company, person } = unseal(asking)
    const { QuickPin, Password, Token = '', DeviceId, DeviceManufacturerName, DeviceOS } = fields
    if (!/^\d{4}$/.test(QuickPin)) return refuse('A PIN has four digits.')
    // Two things can prove who asks: the password, or the token of a login that is already
    // running. A password that is sent but wrong is refused within checkPassword and never falls
    // back on the token.
    const asked =
      Password === undefined
        ? asking.suite.logins.get(Token)?.person
        : checkPassword(company, person, Password)
    // The second half keeps a running login from setting the PIN of another employee.
    if (!asked || asked !== person) return refuse('Please sign in again.')
    // Every change stands within this function, so where a one-time password is due, neither the
    // PIN nor the phone is saved before it is right.
    return afterOtp(company, person, () => {
      person.pin = QuickPin
      accountOf(company, person).wrongPins = 0
      const devices = boundDevices(company)
      const known = devices.findIndex(
        device => device.employee === person.code && device.DeviceId === DeviceId,
      )
      // Binding the same phone again replaces its entry, so a person has each phone once, with a
      // fresh `since`. Other people's entries for that phone stay.
      if (known >= 0) devices.splice(known, 1)
      devices.push({
        employee: person.code,
        DeviceId,
        DeviceManufacturerName,
        DeviceOS,
        since: company.now(),
      })
      return {
        Table1: [
          {
            EmployeeCode: person.code,
            FirstName: person.firstName,
            LastName: person.lastName,
            StatusCode: statusOf(company, person),
          },
        ],
      }
    })
  },
  generateDigitalIdWithQP(asking) {
    const { company, person } = checkPin(asking)
    return { Response: cardOf(company, person) }
  },
  getResetDetails({ suite, body }) {
    const company = suite.company(body.SubscriptionName)
    const person = findPerson(company, body.EmployeeCode)
    const contact = String(body.EmailOrMobile).toLowerCase()
    // The contact must not be empty, or it would match a person who has no e-mail address or
    // mobile number on record.
    if (!person || !contact || (contact !== person.email && contact !== person.mobile))
      return refuse('This is not what your company has of this employee.')
    const details: ResetDetails = {
      MobileNo: mask(person.mobile),
      Email: mask(person.email),
    }
    return { Response: [[details]] }
  },
  sendResetOTP({ suite, body }) {
    const { SubscriptionName, EmployeeCode, Channel, JoiningDate, BirthDate } = body as ResetOtpRequest
    const company = suite.company(SubscriptionName)
    const person = findPerson(company, EmployeeCode)
    // Needed because the check below passes over a date that is missing: with neither one sent,
    // the code alone would do. One date is enough, but where both are sent, both must be right.
    if (JoiningDate === undefined && BirthDate === undefined) return refuse('Please show who you are first.')
    if (
      !person ||
      (JoiningDate !== undefined && !sameDay(JoiningDate, person.joined)) ||
      (BirthDate !== undefined && !sameDay(BirthDate, person.birthday))
    )
      return refuse('These details are not right.')
    return { Message: sendOtp(company, person, mask(Channel === 'email' ? person.email : person.mobile)) }
  },
  resetPassword({ suite, body, decrypt }) {
    const { SubscriptionName, EmployeeCode, otp, Password, syncVal } = body
    const company = suite.company(SubscriptionName)
    const person = findPerson(company, EmployeeCode) ?? refuse('These details are not right.')
    // Before any change, as it throws on a wrong one-time password. After it the lock is lifted
    // and all tokens go, so each phone that stayed signed in has to use the new password.
    takeOtp(company, person, decrypt(otp, syncVal))
    person.password = decrypt(Password, syncVal)
    accountOf(company, person).wrongPasswords = 0
    accountOf(company, person).tokens.clear()
  },
  changePassword({ company, person, keptBy, body, decrypt }) {
    const { OldPassword, NewPassword, SyncValue } = body
    if (decrypt(OldPassword, SyncValue) !== person.password) return refuse('The old password is wrong.')
    person.password = decrypt(NewPassword, SyncValue)
    // Whoever has stayed signed in elsewhere needs the new one there.
    const { tokens } = accountOf(company, person)
    // Spares the one token in keptBy, unlike resetPassword, which clears them all. A Set allows
    // deleting while it is being walked through.
    for (const token of tokens) if (token !== keptBy) tokens.delete(token)
  },
}

export const microService: Answers['microService'] = {
  getAppThemeConfiguration: ({ suite, query }) => themes(suite.company(query.SubscriptionName)).record,
  sendUnlockOTP({ company, body }) {
    const person = findPerson(company, body.employeeCode)
    if (!person || !sameDay(body.birthDate, person.birthday)) return refuse('These details are not right.')
    return sendOtp(company, person)
  },
  // Lifts the lock and nothing else: the password and the tokens stay as they were.
  verifyResetPasswordOTP({ company, body }) {
    const person = findPerson(company, body.employeeCode) ?? refuse('These details are not right.')
    takeOtp(company, person, body.otp)
    accountOf(company, person).wrongPasswords = 0
  },
}

/** The company's own sign-in: choose who you are, and the app reads the result off the next page. */
export const travel: Answers['travel'] = {
  'AzureSignin/SignInMobile': ({ company }) =>
    webPage(
      `${company.name}: sign in`,
      company.people
        .slice(0, 3)
        .map(
          ({ code, firstName, lastName }) =>
            `<a href="CallBackMobile?SubscriptionName=${company.code}&EmployeeCode=${code}">${firstName} ${lastName}</a>`,
        )
        .join(''),
    ),
  'AzureSignin/CallBackMobile'({ company, query }) {
    const person = findPerson(company, query.EmployeeCode ?? '') ?? refuse('Nobody has this code.')
    const SAuthToken = crypto.randomUUID()
    // Joins the same set as the tokens from a password login, and the result has the field names
    // that tokenLogin reads, so the app can go on with kmsLogin.
    accountOf(company, person).tokens.add(SAuthToken)
    const result: SignInResult = { EmployeeCode: person.code, SubscriptionName: company.code, SAuthToken }
    return JSON.stringify(result)
  },
}

/**
 * Names the answers above except changePassword, which takes the person from the request's login
 * and not from its body. Whoever renames an answer has to do so here as well.
 */
export const open: Answers['open'] = [
  'Auth/Login',
  'proxyLogin',
  'kmsLogin',
  'checkKMSlogin',
  'loginWithQP',
  'bfTokenLogin',
  'confirmLoginOTP',
  'resendOTP',
  'retrieveCompanyCode',
  'saveQuickPin',
  'generateDigitalIdWithQP',
  'getResetDetails',
  'sendResetOTP',
  'resetPassword',
  'getAppThemeConfiguration',
  'sendUnlockOTP',
  'verifyResetPasswordOTP',
  'AzureSignin/SignInMobile',
  'AzureSignin/CallBackMobile',
]
