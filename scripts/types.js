// Checks the types of the app with the deployment that DEPLOYMENT names: others may be half filled in.
import { execSync } from 'node:child_process'
import { mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { listScreens } from './screens.js'

listScreens()

const wanted = ['deployment', 'demo', 'example', process.env.DEPLOYMENT].map(name => `${name}.ts`)
const others = readdirSync('deployment').filter(file => !wanted.includes(file))
const folder = 'node_modules/.types'
mkdirSync(folder, { recursive: true })
writeFileSync(
  `${folder}/tsconfig.json`,
  JSON.stringify({
    extends: resolve('tsconfig.json'),
    exclude: others.map(file => resolve('deployment', file)),
  }),
)
try {
  execSync(`npx tsc -p ${folder}`, { stdio: 'inherit' })
} catch {
  process.exit(1)
}
