import { currentPage } from '#frame/pages'
import { toastAlert } from '#frame/toast'
import type { AnyView } from '#frame/view'
import { refusedAgain } from '#server/errors'

/** What was sent from popups without a clear answer: it waits for its popup as long as the page below stays. */
const waiting = new WeakMap<Element, Map<string, object>>()

/** What waits under a form's own name, and was sent without a clear answer. */
const doubtful = new WeakSet<object>()

/** Where a popup's form waits; nowhere for a page's, or where it can't be told for what the popup was opened. */
function placeOf(host: AnyView, number: number) {
  const popup = host.closest<AnyView>('[role="dialog"]')
  const page = currentPage()
  if (!popup || !page) return
  const known = waiting.get(page) ?? new Map<string, object>()
  waiting.set(page, known)
  try {
    return { known, name: JSON.stringify([popup.localName, popup.options, host.localName, number]) }
  } catch {
    return
  }
}

/** A form's doubt whether what it sent has arrived. `number` tells the form from others of its view. */
export class Doubt {
  /** It counts as changed until a record tells what has become of it: even an empty text may differ from that. */
  sent: object = {}
  #isOpen = false
  /** The user has gone on with the form since. */
  #isResumed = false
  /** Where the values wait for the user, who has gone to look. */
  #place?: ReturnType<typeof placeOf>
  readonly #host: AnyView
  readonly #number: number
  /** A form that comes after its view was first drawn isn't there yet when the popup opens once more: the user is asked. */
  readonly #isLate: boolean

  constructor(host: AnyView, number: number) {
    this.#host = host
    this.#number = number
    this.#isLate = host.hasUpdated
  }

  get isOpen() {
    return this.#isOpen
  }

  /** The form still holds what was sent, and nothing else. */
  get isUntouched() {
    return this.#isOpen && !this.#isResumed
  }

  /** The popup may close: it opens once more with what was sent. What was typed since would go with the page. */
  get isWaiting() {
    return !!this.#place && !this.#isResumed
  }

  begin(sent: object) {
    this.sent = sent
    this.#isOpen = true
    this.#isResumed = false
    this.#place = this.#isLate ? undefined : placeOf(this.#host, this.#number)
  }

  resume() {
    this.#isResumed = true
  }

  end() {
    this.sent = {}
    this.#isOpen = false
    this.#place = undefined
  }

  /** The popup closes. */
  keep(values: object) {
    this.#place?.known.set(this.#place.name, values)
  }

  /** The popup opens: gives what waits for it, and says why. */
  take() {
    const { known, name } = placeOf(this.#host, this.#number) ?? {}
    const sent = name && known?.get(name)
    if (!sent) return
    known!.delete(name)
    this.#reopen(sent)
    return sent
  }

  /** The values wait under the form's own name. */
  note(values: object) {
    if (this.#isOpen) doubtful.add(values)
  }

  /** They are back in the form. */
  recall(values: object) {
    if (!this.#isOpen && doubtful.has(values)) this.#reopen(values)
  }

  #reopen(sent: object) {
    toastAlert(refusedAgain(''), 5000)
    this.sent = sent
    this.#isOpen = true
    this.#isResumed = false
  }
}
