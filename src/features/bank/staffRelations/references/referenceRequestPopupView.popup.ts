/*
 * Shows one reference in a dialog and lets the user send whatever is due from them. The details
 * are fetched by request number, and `turn` works out from them and from `side` whether a
 * response, a final action or nothing is to be sent. That one value decides which form is drawn,
 * whether there is a Submit button and which of the two forms `submit` checks and sends. The list
 * row supplies the person, the status and the dates of the request, so these don't wait for the
 * details.
 */
import { type Day, dayOf, today } from '#base/days'
import { html, nothing, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { countedText, type TextRule, textFault } from '#ui/countedText'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { button, buttonRow, isConfirmed } from '../../staffButtons'
import { caseFacts, dateText, heading, inset, passage, personRow, statusLine } from '../caseParts'
import { pastDayFault } from '../dayFault'
import { referenceDateOrder } from './referenceLists'
import {
  getEmpReferenceDetails,
  type Reference,
  type ReferenceRow,
  submitFinalAction,
  submitReply,
} from './references.server'

/**
 * `value` is what the server stores as `finalAction`, so the same rows serve the choice in the
 * form and the reading of an action already taken.
 */
const finalActions = [
  { value: '1', label: 'Warning letter', dateLabel: 'Date of the warning letter' },
  { value: '2', label: 'Initiation', dateLabel: 'Date of initiation' },
  { value: '3', label: 'Drop', dateLabel: 'Date of the drop' },
]

/**
 * Gives undefined for '' and for a value not in the list; `turn` and `takenAction` both treat that
 * as no final action yet.
 */
const actionOf = (chosen: string) => finalActions.find(({ value }) => value === chosen)

/**
 * The rule goes both to the field and to the form's check, so the limit shown while typing is the
 * one applied on submitting.
 */
const responseRule: TextRule = { name: 'response', maxLength: 1000, kind: 'reff' }
const remarkRule: TextRule = { name: 'remark', maxLength: 1000, kind: 'reff' }

/**
 * The action's own `dateLabel` becomes the key of the date: for '3' the facts read "Final action:
 * Drop" and "Date of the drop".
 */
function takenAction({ finalAction, actionDate, remark }: Reference) {
  const action = actionOf(finalAction)
  if (!action) return nothing
  return inset(t('Final action'), [
    caseFacts({
      'Final action': t(action.label),
      [action.dateLabel]: dateText(actionDate, referenceDateOrder),
    }),
    passage(t('Remark'), remark),
  ])
}

/** A reference: the employee answers it once, and then HR takes the final action. */
export default class ReferencePopup extends View<
  { refDetails: ReferenceRow; side: 'hr' | 'employee' },
  boolean
> {
  private reference = new Fetched(this, () => getEmpReferenceDetails(this.row.requestNo))

  private answer = new Form(this, { response: '' }, ({ response }) => ({
    response: textFault(response, responseRule),
  }))

  /**
   * The date is checked only once an action is chosen, since its field isn't drawn before that and
   * a fault there would have no place to appear.
   */
  private action = new Form(
    this,
    { finalAction: '', actionDate: '', remark: '' },
    ({ finalAction, actionDate, remark }) => ({
      finalAction: !finalAction && 'Please select a final action.',
      actionDate: !!finalAction && this.actionDateFault(actionDate),
      remark: textFault(remark, remarkRule),
    }),
  )

  private get row() {
    return this.options.refDetails
  }

  /**
   * Serves both as the `min` of the date field and as the bound in `actionDateFault`, so the two
   * must keep using the same day.
   */
  private get firstDay() {
    const { createdDate } = this.row
    return createdDate ? dayOf(createdDate) : undefined
  }

  /**
   * Days compare as text, year first: '2026-12-25' is below '2026-12-26' and is refused, while the
   * day of the request itself passes. With no creation date the bound is '', and no text is below
   * that.
   */
  private actionDateFault(day: Day) {
    return (
      pastDayFault(day) || (day < (this.firstDay ?? '') && 'The date cannot be before the request was made.')
    )
  }

  /** What this user has to send now, if anything. */
  private get turn() {
    // The two sides read a missing response differently. For HR only '' means unanswered, so
    // undefined still lets them take the final action; the employee may respond on '' and on
    // undefined alike. A known final action ends both turns.
    const reference = this.reference.value
    if (!reference || actionOf(reference.finalAction)) return undefined
    if (this.options.side === 'hr') return reference.response === '' ? undefined : 'action'
    return reference.response ? undefined : 'response'
  }

  /**
   * The check comes before the question, so nobody is asked to confirm a form with faults. Faults
   * and a declined confirmation both return early, leaving the popup open with its entries.
   */
  private submit = async () => {
    const { requestNo } = this.row
    if (this.turn === 'response') {
      if (!this.answer.check() || !(await isConfirmed('Are you sure you want to submit this response?')))
        return
      await this.answer.send(({ response }) => submitReply(requestNo, response))
    } else {
      if (!this.action.check() || !(await isConfirmed('Are you sure you want to take this final action?')))
        return
      await this.action.send(action => submitFinalAction(requestNo, action))
    }
    this.close(true)
  }

  /**
   * A new choice empties the date, because a date entered for a warning letter would otherwise
   * stay on under the label of another action.
   */
  private actionFields() {
    const form = this.action
    const chosen = actionOf(form.values.finalAction)
    return html`
      ${heading('Final action')}
      ${select({
        label: t('Action'),
        empty: t('Select'),
        choices: finalActions.map(({ value, label }) => ({ value, label: t(label) })),
        ...form.bind('finalAction', () => form.set({ actionDate: '' })),
      })}
      ${
        chosen
          ? field({
              label: t(chosen.dateLabel),
              type: 'date',
              min: this.firstDay,
              max: today(),
              ...form.bind('actionDate'),
            })
          : nothing
      }
      ${countedText(remarkRule, { label: t('Remark'), ...form.bind('remark') })}`
  }

  /**
   * The order of the cases matters: an employee whose turn it is has '' or undefined here too, and
   * must get the field rather than the note or nothing.
   */
  private response({ response, responseDate }: Reference) {
    if (this.turn === 'response')
      return countedText(responseRule, { label: t('Your response'), ...this.answer.bind('response') })
    if (response === undefined) return nothing
    if (!response) return html`<p class="box">${t('The employee has not responded yet.')}</p>`
    return inset(t('Response'), [
      passage(t('Response'), response),
      caseFacts({ 'Responded on': dateText(responseDate, referenceDateOrder) }),
    ])
  }

  private details = (reference: Reference) => html`
    ${caseFacts({
      'Request No.': this.row.requestNo,
      'Reference date': dateText(this.row.referenceDate, referenceDateOrder),
      'Raised by': reference.initiatorName,
      'Raised on': dateText(this.row.createdDate, referenceDateOrder),
      Purpose: this.row.purposeName,
    })}
    ${passage(t('Description'), reference.description)} ${this.response(reference)}
    ${this.turn === 'action' ? this.actionFields() : takenAction(reference)}`

  override render() {
    return sheet(this, {
      title: t('Reference'),
      body: html`<div class="form">
        ${personRow(this.row)} ${statusLine(this.row.status)} ${this.reference.show(this.details)}
      </div>`,
      foot: buttonRow(this.turn && button('Submit', this.submit, 'main')),
    })
  }
}
