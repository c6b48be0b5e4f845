import { sessionVars } from '#base/vars'
import type { AnyView } from '#frame/view'
import type { Id } from '#server/read'
import { Form } from '#ui/form'
import type { Competency } from './competencies.server'
import { entryOf } from './competencyScore'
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

  /** Keeps a rating that still lacks its comment, unless it is the one that is stored. */
  choose(competency: Competency, Rating: number) {
    const stored = entryOf(competency)
    const { Comment = '' } = this.of(competency.CompetencyId) ?? stored ?? {}
    const isStored = Rating === stored?.Rating && Comment === stored.Comment
    this.keep(competency.CompetencyId, isStored ? undefined : { Rating, Comment })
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
