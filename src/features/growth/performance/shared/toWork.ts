import { type AnyView, html, nothing, t } from '#frame/view'
import { type Container, isDone, isModerated } from './container'

/** What the user does in a step that waits for them, by its type. */
export const stepActions: Record<number, string | undefined> = {
  1: 'Create goals',
  2: 'Approve goals',
  3: 'Evaluate goals',
  4: 'Evaluate competencies',
}

/** On a sheet that was opened only to be read: the way to do what it waits for. */
export function toWork(host: AnyView, container: Container) {
  const label = stepActions[container.Type]
  if (!container.isView || isDone(container) || isModerated(container) || !label) return nothing
  const begin = () => {
    container.isView = false
    host.requestUpdate()
  }
  return html`<button class="btn btn-primary flex-fill" @click=${begin}>${t(label)}</button>`
}
