// Builds a company's app and fills both phone projects with it:
//   DEPLOYMENT=name npm run phones
import { execSync } from 'node:child_process'
import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { runnerImport } from 'vite'

const name = process.env.DEPLOYMENT
if (!name) {
  console.error('Say whose app it is: DEPLOYMENT=name npm run phones')
  process.exit(1)
}

/**
 * Shows the command's own output and ends the whole script with code 1 when it fails, so each
 * later step can count on the earlier ones.
 */
function run(command) {
  try {
    execSync(command, { stdio: 'inherit' })
  } catch {
    console.error('The phone projects are not filled.')
    process.exit(1)
  }
}

run('node scripts/types.js')
/**
 * Vite's runner loads these TypeScript files directly, without a build of their own.
 */
const { checkDeployment, deploymentFile } = (await runnerImport('./build/deployment.ts')).module
const file = deploymentFile(name)
const { module } = await runnerImport(file)
checkDeployment(file, module.default, { isForPhones: true })
const { appID, appName, settings, companies, fakeLocationApps, pushAppId } = module.default
const version = settings.application_version
const build = Number(settings.applicationVersion)
const hasPush = !!pushAppId

/**
 * Turns markup characters into numeric references for the manifest's attributes: "&" becomes
 * "&#38;".
 */
const escaped = text => text.replace(/[&<>"]/g, letter => `&#${letter.charCodeAt(0)};`)
/**
 * Gathers package names from the shared settings and each company's own; one without a
 * productivityApp adds nothing. Duplicates stay until the manifest's Set drops them.
 */
const packages = [
  ...fakeLocationApps.map(({ pk }) => pk),
  ...[settings, ...Object.values(companies)].flatMap(own => own.productivityApp?.name ?? []),
]

// Builds before anything is deleted, so a failed build leaves the previous filling whole.
run('npx vite build')
// Without a name neither project can be built: where the filling breaks off, no company's stands on another's page.
rmSync('android/company', { recursive: true, force: true })
rmSync('ios/company.xcconfig', { force: true })
run('npx -y -p node@22 -p @capacitor/cli@8.6 cap sync')

// Written last, since these files mark the projects as filled: a failed sync exits before them.
mkdirSync('android/company', { recursive: true })
writeFileSync(
  'android/company/company.json',
  JSON.stringify({ appID, appName, version, build, hasPush }, undefined, 2),
)
writeFileSync(
  'android/company/AndroidManifest.xml',
  `<manifest xmlns:android="http://schemas.android.com/apk/res/android">
  <queries>${[...new Set(packages)].map(app => `\n    <package android:name="${escaped(app)}" />`).join('')}
  </queries>
</manifest>
`,
)
// Without a push id the entitlements line is left out entirely.
writeFileSync(
  'ios/company.xcconfig',
  `APP_ID = ${appID}
APP_NAME = ${appName}
APP_VERSION = ${version}
APP_BUILD = ${build}
${hasPush ? 'CODE_SIGN_ENTITLEMENTS = App/App.entitlements\n' : ''}`,
)
