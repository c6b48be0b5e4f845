/*
 * Adds an approver's decisions to the booking popup. Each of the three actions first checks the
 * remark, then asks for confirmation, then sends. Approving and cancelling go on through the base
 * class, which can hold them until a one-time password is typed; rejecting is sent once.
 */
import { remarkValidation } from '#base/checks'
import { today } from '#base/days'
import { confirm } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sendAll } from '#ui/sending'
import { BookingPopup, noPassword } from './bookingPopup'
import { approveReject, type Booking, type Password } from './bookings.server'
import { possibleWith } from './rules'

const wrongCharacters = "These characters  ', &, -, /, ., (), #, , are allowed in this section"

/** Somebody's booking, to approve, reject or cancel with a remark. */
export default class BookingApproval extends BookingPopup {
  /**
   * Trimming serves the test for blank text; the values are sent as typed. A truthy result of
   * remarkValidation is replaced by the one fixed message, so "Fine!" is refused and "Fine."
   * passes.
   */
  private form = new Form(this, { remarks: '' }, ({ remarks }) => ({
    remarks: remarks.trim() ? remarkValidation(remarks) && wrongCharacters : 'Please enter a remark',
  }))

  protected ageText(age: number) {
    return `(${age} ${t('years')})`
  }

  private deciding = (status: boolean, question: string, btnText: string) => async () => {
    if (
      !this.form.check() ||
      !(await confirm({ title: t(question), btnText: t(btnText), isDanger: !status }))
    )
      return
    // May run twice for one approval, first with the empty password and then with the typed one.
    const send = (password: Password) =>
      approveReject({ bookingId: this.bookingId, status, ...this.form.values, ...password })
    const done = () => {
      this.options.onChange()
      this.close()
      toastAlert(t(status ? 'The booking is approved.' : 'The booking is rejected.'), 3000)
    }
    // Both ways end in done, which updates the list before it closes the popup.
    await (status ? this.change({ send, done }) : sendAll(this, () => send(noPassword)).then(done))
  }

  private approveBooking = this.deciding(true, 'Are you sure you want to approve this booking?', 'Approve')
  private rejectBooking = this.deciding(false, 'Are you sure you want to reject this booking?', 'Reject')

  private cancelBooking = async () => {
    if (this.form.check()) await this.askToCancel({ ...this.form.values, isApprover: true })
  }

  protected controls(booking: Booking) {
    const { canDecide, canCancel } = possibleWith(booking, today())
    return {
      below: html`
        ${canDecide || canCancel ? field({ label: t('Remark'), type: 'textarea', ...this.form.bind('remarks') }) : nothing}
        ${canCancel ? html`<button class="btn btn-light" @click=${this.cancelBooking}>${t('Cancel booking')}</button>` : nothing}`,
      buttons: canDecide
        ? html`<button class="btn btn-danger flex-fill" @click=${this.rejectBooking}>${t('Reject')}</button>
            <button class="btn btn-primary flex-fill" @click=${this.approveBooking}>${t('Approve')}</button>`
        : undefined,
    }
  }
}
