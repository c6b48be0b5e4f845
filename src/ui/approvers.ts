import { html, nothing, type TemplateResult } from 'lit'
import { whenNetworkIsBack } from '#base/networkBack'
import { t } from '#base/translate'
import type { AnyView } from '#frame/view'
import { isAborted, isUnreached } from '#server/errors'
import { type ApproverLevel, type ApproverQuestion, getApproverListForSelection } from './approvers.server'
import { select } from './choices'
import { Form } from './form'
import { avatar, faceOf } from './person'
import { coming } from './states'

const ordinals = ['1st approver', '2nd approver', '3rd approver']

/** What the server is to receive by level; "NA" where nobody was chosen. */
const noChoice = { '1': 'NA', '2': 'NA', '3': 'NA' }

interface Decider {
  name: string
  code?: string
  photo?: string
}

const approverBox = (label: string, { name, code = '', photo }: Decider) => html`
  <div class="box">
    ${avatar(name, faceOf(code, photo), 'sm')}<span><small>${label}</small><b>${name}</b></span>
  </div>`

/** Those who decide on a request, where there is nothing to choose. */
export const approverBoxes = (people: Decider[]): TemplateResult => html`
  <div class="row">
    ${people.map(
      person =>
        html`<div class=${people.length > 1 ? 'col-6' : 'col-12'}>${approverBox(t('Approver'), person)}</div>`,
    )}
  </div>`

/** The choice of who decides on a request, for up to three levels. A form holds one and shows it. */
export class Approvers {
  #levels: ApproverLevel[] = []
  #isAsking = false
  #asked?: string
  #latest = 0
  #retry?: () => void
  readonly #host: AnyView
  readonly #form: Form<typeof noChoice>

  constructor(host: AnyView) {
    this.#host = host
    this.#form = new Form(host, noChoice)
  }

  /** Finds who may decide on a kind of request; the choice for another kind is gone. */
  async ask(question: ApproverQuestion) {
    const mine = ++this.#latest
    const { module, subModule } = question
    const asked = `${module} ${subModule}`
    if (this.#asked && asked !== this.#asked) this.#form.reset()
    this.#asked = asked
    this.#levels = []
    this.#retry = undefined
    this.#isAsking = true
    this.#host.requestUpdate()
    try {
      const levels = await getApproverListForSelection(question)
      if (mine === this.#latest) this.#levels = levels
    } catch (error) {
      if (mine === this.#latest && !isAborted(error)) {
        this.#retry = () => this.ask(question)
        if (isUnreached(error)) whenNetworkIsBack(() => this.#host.isConnected && this.#retry?.())
      }
    }
    if (mine === this.#latest) this.#isAsking = false
    this.#host.requestUpdate()
  }

  /** The request's body with the chosen levels: `approverLevel1` and so on, or another name before the number. */
  insertApproverSelectionData<Body extends object>(body: Body, field = 'approverLevel'): Body {
    const chosen = Object.entries(this.#form.values).filter(([, approver]) => approver !== 'NA')
    return { ...body, ...Object.fromEntries(chosen.map(([level, approver]) => [field + level, approver])) }
  }

  show(): TemplateResult | typeof nothing {
    if (this.#retry)
      return html`<p class="box justify-content-between" id="approver_sel_h" role="alert">
        ${t('The approvers did not load')}
        <button class="btn btn-link" type="button" @click=${this.#retry}>${t('Retry')}</button>
      </p>`
    if (!this.#levels.length) return this.#isAsking ? coming : nothing
    const width = this.#levels.length > 1 ? 'col-6' : 'col-12'
    return html`<div class="row" id="approver_sel_h">
      ${this.#levels.map(level => html`<div class=${width}>${this.#level(level)}</div>`)}
    </div>`
  }

  #level({ level, usual, approvers }: ApproverLevel) {
    const label = t(this.#levels.length > 1 ? ordinals[level - 1]! : 'Approver')
    if (!approvers.length) return approverBox(label, { name: usual ?? '' })
    return select({
      label,
      choices: [
        { value: 'NA', label: usual || t(level === 1 ? 'The usual one' : 'Nobody else') },
        ...approvers.map(({ value, name }) => ({ value, label: name || value })),
      ],
      ...this.#form.bind(`${level}`),
    })
  }
}
