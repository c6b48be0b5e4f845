import { readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'postcss'

/** The source as one text: what is not named in it is not shown by any screen. */
const readSource = (folder: string): string =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(ts|css|html)$/.test(file) && !/\.test\.ts$|theme\.css$/.test(file))
    .map(file => readFileSync(`${folder}/${file}`, 'utf8'))
    .join('\n')

/**
 * Leaves out the variables that nothing reads, and the rules for classes that no screen uses; `avatar-${size}` uses all
 * that begin so.
 */
export function unusedStyles(): Plugin {
  let source: string | undefined
  const known = new Map<string, boolean>()
  const isUsed = (name: string) => {
    source ??= readSource('src')
    if (!known.has(name)) {
      const start = name.slice(0, name.lastIndexOf('-') + 1)
      const word = new RegExp(`(?<![\\w-])${name}(?![\\w-])`)
      known.set(name, word.test(source) || (start !== '' && source.includes(`${start}\${`)))
    }
    return known.get(name)
  }
  return {
    postcssPlugin: 'unused-styles',
    OnceExit(root) {
      // Other sheets belong to libraries, which name their classes themselves.
      if (!root.source?.input.file?.endsWith('frame.scss')) return
      root.walkRules(rule => {
        const used = rule.selectors.filter(selector => {
          // What stands in :not() or :is() need not exist for the rule to apply.
          const plain = selector.replace(/:(not|is|where|has)\((?:[^()]|\([^()]*\))*\)/g, '')
          return [...plain.matchAll(/\.(-?[a-z_][\w-]*)/gi)].every(([, name]) => isUsed(name!))
        })
        if (!used.length) rule.remove()
        else if (used.length < rule.selectors.length) rule.selectors = used
      })
      const readers = `${root}${source}`
      root.walkDecls(/^--/, declaration => {
        if (!readers.includes(`var(${declaration.prop}`)) declaration.remove()
      })
    },
  }
}
