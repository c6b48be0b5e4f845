/*
 * Draws icons into the source text as inline SVG, so the running app fetches no icon files. It
 * runs before other plugins, while the markup still stands as it was written.
 */
import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const drawing = (name: string) => {
  const svg = readFileSync(`node_modules/bootstrap-icons/icons/${name}.svg`, 'utf8')
  // The outer tag is dropped because `svg` writes its own.
  return svg.slice(svg.indexOf('>') + 1, svg.lastIndexOf('</svg>')).replace(/\s*\n\s*/g, '')
}

const svg = (name: string, classes = '') =>
  `<svg class="bi bi-${name}${classes}" aria-hidden="true" width="1em" height="1em" fill="currentColor" viewBox="0 0 16 16">${drawing(name)}</svg>`

/** Puts the drawing of each icon where `<i class="bi bi-sun"></i>` or `icon('sun')` stands in the source. */
export const icons = (): Plugin => ({
  name: 'icons',
  enforce: 'pre',
  transform: {
    filter: { id: /\/src\/.*\.ts$/ },
    handler(code) {
      if (!code.includes('bi-') && !code.includes('icon(')) return
      // A class with `$` in it isn't matched, as its value is unknown during the build; the search
      // below then finds the tag and stops the build.
      const drawn = code
        .replace(/<i class="bi bi-([\w-]+)([^"$]*)"><\/i>/g, (_, name, more) => svg(name, more))
        .replace(/\bicon\('([\w-]+)'\)/g, (_, name) => `icon('${name}', \`${svg(name)}\`)`)
      const [undrawn] = drawn.match(/<i [^>]*\bbi-[^>]*>/) ?? []
      if (undrawn)
        this.error(`An icon is written <i class="bi bi-sun"></i>, and has no other attributes: ${undrawn}`)
      return { code: drawn, map: null }
    },
  },
})
