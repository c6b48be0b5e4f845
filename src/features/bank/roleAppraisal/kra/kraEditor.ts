/*
 * Keeps the weightages typed for a role's KRAs, shows them with a running total, checks them
 * against the role's limits and sends the chosen ones. The popup that hosts it loads the role and
 * its KRAs and hands them in through `subject`, which is read anew at each use. Only typed text is
 * stored; the numbers, the choice and the total are derived from it together with the server's
 * values. The employee's feedback is loaded separately and can be answered without touching the
 * form.
 */
import { loading } from '#frame/loader'
import { html, nothing, t, type View } from '#frame/view'
import { aborted } from '#server/errors'
import { Form } from '#ui/form'
import { beside, Fetched } from '#ui/states'
import { button, buttonRow, submitButton } from '../../staffButtons'
import { figureField } from '../parts'
import {
  getEmployeeFeedbackDetails,
  type Kra,
  type KraFeedback,
  type RoleDetails,
  type TeamRole,
  type Weightages,
} from './kra.server'
import { askReply, feedbackBoxes } from './kraFeedback'
import { krasWeight, renderKraList } from './kraList'
import { assignmentFault } from './rules'

/** The weightages that a RepA gives to a role's KRAs. A KRA with a weightage is chosen. */
export class KraEditor {
  readonly #host: View<{ details: TeamRole }, boolean>
  /** What was typed, by the KRA's id. */
  readonly #form: Form<Record<string, string>>
  readonly #subject: () => { role: RoleDetails; kras: Kra[] } | undefined
  /** What the employee wants changed. */
  readonly #wish: Fetched<KraFeedback | undefined>

  /** `subject` gives nothing until the role and its KRAs have come. */
  constructor(
    host: View<{ details: TeamRole }, boolean>,
    subject: () => { role: RoleDetails; kras: Kra[] } | undefined,
  ) {
    this.#host = host
    this.#subject = subject
    this.#wish = new Fetched(
      host,
      async () => {
        const { details } = host.options
        return details.feedback ? getEmployeeFeedbackDetails(details) : undefined
      },
      { isAddedTo: true },
    )
    // The fault concerns the weightages as a whole, not one field. There is nothing to check until
    // the subject has come.
    this.#form = new Form(host, {}, () => ({
      all: subject() && assignmentFault(this.#chosen, subject()!.role),
    }))
  }

  /**
   * An emptied field is an empty string and stays empty, because `??` falls back only where
   * nothing was typed. Untouched, a KRA with a user weightage of 0 and a default of 20 shows "20";
   * with both at 0 it is blank.
   */
  #textOf({ id, userWeightage, defaultWeightage }: Kra) {
    return this.#form.values[id] ?? String(userWeightage || defaultWeightage || '')
  }

  /**
   * Blank text and text that is not a number both count as 0, so the total is never NaN.
   */
  #asEntered = (kra: Kra) => ({ ...kra, userWeightage: Number(this.#textOf(kra)) || 0 })

  /**
   * A weightage of 0 means that the KRA is not chosen, so it is left out of what is sent.
   */
  get #chosen(): Weightages {
    return (this.#subject()?.kras ?? [])
      .map(this.#asEntered)
      .filter(({ userWeightage }) => userWeightage)
      .map(({ id, userWeightage }) => ({ id, userWeightage }))
  }

  /** Whether they differ from those that the role has. */
  get isChanged() {
    // Compares with the weightage stored for the user, not with the default. A stored 15 that was
    // emptied counts as 0 and is therefore a change. Without a subject the result is false.
    return !!this.#subject()?.kras.some(
      kra => this.#asEntered(kra).userWeightage !== (kra.userWeightage ?? 0),
    )
  }

  check = () => this.#form.check()

  get typed() {
    return this.#form.values
  }

  /** Goes on with what was typed in another editor. */
  take(typed: Record<string, string>) {
    // Works before the KRAs have loaded, since the values are kept by id.
    this.#form.set(typed)
  }

  /** `Form.send` with the chosen weightages. */
  async send(post: (chosen: Weightages) => Promise<string>) {
    // Without a subject the list would be empty, and posting it must not happen.
    if (!this.#subject()) throw aborted()
    return this.#form.send(() => post(this.#chosen))
  }

  #reply = async () => {
    // Reloads only after a reply has been sent, and only the feedback, so the typed weightages
    // remain.
    if (await askReply(this.#host, this.#host.options.details)) await this.#wish.load().finally(loading())
  }

  /**
   * The button goes away once there is a reply.
   */
  #feedback = (feedback: KraFeedback) =>
    feedback.employeeFeedback
      ? html`${feedbackBoxes(feedback)} ${feedback.repaFeedBack ? nothing : button('Reply', this.#reply)}`
      : html``

  fields() {
    const subject = this.#subject()
    if (!subject) return html``
    const { role, kras } = subject
    const { overallMinKRALimit: least, overallMaxKRALimit: most } = role
    // Taken from the original rows, because the copies passed to the list below hold numbers, in
    // which a blank field has already become 0.
    const texts = new Map(kras.map(kra => [kra.id, this.#textOf(kra)]))
    return html`
      ${beside(this.#wish, this.#feedback, t('The feedback did not load'))}
      <small>${t('Enter a weightage for each KRA that should count.')} ${most ? `${t('Number of KRAs')}: ${least} - ${most}` : ''}</small>
      ${renderKraList(kras.map(this.#asEntered), role.mainEaseKra, ({ id, kraDescription }) =>
        figureField(kraDescription || '-', '', this.#form.bind(String(id), { shown: texts.get(id) })),
      )}`
  }

  /** The running total, and the buttons. */
  foot() {
    // Without a subject there is no submit button either.
    const subject = this.#subject()
    if (!subject) return undefined
    return html`
      ${krasWeight(subject.kras.map(this.#asEntered), subject.role.mainEaseKra)}
      ${buttonRow(
        button('Cancel', () => this.#host.close()),
        submitButton('Submit'),
      )}`
  }
}
