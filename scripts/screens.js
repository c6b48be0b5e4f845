// Lists the screens by the names of their files, so that the compiler knows each with its options and its result. Every
// start of the app and every check of the types run it.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'

const list = 'build/screenTypes.ts'

export function listScreens() {
  const files = readdirSync('src', { recursive: true }).map(name => name.replaceAll('\\', '/'))
  const rows = kind =>
    files
      .flatMap(file => {
        // An edition's file has one more part to its name, and takes the place of the usual one.
        const name = file.match(`/([^./]+)\\.${kind}\\.ts$`)?.[1]
        return name ? `    ${name}: import('#${file.slice(0, -3)}').default\n` : []
      })
      .sort()
      .join('')
  const kinds = { Pages: 'page', Popups: 'popup', Views: 'view' }
  const interfaces = Object.entries(kinds).map(([name, kind]) => `  interface ${name} {\n${rows(kind)}  }\n`)
  const text = `/** Written by scripts/screens.js. */\ndeclare global {\n${interfaces.join('')}}\n\nexport {}\n`
  if (!existsSync(list) || readFileSync(list, 'utf8') !== text) writeFileSync(list, text)
}
