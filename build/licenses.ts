import { existsSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** The build tool finds a licence only under its usual name, and one of each library. */
const others = [
  'pdfjs-dist/wasm/LICENSE_JBIG2',
  'pdfjs-dist/wasm/LICENSE_OPENJPEG',
  'pdfjs-dist/standard_fonts/LICENSE_FOXIT',
]

const read = (path: string) => readFileSync(path, 'utf8').trim()

const named = (name: string, text: string) => `\n## ${name}\n\n${text}\n`

/** The MIT licence wants its text in every copy; without a file of its own, a library only names it and the author. */
function licenseOf(name: string) {
  const folder = `node_modules/${name}`
  if (existsSync(`${folder}/LICENSE`)) return read(`${folder}/LICENSE`)
  const { license, author } = JSON.parse(read(`${folder}/package.json`))
  if (license !== 'MIT') throw new Error(`${name} comes without the text of its licence`)
  const [, terms] = read('node_modules/@capacitor/core/LICENSE').split(/(?=Permission is hereby granted)/)
  return `MIT License\n\nCopyright (c) ${author.name ?? author}\n\n${terms}`
}

/** Completes the libraries' licences, which have to go with every copy of the app. */
export const licenses = (fileName: string): Plugin => ({
  name: 'licenses',
  apply: 'build',
  config: () => ({ build: { license: { fileName } } }),
  generateBundle: {
    order: 'post',
    handler(_options, bundle) {
      const file = bundle[fileName]
      if (file?.type !== 'asset') throw new Error('The build wrote no licences')
      const found = String(file.source)
      // Nothing imports a style sheet's library, or what only the phone projects contain.
      const unfound = Object.keys(JSON.parse(read('package.json')).dependencies).filter(
        name => !found.includes(`\n## ${name} `),
      )
      file.source = [
        found,
        ...unfound.map(name => named(name, licenseOf(name))),
        ...others.map(path => named(path.slice(0, path.lastIndexOf('/')), read(`node_modules/${path}`))),
      ].join('')
    },
  },
})
