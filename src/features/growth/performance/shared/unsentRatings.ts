import { sessionVars } from '#base/vars'
import type { AnyView } from '#frame/view'
import type { Id } from '#server/read'
import { Form } from '#ui/form'
import { type Container, isReadOnly, stepName } from './container'

interface Entry {
  Rating?: number
  Comment: string
}

const nameOf = (step: Container) => `ratings ${stepName(step)}`

export const hasUnsentRatings = (step: Container) => !!sessionVars.unsent?.[nameOf(step)]

/** What is not stored yet, by competency: it stands there again when that is rated anew. */
export class UnsentRatings {
  readonly #form

  constructor(host: AnyView, step: () => Container | undefined) {
    const keepAs = () => {
      const container = step()
      return container && !isReadOnly(container) ? nameOf(container) : undefined
    }
    const entries: Record<string, Entry | undefined> = {}
    this.#form = new Form(host, { entries }, () => ({}), { keepAs })
  }

  of(competency: Id) {
    return this.#form.values.entries[competency]
  }

  keep(competency: Id, entry?: Entry) {
    this.#form.set({ entries: { ...this.#form.values.entries, [competency]: entry } })
  }

  async send(competency: Id, entry: Entry, store: () => Promise<unknown>) {
    this.keep(competency, entry)
    await store()
    this.keep(competency)
  }
}
