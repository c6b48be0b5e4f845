import { unsentAt } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import { Form } from '#ui/form'
import { type Container, isReadOnly, stepName } from './container'

const placeOf = (container?: Container) =>
  container && !isReadOnly(container) ? `comment ${stepName(container)}` : undefined

/**
 * The comment that goes with the user's next step on a sheet. It waits for that step, whatever is looked at before: its
 * `send` runs the request that takes it along.
 */
export const stepComment = (host: AnyView, container?: Container) =>
  new Form(host, { text: '' }, () => ({}), {
    keepAs: () => placeOf(container),
  })

export const hasStepComment = (container: Container) => !!unsentAt(placeOf(container) ?? '')
