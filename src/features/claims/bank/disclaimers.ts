import { stays } from '#frame/unsent'
import { type AnyView, html, nothing, t } from '#frame/view'
import { radios } from '#ui/choices'
import { tick } from '#ui/field'
import { section } from '#ui/section'

interface DisclaimerSet {
  general: string[]
  /** Its answer "Yes" brings the further ones. */
  question?: string
  /** Set where the claim was saved with the answer "Yes". */
  isAnswered?: boolean
  further: string[]
}

/** Where there is a question, it is the third text. */
export const disclaimerSet = (notes: string[], hasQuestion = false): DisclaimerSet =>
  hasQuestion
    ? { general: notes.slice(0, 2), question: notes[2], further: notes.slice(3) }
    : { general: notes, further: [] }

/** Those of a claim that was sent, to read. */
export const acceptedDisclaimers = (notes: { note: string; isTicked: boolean }[]) =>
  notes.length
    ? section(
        { title: t('Disclaimer') },
        html`<div class="stack small">
          ${notes.map(({ note, isTicked }) => tick({ label: t(note), isOn: isTicked, isDisabled: true, onChange: () => {} }))}
        </div>`,
      )
    : nothing

export const allAccepted = (notes: string[]) =>
  acceptedDisclaimers(notes.map(note => ({ note, isTicked: true })))

/** Above a bar's buttons: what one of them waits for. */
export const reminderLine = (text: string) =>
  html`<small class="d-block w-100 text-center" style="order: -1">${text}</small>`

/** What a claimant agrees to before a claim can be submitted. */
export class Disclaimers {
  readonly #host: AnyView
  readonly #notes: () => string[] | undefined
  readonly #sort: (notes: string[]) => DisclaimerSet
  /** By their places among the boxes on show. */
  #ticked: number[] = []
  #answer?: string

  /** `notes` gives nothing until the server has named them. */
  constructor(
    host: AnyView,
    notes: () => string[] | undefined,
    sort: (notes: string[]) => DisclaimerSet = notes => disclaimerSet(notes),
  ) {
    this.#host = host
    this.#notes = notes
    this.#sort = sort
    stays<[number[], string | undefined]>(host, 'disclaimers', {
      get: () => [this.#ticked, this.#answer],
      set: ([ticked, answer]) => {
        this.#ticked = ticked
        this.#answer = answer
      },
    })
  }

  clear() {
    this.#ticked = []
    this.#answer = undefined
  }

  get #set() {
    const notes = this.#notes()
    return notes && this.#sort(notes)
  }

  /** Whether the question is answered with "Yes". */
  get isYes() {
    return this.#answer ? this.#answer === 'Yes' : !!this.#set?.isAnswered
  }

  get #boxes() {
    const { general = [], further = [] } = this.#set ?? {}
    return this.isYes ? [...general, ...further] : general
  }

  get isAccepted() {
    return !!this.#set && this.#boxes.every((_, place) => this.#ticked.includes(place))
  }

  isTicked(place: number) {
    return this.#ticked.includes(place)
  }

  #box(label: string, place: number) {
    return tick({
      label,
      isOn: this.isTicked(place),
      onChange: isOn => {
        this.#ticked = isOn ? [...this.#ticked, place] : this.#ticked.filter(other => other !== place)
        this.#host.requestUpdate()
      },
    })
  }

  #question(label: string, { general }: DisclaimerSet) {
    return radios({
      id: 'apronQuestion',
      label: t(label),
      value: this.isYes ? 'Yes' : 'No',
      choices: ['No', 'Yes'].map(value => ({ value, label: t(value) })),
      isInline: true,
      onChange: answer => {
        this.#answer = answer
        this.#ticked = this.#ticked.filter(place => place < general.length)
        this.#host.requestUpdate()
      },
    })
  }

  /** What waits for them says so: they may lie out of sight. */
  reminder(text = t('Tick every disclaimer to submit.')) {
    return this.#set && !this.isAccepted ? reminderLine(text) : nothing
  }

  /** The button that sends what they are for. */
  button(label: string, send: () => unknown, isReady = true) {
    return html`${isReady ? this.reminder() : nothing}
      <button class="btn btn-primary px-3 flex-fill" ?disabled=${!isReady || !this.isAccepted} @click=${send}>${label}</button>`
  }

  /**
   * An approver, who ticks them too, reads whose words they are. The question comes first: it has an answer from the start,
   * and nobody would look for it below the last box.
   */
  show({ isApproval = false } = {}) {
    const set = this.#set
    if (!set?.general.length) return nothing
    const boxes = this.#boxes.map((note, place) => this.#box(isApproval ? `“${t(note)}”` : t(note), place))
    return section(
      { title: t('Disclaimer') },
      html`<div class=${isApproval ? 'stack small' : 'card card-body gap-2'}>
        ${isApproval ? html`<span>${t('The claimant has declared this. Tick each one that you have read:')}</span>` : nothing} ${set.question ? this.#question(set.question, set) : nothing} ${boxes}
      </div>`,
    )
  }
}
