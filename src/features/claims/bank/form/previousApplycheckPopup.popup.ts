/*
 * Asks a yes-or-no question and, on yes, for a day, then closes with that day, or with an empty
 * one for no. Form holds both answers and their checks, and render shows the day's field only
 * while yes is chosen.
 */
import { type Day, isDay, today } from '#base/days'
import { html, nothing, t, View } from '#frame/view'
import { radios } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import type { EarlierClaim } from '../setUp.server'

/** Asks when the user last bought winter clothes; the date is empty for one who never has. */
export default class PreviousApplycheckPopup extends View<{ earlier?: EarlierClaim }, { selectedDate: Day }> {
  /**
   * The day counts only after a yes. Today passes and a later day is refused here too, since the
   * field's max does not keep one from being typed.
   */
  private form = new Form(this, { selection: '', selectedDate: '' }, ({ selection, selectedDate }) => ({
    selection: !selection && 'Please select an option.',
    selectedDate:
      selection === 'yes' &&
      (!isDay(selectedDate) || selectedDate > today()) &&
      'Please select a bill purchase date.',
  }))

  /**
   * A known earlier application already implies a yes, which the user can still change.
   */
  override init() {
    if (this.options.earlier) this.form.preset({ selection: 'yes' })
  }

  private submit = () => {
    // A day entered before switching to no stays in the form, so the choice decides again what is
    // handed back. A failed check leaves the sheet open.
    const { selection, selectedDate } = this.form.values
    if (this.form.check()) this.close({ selectedDate: selection === 'yes' ? selectedDate : '' })
  }

  override render() {
    const { form } = this
    const appliedOn = dayText(this.options.earlier?.whenEntered)
    return sheet(this, {
      title: t('Previous purchase'),
      body: html`
        ${radios({
          label: t('Have you bought winter clothes on this allowance before?'),
          choices: [
            { value: 'yes', label: t('Yes') },
            { value: 'no', label: t('No') },
          ],
          isInline: true,
          ...form.bind('selection', () => form.hideFaults()),
        })}
        ${
          form.values.selection === 'yes'
            ? field({
                label: t('Date of the last purchase'),
                type: 'date',
                max: today(),
                note: appliedOn && `${t('Applied on:')} ${appliedOn}`,
                ...form.bind('selectedDate'),
              })
            : nothing
        }`,
      foot: html`<button class="btn btn-primary w-100">${t('Submit')}</button>`,
      onSubmit: this.submit,
    })
  }
}
