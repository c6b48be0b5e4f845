import type { AnyView } from '#frame/view'

/** The step before has gone, and the focus with it: it goes to the heading of this one, which a screen reader then reads. */
export async function leadToStep(step: AnyView) {
  await step.updateComplete
  const heading = step.querySelector('h2')
  if (!heading || document.activeElement !== document.body) return
  heading.tabIndex = -1
  heading.focus({ preventScroll: true })
}
