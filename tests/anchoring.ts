import { onTestFinished } from 'vitest'

/** As in browsers that don't hold what is read in its place by themselves. */
export function withoutAnchoring() {
  document.body.style.overflowAnchor = 'none'
  onTestFinished(() => void document.body.style.removeProperty('overflow-anchor'))
}
