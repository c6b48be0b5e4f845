// The start-up of `look`, `shake` and `bench`: the app as it stands now, a demo company of its own, and a browser.
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, join } from 'node:path'
import { chromium } from 'playwright'
import { build, preview, runnerImport } from 'vite'
import { executablePath } from './chromium.js'

// The demo company runs in this process, and the browser inherits the zone.
process.env.TZ = 'Asia/Kolkata'

export const phone = { width: 390, height: 844 }

/** The options of both commands. With `--url` they use an app that is served already. */
export const stageOptions = {
  as: { type: 'string', default: 'E1001' },
  company: { type: 'string', default: 'DEMO' },
  url: { type: 'string' },
}

/** The page, or the popup over it: whatever takes taps now. */
export const onTop = ':is(#bodyHeightRegion, .layer):not([hidden], [inert])'

/** Each page that needs a login and takes nothing in its address: one address, and its files. */
export async function everyPage() {
  const { routes } = (await runnerImport('./src/frame/routes.ts')).module
  const files = readdirSync('src', { recursive: true }).filter(file => file.endsWith('.page.ts'))
  const filesOf = page => files.filter(file => basename(file).split('.')[0] === page)
  const left = new Set(files.map(file => basename(file).split('.')[0]))
  return Object.entries(routes)
    .filter(([address, { page, open }]) => !open && !address.includes(':') && left.delete(page))
    .map(([address, { page }]) => ({ address, files: filesOf(page) }))
}

/**
 * Builds the app, which opens much faster than the sources do, and gives what serves it. Folder and port are the run's
 * own, so runs never meet; nor do visitors, as each one's address has a demo company behind it.
 */
async function served() {
  const outDir = mkdtempSync(join(tmpdir(), 'kelvohr-'))
  process.on('exit', () => rmSync(outDir, { recursive: true, force: true }))
  const settings = {
    logLevel: 'error',
    build: { outDir, emptyOutDir: true, minify: false, reportCompressedSize: false },
    preview: { port: 0, strictPort: false },
  }
  await build(settings)
  return async () => (await preview(settings)).resolvedUrls.local[0]
}

/** For what must work: a busy machine takes its time. */
const patient = { timeout: 60_000 }

/** One person's browser window. */
class Visitor {
  #pending = new Set()

  constructor(page, { url, as, company }) {
    Object.assign(this, { page, url, as, company })
    page.on('request', request => this.#pending.add(request))
    for (const end of ['requestfinished', 'requestfailed'])
      page.on(end, request => this.#pending.delete(request))
  }

  /** Waits until nothing has been asked for a moment, or five seconds. */
  async settle() {
    for (let calm = 0, turns = 0; calm < 4 && turns < 150; turns++) {
      await new Promise(resolve => setTimeout(resolve, 35))
      calm = this.#pending.size ? 0 : calm + 1
    }
    this.#pending.clear()
  }

  /** Starts the app anew, at its login page: `npm run dev` would keep the login in the tab, and the phone what was entered. */
  async start() {
    await this.page.goto(new URL('outdated.html', this.url).href, patient)
    await this.page.evaluate(() => {
      sessionStorage.clear()
      for (const key of Object.keys(localStorage)) if (key.startsWith('unsent')) localStorage.removeItem(key)
    })
    await this.page.goto(new URL('#user_login', this.url).href, patient)
    await this.page.getByLabel('Company code', { exact: true }).waitFor(patient)
  }

  async signIn() {
    const { page } = this
    await this.start()
    await page.getByLabel('Company code', { exact: true }).fill(this.company, patient)
    await page.getByLabel(/Employee code|PF index/).fill(this.as, patient)
    await page.getByLabel('Password', { exact: true }).fill('demo', patient)
    // A phone has no mouse that would hover over what comes next.
    await page.getByRole('button', { name: 'Sign in', exact: true }).press('Enter', patient)
    await page.waitForURL(/#(?!user_login)/, patient)
    await page.locator('body:not(#userLogin_Body)').waitFor({ ...patient, state: 'attached' })
    await this.settle()
  }

  isAt(address) {
    return decodeURI(this.page.url()).endsWith(`#${address}`)
  }

  /**
   * Opens a page anew: by way of another where it is the one on show. What was entered on that is left behind. The login
   * page needs a new start.
   */
  async open(address) {
    if (address === 'user_login') {
      await this.start()
      return this.settle()
    }
    const detour = address === 'changeTheme' ? 'changePassword' : 'changeTheme'
    for (const hash of this.isAt(address) ? [detour, address] : [address]) {
      const before = await this.page.evaluateHandle(() => document.querySelector('#bodyRegion > *'))
      await this.page.evaluate(to => location.assign(`#${to}`), hash)
      await this.page.waitForFunction(
        page => {
          document.querySelector('[aria-label="Discard what you have entered?"] .btn-danger')?.click()
          return !page.isConnected
        },
        before,
        { ...patient, polling: 50 },
      )
      await this.settle()
    }
  }

  /** What a step names in the topmost layer: a control before a text, the whole name before a part of it. */
  async find(step) {
    const [name, text] = step.split(/=(.*)/s)
    const roles = text === undefined ? ['button', 'link', 'tab', 'option'] : ['textbox']
    const top = this.page.locator(onTop)
    const controls = exact =>
      roles.reduce(
        (all, role) => all.or(top.getByRole(role, { name, exact })),
        top.getByLabel(name, { exact }),
      )
    const candidates = [controls(true), controls(false), top.getByText(name)].map(candidate =>
      candidate.filter({ visible: true }).first(),
    )
    await candidates[1].or(candidates[2]).first().waitFor(patient)
    for (const candidate of candidates) if (await candidate.count()) return candidate
  }

  /** Taps what bears the name; "name=text" fills a field or picks a choice. */
  async act(step) {
    const target = await this.find(step)
    const [, text] = step.split(/=(.*)/s)
    if (text === undefined) await target.click(patient)
    else if ((await target.evaluate(element => element.tagName)) === 'SELECT')
      await target.selectOption(text, patient)
    else await target.fill(text, patient)
    await this.page.waitForTimeout(300)
    await this.settle()
  }
}

/** An address and the steps from there, as in 'leaveNavigation > Leave type=11 > Remark=Fever'. */
export const wayTo = screen => screen.split('>').map(part => part.trim())

/** Ends the command where a screen has an address that the app doesn't know. */
export async function checkAddresses(screens) {
  const { routes } = (await runnerImport('./src/frame/routes.ts')).module
  const patterns = Object.keys(routes).map(route => new RegExp(`^${route.replaceAll(/:\w+/g, '[^/]+')}$`))
  const unknown = screens
    .map(screen => wayTo(screen)[0])
    .filter(to => !patterns.some(known => known.test(to)))
  if (!unknown.length) return
  console.error(`No page has the address ${unknown.join(', ')}: src/frame/routes.ts lists them.`)
  process.exit(1)
}

export async function openStage({ url: given, as, company }) {
  const [serve, browser] = await Promise.all([
    given ? () => given : served(),
    chromium.launch({
      executablePath,
      args: ['--disable-gpu', '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
    }),
  ])
  return {
    browser,
    async visitor(options, who = { as, company }) {
      const context = await browser.newContext({
        viewport: phone,
        locale: 'en-IN',
        geolocation: { latitude: 18.5204, longitude: 73.8567, accuracy: 10 },
        permissions: ['geolocation'],
        reducedMotion: 'reduce',
        ...options,
      })
      const page = await context.newPage()
      context.on('page', other => other.close())
      return new Visitor(page, { url: await serve(), ...who })
    },
    async end(code) {
      await browser.close()
      process.exit(code)
    },
  }
}
