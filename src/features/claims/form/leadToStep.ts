import { isFocusFree } from '#frame/focus'
import type { AnyView } from '#frame/view'

/** The step before has gone, and the focus with it: it goes to the heading of this one, which a screen reader then reads. */
export async function leadToStep(step: AnyView) {
  await step.updateComplete
  const heading = step.querySelector('h2')
  if (!heading || !isFocusFree()) return
  heading.tabIndex = -1
  heading.focus({ preventScroll: true })
}
