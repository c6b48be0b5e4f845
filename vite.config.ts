import { playwright } from '@vitest/browser-playwright'
import { runnerImport } from 'vite'
import { defineConfig } from 'vitest/config'
import { deploymentCheck, deploymentFile } from './build/deployment.ts'
import { fewFiles } from './build/fewFiles.ts'
import { icons } from './build/icons.ts'
import { licenses } from './build/licenses.ts'
import { policy } from './build/policy.ts'
import { quickStart } from './build/quickStart.ts'
import { screens } from './build/screens.ts'
import { suite } from './build/suite.ts'
import { unusedStyles } from './build/unusedStyles.ts'
import type { Deployment } from './deployment/deployment.ts'
import { executablePath } from './scripts/chromium.js'
import { locale, timeZone } from './tests/clock.ts'

// A company's own servers and keys stand in deployment/NAME.ts, chosen by DEPLOYMENT=NAME.
const deployment = deploymentFile(process.env.DEPLOYMENT)
const { module } = await runnerImport<{ default: Deployment }>(deployment)

// A busy machine is no failure; whoever watches a test wants to see it fail soon.
const isWatched = !process.env.CI && !process.argv.some(word => /^(--)?run$/.test(word))
const patience = isWatched ? 5_000 : 60_000

export default defineConfig(({ command }) => ({
  appType: 'mpa',
  base: './',
  cacheDir: process.env.VITE_CACHE,
  plugins: [
    deploymentCheck(deployment, module.default),
    fewFiles({ signIn: '/login/ways.ts', firstPage: '/frame/firstPage.ts' }),
    icons(),
    licenses('licenses.md'),
    policy(module.default),
    quickStart(),
    screens(),
    suite(),
  ],
  resolve: { alias: [{ find: /^#deployment$/, replacement: deployment }] },
  server: { port: 5173, strictPort: true },
  // The demo company says itself whom it lets in.
  preview: { port: 5173, strictPort: true, cors: false },
  // Found late, a library would make the page start again.
  optimizeDeps: { entries: ['index.html', '{src,suite,tests}/**/*.ts'] },
  css: {
    postcss: { plugins: command === 'build' ? [unusedStyles()] : [] },
    preprocessorOptions: {
      scss: { silenceDeprecations: ['import', 'global-builtin', 'color-functions', 'if-function'] },
    },
  },
  // The oldest that can run the app; index.html, capacitor.config.ts and the compiler's `lib` go by the same ones.
  build: {
    target: ['chrome111', 'firefox114', 'safari16.4'],
    modulePreload: { polyfill: false },
    chunkSizeWarningLimit: 1500,
  },
  test: {
    onUnhandledError: error => (error.name === 'AbortError' ? false : undefined),
    // For each project: its own is not heeded.
    browser: { connectTimeout: 180_000 },
    projects: [
      {
        extends: true,
        test: {
          name: 'app',
          include: ['{src,suite,tests}/**/*.test.ts'],
          exclude: ['tests/built/**'],
          setupFiles: ['tests/setup.ts'],
          testTimeout: 600_000,
          expect: { poll: { timeout: patience } },
          // Frames go on: what a page of another file still draws in this window waits for one.
          fakeTimers: { toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] },
          browser: {
            enabled: true,
            // One page after the other in the same window: the app's code is fetched once.
            isolate: false,
            // Several runs at the same time each take a port of their own.
            api: { strictPort: false },
            headless: true,
            locators: { exact: true },
            screenshotFailures: false,
            viewport: { width: 390, height: 844 },
            instances: [{ browser: 'chromium' }],
            provider: playwright({
              actionTimeout: patience,
              launchOptions: {
                executablePath,
                args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
                env: { ...process.env, TZ: timeZone },
              },
              contextOptions: {
                viewport: { width: 390, height: 844 },
                locale,
              },
            }),
          },
        },
      },
      // The built app over real HTTP, in browsers of its own.
      {
        test: {
          name: 'built',
          include: ['tests/built/**/*.test.ts'],
          env: { TZ: timeZone },
          testTimeout: 600_000,
          expect: { poll: { timeout: patience } },
          // Starting a server and a browser takes its time beside the other tests.
          hookTimeout: 300_000,
        },
      },
    ],
  },
}))
