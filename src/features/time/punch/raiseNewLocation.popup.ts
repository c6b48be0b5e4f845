import type { Place } from '#device/places'
import { getDateTime } from '#frame/dates'
import { toastrMessage } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { now } from '#server/clock'
import { field, tick } from '#ui/field'
import { sheet } from '#ui/sheet'
import { raiseLocationRequest, type WorkLocation } from './location.server'

declare global {
  interface Popups {
    raiseNewLocation: RaiseNewLocation
  }
}

const today = () => getDateTime(now(), { sqlDate: true }).sqlDate

/** The dates and limits of a new work location; gives true once the request is sent. */
export default class RaiseNewLocation extends View<{ place: Place }, true> {
  @state() private request: Omit<WorkLocation, keyof Place> = {
    fromDate: today(),
    punchInRestriction: false,
    punchOutRestriction: false,
    radius: 100,
    remark: '',
  }
  @state() private hasTimeLimit = false
  @state() private errors: Partial<Record<'fromDate' | 'toDate' | 'radius', string>> = {}

  private change(change: Partial<WorkLocation>) {
    this.request = { ...this.request, ...change }
  }

  private async send() {
    const { fromDate, toDate, radius } = this.request
    this.errors = {
      fromDate: fromDate ? undefined : t('Please choose a date'),
      toDate:
        this.hasTimeLimit && !(toDate && toDate >= fromDate)
          ? t('Please choose the last day, not before the first')
          : undefined,
      radius: radius > 0 ? undefined : t('Please enter the metres'),
    }
    if (Object.values(this.errors).some(Boolean)) return
    const { latitude, longitude, address } = this.options.place
    await raiseLocationRequest({
      latitude,
      longitude,
      address,
      ...this.request,
      toDate: this.hasTimeLimit ? toDate : undefined,
    })
    toastrMessage({ type: 'success', message: t('Your request was sent for approval') })
    this.close(true)
  }

  override render() {
    const { request, errors } = this
    const date = (name: 'fromDate' | 'toDate', label: string) =>
      field({
        id: name,
        label,
        type: 'date',
        min: name === 'toDate' ? request.fromDate : today(),
        value: request[name],
        error: errors[name],
        onChange: value => this.change({ [name]: value }),
      })
    return sheet(this, {
      title: t('New work location'),
      onSubmit: () => this.send(),
      body: html`
        <p class="box"><i class="bi bi-geo-alt-fill"></i><span>${this.options.place.address}</span></p>
        <div class="row">
          <div class=${this.hasTimeLimit ? 'col-6' : 'col-12'}>${date('fromDate', t('From'))}</div>
          ${this.hasTimeLimit ? html`<div class="col-6">${date('toDate', t('To'))}</div>` : nothing}
        </div>
        ${tick({
          label: t('Only for a limited time'),
          isSwitch: true,
          isOn: this.hasTimeLimit,
          onChange: isOn => {
            this.hasTimeLimit = isOn
          },
        })}
        ${tick({
          label: t('Punch-In Restriction'),
          isSwitch: true,
          isOn: request.punchInRestriction,
          onChange: punchInRestriction => this.change({ punchInRestriction }),
        })}
        ${tick({
          label: t('Punch-Out Restriction'),
          isSwitch: true,
          isOn: request.punchOutRestriction,
          onChange: punchOutRestriction => this.change({ punchOutRestriction }),
        })}
        ${field({
          id: 'radius',
          label: t('Radius in metres'),
          type: 'number',
          min: 1,
          value: request.radius || '',
          error: errors.radius,
          onInput: text => this.change({ radius: Number(text) }),
        })}
        ${field({
          id: 'locationRemark',
          label: t('Remarks'),
          type: 'textarea',
          maxLength: 250,
          value: request.remark,
          onInput: remark => this.change({ remark }),
        })}`,
      foot: html`<button class="btn btn-primary w-100">${t('Send request')}</button>`,
    })
  }
}
