import { html, type TemplateResult } from 'lit'
import { t } from '#frame/translate'
import type { AnyView } from '#frame/view'
import { after } from '#session/scope'
import { avatar } from './person'
import { Fetched } from './states'

export interface FoundPerson {
  code: string
  name: string
  designation?: string
  photo?: string
}

const leastLength = 2

/** Finds people while the user types a part of a name or code. */
export class PersonSearch<T extends FoundPerson> {
  readonly #host: AnyView
  readonly #onChoose: (person: T) => void
  readonly #found: Fetched<T[] | undefined>
  #text = ''
  #cancel?: () => void

  constructor(host: AnyView, find: (text: string) => Promise<T[]>, onChoose: (person: T) => void) {
    this.#host = host
    this.#onChoose = onChoose
    this.#found = new Fetched(host, async () =>
      this.#text.length < leastLength ? undefined : find(this.#text),
    )
  }

  #search = (event: Event) => {
    this.#text = (event.target as HTMLInputElement).value.trim()
    this.#cancel?.()
    this.#cancel = after(250, this.#found.load, this.#host.signal)
  }

  #choose(person: T) {
    this.#text = ''
    this.#found.value = undefined
    this.#onChoose(person)
  }

  show(label = t('Name or code')): TemplateResult {
    return html`
      <div class="search">
        <i class="bi bi-search"></i>
        <input class="form-control" type="search" placeholder=${label} aria-label=${label} @input=${this.#search} />
      </div>
      ${this.#found.show(
        people => html`
          <div class="list-group">
            ${people?.map(
              person => html`
                <button class="list-group-item list-group-item-action" type="button" @click=${() => this.#choose(person)}>
                  ${avatar(person.name, person.photo)}
                  <span><b>${person.name}</b><small>${[person.designation, person.code].filter(Boolean).join(', ')}</small></span>
                </button>`,
            )}
          </div>`,
        { empty: { title: t('Nobody found'), text: t('Try another part of the name or the code.') } },
      )}`
  }
}
