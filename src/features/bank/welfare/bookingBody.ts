/*
 * Draws the parts that views of a stay share: the house, the dates and reasons, the price and one
 * card per guest. bookingBody joins them and calls priceSection and guestCard, which are exported
 * so that they can be used on their own too. No state is kept and nothing is requested here: the
 * price comes in as an object with a show method, which is handed the finished lines and the
 * loading rows to draw.
 */
import './welfare.css'
import { type Day, weekdayOf } from '#base/days'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { badge } from '#ui/badge'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { getAmountInrFraction } from '#ui/money'
import { section } from '#ui/section'
import { type Fetched, loadingRows } from '#ui/states'
import { isOfficial, type Stay, type StayDates } from './houseTypes'
import type { Price } from './price.server'

export interface ShownGuest {
  name: string
  email: string
  mobileNumber: string
  /**
   * Without it the age does not show either, because guestCard puts ageText inside the same fact.
   */
  dateOfBirth: Day | undefined
  /** Stands after the date of birth, with its brackets. */
  ageText: string
  foodPreference: string
  relationShip: string
}

/**
 * The dates may be missing, and withWeekday lets that through.
 */
interface Body extends Stay, Partial<StayDates> {
  guestHouseName: string
  address: string
  reasonName: string
  roomNumbers: string
  guests: ShownGuest[]
}

const weekdays = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat']

/**
 * An undefined day stays undefined, so facts gets no half-made text. The weekdays must stand in
 * the order that weekdayOf counts in, with Sunday at index 0.
 */
const withWeekday = (day: Day | undefined) => day && `${t(weekdays[weekdayOf(day)]!)}, ${dayText(day)}`

export const guestCard = (guest: ShownGuest, below: TemplateResult | typeof nothing = nothing) => html`
  <article class="box welfare-guest" aria-label=${guest.name || t('Guest')}>
    <div class="d-flex flex-wrap gap-2">
      ${[guest.foodPreference, guest.relationShip].map(name => (name ? badge('primary', name) : nothing))}
    </div>
    ${facts({
      Name: guest.name,
      Email: guest.email,
      'Mobile No': guest.mobileNumber,
      'Date of Birth':
        guest.dateOfBirth &&
        html`${withWeekday(guest.dateOfBirth)} <span class="d-inline-block">${guest.ageText}</span>`,
    })}
    ${below}
  </article>`

/** 2 Rooms X 3 Nights X₹450.50 */
function priceLine({ noOfRooms, noOfDays, pricePerday }: Price['rentBreakUp'][number], isOfficial: boolean) {
  // The kind of stay matters for a count of 1 alone: "1 Bed" where it is official, else "1 Room".
  // Other counts, 0 included, read "Rooms".
  const unit = noOfRooms !== 1 ? 'Rooms' : isOfficial ? 'Bed' : 'Room'
  const nights = noOfDays === 1 ? 'Night' : 'Nights'
  return `${noOfRooms} ${t(unit)} X ${noOfDays} ${t(nights)} X${getAmountInrFraction(pricePerday)}`
}

const paymentNote =
  'This stay is just before or after another one at the same house, so the payment rules for consecutive stays apply.'

export function priceSection(
  price: Pick<Fetched<Price | undefined>, 'show'>,
  stay: Stay,
  hasPaymentNote = true,
) {
  // The note needs both: a price that was worked out by the consecutive rules, and a caller that
  // has not turned it off. bookingBody leaves the default, so it shows the note.
  const lines = ({ rentBreakUp, totalPrice, isConsecutiveApplied }: Price) => html`
    <dl class="welfare-price">
      ${rentBreakUp.map(
        line =>
          html`<div><dt>${priceLine(line, isOfficial(stay))}</dt><dd>${getAmountInrFraction(line.total)}</dd></div>`,
      )}
      <div><dt>${t('Total')}</dt><dd>${getAmountInrFraction(totalPrice)}</dd></div>
    </dl>
    ${isConsecutiveApplied && hasPaymentNote ? html`<p class="box py-2 mt-2">${t(paymentNote)}</p>` : nothing}`
  return section({ title: t('Price') }, price.show(lines, { loading: () => loadingRows(1) }))
}

/** A stay's house, price and guests; `guestNote` stands on each guest's card. */
export const bookingBody = (
  stay: Body,
  price: Parameters<typeof priceSection>[0],
  guestNote?: string,
) => html`<div>
  <p><b class="d-block">${stay.guestHouseName}</b><small>${stay.address}</small></p>
  ${facts({
    'Check-in': withWeekday(stay.checkinDate),
    'Check-out': withWeekday(stay.checkoutDate),
    Purpose: stay.purposeName,
    Reason: stay.reasonName,
    Room: stay.roomNumbers,
    Guests: stay.guests
      .map(({ name }) => name)
      .filter(Boolean)
      .join(', '),
  })}
  ${priceSection(price, stay)}
  ${
    stay.guests.length
      ? section(
          { title: t('Guests') },
          html`<div class="stack">
            ${stay.guests.map(guest => guestCard(guest, guestNote ? html`<small>${t(guestNote)}</small>` : nothing))}
          </div>`,
        )
      : nothing
  }
</div>`
