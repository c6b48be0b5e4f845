import { html, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import type { AnyView } from '#frame/view'
import { type ApproverLevel, type ApproverQuestion, getApproverListForSelection } from './approvers.server'
import { select } from './choices'
import { Following } from './following'
import { Form } from './form'
import { avatar, faceOf } from './person'
import { coming, failedLine } from './states'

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
  readonly #form: Form<typeof noChoice>
  readonly #levels: Following<ApproverQuestion, ApproverLevel[]>

  /** `question` names the kind of request as soon as that is known. */
  constructor(host: AnyView, question: () => ApproverQuestion | false | undefined) {
    this.#form = new Form(host, noChoice)
    let kind = ''
    const ask = (asked: ApproverQuestion) => {
      // The choice for another kind is gone.
      if (kind && kind !== asked.subModule) this.#form.reset()
      kind = asked.subModule
      return getApproverListForSelection(asked)
    }
    this.#levels = new Following(host, question, ask, { hasFields: true })
  }

  /** The request's body with the chosen levels: `approverLevel1` and so on, or another name before the number. */
  insertApproverSelectionData<Body extends object>(body: Body, field = 'approverLevel'): Body {
    const chosen = Object.entries(this.#form.values).filter(([, approver]) => approver !== 'NA')
    return { ...body, ...Object.fromEntries(chosen.map(([level, approver]) => [field + level, approver])) }
  }

  /** `usual` names those who decide where there is nothing to choose. */
  show(usual?: TemplateResult): TemplateResult {
    const { value: levels = [], error, isLoading } = this.#levels
    if (!levels.length && isLoading) return coming
    const failed = failedLine(this.#levels, t('The approvers did not load'))
    // A server that refuses the choice may have one all the same.
    if (error || !levels.length) return html`${failed} ${error ? '' : usual}`
    const width = levels.length > 1 ? 'col-6' : 'col-12'
    return html`<div class="row" id="approver_sel_h">
      ${levels.map(level => html`<div class=${width}>${this.#level(level, levels.length > 1)}</div>`)}
    </div>`
  }

  #level({ level, usual, approvers }: ApproverLevel, isOneOfSeveral: boolean) {
    const label = t(isOneOfSeveral ? ordinals[level - 1]! : 'Approver')
    if (!approvers.length) return approverBox(label, { name: usual ?? '' })
    return select({
      label,
      choices: [
        { value: 'NA', label: usual || t(level === 1 ? 'Usual approver' : 'Nobody else') },
        // Those of another kind are no choice.
        ...(this.#levels.isLoading ? [] : approvers).map(({ value, name }) => ({
          value,
          label: name || value,
        })),
      ],
      ...this.#form.bind(`${level}`),
    })
  }
}
