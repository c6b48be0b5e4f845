/*
 * Serves the settings pages: theme, configuration, notices, menu, devices and sessions. Each group
 * keeps its state per company, and requests change that state in place, so the next read shows it.
 * devicesOf feeds several views: an employee's own phones, the administrators' search and the list
 * of active sessions. Limits for new phones come from company.configuration, which administrators
 * change here too. Hidden menu items are stored in the login module's hiddenModules, where the
 * login reply picks them up.
 */
import type {
  DeviceDetails,
  getRegisterDeviceForNotification,
  MappingRequest,
} from '#features/account/settings/devices.server'
import type { MenuItem, NotificationSetting } from '#features/account/settings/settings.server'
import type { CompanyConfiguration } from '#session/company'
import type { ThemeRecord } from '#session/theme'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { type Answers, kept, refuse, type Suite } from '#suite/suite'
import type { SentFor } from '#suite/wanted'
import { accountOf, boundDevices, themes } from './account'
import { hiddenModules, signedInBefore } from './login'

const day = 86_400_000

/** The devices that belong to the company's people. */
interface Device {
  deviceId: string
  employee: string
  platform: string
  manufacturer: string
  model: string
  /** In ms. */
  since: number
  isPrimary: boolean
  isPending: boolean
  isException: boolean
  /** In ms; not since a log-out. */
  signedInAt?: number
}

/**
 * Each line is a five-character employee code, a space, then platform, maker, model and the days
 * since the phone was added. The parser cuts at fixed positions, so a code of another length would
 * break it.
 */
const phones = `
E1001 Android|Xiaomi|Redmi Note 13|212
M1001 iOS|Apple|iPhone 15|340
H1001 iOS|Apple|iPhone 13|655
E1002 Android|Samsung|Galaxy A54|98
E1003 Android|OnePlus|Nord CE 3|41
E1004 Android|Samsung|Galaxy M14|301
E1004 Android|Motorola|Moto G84|17
E1005 Android|Vivo|Y100|77
E1006 Android|Realme|Narzo 60|120
E1007 Android|Nokia|G42|510
E1009 Android|Samsung|Galaxy F15|8
E1011 Android|Xiaomi|Redmi 12|260
E1012 iOS|Apple|iPhone SE|430`

const devicesOf = kept(company =>
  phones
    .trim()
    .split('\n')
    .map((line, index): Device => {
      const [platform, manufacturer, model, days] = line.slice(6).split('|')
      // The ID depends on the position of the line: the first, at index 0, gives 0x5eed1 times 7,
      // hence demo-2987b7 in DEMO. New phones belong at the end of the list, or the IDs after them
      // change.
      return {
        deviceId: `${company.code.toLowerCase()}-${(0x5eed1 * (index + 7)).toString(16)}`,
        employee: line.slice(0, 5),
        platform: platform!,
        manufacturer: manufacturer!,
        model: model!,
        since: company.now() - Number(days) * day,
        isPrimary: model !== 'Moto G84',
        isPending: false,
        isException: model === 'G42',
        signedInAt: signedInBefore(company) - (model === 'Moto G84' ? 2 * day : 0),
      }
    }),
)

/**
 * The owner is renamed and since becomes an ISO date. isException and signedInAt are left out of
 * the reply on purpose of the destructuring, so a new internal field of Device has to be taken out
 * here as well.
 */
const asMapped = (company: Company, device: Device) => {
  const { employee, since, isException, signedInAt, ...rest } = device
  return {
    ...rest,
    employeeCode: employee,
    employeeName: nameOf(personOf(company, employee)),
    createdDate: new Date(since).toISOString(),
  }
}

const asDetails = (company: Company, { deviceId, employee, manufacturer, model, isException }: Device) => {
  const person = personOf(company, employee)
  return {
    DeviceID: deviceId,
    EmployeeName: nameOf(person),
    EmployeeCode: employee,
    Type: `${manufacturer} ${model}`,
    EmployeePhoto: person.photo,
    isException,
  } satisfies DeviceDetails
}

const administrators = ['setup role', 'admin', 'deviceadmin']

/**
 * One of the three roles is enough. Callers ignore the result and simply go on, so this protects
 * them only because refuse throws.
 */
const mustAdminister = ({ roles }: Person) => {
  if (!roles.some(role => administrators.includes(role))) refuse('Only administrators may do this.')
}

/** Takes devices out of a list of the company. */
function remove<T>(list: T[], isGone: (entry: T) => boolean) {
  // The list is emptied and refilled in place because the company's store holds this very array; a
  // new one would leave the store unchanged. The filter runs before splice empties the list, since
  // arguments are evaluated first.
  list.splice(0, list.length, ...list.filter(entry => !isGone(entry)))
}

/**
 * The position in this list is the ID of a notice, both in the replies and in mutedBy. Moving an
 * entry would silently mute another one.
 */
const notices: [name: string, description: string][] = [
  ['Approvals', 'Somebody waits for your decision'],
  ['My requests', 'A leave, claim or other request was decided'],
  ['Attendance', 'A punch is missing'],
  ['Payslips', 'A new payslip is there'],
  ['Birthdays and joining days', 'Of your own team'],
  ['Announcements', 'News from the company'],
]

/**
 * The sets hold what is switched off, so whoever has no entry gets all notices. E1001 starts with
 * 4 muted, which is the birthdays.
 */
const mutedBy = kept(() => new Map<string, Set<number>>([['E1001', new Set([4])]]))

/**
 * The login reply looks these codes up among the names of a person's flags, so a module is hidden
 * there only if both are spelled alike.
 */
const modules: Record<string, string> = {
  TnA: 'Attendance',
  LMS: 'Leave',
  TimeCard: 'Timecard',
  HolidayList: 'Holiday List',
  Payroll: 'Payslips',
  Tax: 'Tax',
  Investment: 'Investment',
  Claim: 'Claims',
  Travel: 'Travel',
  EmployeeDirectory: 'Employee Search',
  Helpdesk: 'Help Desk',
  RNR: 'Rewards and recognition',
  OKR: 'OKR Dashboard',
}

/**
 * A missing set is stored before it is returned; otherwise what the caller adds to it would be
 * lost. Even a mere read leaves an empty set behind.
 */
const setOf = <T>(map: Map<string, Set<T>>, { code }: Person) => {
  const set = map.get(code) ?? new Set<T>()
  map.set(code, set)
  return set
}

/**
 * The list of sessions shows this short form instead of the whole token, and logoutSession finds
 * the login again by the same cut.
 */
const sessionId = (token: string) => token.slice(0, 8)

/** One for each device: whoever has stayed signed in there comes back with another login each time. */
const loginsOf = (suite: Suite, company: Company, person: Person) =>
  [...suite.logins].filter(
    ([, login], index, all) =>
      login.company === company &&
      login.person === person &&
      !login.isOfServer &&
      !(login.keptBy && all.slice(index + 1).some(([, { keptBy }]) => keptBy === login.keptBy)),
  )

/** The devices to which each employee's notifications go. */
const notifiedDevices = kept(
  company =>
    new Map<string, SentFor<typeof getRegisterDeviceForNotification>>([
      [
        'E1001',
        [
          {
            id: 'n1',
            model: 'Redmi Note 13',
            platform: 'Android',
            lastActive: new Date(company.now() - day / 4).toISOString(),
            isCurrent: false,
          },
          {
            id: 'n2',
            model: 'Galaxy Tab A9',
            platform: null,
            lastActive: new Date(company.now() - 47 * day).toISOString(),
            isCurrent: false,
          },
        ],
      ],
    ]),
)

export const microService: Answers['microService'] = {
  UpdateThemeConfiguration({ company, body }): ThemeRecord {
    themes(company).record = body
    company.configuration.themeConfiguration = true
    return body
  },

  updateAppConfiguration({ company, person, body }) {
    mustAdminister(person)
    // Only the keys that were sent are replaced; the others keep their values.
    Object.assign(company.configuration, body as Partial<CompanyConfiguration>)
  },

  getNotificationSettings: ({ company, person }): NotificationSetting[] =>
    notices.map(([name, description], id) => ({
      id,
      name,
      description,
      isActive: !setOf(mutedBy(company), person).has(id),
    })),
  updateNotificationSetting({ company, person, body }) {
    const muted = setOf(mutedBy(company), person)
    if (body.isActive) muted.delete(body.id)
    else muted.add(body.id)
  },

  getMenuItemList: ({ company, person }): MenuItem[] =>
    Object.entries(modules).map(([code, name]) => ({
      code,
      name,
      isActive: !setOf(hiddenModules(company), person).has(code),
    })),
  updateMenuItem({ company, person, body }) {
    const hidden = setOf(hiddenModules(company), person)
    if (body.isActive) hidden.delete(body.code)
    else hidden.add(body.code)
  },

  // Without a search these are the person's own phones, pending ones included. With one, it is the
  // phone with exactly that ID, whoever owns it, and only once it is no longer pending.
  getUserDevices: ({ company, person, query }) =>
    devicesOf(company)
      .filter(device =>
        query.Search === undefined
          ? device.employee === person.code
          : device.deviceId === query.Search && !device.isPending,
      )
      .map(device => asMapped(company, device)),
  requestForNewDevice({ company, person, body }) {
    const { ipAddress, ...device } = body as MappingRequest
    const { maxDeviceLimit = 0, autoApproveDevice = 0 } = company.configuration
    const own = devicesOf(company).filter(({ employee }) => employee === person.code)
    if (own.some(({ deviceId }) => deviceId === device.deviceId))
      return refuse('You have asked for this phone already.')
    // A single phone marked as an exception lifts the limit for its owner. An unset limit counts
    // as 0, so then even a first phone is refused.
    if (own.length >= maxDeviceLimit && !own.some(({ isException }) => isException))
      return refuse(`You can have at most ${maxDeviceLimit} devices. Your HR team can release one.`)
    // The new phone is not yet among own. With autoApproveDevice at 1, the first and second phone
    // are accepted at once (0 and 1 are not above 1), and the third waits.
    const isPending = own.length > autoApproveDevice
    // The first phone of an employee becomes the primary one, so there is one without a call to
    // setPrimaryDevice.
    devicesOf(company).push({
      ...device,
      employee: person.code,
      since: company.now(),
      isPrimary: !own.length,
      isPending,
      isException: false,
    })
    return { isPending }
  },
  // One pass marks the chosen phone and clears the person's others, so two can never be primary by
  // this route. An ID that is not among the person's phones leaves none marked.
  setPrimaryDevice({ company, person, body }) {
    for (const device of devicesOf(company))
      if (device.employee === person.code) device.isPrimary = device.deviceId === body.deviceId
  },

  getDeviceDetails({ company, person, query }): DeviceDetails[] {
    mustAdminister(person)
    // The search term must be present, though it may be blank, and then it matches every phone. It
    // is compared with name, code and ID joined by spaces, so a term may span the name and the
    // code.
    const wanted = query.search!.trim().toLowerCase()
    return devicesOf(company)
      .map(device => asDetails(company, device))
      .filter(({ DeviceID, EmployeeName, EmployeeCode }) =>
        `${EmployeeName} ${EmployeeCode} ${DeviceID}`.toLowerCase().includes(wanted),
      )
      .filter(({ isException }) => isException || !query.onlyExceptions)
      .slice(0, Number(query.PageSize))
  },
  releaseDevices({ company, person, body }) {
    mustAdminister(person)
    for (const { DeviceID, EmployeeCode } of body.devices)
      remove(
        devicesOf(company),
        ({ deviceId, employee }) => deviceId === DeviceID && employee === EmployeeCode,
      )
  },
  // The mark matters in requestForNewDevice, where it lets the owner go beyond the limit.
  addDeviceInException({ company, person, body }) {
    mustAdminister(person)
    for (const device of devicesOf(company))
      if (device.deviceId === body.DeviceID && device.employee === body.EmployeeCode)
        device.isException = true
  },
  // Writes to the same configuration from which requestForNewDevice takes its limits, so new
  // values count from the next request on.
  saveDeviceConfiguration({ company, person, body }) {
    mustAdminister(person)
    Object.assign(company.configuration, body)
  },

  releaseBindDevices({ company, person, body }) {
    remove(
      boundDevices(company),
      ({ employee, DeviceId }) => employee === person.code && body.deviceIds.includes(DeviceId),
    )
  },

  getRegisterDeviceForNotification: ({ company, person }) => notifiedDevices(company).get(person.code) ?? [],
  deactivateDeviceForPushNotification({ company, person, body }) {
    remove(notifiedDevices(company).get(person.code) ?? [], ({ id }) => id === body.id)
  },
  // Browser logins and phones come from different stores, which is why their IDs differ in form:
  // eight characters of a token or a device ID. A phone without signedInAt adds nothing to the
  // list, since flatMap drops the empty array.
  getActiveSessions: ({ suite, company, person, body }) => [
    ...loginsOf(suite, company, person).map(([token, { since }]) => ({
      id: sessionId(token),
      model: 'Browser',
      platform: 'Web',
      lastActive: new Date(since).toISOString(),
      isCurrent: token === body.authToken,
    })),
    ...devicesOf(company)
      .filter(({ employee }) => employee === person.code)
      .flatMap(({ deviceId, model, platform, signedInAt }) =>
        signedInAt
          ? {
              id: deviceId,
              model,
              platform,
              lastActive: new Date(signedInAt).toISOString(),
              isCurrent: false,
            }
          : [],
      ),
  ],
  // loginsOf lists only the newest login of a device that stays signed in. The older ones with the
  // same keptBy have to go as well, or one of them would turn up in the list next. Deleting from a
  // Map during its own loop is allowed in JavaScript. The account's token is dropped too, so the
  // ended session does not live on through it.
  logoutSession({ suite, company, person, body }) {
    const ended = loginsOf(suite, company, person).find(([token]) => sessionId(token) === body.id)
    if (ended) {
      const [token, { keptBy }] = ended
      suite.logins.delete(token)
      for (const [other, login] of suite.logins)
        if (keptBy && login.keptBy === keptBy) suite.logins.delete(other)
      accountOf(company, person).tokens.delete(keptBy ?? '')
    }
    for (const device of devicesOf(company)) if (device.deviceId === body.id) delete device.signedInAt
  },
}
