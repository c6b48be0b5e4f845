import { ref } from 'lit/directives/ref.js'

function fit(tiles: HTMLElement) {
  const { style } = tiles
  style.removeProperty('--fitting')
  let columns = Number(getComputedStyle(tiles).getPropertyValue('--columns'))
  while (tiles.scrollWidth > tiles.clientWidth && columns > 1) style.setProperty('--fitting', `${--columns}`)
}

const resized = new ResizeObserver(changes => {
  requestAnimationFrame(() => {
    for (const { target } of changes) fit(target as HTMLElement)
  })
})

/** On `.tiles`: fewer stand side by side where the words are long or the text is large. */
export const fitted = ref(tiles => tiles && resized.observe(tiles))
