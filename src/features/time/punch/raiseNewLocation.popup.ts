/*
 * Collects the dates and limits for a place picked on the map and sends them as a request for a
 * new work location. The fields write into one form, which also holds the rules for a valid entry.
 * On submit the form's values are joined with the coordinates and address from the options and
 * posted. After that a toast tells of the success and the popup closes with true.
 */
import { today } from '#base/days'
import type { PlaceOnMap } from '#device/places'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { field, tick } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { raiseLocationRequest } from './location.server'

interface Options {
  place: PlaceOnMap
  /** The name under which the dates and limits wait until they are sent or cancelled. */
  request: string
}

/** The dates and limits of a new work location; gives true once the request is sent. */
export default class RaiseNewLocation extends View<Options, true> {
  /**
   * Days are compared as text, which works because they are written year first: '2026-03-16' <
   * '2026-03-17'. An emptied radius becomes Number('') = 0, and text that is no number becomes
   * NaN; neither is above 0, so both count as faults.
   */
  private form = new Form(
    this,
    {
      fromDate: today(),
      toDate: '',
      hasTimeLimit: false,
      punchInRestriction: false,
      punchOutRestriction: false,
      radius: '100',
      remark: '',
    },
    ({ fromDate, toDate, hasTimeLimit, radius }) => ({
      fromDate: fromDate
        ? fromDate < today() && 'Please choose today or a later day'
        : 'Please choose a date',
      toDate:
        hasTimeLimit && (!toDate || toDate < fromDate) && 'Please choose the last day, not before the first',
      radius: !(Number(radius) > 0) && 'Please enter the metres',
    }),
    { keepAs: () => this.options.request },
  )

  /**
   * The toast and the closing wait for the request, so an error thrown on the way leaves the popup
   * open with its entries.
   */
  private send = async () => {
    const { latitude, longitude, address } = this.options.place
    // The radius is text in the form and a number in the request. `toDate` is taken out of the
    // rest because a last day typed before the time limit was switched off still stands in the
    // form; without the limit it must not be sent.
    await this.form.send(({ hasTimeLimit, toDate, radius, ...rest }) =>
      raiseLocationRequest({
        latitude,
        longitude,
        address,
        ...rest,
        radius: Number(radius),
        toDate: hasTimeLimit ? toDate : undefined,
      }),
    )
    toastrMessage({ type: 'success', message: t('Your request was sent for approval') })
    this.close(true)
  }

  /**
   * The last day is shown only with the time limit, and the chosen first day is its earliest
   * choice.
   */
  override render() {
    const { form } = this
    const { fromDate, hasTimeLimit } = form.values
    return sheet(this, {
      title: t('New work location'),
      onSubmit: this.send,
      body: html`
        <p class="box"><i class="bi bi-geo-alt-fill"></i><span>${this.options.place.address}</span></p>
        <div class="row">
          <div class=${hasTimeLimit ? 'col-6' : 'col-12'}>
            ${field({ label: t('From'), type: 'date', min: today(), ...form.bind('fromDate') })}
          </div>
          ${hasTimeLimit ? html`<div class="col-6">${field({ label: t('To'), type: 'date', min: fromDate, ...form.bind('toDate') })}</div>` : nothing}
        </div>
        ${tick({ label: t('Only for a limited time'), isSwitch: true, ...form.bind('hasTimeLimit') })}
        ${tick({ label: t('Punch in only here'), isSwitch: true, ...form.bind('punchInRestriction') })}
        ${tick({ label: t('Punch out only here'), isSwitch: true, ...form.bind('punchOutRestriction') })}
        ${field({ label: t('Radius in metres'), type: 'number', min: 1, ...form.bind('radius') })}
        ${field({ label: t('Remarks'), type: 'textarea', maxLength: 250, ...form.bind('remark') })}`,
      foot: html`<button class="btn btn-primary w-100">${t('Send request')}</button>`,
    })
  }
}
