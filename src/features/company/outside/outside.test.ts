import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { launch } from '#features/home/menu/launch'
import { decryptText } from '#server/crypto'
import { surveysOf } from '#suite/company/outside'
import { openApp } from '#tests/openApp'
import { GetRoles, StartSpeechRecognition } from './bot'

const own = (path: string) => new URL(path, location.href).href
const loader = () => document.getElementById('loaderRegion')!

beforeEach(() => fakeDevice.reset())

test('signs in to the surveys only, and asks for the pending ones when they close', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  fakeDevice.become('android')
  user!.authToken = `it's "mine"`
  await launch('showSurveyInAppBrowser')
  expect(fakeDevice.opened).toEqual([own('/suite/mservices/surveyInAppLaunch')])
  expect(loader().hidden).toBe(false)

  fakeDevice.page!.onLoad('https://elsewhere.example/surveyInAppLaunch')
  expect(loader().hidden).toBe(true)
  await Promise.resolve()
  expect(fakeDevice.scripts).toEqual([])

  fakeDevice.page!.onLoad(fakeDevice.opened[0]!)
  await expect.poll(() => fakeDevice.scripts).toHaveLength(1)
  const App = { Controller: { InitApp: (given: object) => given } }
  const run = new Function('App', fakeDevice.scripts[0]!.replace(/(App\.\S+\(.*\)) }$/, 'return $1 }'))
  expect(run(App)).toEqual({ AuthToken: `it's "mine"`, SubscriptionName: 'DEMO' })

  fakeDevice.page!.onExit!()
  await expect.poll(() => suite.asked('getPendingSurveyList')).toHaveLength(1)
})

test('a page that fails to load leaves no cover behind', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  fakeDevice.become('iOS')
  await launch('showSurveyInAppBrowser')
  fakeDevice.page!.onError!()
  expect(loader().hidden).toBe(true)
  await expect.element(page.getByText('This page could not be opened. Please try again.')).toBeVisible()
})

test('a mandatory survey comes before the claims', async () => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare: suite =>
      surveysOf(suite.company('DEMO')).push({
        surveyName: 'How are claims?',
        surveyPath: 'claims-1',
        actionSource: 'claimsLanding',
        isMandatory: true,
      }),
  })
  const launched = launch('showClaims')
  await page.getByRole('button', { name: 'Open the survey' }).click()
  await expect(launched).rejects.toThrow(expect.objectContaining({ name: 'AbortError' }))
  expect(fakeDevice.opened).toEqual([own('/suite/mservices/survey/claims-1')])
  expect(location.hash).toBe('#holiday_list')
})

test('the way to the claims shows at once that it was taken', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  const release = suite.hold('getPendingSurveyList')
  const launched = launch('showClaims')
  expect(loader().hidden).toBe(false)
  release()
  await launched
  await expect.poll(() => location.hash).toBe('#claims')
  await expect.poll(() => loader().hidden).toBe(true)
})

test('the bot gets the rights, the cookies of the portal and what the user says', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  fakeDevice.become('iOS')
  fakeDevice.cookies = { EmpCode: 'e1001', other: 'x' }
  await launch('showBot')
  fakeDevice.page!.onLoad(fakeDevice.opened[0]!)
  await expect.poll(() => fakeDevice.scripts).toHaveLength(1)
  expect(fakeDevice.scripts[0]).toContain('"cookies":{"EmpCode":"e1001"}')
  for (const name of ['Approval', 'FAQ', 'HRHandbook'])
    expect(fakeDevice.scripts[0]).toContain(`"${name}":true`)

  sessionVars.pageNavigationObject = { MyCompensation: 'N' }
  await launch('showBot')
  fakeDevice.page!.onLoad(fakeDevice.opened[1]!)
  await expect.poll(() => fakeDevice.scripts[1]).toContain('"Approval":false')

  expect(GetRoles([])).toMatchObject({
    RNR: false,
    GeoConfiguration: false,
    Covid19: true,
    Rss: true,
    Home: true,
  })
  expect(GetRoles([{ ScreenCode: 'RNR', Applicable: 'y' }]).RNR).toBe(false)
  expect(GetRoles([{ ScreenCode: 'RNR', Applicable: 'Y' }]).RNR).toBe(true)
})

test('reports speech, and its end twice', () => {
  class Recogniser extends EventTarget {
    lang = ''
    start() {
      this.dispatchEvent(new Event('start'))
      this.dispatchEvent(Object.assign(new Event('result'), { results: [[{ transcript: this.lang }]] }))
      this.dispatchEvent(new Event('end'))
    }
  }
  Object.assign(window, { SpeechRecognition: Recogniser })
  const told: object[] = []
  StartSpeechRecognition({ lang: 'en-IN' }, event => told.push(event))
  expect(told).toEqual([
    { event: 'start' },
    { event: 'data', data: 'en-IN' },
    { event: 'end' },
    { event: 'end' },
  ])
})

test('opens the sites and the app that the company has', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', route: 'holiday_list' })
  fakeDevice.become('android')
  await launch('showTamrinRadio')
  expect(fakeDevice.opened).toEqual([settings.radioURL])
  const events = () => suite.asked('loggerAnalytics').map(({ body }) => body)
  await expect.poll(events).toContainEqual({
    Event: 'Tamrin Radio',
    EventCategory: 'Tamrin Radio launch',
    EventLabel: '',
    apiUrl: settings.radioURL,
  })

  await launch('dorvekSSOToLaunch')
  const [, cipher, key] = fakeDevice.opened[1]!.match(/\?kelvohrlogin=(.+)&key=(.+)$/)!
  expect(decryptText(cipher!, key!)).toBe('e1001')

  await launch('launchKelvoProductivityApp')
  fakeDevice.apps = ['com.kelvo.prod']
  await launch('launchKelvoProductivityApp')
  expect(fakeDevice.opened.slice(2)).toEqual([
    settings.productivityApp!.playStore,
    `kelvoprod://login?data=${user!.authToken}&&NEXT`,
  ])
})
