/*
 * Checks that nothing of one person reaches the next who logs in on the same phone. Each test
 * opens the app once as Priya, logs out through `logOut` and, in all but one, goes on as Arjun
 * through the login form. Calling `openApp` again would clear the storage and session itself and
 * so hide what the logout leaves behind. Replies held back with `suite.hold` and released later
 * stand for those that arrive after their person has gone.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import type { Trigger } from '#features/home/menu/entries'
import { launch } from '#features/home/menu/launch'
import { header } from '#frame/header'
import { navigate } from '#frame/pages'
import { readEmployeeProfile } from '#session/employee'
import { logoutApp, sessionEnded } from '#session/logout'
import { personOf } from '#suite/company'
import { admitToChat } from '#suite/start'
import type { Suite } from '#suite/suite'
import { untilCalm } from './calm'
import { openApp } from './openApp'

// One person logs out and the next one in, on the same phone and in the same run: nothing is reset in between.

const shown = () => document.body.innerText.replace(/\s+/g, ' ')

/**
 * The login form shows that the app is ready for the next person; `sessionEnded` is awaited first,
 * after `logoutApp` has begun the ending.
 */
async function logOut() {
  logoutApp()
  await sessionEnded
  await expect.element(page.getByLabelText('Password')).toBeVisible()
}

/**
 * Goes through the form as a person would. The code field is found under either label, and the
 * greeting shows that the login is complete.
 */
async function logInArjun(company = 'DEMO') {
  await page.getByLabelText('Company code').fill(company)
  await page.getByLabelText(/Employee code|PF index/).fill('E1009')
  await page.getByLabelText('Password').fill('demo')
  await userEvent.keyboard('{Enter}')
  await expect.poll(shown).toMatch(/Good \w+, Arjun/)
}

/**
 * Waits for the page to come to rest, because a check that something is absent would pass too
 * early on a page still loading.
 */
async function open(suite: Suite, entry: Trigger) {
  await launch(entry)
  await untilCalm(suite)
}

/** For each area its menu entries, each with something that it shows of Priya and of nobody else. */
const areas: [area: string, company: string, Partial<Record<Trigger, RegExp>>][] = [
  ['account', 'DEMO', { showFeedbackModule: /November payslip opens only/ }],
  ['home', 'DEMO', { showHome: /Good \w+, Priya/ }],
  [
    'time',
    'DEMO',
    {
      showTimecard: /Priya Nair/,
      showLeaveEncashment: /Age 35 years/,
      showFaceAttendance: /Priya Nair/,
      showLeave: /Casual Leave, 6 days left/,
    },
  ],
  ['approvals', 'DEMO', { showMyTransactionHistory: /Trip to Indore/ }],
  [
    'pay',
    'DEMO',
    {
      showPaySlips: /₹72,963/,
      showTaxation: /₹86,050/,
      showTaxSimulator: /ABCPN1001E/,
      showInvestentDashboard: /ABCPN1001E/,
    },
  ],
  ['claims', 'DEMO', { showClaims: /₹23,460/, showNewCLaims: /₹23,460/ }],
  ['travel', 'DEMO', { showTravelHistory: /Rajiv Gandhi Infotech Park/ }],
  ['profile', 'DEMO', { openMyProfile: /priya\.nair@/ }],
  [
    'growth',
    'DEMO',
    { showPMSDashboard: /Priya Nair/, showOKRDashboard: /Cut unplanned/, showTalentProfile: /Priya Nair/ },
  ],
  [
    'company',
    'DEMO',
    {
      showHelpDesk: /Laptop does not start/,
      showTicketModule: /Night allowance was deducted/,
      showSocialWall: /My posts 4/,
    },
  ],
  ['career', 'DEMO', { openResignDashboard: /Priya Nair/ }],
  [
    'bank',
    'AMBRA',
    {
      showOrganDonation: /Good \w+ .*Priya/,
      showScholarship: /Priya Nair/,
      cdsDashboardRoute: /priya\.nair@/,
      sundriesDashboardRoute: /priya\.nair@/,
    },
  ],
]

/** What the login page itself keeps. */
const ofLoginPage = [
  'userLogout',
  'currentPage',
  'lastVisitedPage',
  'typedCompanyCode',
  'typedEmployeeCode',
  'SelvaneRemGeoConfig',
  'appThemeConfiguration',
  'reCaptchaValue',
]

test.for(areas)('%s shows and sends nothing of the former person', async ([, company, marks]) => {
  const visits = Object.entries(marks) as [Trigger, RegExp][]
  const { suite } = await openApp({
    as: 'E1001',
    company,
    // The initials tell whose page it is.
    prepare: suite => Object.assign(suite.company(company).people[0]!, { photo: '' }),
  })
  await untilCalm(suite)
  // Each mark must first be seen for Priya. Otherwise a mark that no page shows would pass the
  // second round without proving anything.
  for (const [entry, mark] of visits) {
    await open(suite, entry)
    await expect.poll(shown).toMatch(mark)
  }
  // Built before the logout, while `user` is still hers. A request gives her away by her code, in
  // upper or lower case, or by either token.
  const hers = new RegExp(['e1001', user!.authToken, user!.mServiceJWT].join('|'), 'i')

  await logOut()
  // Empty values such as `''`, `0` or `null` count as cleared, so only what still holds something
  // is listed.
  const left = Object.entries(sessionVars).filter(([name, value]) => value && !ofLoginPage.includes(name))
  expect(left).toEqual([])
  await logInArjun(company)
  // Her own requests stand before this point in the log and rightly carry her code and tokens.
  const since = suite.log.length
  await untilCalm(suite)
  for (const [entry, mark] of visits) {
    await open(suite, entry)
    expect(shown()).not.toMatch(mark)
  }
  // The headers are spread into pairs, since a `Headers` object would turn into `{}` in JSON and
  // hide a token.
  const sent = suite.log.slice(since).map(({ headers, ...asked }) => JSON.stringify([asked, [...headers]]))
  expect(sent.filter(request => hers.test(request))).toEqual([])
})

test('what comes late leaves nothing of its page behind', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'changePassword' })
  // Held before the page opens, so that its request is still waiting when she logs out. The page
  // shows her tax number without that reply.
  const release = suite.hold('getCheckPeriod')
  await launch('showInvestentDashboard')
  await expect.poll(shown).toContain('ABCPN1001E')
  await logOut()
  release()
  await untilCalm(suite)
  expect(sessionVars.investments).toBeUndefined()
})

test("the way back doesn't lead to the former person's pages", async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'chat/M1001/Sanjay' })
  await open(suite, 'showHolidayList')
  await logOut()
  await logInArjun()
  const visited: string[] = []
  const note = ({ newURL }: HashChangeEvent) => visited.push(new URL(newURL).hash)
  addEventListener('hashchange', note)
  // Past the login page.
  history.go(-2)
  // The browser does return to the chat's address, but the app moves on to the home page at once;
  // both changes are expected, in this order.
  await expect.poll(() => visited).toEqual(['#chat/M1001/Sanjay', '#home'])
  removeEventListener('hashchange', note)
})

test('a search and a late reply end with the login', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'help_desk' })
  await page.getByRole('banner').getByRole('button', { name: 'Search' }).click()
  await userEvent.keyboard('Overtime')
  const release = suite.hold('getEmployeeProfileData')
  // The `catch` is attached at once, so the rejection during logout is handled, and `late` yields
  // the error's name to compare at the end.
  const late = readEmployeeProfile().catch(({ name }) => name)
  await logOut()
  expect(header.value).toMatchObject({ isSearching: false, search: false })
  await logInArjun()
  // Released only with Arjun logged in, when a reply that still counted would put Priya's profile
  // over his.
  release()
  await untilCalm(suite)
  expect(await late).toBe('AbortError')
  expect(user!.FirstName).toBe('Arjun')
})

test("the former person's messages and task reminders leave the screen and the phone", async () => {
  const { suite, chat } = await openApp({ as: 'E1001' })
  await expect.poll(() => chat.sent.map(([event]) => event)).toContain('create or join')
  const company = suite.company('DEMO')
  // Sanjay joins the same demo company's chat from outside the app, so his messages arrive as
  // another person's would. What he is sent doesn't matter here, hence the empty callback.
  const sanjay = admitToChat(suite, suite.token({ company, person: personOf(company, 'M1001') }), () => {})!
  sanjay.hear('create or join', 'demo_m1001')
  const write = (msg: string) => {
    const [from, to] = ['demo_m1001', 'demo_e1001']
    sanjay.hear('message', {
      room: to,
      msg: { msg, type: 'TEXT', fromEmployeeCode: 'm1001', from, to, ts: Date.now() },
    })
  }
  const notices = () => fakeDevice.reminders.map(({ title, text }) => `${title}: ${text}`).join('\n')

  // As a phone the app turns a message into a notice of the device; back in the browser, the
  // second message appears on the page. Both places have to be cleared.
  fakeDevice.become('android')
  navigate('pmsTaskList')
  write('About your raise')
  await expect.poll(notices).toContain('About your raise')
  await expect.poll(notices).toContain('Task reminder')
  fakeDevice.become('browser')
  write('Keep it to yourself')
  await expect.poll(shown).toContain('Keep it to yourself')

  // Not awaited, to see that the message leaves the screen at once. `logOut` then calls it again
  // and waits for the end.
  logoutApp()
  expect(shown()).not.toContain('Keep it to yourself')
  await logOut()
  expect(notices()).not.toContain('About your raise')
  // The two kinds of notice end at different times: the message goes with the logout, the task
  // reminder stays until somebody else has logged in.
  expect(notices()).toContain('Task reminder')
  await logInArjun()
  await expect.poll(notices).toBe('')
  await open(suite, 'showChatList')
  await expect.poll(shown).toContain('No Chat Yet')
})
