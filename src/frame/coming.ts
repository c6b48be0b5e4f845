import { html, type TemplateResult } from 'lit'

/**
 * Where what is on its way holds up what stands below it. A login page grows upwards, and a part with its room kept doesn't
 * grow: nothing there moves.
 */
const growing = 'main:not(.login > main), .offcanvas-body, .has-room'

const awaited = new Set<Element>()
let held = new Set<Element>()

/**
 * Marks all that stands below something awaited: it comes with it, or it would move away under the finger. A style sheet
 * could find it by itself, but would look for it anew all over the page whenever anything there changes.
 */
function mark() {
  isDue = false
  const found = new Set<Element>()
  added.disconnect()
  for (const part of awaited) {
    const end = part.closest(growing)
    for (let above = part; end && above !== end; above = above.parentElement!) {
      const parent = above.parentElement!
      added.observe(parent, { childList: true })
      // A long list's further parts are out of sight.
      if (parent.matches('.long-list')) continue
      for (let next = above.nextElementSibling; next; next = next.nextElementSibling) found.add(next)
    }
  }
  for (const element of held) if (!found.has(element)) element.removeAttribute('data-held')
  for (const element of found) if (!held.has(element)) element.setAttribute('data-held', '')
  held = found
}

const added = new MutationObserver(mark)
let isDue = false

/** By then all that comes and goes together stands in the page. */
function markSoon() {
  if (!isDue) queueMicrotask(mark)
  isDue = true
}

class Coming extends HTMLElement {
  connectedCallback() {
    awaited.add(this)
    markSoon()
  }

  disconnectedCallback() {
    awaited.delete(this)
    markSoon()
  }
}

customElements.define('hr-coming', Coming)

/** Stands where something may come or not: what is below it waits until that is known. */
export const coming: TemplateResult = html`<hr-coming class="coming" hidden></hr-coming>`
