import { today } from '#base/days'
import { fetchFailed } from '#features/bank/pensioner/pensionerService'
import { tellError } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { priceSection } from '../bookingBody'
import { dateFaults, dateFields } from '../dateFields'
import { getMaxDays, type StayDates, stayLimits } from '../houseTypes'
import { getTotalPrice, type Price } from '../price.server'
import { type Booking, modifyBooking } from './bookings.server'
import { approved, changePriceQuery } from './rules'

/** Moves a booking to other dates, once their price has been seen; gives true where the server has changed it. */
export default class EditBooking extends View<{ bookingId: Id; booking: Booking }, boolean> {
  /** The form's values when the price was asked for: any change of a date makes others. */
  @state() private priced?: StayDates

  private form: Form<StayDates> = new Form(this, { checkinDate: '', checkoutDate: '' }, dates =>
    dateFaults(dates, this.limits),
  )
  private price = new Following(
    this,
    () =>
      this.isPriced && changePriceQuery(this.options.bookingId, { ...this.options.booking, ...this.priced }),
    getTotalPrice,
  )

  override init() {
    const { checkinDate = '', checkoutDate = '' } = this.options.booking
    this.form.reset({ checkinDate, checkoutDate })
  }

  private get isPriced() {
    return this.priced === this.form.values
  }

  private get limits() {
    const days = getMaxDays(this.options.booking)
    return stayLimits(this.form.values, today(), days, days)
  }

  private async modify({ totalPrice }: Price) {
    const { isSaved, message } = await this.form.send(dates =>
      modifyBooking({ bookingId: this.options.bookingId, ...dates, totalAmount: totalPrice.toString() }),
    )
    if (!isSaved) return tellError(message || fetchFailed)
    this.close(true)
    toastAlert(t('The booking is moved.'), 3000)
  }

  private submit = async () => {
    if (!this.form.check()) return
    if (this.isPriced && this.price.value) return this.modify(this.price.value)
    if (this.price.error) this.price.load()
    this.priced = this.form.values
  }

  override render() {
    return sheet(this, {
      title: t('Change dates'),
      body: html`${dateFields(name => this.form.bind(name), this.limits)}
        <div style="display: contents" role="status">
          ${this.isPriced ? priceSection(this.price, this.options.booking, false) : nothing}
          ${this.isPriced && this.options.booking.statusId === approved ? html`<p class="box py-2">${t('With other dates the booking may have to be approved again.')}</p>` : nothing}
        </div>`,
      onSubmit: this.submit,
      foot: html`<button class="btn btn-primary w-100">${t(this.price.value ? 'Modify booking' : 'Check price')}</button>`,
    })
  }
}
