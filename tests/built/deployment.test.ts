/*
 * Builds the app for a deployment whose servers have other host names than its page, and checks
 * that it works there, from its pages and captcha to its security policy and an iPhone's requests.
 * The build is made once, into a temporary folder, and served by `site`, while `servers` starts
 * the demo servers anew for each test. Tests open `address` for the built page and sign in with
 * the helpers of `servers`. Two tests use no page: one for the faults that `faultsOf` finds, one
 * for the licences.
 */
import { execFile } from 'node:child_process'
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import type { Page } from 'playwright'
import { type PreviewServer, preview } from 'vite'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { faultsOf } from '../../build/deployment.ts'
import demo from '../../deployment/demo.ts'
import { type Deployment, deploy } from '../../deployment/deployment.ts'
import example from '../../deployment/example.ts'
import type { Route } from '../../src/frame/openRoutes.ts'
import { routes } from '../../src/frame/routes.ts'
import { goTo, serveBuilt } from './built'

/**
 * Port 0 lets the system choose a free one, and the probe is closed before the number is handed
 * on, so that a server can take it. The number has to be known this early because the build has it
 * in its addresses; `serveBuilt` then insists on this port and fails if it is taken.
 */
const freePort = () =>
  new Promise<number>(resolve => {
    const probe = createServer().listen(0, () => {
      const { port } = probe.address() as { port: number }
      probe.close(() => resolve(port))
    })
  })

// The core service, the other servers and the page are three sites to a browser.
const port = await freePort()
const core = `http://core.localhost:${port}/suite/core/`
const others = `http://services.localhost:${port}/suite/`

const servers = serveBuilt({ port })
let folder = ''
let site: PreviewServer
let address = ''

/** The example as a company fills it in: its servers stand where the demo company's do, and have their keys. */
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'deployment-'))
  const [DEPLOYMENT, outDir] = [join(folder, 'apart'), join(folder, 'dist')]
  const settings = {
    ...example.settings,
    applicationVersion: demo.settings.applicationVersion,
    reCaptchaEnable: true,
    gReCaptcha: btoa('site key'),
    development_mode: true,
  }
  const { companies, keys } = demo
  const services = { ...example.services, requests: ['https://other.test/files'] }
  // The addresses are exchanged in the JSON text, where the opening quote ties a match to the
  // start of a string. The core service's example host gives way to `core`, and a value that
  // starts with /suite/ gets `others` in its place. The second pattern leaves the results of the
  // first alone, as they start with neither of its two beginnings.
  const apart = JSON.stringify({ ...example, appID: demo.appID, settings, companies, keys, services })
    .replaceAll('"https://core.example.com/', `"${core}`)
    .replaceAll(/"(https:\/\/services\.example\.com|\/suite)\//g, `"${others}`)
  await writeFile(`${DEPLOYMENT}.ts`, `export default ${apart}`)
  await promisify(execFile)(
    process.execPath,
    ['node_modules/vite/bin/vite.js', 'build', '--outDir', outDir],
    { env: { ...process.env, NODE_ENV: 'production', DEPLOYMENT } },
  )
  // Without the project's configuration this server hands out just the built files, and as `mpa`
  // it answers an unknown path with 404 rather than the start page, so a missing file shows up
  // among the complaints.
  site = await preview({
    configFile: false,
    appType: 'mpa',
    build: { outDir },
    preview: { port: 0 },
    logLevel: 'error',
  })
  address = site.resolvedUrls!.local[0]!.replace('localhost', 'app.localhost')
})

afterAll(async () => {
  await site.close()
  await rm(folder, { recursive: true })
})

/** What the browser blocked, what a server refused, and what broke, each with the page on show. */
function complaintsOf(page: Page) {
  // The list is handed out empty and the listeners go on filling it, so it has to be asked for
  // before the page does what is to be judged, and compared afterwards.
  const complaints: string[] = []
  const complain = (text: string) => complaints.push(`${new URL(page.url()).hash}: ${text}`)
  // A missing picture of the demo company's is meant to be missing.
  const isLost = (url: string) => url.startsWith(`${others}images/`)
  page.on('console', message => {
    if (message.type() === 'error' && !isLost(message.location().url)) complain(message.text())
  })
  page.on('pageerror', error => complain(error.message))
  page.on('response', reply => {
    if (reply.status() >= 400 && !isLost(reply.url())) complain(`${reply.status()} ${reply.url()}`)
  })
  return complaints
}

/** Waits until nothing has been asked for a moment. */
function calmOf(page: Page) {
  const pending = new Set<unknown>()
  page.on('request', request => pending.add(request))
  page.on('requestfinished', request => pending.delete(request))
  page.on('requestfailed', request => pending.delete(request))
  return async () => {
    // Three looks in a row, 25 ms apart, have to find nothing pending; one that finds a request
    // sets the count back to 0. After 200 turns, about five seconds, the wait ends without an
    // error, so a request that stays open can't hold up the test.
    for (let calm = 0, turns = 0; calm < 3 && turns < 200; turns++) {
      await page.waitForTimeout(25)
      calm = pending.size ? 0 : calm + 1
    }
  }
}

const addresses = Object.entries<Route>(routes)
  .filter(([name, { open }]) => !open && !name.includes(':'))
  .map(([name]) => name)

/** The session's check comes each second instead of each half minute. */
const hurryChecks = () => {
  // The original is kept before it is replaced, or the replacement would call itself. This runs in
  // the page, so it can use nothing from outside its body.
  const { setInterval } = window
  window.setInterval = ((act: () => void, ms: number) =>
    setInterval(act, ms === 30_000 ? 1000 : ms)) as typeof setInterval
}

test('every page of an app whose servers are elsewhere gets what it asks for, for as long as one works', async () => {
  // The three companies share the addresses by remainder: the second, with index 1, takes those at
  // 1, 4, 7 and so on. Together they cover the list once, in browsers that run side by side.
  const visits = ['DEMO', 'NEXT', 'AMBRA'].map(async (company, index, { length }) => {
    const page = await servers.open()
    // An init script works from the next load on, and the listeners must hear the app's first
    // requests, so all of this is set up before `goto` leads to the built app.
    await page.addInitScript(hurryChecks)
    const complaints = complaintsOf(page)
    const calm = calmOf(page)
    const checks: string[] = []
    page.on('response', reply => {
      if (!reply.url().endsWith('CheckSessionIsAlive')) return
      reply.text().then(
        text => checks.push(text),
        () => {},
      )
    })
    await page.goto(address)
    await servers.signIn(page, 'E1001', company)
    await calm()
    for (const name of addresses.filter((_, at) => at % length === index)) {
      await goTo(page, name)
      await calm()
      expect(page.url()).not.toContain('user_login')
    }
    expect(complaints).toEqual([])
    // With no checks at all the loop below would pass without having compared anything.
    expect(checks.length).toBeGreaterThan(2)
    for (const check of checks) expect(JSON.parse(check)).toMatchObject({ Code: 1 })
  })
  await Promise.all(visits)
})

test("a deployment that can't work is refused, with what is wrong in it", () => {
  const own: Deployment = JSON.parse(JSON.stringify(example).replaceAll('example.com/', 'acme.test/'))
  const filled = { ...own, appID: 'com.acme.hr', keys: demo.keys }
  expect(faultsOf(filled)).toEqual([])
  expect(faultsOf(demo)).toEqual([])
  // A browser's page has a server of its own, and may be on a network that a phone doesn't trust.
  expect(faultsOf(filled, { isForPhones: true })).toEqual([])
  expect(faultsOf(demo, { isForPhones: true }).join()).toMatch(/_mService must begin with "https:/)
  const services = { ...filled.services, requests: ['http://documents.acme.test'] }
  expect(faultsOf({ ...filled, services }, { isForPhones: true }).join()).toMatch(/^services\.requests must/)
  const { live } = own.serverSets
  // Each part is laid over `filled`, which has no faults, and the pattern is matched against all
  // faults joined by spaces; a leading `^` demands that the expected one comes first. The spread
  // is shallow: a part with `settings` or `serverSets` replaces the whole of it, so it has to
  // bring along what should stay.
  const faulty: [Partial<Deployment>, RegExp][] = [
    [example, /^appID .*_mService is still .*CHAT_SERVER is still /],
    [{ keys: example.keys }, /keys\.iv .*keys\.HashKey .*keys\.aesKey .*keys\.pmsApiKey /],
    [{ settings: { ...example.settings, kelvoLiveServer: 'test' } }, /^settings\.kelvoLiveServer .*"test"/],
    [{ serverSetOf: { ACME: 'test' } }, /^ACME .*"test"/],
    [{ companies: { acme: {} } }, /^The company code acme /],
    [deploy({ ...filled, serverSets: { live: { _mService: live!._mService } } }), /_server_new is missing$/],
    [
      { serverSets: { live: { ...live!, _lms: 'learning.example.com/' } } },
      /^serverSets\.live\._lms is no address/,
    ],
    [
      { serverSets: { live: { ...live!, _lms: 'https://acme.test/lms' } } },
      /^serverSets\.live\._lms must end/,
    ],
    [{ CHAT_SERVER: '' }, /^CHAT_SERVER is missing/],
    [{ settings: { ...example.settings, reCaptchaEnable: true } }, /^settings\.gReCaptcha /],
    [{ pushAppId: 'acme' }, /^pushNotifications .*$/],
    [{ distances: 'https://maps.acme.test/distances' }, /^settings\.geoKey /],
  ]
  for (const [part, fault] of faulty) expect(faultsOf({ ...filled, ...part }).join(' ')).toMatch(fault)
})

test("the libraries' licences go with the app", async () => {
  // The text is split at its second-level headings, and the piece before the first one is dropped.
  // The names looked for end in a space or a line break, so that `lit ` doesn't find a library
  // whose name merely begins that way.
  const [, ...libraries] = (await readFile(join(folder, 'dist/licenses.md'), 'utf8')).split(/^## /m)
  const named = (name: string) => libraries.find(text => text.startsWith(name))
  for (const name of ['lit ', 'dompurify ', 'bootstrap\n', '@capacitor-community/media\n'])
    expect(named(name), name).toMatch(/copyright.*permission/is)
})

test('the captcha runs, and its answer goes with the login', async () => {
  const page = await servers.open(address)
  const complaints = complaintsOf(page)
  // The wait is set up before the focus that sets the captcha going, or a quick answer would be
  // missed.
  const answered = page.waitForResponse(/recaptcha\/ask/)
  await page.getByLabel('Password', { exact: true }).focus()
  await answered
  const login = page.waitForRequest(request => request.url().endsWith('/Auth/Login'))
  await servers.signIn(page, 'E1001')
  // The test's captcha script adds the key that it was given to the text `answer to `, so the app
  // must have turned the encoded `gReCaptcha` of the deployment back into `site key`.
  expect((await login).postDataJSON()).toMatchObject({ CapRes: 'answer to site key' })
  expect(complaints).toEqual([])
})

test('payslips come, messages arrive and bills go where the servers are elsewhere', async () => {
  const [employee, manager] = (await Promise.all(
    ['E1001', 'M1001'].map(code => servers.logIn(code, 'DEMO', address)),
  )) as [Page, Page]
  const complaints = [employee, manager].map(complaintsOf)
  const press = (name: string | RegExp) => employee.getByRole('button', { name }).first().click()

  await manager.goto(`${address}#recentChats`)
  await manager.getByRole('link', { name: 'Start Chat' }).waitFor()
  await employee.goto(`${address}#chat/M1001/Sanjay`)
  await employee.getByLabel('Type a message').fill('Lunch?')
  await press('Send')
  await manager
    .getByRole('link', { name: /Priya Nair/ })
    .getByText('1 unread')
    .waitFor()

  await employee.goto(`${address}#pay_slips`)
  const [slip] = await Promise.all([employee.waitForEvent('download'), press('November')])
  expect(String(await readFile(await slip.path()))).toMatch(/^%PDF/)
  await employee.keyboard.press('Escape')

  await employee.goto(`${address}#claims`)
  await press('Apply Now: Meals')
  const [chooser] = await Promise.all([employee.waitForEvent('filechooser'), press(/^Attach the bill/)])
  await chooser.setFiles({ name: 'Dinner.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') })
  await employee.getByRole('button', { name: /^Remove / }).waitFor()
  expect(complaints).toEqual([[], []])
})

test('the security policy of an app whose servers are elsewhere lets through no more than it needs', async () => {
  const page = await servers.open(address)
  const reached: string[] = []
  // What the policy blocks doesn't get as far as this route, so `reached` holds what was let
  // through.
  await page.route(/other\.test/, route => {
    reached.push(route.request().url())
    return route.fulfill({ body: '' })
  })
  const blocked = await page.evaluate(() => {
    document.body.insertAdjacentHTML(
      'beforeend',
      `<img src="https://other.test/picture"><iframe src="https://other.test/video"></iframe>
       <img src="http://other.test/open"><form id="leak" action="https://other.test/form"></form>`,
    )
    document.head.append(
      Object.assign(document.createElement('script'), { src: 'https://other.test/script' }),
    )
    // The deployment lists `/files` of this host under `requests`, so `files/slip.pdf` may be
    // fetched and `request` may not. The rejected fetch is swallowed, as the violation event
    // reports it.
    for (const path of ['request', 'files/slip.pdf']) fetch(`https://other.test/${path}`).catch(() => {})
    document.querySelector<HTMLFormElement>('#leak')!.submit()
    // The set counts kinds of violation, not events, and the fourth kind settles the promise; with
    // fewer the test runs out of time. The listener can come last because the browser sends these
    // events in later tasks.
    const rules = new Set<string>()
    return new Promise<string[]>(resolve =>
      document.addEventListener('securitypolicyviolation', ({ effectiveDirective }) => {
        if (rules.add(effectiveDirective).size === 4) resolve([...rules].sort())
      }),
    )
  })
  expect(blocked).toEqual(['connect-src', 'form-action', 'img-src', 'script-src-elem'])
  await expect
    .poll(() => reached.sort())
    .toEqual(['files/slip.pdf', 'picture', 'video'].map(path => `https://other.test/${path}`))
})

/** Runs in the page: a bridge to an iPhone's own side, beside which the plugins do what they do in a browser. */
function layBridge(plugins: Record<string, string[]>) {
  const { native } = window as unknown as { native: unknown }
  const headers = Object.entries(plugins).map(([name, methods]) => ({
    name,
    methods: methods.map(method => ({ name: method, rtype: 'promise' })),
  }))
  // This has to be in place before the app's own scripts look for a platform, which is why the
  // test adds it as an init script.
  Object.assign(window, {
    CapacitorCustomPlatform: { name: 'ios' },
    Capacitor: { PluginHeaders: headers, nativePromise: native, isNativePlatform: () => true },
  })
}

test('an iPhone, whose web view takes no cookie from the servers, stays logged in', async () => {
  // An empty page comes first, so that the bridge and the quicker checks are there when the app
  // loads for the first time.
  const page = await servers.open('about:blank')
  const asked: string[] = []
  const answers: Record<string, object> = {
    SecureStorage: { data: null, success: true },
    NativeBiometric: { deviceIsSecure: true },
  }
  /** The phone's own requests have a cookie store of their own. */
  const send = async ({
    url,
    ...request
  }: {
    url: string
    method: string
    headers: Record<string, string>
  }) => {
    asked.push(url.split('/').pop()!)
    // Only browsers know where this name leads.
    const reply = await page.context().request.fetch(url.replace('core.localhost', 'localhost'), request)
    return {
      status: reply.status(),
      headers: { 'content-type': 'application/json' },
      data: await reply.json(),
    }
  }
  // Requests go out for real from here; the other plugins get a fixed answer, or an empty object
  // where `answers` has none.
  await page.exposeFunction('native', (plugin: string, _: string, options: Parameters<typeof send>[0]) =>
    plugin === 'CapacitorHttp' ? send(options) : (answers[plugin] ?? {}),
  )
  await page.addInitScript(layBridge, {
    App: ['getInfo'],
    CapacitorHttp: ['request'],
    NativeBiometric: ['isAvailable'],
    PushNotifications: ['addListener', 'requestPermissions'],
    SecureStorage: ['internalGetItem', 'internalSetItem', 'internalRemoveItem'],
  })
  await page.addInitScript(hurryChecks)
  // The page's own requests to the core service are cut off, so the login has to go through the
  // bridge.
  await page.route(`${core}**`, route => route.abort())
  await page.goto(address)
  await servers.signIn(page, 'E1001')
  await page.goto(`${address}#twitterNotifications`)
  await page.getByRole('article').first().waitFor()
  await expect.poll(() => asked.filter(key => key === 'CheckSessionIsAlive').length).toBeGreaterThan(2)
  expect(page.url()).toContain('twitterNotifications')
})
