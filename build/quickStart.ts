import type { Plugin } from 'vite'

// A single letter beyond Latin-1 would make the browser take the whole file for one of wide letters.
const plainScript = (code: string) =>
  code.replace(/[^\0-\x7f]/g, unit => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`)
/** Neither the start nor the first page holds other texts of several lines than templates, where an indentation means nothing. */
const withoutIndents = (code: string) => code.replace(/\n\s+/g, '\n')
const plainSheet = (code: string) =>
  code.replace(/[^\0-\x7f]/gu, letter => `\\${letter.codePointAt(0)!.toString(16)} `)

/** Lets the browser get to the first page with fewer steps. */
export const quickStart = (): Plugin => ({
  name: 'quick-start',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    // No empty page is drawn before the app's script has run, and no light one where the user chose dark.
    handler: page => page.replace('<script type="module"', '$& blocking="render"'),
  },
  generateBundle: {
    order: 'post',
    handler(_options, bundle) {
      for (const file of Object.values(bundle))
        if (file.type === 'chunk' && file.name === 'firstPage') file.code = withoutIndents(file.code)
        else if (file.type === 'chunk' && file.isEntry)
          // Compiled as a whole while the style sheet is read, not function by function when they are called.
          file.code = `//# allFunctionsCalledOnLoad\n${plainScript(withoutIndents(file.code))}`
        else if (file.type === 'asset' && file.fileName.endsWith('.css'))
          file.source = plainSheet(String(file.source))
    },
  },
})
