/**
 * Parts that change how others look, wherever they stand. A style sheet could ask for them by `:has`, but would look for
 * them all over the page with each row that comes.
 */
const telling = {
  'has-actions': '.app-actions',
  'has-tabs': '#menuV2Region .app-tabs',
  'has-tab-count': '#menuV2Region .count',
}

let isDue = false

function mark() {
  isDue = false
  const app = document.querySelector('.app')
  for (const [name, part] of Object.entries(telling)) app?.classList.toggle(name, !!app.querySelector(part))
}

/** Says in the page which of these parts stand there by now; whatever draws one calls it. */
export function markTelling() {
  if (!isDue) queueMicrotask(mark)
  isDue = true
}
