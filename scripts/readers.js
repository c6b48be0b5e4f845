// Lists the files that ask the suite's servers, so that the compiler can compare what the app reads with what the demo
// company answers. `npm run check` runs it.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'

const list = 'suite/readers.ts'
const asks = /\b(\w*[sS]ervices?|pms)\.(get|post|put|delete)\(/
const files = readdirSync('src', { recursive: true })
  .map(name => name.replaceAll('\\', '/'))
  .filter(name => /(?<!\.test)\.ts$/.test(name))
  .filter(name => name.endsWith('.server.ts') || asks.test(readFileSync(`src/${name}`, 'utf8')))
  .sort()
const types = files.map(name => `  typeof import('#${name.slice(0, -3)}'),\n`).join('')
const text = `/** Written by scripts/readers.js. */\nexport type Readers = [\n${types}]\n`
if (!existsSync(list) || readFileSync(list, 'utf8') !== text) writeFileSync(list, text)
