import { black, contrast, white } from '#base/colors'
import { hardware } from '#device/hardware'

const pen = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })!

/** Whether white reads better there than black. Behind a popup the page can't be hit: its ground stands for it. */
function isDarkAt(height: number) {
  for (const element of document.elementsFromPoint(innerWidth / 2, height).reverse()) {
    pen.fillStyle = getComputedStyle(element).backgroundColor
    pen.fillRect(0, 0, 1, 1)
  }
  const parts = [...pen.getImageData(0, 0, 1, 1).data.subarray(0, 3)]
  const color = `#${parts.map(part => part.toString(16).padStart(2, '0')).join('')}`
  return contrast(color, white) > contrast(color, black)
}

/**
 * The phone writes its clock and battery over the app's upper edge, and its own buttons over the lower one. They follow
 * what stands there: another page, look or theme, the menu, the camera.
 */
export function colourSystemBars() {
  let waiting: ReturnType<typeof setTimeout>
  const look = () => hardware.colourSystemBars(isDarkAt(0), isDarkAt(innerHeight - 1)).catch(() => {})
  const changes = new MutationObserver(() => {
    clearTimeout(waiting)
    waiting = setTimeout(look, 50)
  })
  changes.observe(document.documentElement, {
    subtree: true,
    attributeFilter: ['data-bs-theme', 'hidden', 'id'],
  })
  look()
}
