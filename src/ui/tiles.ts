import { ref } from 'lit/directives/ref.js'

function fit(tiles: HTMLElement) {
  const { style } = tiles
  const isTooNarrow = () =>
    [tiles, ...tiles.children].some(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth)
  style.removeProperty('--fitting')
  style.removeProperty('--tight')
  // Equal columns, however long one word is.
  style.setProperty('--least', '0px')
  if (!isTooNarrow()) return
  style.setProperty('--tight', '.6875rem')
  if (!isTooNarrow()) return
  style.removeProperty('--tight')
  let columns = Number(getComputedStyle(tiles).getPropertyValue('--columns'))
  while (isTooNarrow() && columns > 1) style.setProperty('--fitting', `${--columns}`)
}

const resized = new ResizeObserver(changes => {
  requestAnimationFrame(() => {
    for (const { target } of changes) fit(target as HTMLElement)
  })
})

/** On `.tiles`: all as wide; smaller text, then fewer side by side, where the words are long or the text is large. */
export const fitted = ref(tiles => tiles && resized.observe(tiles))
