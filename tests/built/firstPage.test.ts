/*
 * Measures what a first visit costs: the packed size of the login page, and the number and size of
 * the scripts that are fetched from signing in until the punch button is there.
 */
import { gzipSync } from 'node:zlib'
import { expect, test } from 'vitest'
import { serveBuilt } from './built'

const built = serveBuilt()

test('the login page weighs less than 60 kB', async () => {
  const page = await built.open()
  await page.getByLabel('Company code').waitFor()
  const files = await page.evaluate(() => [
    location.href,
    ...performance.getEntriesByType('resource').map(({ name }) => name),
  ])
  const own = files.filter(url => url.startsWith(built.address))
  const bodies = await Promise.all(own.map(async url => (await page.request.get(url)).body()))
  expect(own.length).toBeGreaterThan(2)
  expect(bodies.reduce((sum, body) => sum + gzipSync(body).length, 0) / 1000).toBeLessThan(60)
})

test('three scripts after the login page the punch button can be used', async () => {
  const page = await built.open()
  const scripts: string[] = []
  // The login page has its scripts before this route is laid, so they aren't counted. From the
  // fourth on scripts are refused, and the button has to come without them.
  await page.route('**/assets/*.js', async route => {
    scripts.push(route.request().url())
    await (scripts.length > 3 ? route.abort() : route.continue())
  })
  await built.signIn(page, 'E1001')
  await page.getByRole('button', { name: /^Punch (in|out)$/ }).waitFor()
  const sizes = await Promise.all(
    scripts.slice(0, 3).map(async url => (await (await page.request.get(url)).body()).length),
  )
  // Unpacked, as the browser compiles it.
  expect(sizes.reduce((sum, size) => sum + size, 0) / 1000).toBeLessThan(170)
})
