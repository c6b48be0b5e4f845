import { giveUp, waitingEntries } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import { Form } from '#ui/form'
import { type Container, isReadOnly, stepName } from './container'

/**
 * The comment that goes with the user's next step on a sheet. It waits for that step, whatever is looked at before: its
 * `send` runs the request that takes it along.
 */
export function stepComment(host: AnyView, container?: Container) {
  const name = container && `comment ${stepName(container)}`
  // It went with the step as the phone ended the app, or can't go any more.
  if (name && container.Status === 3 && waitingEntries().some(({ places }) => places.includes(name)))
    giveUp({ places: [name] })
  return new Form(host, { text: '' }, () => ({}), {
    keepAs: () => (container && !isReadOnly(container) ? name : undefined),
  })
}
