import type { Plugin } from 'vite'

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
      // Compiled as a whole while the style sheet is read, not function by function when they are called.
      for (const file of Object.values(bundle))
        if (file.type === 'chunk' && file.isEntry) file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
    },
  },
})
