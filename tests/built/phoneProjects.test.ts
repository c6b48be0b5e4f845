import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

const read = (file: string) => readFileSync(file, 'utf8')
const { dependencies } = JSON.parse(read('package.json'))
const manifestOf = (plugin: string) => `node_modules/${plugin}/android/src/main/AndroidManifest.xml`
const plugins = Object.keys(dependencies).filter(plugin => existsSync(manifestOf(plugin)))

const manifest = read('android/app/src/main/AndroidManifest.xml')
const merged = manifest + plugins.map(plugin => read(manifestOf(plugin))).join('')
const projects: [file: string, content: string, asks: RegExp][] = [
  ['AndroidManifest.xml', merged, /(?<=\bpermission\.)[A-Z_]+\b/g],
  ['AndroidManifest.xml', manifest, /\bandroid:request\w+="true"|\bcategory\.BROWSABLE\b/g],
  ['Info.plist', read('ios/App/App/Info.plist'), /\bNS\w+UsageDescription\b|(?<=<key>)(?!NSPrivacy)\w+/g],
  [
    'PrivacyInfo.xcprivacy',
    read('ios/App/App/PrivacyInfo.xcprivacy'),
    /\bNSPrivacyAccessedAPI\w+|\bC617\.1/g,
  ],
  ['AppDelegate.swift', read('ios/App/App/AppDelegate.swift'), /\bdid\w*Register\w+(?=\w* \w+: )/g],
]

/** Asked for by a plugin for what the app doesn't do. */
const needless = [
  // Looks only for what other apps may do with the phone.
  'ACCESS_MOCK_LOCATION',
  // Only who shows all albums reads them.
  'READ_MEDIA_IMAGES',
  'READ_MEDIA_VIDEO',
  'LSApplicationQueriesSchemes',
  // Holds a tablet's screen upright, which may then show no other app beside this one.
  'UIRequiresFullScreen',
]

test('the phone projects have what the plugins ask for', () => {
  const missing = plugins.flatMap(plugin => {
    const folder = `node_modules/${plugin}`
    const text = readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter(file => /^README\.md$|^(android|ios)\/.*\.(java|kt|swift)$/.test(file))
      .map(file => read(`${folder}/${file}`))
      .join('\n')
    return projects.flatMap(([file, content, asks]) =>
      [...new Set(text.match(asks))]
        .filter(asked => !content.includes(asked) && !needless.includes(asked))
        .map(asked => `${plugin}: ${asked} in ${file}`),
    )
  })
  expect(missing).toEqual([])
})
