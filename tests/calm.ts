import { onTestFinished, vi } from 'vitest'
import { isSettled } from '#frame/pages'
import type { Suite } from '#suite/suite'

const signs = '[aria-busy=true], .placeholder-glow, .coming, [data-late], #loaderRegion:not([hidden])'

/** Rows far from sight follow once somebody comes nearer than 1,500 px: what they show as loading may have come long ago. */
function isFar(sign: Element) {
  const rows = sign.parentElement?.closest('.long-list > *')
  if (!rows) return false
  const { top, bottom } = rows.getBoundingClientRect()
  return bottom < -1500 || top > innerHeight + 1500
}

/** Waits until the page asks for nothing more, shows what it got, and stands still. It doesn't wait for what is held back. */
export async function untilCalm(suite: Suite, timeout = 60_000) {
  let shown = ''
  const isCalm = async () => {
    const before = shown
    // What has come is drawn with the next frame, and a busy machine takes long to make one.
    await new Promise(requestAnimationFrame)
    shown = `${suite.log.length} ${document.body.innerHTML}`
    const isLoading = !suite.held && [...document.querySelectorAll(signs)].some(sign => !isFar(sign))
    return shown === before && isSettled() && !suite.answering && !isLoading
  }
  await vi.waitUntil(isCalm, { interval: 30, timeout })
}

/** What stands below a part that is on its way waits for it, however busy the machine is. */
export function waitWithoutLimit() {
  const endless = document.head.appendChild(document.createElement('style'))
  endless.textContent = '[data-held] { animation-duration: 1000s !important }'
  onTestFinished(() => endless.remove())
}
