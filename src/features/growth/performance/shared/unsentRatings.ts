/*
 * Keeps ratings and comments that are not stored yet, in one form for each competency. A form is
 * kept under a name made of the step and the competency, so what waits can be found by step. A
 * choice goes into the form, and sending empties it.
 */
import { waitsUnder } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import type { Id } from '#server/read'
import { Form } from '#ui/form'
import type { PmsCompetency } from './competencies.server'
import { competencyEntry } from './competencyScore'
import { type Container, isReadOnly, stepName } from './container'
import { formEach } from './formEach'

interface Entry {
  Rating?: number
  Comment: string
}

const nameOf = (step: Container, competency: Id = '') => `ratings ${stepName(step)} ${competency}`

export const hasUnsentRatings = (step: Container) => waitsUnder(nameOf(step))

/** What is not stored yet, by competency: it stands there again when that is rated anew. */
export class UnsentRatings {
  readonly #entryOn

  constructor(host: AnyView, step: () => Container | undefined) {
    this.#entryOn = formEach(competency => {
      // The step is asked for anew on each call; without one, or on a read-only sheet, nothing is
      // kept.
      const keepAs = () => {
        const container = step()
        return container && !isReadOnly(container) ? nameOf(container, competency) : undefined
      }
      return new Form<Entry>(host, { Rating: undefined, Comment: '' }, () => ({}), { keepAs })
    })
  }

  of(competency: Id) {
    const entry = this.#entryOn(competency)
    return entry.isUnsent ? entry.values : undefined
  }

  /** Keeps a rating that still lacks its comment, unless it is the one that is stored. */
  choose(competency: PmsCompetency, Rating: number) {
    const stored = competencyEntry(competency)
    // A comment not sent yet goes before the stored one, so another rating doesn't lose it.
    const { Comment = '' } = this.of(competency.CompetencyId) ?? stored ?? {}
    const isStored = Rating === stored?.Rating && Comment === stored.Comment
    const entry = this.#entryOn(competency.CompetencyId)
    if (isStored) entry.reset()
    else entry.set({ Rating, Comment })
  }

  /**
   * Where storing fails, `reset` isn't reached and the entry remains.
   */
  async send(competency: Id, rated: Entry, store: () => Promise<void>) {
    const entry = this.#entryOn(competency)
    entry.set(rated)
    await entry.send(store)
    entry.reset()
  }
}
