import { expect, test } from 'vitest'
import { serveBuilt } from './built'

const built = serveBuilt()

test('three scripts after the login page the punch button can be used', async () => {
  const page = await built.open()
  const scripts: string[] = []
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
