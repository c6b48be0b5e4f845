import { readdirSync, readFileSync } from 'node:fs'
import type { Plugin, Root } from 'postcss'

/** The source as one text: what is not named in it is not shown by any screen. */
const readSource = (folder: string): string =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(ts|css|html)$/.test(file) && !/\.test\.ts$|theme\.css$/.test(file))
    .map(file => readFileSync(`${folder}/${file}`, 'utf8'))
    .join('\n')

/** All words of the source. One with a value in it, as `text-${colour}-emphasis`, stands for every word of its kind. */
function wordsOf(source: string) {
  const words = new Set(source.match(/[\w-]+/g))
  const filled = new Set(source.match(/(?<![\w-])[a-z][a-z-]*-\$\{[^{}]*\}[\w-]*/g))
  const kinds = [...filled].map(word => new RegExp(`^${word.replace(/\$\{.*\}/, '\\w+')}$`))
  return (name: string) => words.has(name) || kinds.some(kind => kind.test(name))
}

/** Takes out the variables that a later rule sets anew for the same elements, as the look does with many of Bootstrap's. */
function dropReplaced(root: Root) {
  const replaced = new Set<string>()
  for (const rule of root.nodes.toReversed()) {
    if (rule.type !== 'rule') continue
    for (const node of rule.nodes.toReversed()) {
      if (node.type !== 'decl' || !node.prop.startsWith('--')) continue
      const places = rule.selectors.map(selector => `${selector} ${node.prop}`)
      // `[data-bs-theme]` stands for the light and the dark one.
      const isReplaced = (place: string) => replaced.has(place) || replaced.has(place.replace(/=\w+\]/, ']'))
      if (places.every(isReplaced)) node.remove()
      else for (const place of places) replaced.add(place)
    }
  }
}

/** Leaves out the variables that nothing reads, and the rules for classes that no screen uses. */
export function unusedStyles(): Plugin {
  const source = readSource('src')
  const isUsed = wordsOf(source)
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
      dropReplaced(root)
      // What has gone may have been the only reader of others.
      for (let readers = ''; readers !== `${root}${source}`; ) {
        readers = `${root}${source}`
        root.walkDecls(/^--/, declaration => {
          if (!readers.includes(`var(${declaration.prop}`)) declaration.remove()
        })
      }
    },
  }
}
