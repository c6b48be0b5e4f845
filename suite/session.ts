/*
 * Answers what the app asks around a sign-in: login by link, bound devices, tokens, push
 * registration, the server's clock and the news at launch. What people do is kept per company, in
 * the device list, the accounts' token sets and the map of push registrations, so a later request
 * sees what an earlier one left. Times come from `suite.now()`, so they follow the demo's clock
 * when it is moved.
 */
import { dateToISOLikeButLocal } from '#base/dates'
import type { LatestVersion, News } from '#features/account/updates/updates.server'
import { encryptText, getIVKey } from '#server/crypto'
import type { PushRegistration } from '#session/push'
import { accountOf, boundDevices } from '#suite/account/account'
import { loginReply } from '#suite/account/login'
import { findPerson } from './company'
import { type Answers, kept, refuse } from './suite'

/** The phones that get what the company pushes, by their id. */
export const pushRegistrations = kept(() => new Map<string, PushRegistration>())

const news: News[] = [
  { title: 'A calmer home page', description: 'What waits for you comes first, then what you use most.' },
  { title: 'Dark mode', description: 'Switch it on in the settings.' },
  { title: 'Approvals in one go', description: 'Tick several requests and decide on them together.' },
]

export const core: Answers['core'] = {
  /** A link that HR sends carries a login of its own. */
  loginWithJWTSSO({ suite, headers, query }) {
    const login = suite.logins.get(headers.get('Authorization')?.replace('Bearer ', '') ?? '')
    if (!login || query.clientId !== '1234') return refuse('This link is not valid any more.')
    return loginReply(suite, login.company, login.person)
  },
  getBindDevices({ company, person }) {
    // The list is the whole company's, so it is narrowed to the asker. `BoundOn` is in UTC and cut
    // to the minute, as in "2024-03-05 09:30".
    const own = boundDevices(company).filter(({ employee }) => employee === person.code)
    return {
      Table1: own.map(({ since, employee, ...device }) => ({
        ...device,
        BoundOn: new Date(since).toISOString().slice(0, 16).replace('T', ' '),
      })),
    }
  },
  bindDeviceForBankUser({ suite, company, person, body }) {
    const { DeviceId, DeviceManufacturerName, DeviceOS } = body
    const devices = boundDevices(company)
    // Binding the same phone again adds no second row and keeps the first `since`; another person
    // may still bind the same `DeviceId`.
    if (!devices.some(device => device.employee === person.code && device.DeviceId === DeviceId))
      devices.push({
        employee: person.code,
        DeviceId,
        DeviceManufacturerName,
        DeviceOS,
        since: suite.now(),
      })
    // The key comes from the suite's clock, as it does in the suite's own `decrypt`; the real time
    // would give another key once the clock is moved.
    const { input, syncVal } = encryptText(person.pin, undefined, getIVKey(suite.now()))
    return { Status: 'True', Response: { ResponseString: input, SyncValue: syncVal } }
  },
  getAttributeBasedOnConfiguration: () => ({ Table1: [{ AttributeBasedOn: 4 }] }),
  // Follows on from the 4 that the answer above gives; any other value, even the text "4", gets an
  // empty table.
  getAttributeViaModule: ({ body }) => ({
    Table1: body.AttributeUnitConfig === 4 ? [{ CombinationID: 17 }] : [],
  }),
  registerBFToken({ company, person }) {
    const BFToken = crypto.randomUUID()
    accountOf(company, person).tokens.add(BFToken)
    return { Table1: [{ BFToken }] }
  },
}

export const microService: Answers['microService'] = {
  getServerTime: ({ suite }) => ({ currentDateTime: dateToISOLikeButLocal(new Date(suite.now())) }),
  logUserIpAfterLogin: () => null,
  updateNotificationPlayerID({ company, body }) {
    pushRegistrations(company).set(body.playerId, body)
  },
  setPushUserTags: () => null,
  getApplicationLatestVersion: (): LatestVersion => ({ latestVersion: '100', isMandatory: false }),
  getAppLaunchDetails: () => news,
  msGetApproverListCommon({ company, person }) {
    const approver = findPerson(company, person.manager)
    return approver ? [{ code: approver.code, name: `${approver.firstName} ${approver.lastName}` }] : []
  },
}

/**
 * These are answered without a login, so `person` may be undefined in them and they must not read
 * it.
 */
export const open: Answers['open'] = [
  'loginWithJWTSSO',
  'getServerTime',
  'getApplicationLatestVersion',
  'getAppLaunchDetails',
]
