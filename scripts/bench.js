// Builds the app, measures it on a processor slowed four times, and prints the figures as JSON on the last line.
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright'
import { build, preview } from 'vite'
import { executablePath } from './chromium.js'

const median = numbers => numbers.sort((a, b) => a - b)[Math.floor(numbers.length / 2)]

await build({ logLevel: 'error' })
const server = await preview({ preview: { port: 0, strictPort: false }, logLevel: 'error' })
const address = server.resolvedUrls.local[0]
const browser = await chromium.launch({ executablePath })

async function open(slowed = true) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  if (slowed) await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return { context, page, devtools }
}

async function loginKb() {
  const { context, page } = await open(false)
  const sizes = []
  page.on('response', response =>
    sizes.push(
      response.body().then(
        body => gzipSync(body).length,
        () => 0,
      ),
    ),
  )
  await page.goto(address, { waitUntil: 'networkidle' })
  await page.getByLabel('Company code').waitFor()
  const total = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
  await context.close()
  return total / 1000
}

/** The time until a fresh visitor's page has a field to type in, over that of a page with nothing else. */
async function startRatio() {
  const blank = '<!doctype html><title>Blank</title><input>'
  const times = { blank: [], login: [] }
  for (let round = 0; round < 9; round++)
    for (const kind of ['blank', 'login']) {
      const { context, page } = await open()
      if (kind === 'blank')
        await page.route(address, route => route.fulfill({ contentType: 'text/html', body: blank }))
      await page.goto(address, { waitUntil: 'commit' })
      times[kind].push(
        await page.evaluate(
          () =>
            new Promise(resolve => {
              const look = () =>
                document.querySelector('input')
                  ? requestAnimationFrame(() => setTimeout(() => resolve(performance.now())))
                  : requestAnimationFrame(look)
              look()
            }),
        ),
      )
      await context.close()
    }
  return median(times.login) / median(times.blank)
}

async function login(page) {
  await page.goto(address)
  await page.getByLabel('Company code').fill('DEMO')
  await page.getByLabel('Employee code').fill('E1001')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.getByRole('button', { name: 'Sign in', exact: true }).click()
  await page.waitForURL(/#home/)
}

const go = (page, route) =>
  page.evaluate(
    hash =>
      new Promise(resolve => {
        const before = document.getElementById('bodyRegion').firstElementChild
        location.hash = hash
        const look = () =>
          document.getElementById('bodyRegion').firstElementChild === before
            ? requestAnimationFrame(look)
            : requestAnimationFrame(() => requestAnimationFrame(resolve))
        look()
      }),
    route,
  )

async function pageChanges() {
  const { context, page, devtools } = await open()
  await login(page)
  const work = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
  }
  const heap = async () => {
    await devtools.send('HeapProfiler.collectGarbage')
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'JSHeapUsedSize').value
  }
  await devtools.send('Performance.enable')
  const routes = ['settings', 'holiday_list']
  for (let change = 0; change < 20; change++) await go(page, routes[change % 2])
  await page.waitForLoadState('networkidle')
  const before = await heap()
  const works = []
  for (let change = 0; change < 200; change++) {
    const start = await work()
    await go(page, routes[change % 2])
    works.push((await work()) - start)
  }
  await page.waitForLoadState('networkidle')
  const growth = ((await heap()) / before - 1) * 100
  await context.close()
  return { pageChangeMs: median(works), heapGrowthPercent: growth }
}

/** The longest frame while a list of 1,000 rows is scrolled from end to end. */
async function longList() {
  const { context, page } = await open(false)
  const rows = Array.from({ length: 1000 }, (_, index) => ({
    holidayDate: new Date(Date.UTC(2026, 0, index + 1)).toISOString().slice(0, 10),
    holidayName: `Holiday ${index + 1}`,
    isOptional: index % 3 === 0,
  }))
  await page.route('**/getHolidayList*', route =>
    route.fulfill({ json: { code: 1, data: rows, message: '' } }),
  )
  await login(page)
  await go(page, 'holiday_list')
  await page.getByText('Holiday 1000').waitFor({ state: 'attached' })
  await page.evaluate(() => {
    window.frames_ = []
    let last = performance.now()
    const note = now => {
      window.frames_.push(now - last)
      last = now
      requestAnimationFrame(note)
    }
    requestAnimationFrame(note)
  })
  await page.mouse.move(195, 500)
  for (let step = 0; step < 120; step++) {
    await page.mouse.wheel(0, 600)
    await page.waitForTimeout(16)
  }
  const worst = await page.evaluate(() => Math.max(...window.frames_.slice(2)))
  await context.close()
  return worst
}

const round = number => Math.round(number * 10) / 10
const { pageChangeMs, heapGrowthPercent } = await pageChanges()
const figures = {
  loginKb: round(await loginKb()),
  startRatio: round(await startRatio()),
  pageChangeMs: round(pageChangeMs),
  longListWorstFrameMs: round(await longList()),
  heapGrowthPercent: round(heapGrowthPercent),
}
await browser.close()
console.log(JSON.stringify(figures))
process.exit()
