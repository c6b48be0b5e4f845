import { type BrowserContext, chromium, type Locator, type Page, type Route } from 'playwright'
import { preview } from 'vite'
import { afterEach, beforeEach } from 'vitest'
import { executablePath } from '../../scripts/chromium.js'
import { locale, moveClock, timeZone } from '../clock'
import { lead } from '../fixedDay'

/** As the real service does, a small script fetches the large one, which asks its server. */
const answerCaptcha = (route: Route) => {
  const { pathname } = new URL(route.request().url())
  const scripts: Record<string, string> = {
    '/recaptcha/api.js': `const waiting = []
      let hear = run => waiting.push(run)
      const start = () => {
        hear = run => run()
        waiting.forEach(hear)
      }
      window.grecaptcha = { ready: run => hear(run), start }
      const script = document.createElement('script')
      script.src = 'https://www.gstatic.com/recaptcha/large.js'
      document.head.append(script)`,
    '/recaptcha/large.js': `grecaptcha.execute = async key =>
        (await fetch('https://www.google.com/recaptcha/ask')).text().then(text => text + key)
      grecaptcha.start()`,
    '/recaptcha/ask': 'answer to ',
  }
  return route.fulfill({
    contentType: 'text/javascript',
    headers: { 'Access-Control-Allow-Origin': '*' },
    body: scripts[pathname],
  })
}

export const goTo = (page: Page, address: string) =>
  page.evaluate(to => {
    location.hash = to
  }, address)

/** Taps a field and types there: while the page is covered it takes neither. */
export async function type(field: Locator, text: string) {
  await field.click()
  await field.pressSequentially(text)
}

/** Serves the built app to each test of a file, with a demo company of its own; `logIn` gives each person a browser of their own. */
export function serveBuilt({ port = 0 } = {}) {
  let address = ''
  let stop = async () => {}
  let newContext: () => Promise<BrowserContext>

  beforeEach(async () => {
    const server = await preview({ preview: { port, strictPort: !!port }, logLevel: 'error' })
    address = server.resolvedUrls!.local[0]!
    const browser = await chromium.launch({ executablePath })
    newContext = async () => {
      const context = await browser.newContext({
        viewport: { width: 390, height: 844 },
        locale,
        timezoneId: timeZone,
      })
      await context.addInitScript(moveClock, lead)
      await context.route(/^https:\/\/www\.(google|gstatic)\.com\/recaptcha\//, answerCaptcha)
      return context
    }
    stop = async () => {
      await browser.close()
      await server.close()
    }
  })
  afterEach(() => stop())

  return {
    get address() {
      return address
    },
    async open(site = address): Promise<Page> {
      const page = await (await newContext()).newPage()
      await page.goto(site)
      return page
    },
    async logIn(employee: string, company = 'DEMO', site = address): Promise<Page> {
      return this.signIn(await this.open(site), employee, company)
    },
    /** Fills in the login page that a browser shows. */
    async signIn(page: Page, employee: string, company = 'DEMO'): Promise<Page> {
      await page.getByLabel('Company code').fill(company)
      await page.getByLabel(/Employee code|PF index/).fill(employee)
      await page.getByLabel('Password', { exact: true }).fill('demo')
      await page.getByRole('button', { name: 'Sign in', exact: true }).click()
      await page.waitForURL(/#(?!user_login)/)
      return page
    },
  }
}
