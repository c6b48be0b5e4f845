import { execFile } from 'node:child_process'
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { preview } from 'vite'
import { expect, onTestFinished, test } from 'vitest'
import demo from '../../deployment/demo.ts'
import { serveBuilt } from './built'

const servers = serveBuilt()

/** Builds the app for the demo company's servers on their port, and serves it on another. */
async function deploy() {
  const folder = await mkdtemp(join(tmpdir(), 'deployment-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const [DEPLOYMENT, outDir] = [join(folder, 'apart'), join(folder, 'dist')]
  const apart = JSON.stringify(demo).replaceAll('"/suite/', `"${servers.address}suite/`)
  await writeFile(`${DEPLOYMENT}.ts`, `export default ${apart}`)
  await promisify(execFile)(
    process.execPath,
    ['node_modules/vite/bin/vite.js', 'build', '--outDir', outDir],
    {
      env: { ...process.env, NODE_ENV: 'production', DEPLOYMENT },
    },
  )
  const site = await preview({
    configFile: false,
    build: { outDir },
    preview: { port: 0 },
    logLevel: 'error',
  })
  onTestFinished(() => site.close())
  return site.resolvedUrls!.local[0]!
}

test('an app whose servers are elsewhere logs in, and its policy lets through no more than it needs', async () => {
  const page = await servers.logIn('E1001', 'DEMO', await deploy())
  await page.getByText(/Good \w+, Priya/).waitFor()

  const reached: string[] = []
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
    fetch('https://other.test/request').catch(() => {})
    document.querySelector<HTMLFormElement>('#leak')!.submit()
    const rules = new Set<string>()
    return new Promise<string[]>(resolve =>
      document.addEventListener('securitypolicyviolation', ({ effectiveDirective }) => {
        if (rules.add(effectiveDirective).size === 4) resolve([...rules].sort())
      }),
    )
  })
  expect(blocked).toEqual(['connect-src', 'form-action', 'img-src', 'script-src-elem'])
  await expect
    .poll(() => reached.sort(), { timeout: 5000 })
    .toEqual(['https://other.test/picture', 'https://other.test/video'])
}, 180_000)
