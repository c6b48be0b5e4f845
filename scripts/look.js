// Saves pictures of a page at phone size, light and dark:
//   npm run look -- holiday_list [--as M1001] [--company NEXT] [--do "Year|Apply"] [--name mine] [--full] [--wide]
// --do taps what bears these names, one after the other; "name=text" fills a field.
import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { chromium } from 'playwright'
import { createServer } from 'vite'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string', default: 'E1001' },
    company: { type: 'string', default: 'DEMO' },
    do: { type: 'string', default: '' },
    name: { type: 'string' },
    full: { type: 'boolean' },
    wide: { type: 'boolean' },
  },
})
const route = positionals[0] ?? 'home'
const name = values.name ?? route.replaceAll('/', '-')
mkdirSync('pictures', { recursive: true })

const server = await createServer({
  server: { port: 0, strictPort: false, hmr: false, watch: null },
  logLevel: 'error',
  cacheDir: `${process.env.VITE_CACHE ?? `node_modules/.vite-look-${process.pid}`}-look`,
})
await server.listen()
const address = server.resolvedUrls.local[0]
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' })
const context = await browser.newContext({
  viewport: values.wide ? { width: 1200, height: 800 } : { width: 390, height: 844 },
  deviceScaleFactor: values.wide ? 1 : 2,
  geolocation: { latitude: 18.5204, longitude: 73.8567, accuracy: 10 },
  permissions: ['geolocation'],
})
const page = await context.newPage()
page.on('pageerror', error => console.error('Error in the page:', error.message))
page.on('console', message => message.type() === 'error' && console.error('Console:', message.text()))

/** Taps a button, a link, a field or whatever else bears the name. */
async function act(step) {
  const [label, text] = step.split('=')
  const named = { name: label }
  const target = page
    .getByRole('button', named)
    .or(page.getByRole('link', named))
    .or(page.getByRole('checkbox', named))
    .or(page.getByRole('tab', named))
    .or(page.getByLabel(label))
    .or(page.getByText(label, { exact: true }))
    .filter({ visible: true })
    .first()
  if (text === undefined) await target.click({ timeout: 5000 })
  else if ((await target.evaluate(element => element.tagName)) === 'SELECT') await target.selectOption(text)
  else await target.fill(text)
}

try {
  await page.goto(address)
  if (route !== 'user_login') {
    await page.getByRole('textbox', { name: 'Company code' }).fill(values.company)
    await page.getByLabel(/Employee code|PF index/).fill(values.as)
    await page.getByLabel('Password', { exact: true }).fill('demo')
    await page.getByRole('button', { name: 'Sign in', exact: true }).click()
    await page.waitForURL(/#(?!user_login)/)
    await page.waitForTimeout(300)
    if (route !== 'home')
      await page.evaluate(hash => {
        location.hash = hash
      }, route)
  }
  await page.waitForTimeout(1200)
  for (const step of values.do.split('|').filter(Boolean)) {
    await act(step)
    await page.waitForTimeout(600)
  }
} catch (error) {
  console.error(error.message)
}
for (const theme of ['light', 'dark']) {
  await page.evaluate(theme => {
    document.documentElement.dataset.bsTheme = theme
  }, theme)
  await page.waitForTimeout(150)
  const path = `pictures/${name}-${theme}.png`
  await page.screenshot({ path, fullPage: values.full })
  console.log(path)
}
await browser.close()
await server.close()
process.exit()
