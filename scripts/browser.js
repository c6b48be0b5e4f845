// Makes sure that there is a Chromium for the tests; as root it installs Debian's.
import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { executablePath as path } from './chromium.js'

if (!existsSync(path)) {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) {
    console.error(`The tests need Chromium at ${path}. Install it, or name another in CHROMIUM.`)
    process.exit(1)
  }
  const run = (...words) => execFileSync('apt-get', words, { stdio: 'inherit' })
  run('update')
  run(
    'install',
    '-y',
    '--no-install-recommends',
    'chromium-headless-shell',
    'fonts-roboto-unhinted',
    'fonts-lohit-deva',
  )
}
