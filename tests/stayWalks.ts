import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { isCovered } from '#frame/loader'
import { openBank } from './pensioner'
import { choose, fill } from './profile'
import { button, card, tab, told } from './taps'

// Steps that the tests of the bank's houses share.

export const openWelfare = (as: string, more: Parameters<typeof openBank>[1] = {}) =>
  openBank(as, { route: 'welfareDashboardLayout', ...more })

export const openTab = (name: string) => tab(name).click()

export const booking = (id: number) => card(`Booking ${id}`)

export const openBooking = (id: number) => button('Booking details', booking(id)).click()

export const place = (name: string) => page.getByRole('checkbox', { name: new RegExp(`^Room ${name}( |$)`) })

export async function fillDates(checkIn = '2027-01-10', checkOut = '2027-01-12') {
  await fill('Check-in', checkIn)
  await fill('Check-out', checkOut)
}

export async function search(
  tab: string,
  [state, city, location]: string[],
  [purpose, reason]: string[] = [],
) {
  await openTab(tab)
  await choose('State', state!)
  await choose('City', city!)
  await choose('Location', location!)
  if (purpose) await choose('Purpose', purpose)
  if (reason) await choose('Reason', reason)
  await fillDates()
  await button('Search').click()
}

/** From the list of houses to the rooms of its only one. */
export async function openRooms() {
  await button('Select').click()
  await button('Next').click()
}

/** Waits until the place is held: its box is ticked from the first moment. */
export async function take(name: string) {
  await place(name).click()
  await expect.poll(isCovered).toBe(false)
  await expect.element(place(name)).toBeChecked()
}

/** From the summary to the dashboard. */
export async function book() {
  await button('Book').click()
  await told('Booking Successful')
  await expect.element(page.getByRole('heading', { name: 'Previous Bookings!' })).toBeVisible()
}
