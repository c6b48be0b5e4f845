/**
 * Parts that change how others look, wherever they stand. A style sheet could ask for them by `:has`, but would look for
 * them all over the page with each row that comes.
 */
const telling = {
  'has-actions': '.app .app-actions',
  'has-tabs': '#menuV2Region .app-tabs',
  'has-tab-count': '#menuV2Region .count',
}

const found = new Map<string, Element | null>()

/** Says in the page which of these parts stand there by now; whatever draws one calls it with itself. */
export function markTelling(drawn: Element) {
  for (const [name, part] of Object.entries(telling)) {
    const before = found.get(name)
    if (before?.isConnected) continue
    // Where one has gone, another may have stood there all along.
    const now = (before ? document : drawn).querySelector(part)
    found.set(name, now)
    document.querySelector('.app')?.classList.toggle(name, !!now)
  }
}
