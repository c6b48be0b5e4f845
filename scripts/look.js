// Saves a picture of each screen in pictures/, light and dark side by side:
//   npm run look -- holiday_list 'leaveNavigation > Leave type=11 > Remark=Fever' [--as M1001] [--company NEXT]
// A screen is an address, then what to tap by name; "name=text" fills a field or picks a choice.
// --full takes the whole length of a page, --narrow a phone of 320 px, --wide a desktop.
import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { checkAddresses, openStage, phone, stageOptions, wayTo } from './stage.js'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    ...stageOptions,
    full: { type: 'boolean' },
    narrow: { type: 'boolean' },
    wide: { type: 'boolean' },
  },
})

await checkAddresses(positionals)

const desktop = { width: 1200, height: 800 }
const viewport = values.wide ? desktop : values.narrow ? { width: 320, height: 640 } : phone
const stage = await openStage(values)
const visitor = await stage.visitor({ viewport, deviceScaleFactor: values.wide ? 1 : 1.5 })
const { page } = visitor
page.setDefaultTimeout(10_000)
page.on('pageerror', error => error.name !== 'AbortError' && console.error('In the page:', error.stack))
page.on('console', message => message.type() === 'error' && console.error('Console:', message.text()))

// What "system-ui" is on most phones.
await page.addInitScript(() =>
  addEventListener('DOMContentLoaded', () =>
    document.documentElement.style.setProperty('--bs-font-sans-serif', 'Roboto, sans-serif'),
  ),
)

async function picture(path) {
  const halves = []
  for (const theme of ['light', 'dark']) {
    await page.evaluate(to => document.documentElement.setAttribute('data-bs-theme', to), theme)
    await page.waitForTimeout(100)
    const half = await page.screenshot({ fullPage: values.full, animations: 'disabled' })
    halves.push(`<img src="data:image/png;base64,${half.toString('base64')}">`)
  }
  await page.evaluate(() => document.documentElement.setAttribute('data-bs-theme', 'light'))
  const sheet = await stage.browser.newPage()
  await sheet.setContent(
    `<!doctype html><body style="margin: 0; display: flex; gap: 12px; width: max-content">${halves.join('')}`,
  )
  await sheet.locator('body').screenshot({ path })
  await sheet.close()
}

mkdirSync('pictures', { recursive: true })
let hasFailed = false
for (const screen of positionals.length ? positionals : ['home']) {
  const [address, ...steps] = wayTo(screen)
  try {
    // Each screen gets a fresh start, so that no popup of the one before stands over it.
    if (address === 'user_login') await visitor.start()
    else {
      await visitor.signIn()
      if (!page.url().endsWith(`#${address}`)) await visitor.open(address)
    }
    for (const step of steps) await visitor.act(step)
    await page.waitForTimeout(300)
  } catch (error) {
    hasFailed = true
    console.error(`${screen}: ${error.message.split('\n')[0]}`)
  }
  const name = screen.replace(/\W+/g, '-').slice(0, 100)
  const path = `pictures/${name}-${values.as}-${values.company}.png`
  await picture(path)
  console.log(path)
}
await stage.end(hasFailed ? 1 : 0)
