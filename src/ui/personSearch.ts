/*
 * Turns a search for people into the entries of a general search list, and hands the chosen person
 * back whole.
 */
import type { TemplateResult } from 'lit'
import { inOneLine } from '#base/lines'
import { t } from '#base/translate'
import type { AnyView } from '#frame/view'
import { avatar, faceOf } from './person'
import { type Entry, type Search, searchAndPick } from './searchList'

export interface FoundPerson {
  code: string
  name: string
  designation?: string
  photo?: string
}

type Options = Pick<Search<Entry>, 'id' | 'leastLength' | 'delay' | 'error' | 'isDisabled'>

/**
 * The entry carries the person along, so that the picture and the choice get the caller's own
 * object, with whatever fields `T` adds.
 */
const entryOf = <T extends FoundPerson>(person: T) => ({
  person,
  value: person.code,
  label: person.name,
  detail: inOneLine(person.designation, person.code),
})

/** Finds people while the user types a part of a name or code. */
export class PersonSearch<T extends FoundPerson> {
  readonly #host: AnyView
  readonly #find: (text: string) => Promise<T[]>
  readonly #onChoose: (person: T) => void

  constructor(host: AnyView, find: (text: string) => Promise<T[]>, onChoose: (person: T) => void) {
    this.#host = host
    this.#find = find
    this.#onChoose = onChoose
  }

  show(label = t('Name or code'), options: Options = {}): TemplateResult {
    return searchAndPick({
      ...options,
      label,
      noMatch: t('Nobody found'),
      choices: async text => (await this.#find(text)).map(entryOf),
      // `faceOf` also keeps the photo under the code, for screens whose replies bring none.
      picture: ({ person }) => avatar(person.name, faceOf(person.code, person.photo)),
      onChoose: ({ person }) => {
        this.#onChoose(person)
        // After the callback, so that the host is drawn with what the callback has changed in it.
        this.#host.requestUpdate()
      },
    })
  }
}
