/*
 * Begins a new application with the choice of a child, then leaves the remaining steps to
 * `ApplicationPopup`. The chosen child becomes `dependant`, from which the base class finds the
 * earlier application, and its details refill the form.
 */
import { dotted } from '#base/lines'
import { mayDiscard, tell } from '#frame/popups'
import { html, t } from '#frame/view'
import { radios } from '#ui/choices'
import { Form } from '#ui/form'
import { Steps } from '#ui/steps'
import { hasRequest, isSpecialChild } from '../rules'
import type { ScholarshipDependant } from '../scholarship.server'
import { ApplicationPopup, formSteps, type ScholarshipKind } from './applicationPopup'

const aboutChild = (child: ScholarshipDependant) =>
  dotted(
    child.relation,
    isSpecialChild(child) && t('Differently abled'),
    hasRequest(child) && t('Already applied'),
  )

/** A new application, which begins with the choice of the child. */
export default class ApplyScholarship extends ApplicationPopup<{ dependants: ScholarshipDependant[] }> {
  protected readonly kind: ScholarshipKind = {
    title: 'Apply for scholarship',
    approverFields: { name: 'name', level: 'sequenceNo' },
    isNewFileFixed: false,
  }
  /**
   * The child's step must stay first: `leaveStep` and `step` handle index 0 here and pass every
   * other index to the base class.
   */
  protected readonly steps = new Steps<string>(this, ['Child', ...formSteps])

  /**
   * It has no values of its own; the fault is read from `dependant`.
   */
  private childCheck = new Form(this, {}, () => ({ child: !this.dependant && 'Please select a child' }))

  private onSelectDependant = async (child: ScholarshipDependant) => {
    // Puts the mark back on the earlier choice.
    this.requestUpdate()
    if (hasRequest(child)) return tell('Scholarship is already applied for this child', 'Warning')
    // The details are another child's.
    if (!(await mayDiscard(this))) return
    // Set before the earlier application is awaited, as that is looked up by `dependant`. With no
    // earlier details the form starts empty.
    this.dependant = child
    this.details.startWith((await this.earlier.answer())?.details ?? {})
    // The child's name is filled in, not entered: it alone is no reason to ask before closing.
    this.details.form.preset({ nameOfChild: child.name })
  }

  protected override async leaveStep() {
    if (this.steps.index) return super.leaveStep()
    if (this.childCheck.check()) this.steps.next()
  }

  /**
   * The choice is locked once a draft exists, because the draft was saved for this child.
   */
  protected override step() {
    if (this.steps.index) return super.step()
    return radios({
      ...this.childCheck.mark('child'),
      label: t('Who is it for?'),
      value: this.dependant,
      choices: this.options.dependants.map(child => ({
        value: child,
        label: child.name || t('Child'),
        detail: html`<span class="d-block mb-1">${aboutChild(child)}</span>`,
      })),
      isDisabled: !!this.transactionId,
      onChange: this.onSelectDependant,
    })
  }
}
