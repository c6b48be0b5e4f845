/*
 * Adds `modulepreload` links to the built page for the login page's chunk and its direct imports.
 * It runs late, when the bundle's final file names are known.
 */
import type { Plugin } from 'vite'

/** Fetches the login page's code beside the frame's, not after it. */
export const firstPage = (name = 'userLogin.page.ts'): Plugin => ({
  name: 'first-page',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(_, { bundle = {}, chunk: frame }) {
      const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
      const page = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith(name))
      if (!page) return
      // Where the frame already imports `a.js`, a page importing `a.js` and `b.js` adds links for
      // itself and `b.js`.
      const known = new Set([frame?.fileName, ...(frame?.imports ?? [])])
      return [page.fileName, ...page.imports]
        .filter(file => !known.has(file))
        .map(file => ({
          tag: 'link',
          injectTo: 'head',
          attrs: { rel: 'modulepreload', crossorigin: true, href: `./${file}` },
        }))
    },
  },
})
