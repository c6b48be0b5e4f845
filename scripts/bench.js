// Builds the app, measures it as on a processor four times slower, and prints the figures as JSON on the last line.
import { gzipSync } from 'node:zlib'
import { build, preview } from 'vite'
import { everyPage, openStage } from './stage.js'

const median = numbers => numbers.sort((a, b) => a - b)[Math.floor(numbers.length / 2)]

await build({ logLevel: 'error' })
const server = await preview({ preview: { port: 0, strictPort: false }, logLevel: 'error' })
const address = server.resolvedUrls.local[0]
const stage = await openStage({ url: address })

async function open(slowed = true, who) {
  const visitor = await stage.visitor({ reducedMotion: 'no-preference' }, who)
  const { page } = visitor
  const context = page.context()
  const devtools = await context.newCDPSession(page)
  if (slowed) await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return { visitor, context, page, devtools }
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
  for (let round = 0; round < 25; round++)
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

/**
 * Seconds from "Sign in" to a punch button that can be tapped, on a cheap phone with a slow line, by somebody who fills
 * in the login within a second: the first time, and when they come back.
 */
async function punchSeconds() {
  const { context, page, devtools } = await open(false)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 6 })
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 400,
    downloadThroughput: 50_000,
    uploadThroughput: 50_000,
  })
  const seconds = []
  for (let visit = 0; visit < 2; visit++) {
    await page.goto(address)
    await page.getByLabel('Company code').waitFor()
    const second = page.waitForTimeout(1000)
    await page.getByLabel('Company code').fill('DEMO')
    await page.getByLabel('Employee code').fill('E1001')
    await page.getByLabel('Password', { exact: true }).fill('demo')
    await second
    const ms = page.evaluate(
      () =>
        new Promise(resolve => {
          let start
          addEventListener('submit', () => (start = performance.now()), { capture: true })
          const look = () =>
            document.querySelector('button.punch:enabled')
              ? resolve(performance.now() - start)
              : requestAnimationFrame(look)
          look()
        }),
    )
    await page.getByLabel('Password', { exact: true }).press('Enter')
    seconds.push((await ms) / 1000)
    // What comes after the button is there the next time, too.
    await page.waitForLoadState('networkidle')
  }
  await context.close()
  return seconds
}

async function punchTimes() {
  const tries = []
  for (let round = 0; round < 3; round++) tries.push(await punchSeconds())
  return [0, 1].map(visit => median(tries.map(seconds => seconds[visit])))
}

/** Opens an address, and is done two frames after its page has come. False where the app stays where it is. */
const go = (page, route) =>
  page.evaluate(
    hash =>
      new Promise(resolve => {
        const shown = () => document.getElementById('bodyRegion').firstElementChild
        const before = shown()
        const limit = performance.now() + 3000
        // Not within the command, whose time doesn't count.
        setTimeout(() => (location.hash = hash))
        const look = () => {
          if (shown() !== before) requestAnimationFrame(() => requestAnimationFrame(() => resolve(true)))
          else if (performance.now() > limit) resolve(false)
          else requestAnimationFrame(look)
        }
        look()
      }),
    route,
  )

/** The company that has a page's file, and somebody of it who has much to see there. */
function visitorOf(file) {
  if (/\/bank\/|\.ambra\./.test(file)) return 'H1001 AMBRA'
  return /\/third\/|\.second\./.test(file) ? 'M1001 NEXT' : 'M1001 DEMO'
}

/**
 * What the page's thread has worked so far, in ms of its own time on a processor four times slower. Other programs
 * don't count, nor do the commands that measure. A browser that is slowed itself would count their part, too.
 */
async function work(devtools) {
  const { metrics } = await devtools.send('Performance.getMetrics')
  const seconds = wanted => metrics.find(({ name }) => name === wanted).value
  return (seconds('TaskDuration') - seconds('DevToolsCommandDuration')) * 4000
}

/**
 * Real photos are unpacked beside the page's thread. Those of the demo company are drawings, which the thread would draw
 * anew on each page.
 */
async function takePhotos(context) {
  const page = await context.browser().newPage({ viewport: { width: 600, height: 800 } })
  await page.setContent('<body style="background: linear-gradient(tan, teal)">')
  const body = await page.screenshot({ type: 'jpeg' })
  await page.close()
  await context.route('**/suite/files/**', async route => {
    const response = await route.fetch()
    const isDrawn = response.headers()['content-type']?.startsWith('image/svg')
    await route.fulfill(isDrawn ? { contentType: 'image/jpeg', body } : { response })
  })
}

/** Six rounds through the pages: the first fetches their code, the others are timed. */
async function rounds(who, addresses) {
  const [as, company] = who.split(' ')
  const { visitor, context, page, devtools } = await open(false, { as, company })
  await takePhotos(context)
  await visitor.signIn()
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  const heaps = []
  const works = new Map(addresses.map(route => [route, []]))
  for (let round = 0; round < 6; round++) {
    // Garbage is collected after so many pages. Each round begins elsewhere, so it isn't always the same page's burden.
    const first = Math.floor((addresses.length * round) / 6)
    for (const route of [...addresses.slice(first), ...addresses.slice(0, first)]) {
      const start = await work(devtools)
      const isOpened = await go(page, route)
      const change = (await work(devtools)) - start
      await visitor.settle()
      // A page that needs a chosen record leads to its list, which is timed under its own address.
      if (round && isOpened && page.url().endsWith(`#${route}`)) works.get(route).push(change)
      if (await page.locator('.layer:not([hidden], #loaderRegion)').count())
        await page.keyboard.press('Escape')
    }
    // Garbage collected by force takes the compiled code with it, which the next round's times would show.
    if (round !== 1 && round !== 3) continue
    await visitor.open('changePassword')
    await devtools.send('HeapProfiler.collectGarbage')
    heaps.push((await devtools.send('Runtime.getHeapUsage')).usedSize)
  }
  await context.close()
  const times = [...works]
    .filter(([, all]) => all.length)
    .map(([route, all]) => ({ page: `${route} (${company})`, ms: median(all) }))
  return { times, growth: (heaps[1] / heaps[0] - 1) * 100 }
}

async function pageChanges() {
  const visits = {}
  for (const { address, files } of await everyPage())
    for (const who of new Set(files.map(visitorOf))) visits[who] = [...(visits[who] ?? []), address]
  const results = []
  for (const [who, addresses] of Object.entries(visits)) results.push(await rounds(who, addresses))
  const times = results.flatMap(({ times }) => times).sort((a, b) => b.ms - a.ms)
  console.log(`${times.length} pages timed. The slowest:`)
  for (const { page, ms } of times.slice(0, 12)) console.log(`${Math.round(ms)} ms  ${page}`)
  return {
    pageChangeMs: median(times.map(({ ms }) => ms)),
    worst: times[0],
    heapGrowthPercent: Math.max(...results.map(({ growth }) => growth)),
  }
}

/** The longest frame while an inbox of 1,000 requests is scrolled from end to end. */
async function longList() {
  const { visitor, context, page } = await open(false, { as: 'M1001', company: 'DEMO' })
  await page.route('**/getApprovalList*', async route => {
    const reply = await (await route.fetch()).json()
    const real = JSON.parse(reply.Table1 || '[]')
    const isFirst = route.request().postDataJSON().PageIndex === 1
    const rows = Array.from({ length: isFirst ? 1000 : 0 }, (_, index) => ({
      ...real[index % real.length],
      id: 100_000 + index,
      requestId: 100_000 + index,
    }))
    await route.fulfill({ json: { ...reply, Table1: JSON.stringify(rows) } })
  })
  await visitor.signIn()
  await visitor.open('approvals')
  await page.getByRole('article').nth(999).waitFor({ state: 'attached' })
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
  while (await page.evaluate(() => scrollY + innerHeight < document.documentElement.scrollHeight - 1)) {
    await page.mouse.wheel(0, 600)
    await page.waitForTimeout(16)
  }
  const worst = await page.evaluate(() => Math.max(...window.frames_.slice(2)))
  await context.close()
  return worst
}

/** What the holidays cost with ten times as many rows and workplaces, over what they cost as long as usual. */
async function growthRatio() {
  const { visitor, context, page, devtools } = await open(false, { as: 'E1001', company: 'DEMO' })
  let times = 1
  const grow = (address, length) =>
    page.route(address, async route => {
      const reply = await (await route.fetch()).json()
      const data = Array.from({ length: length * times }, (_, index) => {
        const row = reply.data[index % reply.data.length]
        return 'value' in row ? { ...row, value: `${row.value}${index}`, isOwn: !index } : row
      })
      await route.fulfill({ json: { ...reply, data } })
    })
  await grow('**/getHolidayAttributes*', 30)
  await grow('**/getHolidayList*', 100)
  await visitor.signIn()
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  const works = { 1: [], 10: [] }
  for (let round = 0; round < 6; round++)
    for (times of [1, 10]) {
      await visitor.open('changePassword')
      const start = await work(devtools)
      await go(page, 'holiday_list')
      await visitor.settle()
      // The first visit fetches the page's code.
      if (round) works[times].push((await work(devtools)) - start)
    }
  await context.close()
  return median(works[10]) / median(works[1])
}

const round = number => Math.round(number * 10) / 10
const [punchFirstVisit, punchNextVisit] = await punchTimes()
const { pageChangeMs, worst, heapGrowthPercent } = await pageChanges()
const figures = {
  punchFirstVisitSeconds: round(punchFirstVisit),
  punchNextVisitSeconds: round(punchNextVisit),
  loginKb: round(await loginKb()),
  startRatio: round(await startRatio()),
  pageChangeMs: round(pageChangeMs),
  worstPageMs: round(worst.ms),
  worstPage: worst.page,
  longListWorstFrameMs: round(await longList()),
  tenfoldDataRatio: round(await growthRatio()),
  heapGrowthPercent: round(heapGrowthPercent),
}
console.log(JSON.stringify(figures))
await stage.end(0)
