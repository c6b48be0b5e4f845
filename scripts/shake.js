// Opens pages, taps what is on them and in the sheets that open, and spoils the servers' replies as real servers do:
//   npm run shake -- holiday_list 'approvals > Leave' [--as M1001] [--company AMBRA] [--replies tidy,nulls] [--taps 12]
// A screen is an address, then what to tap by name; without one it takes every page that needs a login. The others lie
// behind the login page, which has its codes filled in: 'user_login > Forgot password?'.
// A line is a place to look; the last line is JSON.
import { parseArgs } from 'node:util'
import axe from 'axe-core'
import { checkAddresses, everyPage, onTop, openStage, phone, stageOptions, wayTo } from './stage.js'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    ...stageOptions,
    replies: { type: 'string', default: 'tidy,nulls,empty,refused,failed' },
    taps: { type: 'string', default: '12' },
  },
})

/** Ids, codes, states and flags say what a record is; the other texts may be null. */
const essential = /(id|ids|code|type|status|flag|key|token|url|path)$|^(is|can|has)[A-Z_]/i
const withoutTexts = row =>
  Object.fromEntries(
    Object.entries(row).map(([name, value]) => [
      name,
      typeof value === 'string' && !essential.test(name) ? null : value,
    ]),
  )
const isRecord = value => !!value && typeof value === 'object' && !Array.isArray(value)

/** The second record of every list loses its texts. */
function withNulls(value) {
  if (Array.isArray(value))
    return value.map((row, index) => (index === 1 && isRecord(row) ? withoutTexts(row) : withNulls(row)))
  if (isRecord(value))
    return Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, withNulls(inner)]))
  return value
}

const tables = (reply, change) =>
  Object.fromEntries(
    Object.entries(reply).map(([name, value]) => [
      name,
      /^Table\d/.test(name) && /^\[/.test(value) ? change(value) : value,
    ]),
  )

/** What each kind of reply makes of a good one. */
const spoil = {
  nulls: reply =>
    isRecord(reply) && 'Code' in reply
      ? tables(reply, text => JSON.stringify(withNulls(JSON.parse(text))))
      : withNulls(reply),
  empty: reply =>
    !isRecord(reply)
      ? []
      : 'Code' in reply
        ? tables(reply, () => null)
        : 'data' in reply
          ? { ...reply, data: null }
          : {},
  // The performance server says no by `Status`.
  refused: reply =>
    reply?.Code === undefined
      ? { code: 0, Status: false, data: null, message: null }
      : { Code: 0, Message: null },
}

/** Logging in, staying logged in and writing are left alone. */
const spared =
  /auth|login|logout|token|session|analytics|language|(^|\/)(save|submit|add|update|delete|apply|insert|upload|send|mark)/i
const dangerous = /log ?out|sign ?out|release|forget|end (the )?session|^(menu|back|home)$|\block\b/i

/** What the templates and this script leave in the markup. */
const marks = /<!--.*?-->| data-shake="[^"]*"/g

/** Runs in the page: what is wrong with what a person sees now. */
function faultsOnScreen() {
  const top = [...document.querySelectorAll('.layer:not([hidden], #loaderRegion)')].at(-1)
  const shown = top ?? document.querySelector('#bodyRegion')
  const text = shown.innerText
  const isDrawn = text.trim() || shown.querySelector('iframe, video, canvas, img')
  return [
    top && !top.querySelector('button') && 'a popup without a button',
    !top && !isDrawn && location.hash !== '#landingPage' && 'a blank page',
    (shown.querySelector('.placeholder-glow, .coming') ||
      document.querySelector('#loaderRegion:not([hidden])')) &&
      'it never stops loading',
    text
      .match(/.{0,25}(\bundefined\b|\bnull\b|\bNaN\b|Invalid Date|\[object ).{0,15}/)?.[0]
      .replace(/.*/, 'shows "$&"'),
  ].filter(Boolean)
}

/** Runs in the page: marks the controls of the topmost layer by their names, and gives those to tap: two of each look. */
function markControls() {
  const top = [...document.querySelectorAll('.layer:not([hidden], #loaderRegion)')].at(-1)
  const looks = new Map()
  const names = new Map()
  return [
    ...(top ?? document.querySelector('#bodyRegion')).querySelectorAll(
      'button, summary, a[href^="#"], [role=tab]',
    ),
  ]
    .filter(control => control.checkVisibility() && !control.disabled)
    .flatMap(control => {
      const name = (control.ariaLabel || control.innerText).trim().replace(/\s+/g, ' ').slice(0, 40)
      const look = control.matches('.btn, .tile, .chip')
        ? name
        : `${control.className} ${control.parentElement.className}`
      looks.set(look, (looks.get(look) ?? 0) + 1)
      names.set(name, (names.get(name) ?? 0) + 1)
      const mark = `${names.get(name)} ${name}`
      control.dataset.shake = mark
      return looks.get(look) > 2 ? [] : [{ mark, name }]
    })
}

/** Runs in the page. */
const isTooWide = () =>
  [document.documentElement, ...document.querySelectorAll('.app-main, .offcanvas-body')].some(
    ({ scrollWidth, clientWidth }) => scrollWidth > clientWidth + 1,
  )

/** Runs in the page. */
const hasPopup = () => !!document.querySelector('.layer:not([hidden], #loaderRegion)')

const screens = positionals.length ? positionals : (await everyPage()).map(({ address }) => address)
await checkAddresses(screens)
const stage = await openStage(values)
const findings = new Map()

async function shake(replies) {
  const visitor = await stage.visitor()
  const { page } = visitor
  page.on('filechooser', () => {})
  page.setDefaultTimeout(15_000)
  // `npm run dev` reloads the page by itself.
  if (replies === 'tidy') await page.addInitScript(axe.source)
  let [screen, where, isSpoiling] = ['', '', false]
  const found = what => {
    const key = `${screen}: ${what}`
    if (screen && !findings.has(key)) findings.set(key, { screen, line: `${replies}  ${where}: ${what}` })
  }
  page.on(
    'pageerror',
    ({ name, message }) => name !== 'AbortError' && found(`script error: ${message.slice(0, 100)}`),
  )
  page.on('response', response => {
    const request = response.request()
    if (
      replies === 'tidy' &&
      response.status() === 404 &&
      request.resourceType() === 'fetch' &&
      request.method() !== 'HEAD'
    )
      found(`the demo company doesn't answer ${new URL(response.url()).pathname}`)
  })
  if (replies !== 'tidy')
    await page.route(/\/suite\/(?!files\/|images\/)/, async route => {
      const request = route.request()
      if (!isSpoiling || request.resourceType() !== 'fetch' || spared.test(new URL(request.url()).pathname))
        return route.continue()
      if (replies === 'failed') return route.fulfill({ status: 500, body: '' })
      try {
        const response = await route.fetch({ maxRetries: 2 })
        const isJson = response.ok() && response.headers()['content-type']?.includes('json')
        await route.fulfill(isJson ? { response, json: spoil[replies](await response.json()) } : { response })
      } catch {
        // Left unanswered, it would look like a page that never stops loading.
        await route.abort().catch(() => {})
      }
    })

  async function signIn() {
    isSpoiling = false
    await visitor.signIn()
    isSpoiling = true
  }

  /** What was checked for access and width: many taps end on the same screen. */
  const checked = new Set()

  async function look() {
    let faults = await page.evaluate(faultsOnScreen)
    // A busy machine takes its time.
    for (let turns = 0; faults.length && turns < 20; turns++) {
      await page.waitForTimeout(1000)
      faults = await page.evaluate(faultsOnScreen)
    }
    faults.forEach(found)
    if (replies !== 'tidy') return
    const markup = (await page.evaluate(() => document.body.innerHTML)).replace(marks, '')
    if (checked.has(markup)) return
    checked.add(markup)
    const { violations } = await page.evaluate(() =>
      window.axe.run({
        runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'],
        resultTypes: ['violations'],
        iframes: false,
      }),
    )
    for (const { id, nodes } of violations) found(`${id} ${nodes[0].html.replace(marks, '').slice(0, 80)}`)
    await page.setViewportSize({ width: 320, height: 640 })
    if (await page.evaluate(isTooWide)) found('too wide for 320 px')
    await page.setViewportSize(phone)
  }

  async function reach(path) {
    for (let level = 0; level < 4 && (await page.evaluate(hasPopup)); level++)
      await page.keyboard.press('Escape')
    const [address, ...steps] = wayTo(screen)
    // A page may remember what was tapped, and then no longer offer the next step.
    if (steps.length || page.url().endsWith('#user_login') || (await page.evaluate(hasPopup))) await signIn()
    isSpoiling = !steps.length
    await visitor.open(address)
    for (const [index, step] of steps.entries()) {
      // What the way leads through comes whole; its end is spoilt.
      await visitor.find(step)
      isSpoiling = index === steps.length - 1
      await visitor.act(step)
    }
    for (const { mark } of path) {
      const control = page.locator(`${onTop} [data-shake=${JSON.stringify(mark)}]`).last()
      // A busy machine takes its time.
      for (let turns = 0; !(await control.count()); turns++) {
        if (turns === 10) throw new Error(`"${mark}" is gone`)
        if (turns) await page.waitForTimeout(200)
        await page.evaluate(markControls)
      }
      // A mouse would wait for frames, which are rare while many pages are shaken.
      await control.evaluate(element => element.click())
      await visitor.settle()
    }
  }

  await signIn()
  for (const next of screens) {
    where = screen = next
    try {
      // What was spoilt before may still be kept, until the next login.
      await reach([]).catch(() => signIn().then(() => reach([])))
    } catch (error) {
      found(`it can't be reached: ${error.message.split('\n')[0]}`)
      continue
    }
    const home = page.url()
    await look()
    // An address that leads elsewhere, as a record's does to its list, has no controls of its own.
    if (!next.includes('>') && !visitor.isAt(next)) continue
    const paths = (await page.evaluate(markControls)).map(control => [control])
    const known = new Set(paths.map(([{ name }]) => name))
    for (let taps = 0; paths.length && taps < Number(values.taps); ) {
      const path = paths.shift()
      if (dangerous.test(path.at(-1).name)) continue
      taps++
      where = [screen, ...path.map(({ name }) => name)].join(' > ')
      try {
        await reach(path).catch(() => signIn().then(() => reach(path)))
      } catch {
        continue
      }
      await look()
      // What a tap brings up comes next, once.
      if (path.length > 1 || page.url() !== home) continue
      const fresh = (await page.evaluate(markControls)).filter(
        ({ name }) => !known.has(name) && !/^(close|cancel|ok|retry)$/i.test(name),
      )
      for (const { name } of fresh) known.add(name)
      paths.unshift(...fresh.slice(0, 2).map(control => [...path, control]))
    }
  }
  await page.context().close()
}

await Promise.all(values.replies.split(',').map(shake))
const all = [...findings.values()]
for (const { line } of all.sort((one, other) => one.screen.localeCompare(other.screen))) console.log(line)
const hurt = new Set(all.map(({ screen }) => screen))
console.log(
  JSON.stringify({ pages: screens.length, sound: screens.length - hurt.size, findings: all.length }),
)
await stage.end(all.length ? 1 : 0)
