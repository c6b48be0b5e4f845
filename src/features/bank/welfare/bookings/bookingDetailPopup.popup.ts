/*
 * Adds to the booking popup what bookers can do with their own stay. The cancellation rules are
 * fetched beside the booking and used twice: for the line above the cancel button and for the
 * question that follows it. What is offered depends on the booking and on today's date.
 */
import { today } from '#base/days'
import { saveServerFile } from '#features/bank/serverFile'
import { showSecondPopup } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { Fetched, failedLine } from '#ui/states'
import { BookingPopup } from './bookingPopup'
import { type Booking, getBookingDocument, getCancellationCharges } from './bookings.server'
import { chargeText, possibleWith } from './rules'

/** One of the user's own bookings, to read, save, move or cancel. */
export default class BookingDetail extends BookingPopup {
  protected override readonly guestNote =
    "Please carry Government issued Id's and Bank ID card at the time of Check-In"

  private charges = new Fetched(this, getCancellationCharges)

  protected ageText(age: number) {
    return `( ${age} ${t('years')} )`
  }

  private cancelBooking = async () => {
    // If the first request gave no rules, they are asked for again, now accepting any reply code,
    // so the question can still name a charge after a refusal.
    const rules = this.charges.value ?? (await getCancellationCharges({ anyCode: true }))
    const charge = chargeText(rules, this.booking.value?.checkinDate, today())
    await this.askToCancel({ remarks: '', isApprover: false }, charge)
  }

  private downloadPDF = () =>
    saveServerFile(() => getBookingDocument(this.bookingId), `Booking ${this.bookingId}`)

  private async changeDates(booking: Booking) {
    const { bookingId } = this
    // A falsy result means that the dates were not changed, so neither the booking nor the list
    // loads again.
    if (!(await showSecondPopup('editBookingView', { bookingId, booking }, this.signal))) return
    this.booking.loadAnew()
    this.options.onChange()
  }

  private chargeLine({ checkinDate }: Booking) {
    const charge = chargeText(this.charges.value ?? [], checkinDate, today())
    // Missing rules count as an empty list here. Without a charge to name, the line about the
    // failed request takes its place.
    return charge
      ? html`<p class="box py-2">${charge}</p>`
      : failedLine(this.charges, t('The cancellation charges did not load'))
  }

  protected controls(booking: Booking) {
    const { canCancel, canMove } = possibleWith(booking, today())
    return {
      below: canCancel
        ? html`${this.chargeLine(booking)}
            <button class="btn btn-danger" @click=${this.cancelBooking}>${t('Cancel booking')}</button>`
        : nothing,
      buttons: html`
        <button class="btn btn-light flex-fill px-2" @click=${this.downloadPDF}>${t('Save PDF')}</button>
        ${canMove ? html`<button class="btn btn-light flex-fill px-2" @click=${() => this.changeDates(booking)}>${t('Change dates')}</button>` : nothing}`,
    }
  }
}
