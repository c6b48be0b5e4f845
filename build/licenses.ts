import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** The build tool finds those of scripts alone, and under their usual name. */
const others = [
  'bootstrap/LICENSE',
  'bootstrap-icons/LICENSE',
  '@panzoom/panzoom/MIT-License.txt',
  'pdfjs-dist/wasm/LICENSE_JBIG2',
  'pdfjs-dist/wasm/LICENSE_OPENJPEG',
  'pdfjs-dist/standard_fonts/LICENSE_FOXIT',
]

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
      const texts = others.map(path => {
        const name = path.slice(0, path.lastIndexOf('/'))
        return `\n## ${name}\n\n${readFileSync(`node_modules/${path}`, 'utf8').trim()}\n`
      })
      file.source += texts.join('')
    },
  },
})
