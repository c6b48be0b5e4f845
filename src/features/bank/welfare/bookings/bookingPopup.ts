import { Strings } from '#base/texts'
import { askBeforeLoss } from '#frame/entered'
import { alert, confirm } from '#frame/popups'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { OneTimePassword } from '#ui/oneTimePassword'
import { sendAll } from '#ui/sending'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { bookingBody } from '../bookingBody'
import { houseTypeOf } from '../houseTypes'
import { getTotalPrice } from '../price.server'
import { getTabs } from '../welfare.server'
import { bookingBadge } from './bookingCards'
import {
  type Booking,
  type BookingRow,
  cancelBooking,
  getBookingDetailsById,
  type Password,
} from './bookings.server'
import { changePriceQuery } from './rules'

/** A request that a holiday home wants twice: first to have a password sent, then with it. */
interface Change {
  send: (password: Password) => Promise<string>
  /** Gets the server's last message. */
  done: (message: string) => unknown
}

export const noPassword = { otp: '', syncVal: '' }

const passwordSent = 'Enter the one-time password that was sent to you.'
const passwordMayBeSent =
  'Enter the one-time password that was sent to you. If you do not get one, you do not need it and can close this.'

interface Options {
  /** As its list shows it. */
  data: BookingRow
  /** The booking may be another by now. */
  onChange: () => unknown
  /** Follows a cancellation; `onChange` unless given. */
  onCancelled?: () => unknown
}

/** One booking in full, for its booker or its approver, and the password that confirms a change of it. */
export abstract class BookingPopup extends View<Options> {
  /** Stands on each guest's card. */
  protected readonly guestNote?: string
  protected abstract ageText(age: number): string
  /** What stands below the booking, and under the thumb. */
  protected abstract controls(booking: Booking): { below: unknown; buttons?: TemplateResult }

  @state() private unconfirmed?: Change
  /** What the server says of the password, such as where it went. */
  private toldOfPassword = ''

  protected booking = new Fetched(this, () => this.read())
  private price = new Following(
    this,
    () => this.booking.value && changePriceQuery(this.bookingId, this.booking.value),
    getTotalPrice,
  )
  private otp = new OneTimePassword(this, () => this.resend())

  /** What the details leave out is known from the list, or from the dashboard's tabs. */
  private async read(): Promise<Booking> {
    const { data } = this.options
    const booking = await getBookingDetailsById(this.bookingId)
    const told = Object.entries(booking).filter(([, value]) => value !== undefined && value !== '')
    const known: Booking = { ...booking, ...data, ...Object.fromEntries(told) }
    const nameOfType = async () => {
      const tabs = await getTabs().catch(() => [])
      return tabs.find(tab => tab.houseTypeId === booking.houseTypeId)?.tabName ?? ''
    }
    return { ...known, houseTypeName: known.houseTypeName || (await nameOfType()) }
  }

  protected get bookingId() {
    return this.options.data.bookingId
  }

  private get houseType() {
    return this.booking.value!.houseTypeName
  }

  override init() {
    askBeforeLoss(this, this)
  }

  /** What was entered with a change waits for its password, too. Whoever types one has been sent it. */
  get isUnsent() {
    return !!this.unconfirmed && !!(this.houseType || this.otp.value)
  }

  readonly loss = 'Without the one-time password, the booking does not change.'

  letGo() {
    this.unconfirmed = undefined
  }

  override onClose() {
    // Without a password to wait for, the first request has done it.
    if (this.unconfirmed && !this.houseType) this.options.onChange()
  }

  protected async change(change: Change) {
    const ask = () => change.send(noPassword)
    // What goes with the password is sent only then.
    const sent = this.houseType && houseTypeOf(this.houseType).needsPassword ? ask() : sendAll(this, ask)
    // The booking may have been changed meanwhile.
    sent.catch(() => this.booking.renew())
    const message = await sent
    if (this.houseType && !houseTypeOf(this.houseType).needsPassword) return change.done(message)
    this.toldOfPassword = message
    this.unconfirmed = change
    await this.otp.sent()
  }

  /** Asks, naming the `charge` where there is one, and cancels. */
  protected async askToCancel(how: { remarks: string; isApprover: boolean }, charge?: string) {
    const isSure = await confirm({
      title: t('Are you sure you want to cancel the booking? '),
      message: charge,
      btnText: t('Cancel booking'),
      cancelText: t('Keep it'),
      isDanger: true,
    })
    if (!isSure) return
    await this.change({
      send: password => cancelBooking({ bookingId: this.bookingId, ...how, ...password }),
      done: async message => {
        await alert({ title: t('Success'), message: message || t('The booking is cancelled.') })
        const { onChange, onCancelled = onChange } = this.options
        onCancelled()
        this.close()
      },
    })
  }

  private resend = async () => {
    this.toldOfPassword = await this.unconfirmed!.send(noPassword)
    await this.otp.sent()
  }

  private verify = async () => {
    // A request without a password would only ask for a new one, and be answered as a success.
    if (!this.otp.value.trim()) return this.otp.refuse(t(Strings.thisFieldIsRequired))
    const { send, done } = this.unconfirmed!
    const message = await sendAll(this, () => send(this.otp.encrypted))
    this.unconfirmed = undefined
    await done(message)
  }

  private body(booking: Booking, below: unknown) {
    const guests = booking.guests.map(guest => ({
      ...guest,
      ageText: guest.age === undefined ? '' : this.ageText(guest.age),
    }))
    return html`<div class="form">
      <div class="d-flex flex-wrap align-items-center justify-content-between gap-2">
        <small>${booking.bookedBy}</small>${bookingBadge(booking)}
      </div>
      ${booking.remarks ? facts({ "Approver's remark": booking.remarks }) : nothing}
      ${bookingBody({ ...booking, guests }, this.price, this.guestNote)} ${below}
    </div>`
  }

  override render() {
    const title = `${t('Booking')} ${this.bookingId}`
    if (this.unconfirmed)
      return sheet(this, {
        title,
        body: html`<p class="mb-0">
            ${t(this.houseType ? passwordSent : passwordMayBeSent)} ${this.toldOfPassword}
          </p>
          ${this.otp.show()}`,
        onSubmit: this.verify,
        foot: html`<button class="btn btn-primary w-100">${t('Verify')}</button>`,
      })
    const { value, error } = this.booking
    const { below, buttons } = value && !error ? this.controls(value) : {}
    return sheet(this, {
      title,
      body: this.booking.show(booking => this.body(booking, below)),
      foot: buttons && html`<div class="d-flex gap-2">${buttons}</div>`,
    })
  }
}
