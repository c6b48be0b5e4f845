/*
 * Lets HR raise a reference for one employee, found by the number handed in. The employee and the
 * purposes are fetched apart, and the form is drawn once the employee is there. The list of
 * purposes steers the form: it decides whether a purpose is demanded and whether one's own words
 * are asked for. After sending, the form is emptied and the caller is told through onRaised.
 */
import { today } from '#base/days'
import { html, nothing, t, View } from '#frame/view'
import { asGiven, isSameId } from '#server/read'
import { select } from '#ui/choices'
import { countedText, type TextRule, textFault } from '#ui/countedText'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { failedLine } from '#ui/states'
import { button, isConfirmed } from '../../staffButtons'
import { personLine, personRow } from '../caseParts'
import { pastDayFault } from '../dayFault'
import {
  getEmpDetailsForRefAndRep,
  getReferenceMasterData,
  type ReferredEmployee,
  submitHRRequest,
} from './references.server'

/**
 * Each rule serves both the field and the form's check, so the limit shown is the limit enforced.
 */
const purposeRule: TextRule = { name: 'purpose', maxLength: 100, kind: 'reff' }
const descriptionRule: TextRule = { name: 'description', maxLength: 1000, kind: 'reff' }

/** HR raises a reference for the employee whose number was fetched. */
export default class HrInitiation extends View<{ employeeNumber: string; onRaised: () => unknown }> {
  /**
   * The key is constant because the purposes don't depend on the employee, unlike the details
   * fetched below.
   */
  private masterData = new Following(this, () => true, getReferenceMasterData)

  /**
   * A purpose is demanded only where there may be one to choose, and one's own purpose is checked
   * only under 'Others'.
   */
  private form = new Form(
    this,
    { referenceDate: '', purposeID: '', otherPurpose: '', description: '' },
    ({ referenceDate, purposeID, otherPurpose, description }) => ({
      referenceDate: pastDayFault(referenceDate),
      purposeID: this.hasPurposes && !this.purposeOf(purposeID) && 'Please select a purpose.',
      otherPurpose: this.isOthers(purposeID) && textFault(otherPurpose, purposeRule),
      description: textFault(description, descriptionRule),
    }),
    // What was written about one employee is never sent for another.
    { keepAs: () => `reference about ${this.options.employeeNumber}` },
  )

  private employee = new Following(this, () => this.options.employeeNumber, getEmpDetailsForRefAndRep)

  private get purposes() {
    return this.masterData.value?.purposeMasterList ?? []
  }

  /** There is one to choose, or may be. */
  private get hasPurposes(): boolean {
    // Loading or failed counts as having purposes; only a list that came empty lets a request go
    // without one.
    return this.purposes.length > 0 || this.masterData.isLoading || !!this.masterData.error
  }

  private purposeOf(id: string) {
    return this.purposes.find(({ value }) => isSameId(value, id))
  }

  /**
   * Known by its label, not by an id: if the master's wording changes, the extra field no longer
   * appears.
   */
  private isOthers(id: string): boolean {
    return this.purposeOf(id)?.label === 'Others'
  }

  private async submit(employee: ReferredEmployee) {
    // The check looks the purpose up in the list, so the list is awaited first; without it even a
    // valid choice would count as missing.
    await this.masterData.answer()
    if (!this.form.check()) return
    const about = personLine(employee)
    if (!(await isConfirmed('Are you sure you want to submit this request?', undefined, { about }))) return
    // The number typed stands in for a missing employee code. Text left from an earlier choice of
    // 'Others' is sent empty once another purpose is chosen.
    await this.form.send(values =>
      submitHRRequest({
        ...values,
        employeeCode: employee.employeeCode || this.options.employeeNumber,
        purposeID: asGiven(
          values.purposeID,
          this.purposes.map(({ value }) => value),
        ),
        otherPurpose: this.isOthers(values.purposeID) ? values.otherPurpose : '',
      }),
    )
    // Emptied only after the sending has gone through, so a failure that throws leaves the text in
    // place.
    this.form.reset()
    this.options.onRaised()
  }

  private fields = (employee: ReferredEmployee) => {
    const { form } = this
    // The date's maximum limits the picker, but a later day can still be typed; pastDayFault
    // catches that.
    return html`<section class="card card-body form" aria-label=${t('New reference')}>
      ${personRow(employee)}
      ${field({ label: t('Reference date'), type: 'date', max: today(), ...form.bind('referenceDate') })}
      ${failedLine(this.masterData, t('The purposes did not load'))}
      ${select({ label: t('Purpose'), empty: t('Select'), choices: this.purposes, ...form.bind('purposeID') })}
      ${
        this.isOthers(form.values.purposeID)
          ? countedText(purposeRule, {
              label: t('Your own purpose'),
              type: 'text',
              ...form.bind('otherPurpose'),
            })
          : nothing
      }
      ${countedText(descriptionRule, { label: t('Description'), ...form.bind('description') })}
      ${button('Submit', () => this.submit(employee), 'main')}
    </section>`
  }

  override render() {
    // The heading stands outside the employee's part, so it stays while the employee is loading or
    // isn't found.
    return html`
      ${this.employee.show(this.fields, { empty: { title: t('No employee has this PF index') } })}
      <div class="head"><h2>${t('Earlier requests')}</h2></div>`
  }
}
