import { vi } from 'vitest'
import { isSettled } from '#frame/pages'
import type { Suite } from '#suite/suite'

/** Waits until the page asks for nothing more and shows what it got. */
export async function untilCalm(suite: Suite) {
  let asked = -1
  const isCalm = () => {
    const before = asked
    asked = suite.log.length
    const isLoading = document.querySelector('.placeholder-glow, #loaderRegion:not([hidden])')
    return asked === before && isSettled() && !isLoading
  }
  await vi.waitUntil(isCalm, { interval: 100, timeout: 60_000 })
}
