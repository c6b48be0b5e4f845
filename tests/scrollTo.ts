import { expect } from 'vitest'
import type { Locator } from 'vitest/browser'

/** Scrolls a list that comes page by page until it shows the row, however many others stand before it. */
export async function scrollTo(row: Locator) {
  const rowsAtTheEnd = () => {
    if (!row.elements().length) window.scrollTo(0, document.body.scrollHeight)
    return row.elements()
  }
  await expect.poll(rowsAtTheEnd).not.toHaveLength(0)
  return row
}
