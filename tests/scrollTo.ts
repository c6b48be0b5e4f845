import { expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { button, requestCard } from './taps'

/** Scrolls a list that comes page by page until it shows the row, however many others stand before it. */
export async function scrollTo(row: Locator) {
  const rowsAtTheEnd = () => {
    if (!row.elements().length) window.scrollTo(0, document.body.scrollHeight)
    return row.elements()
  }
  await expect.poll(rowsAtTheEnd).not.toHaveLength(0)
  return row
}

/** Opens a request's card, and presses one of its own buttons: a card that was open before may close a frame later. */
export async function pressInCard(request: string, name: string) {
  const card = await scrollTo(requestCard(request))
  await card.click()
  await button(name, page.getByRole('article').filter({ has: card })).click()
}
