/*
 * Walks through searching and booking a stay in a browser, against a suite that stands in for the
 * server. openWelfare or openBank starts the app and gives back the suite; the helpers from
 * stayWalks then go from the search through the steps of the popup. A test bends single answers
 * with trouble, hold or alter, and has to do so before the step that asks for them, or the fault
 * misses its call. What counts is what the user sees and, in places, the exact body that was sent.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { sessionVars } from '#base/vars'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import { untilCalm } from '#tests/calm'
import { expectLarge, menuEntry, openBank } from '#tests/pensioner'
import { choose, fill, region } from '#tests/profile'
import {
  book,
  booking,
  fillDates,
  openRooms,
  openTab,
  openWelfare,
  place,
  search,
  take,
} from '#tests/stayWalks'
import { button, marks, sees, told } from '#tests/taps'

const dialog = page.getByRole('dialog')
const guest = (name: string) => dialog.getByRole('article', { name })
const inPune = ['Maharashtra', 'Pune', 'Shivajinagar']
const inLonavala = ['Maharashtra', 'Lonavala', 'Tungarli']
const official = ['Official', 'Inquiry or hearing']
const next = () => button('Next').click()
const back = () => dialog.getByRole('button', { name: 'Back' }).click()

/**
 * Ends with the press on Save guest and does not wait for the guest to be saved, so callers can
 * also use it to provoke a complaint about a field. The relation comes first because the personal
 * fields appear only after it is chosen.
 */
async function addGuest(relation: string, room: string, more: Record<string, string> = {}) {
  await button('Add guest').click()
  await expect.element(page.getByRole('heading', { name: 'Add guest' })).toHaveFocus()
  await choose('Relation', relation)
  // Gender is a list to choose from; the other labels passed in here are typed.
  for (const [label, value] of Object.entries(more)) await (label === 'Gender' ? choose : fill)(label, value)
  await choose('Room', room)
  await choose('Food preference', 'Jain')
  await button('Save guest').click()
}

test('a bed of which nobody says whether it is free can be tried', async () => {
  const { suite } = await openWelfare('P1001', {
    // Keeps nothing but the ids and numbers of the beds, so the answer is silent on which are
    // free. The page then has to offer them and leave the decision to the reservation.
    prepare: suite =>
      suite.alter('getRoomList', rooms =>
        rooms.map(({ roomId, roomNumber, beds }: Record<string, { bedId: number; bedNumber: string }[]>) => ({
          roomId,
          roomNumber,
          beds: beds!.map(({ bedId, bedNumber }) => ({ bedId, bedNumber })),
        })),
      ),
  })
  await search('Guest House', inPune, official)
  await openRooms()
  suite.trouble('reserveBedOrRoom', { refuse: 'Somebody was quicker.' })
  await place('102, Bed B').click()
  await told('Somebody was quicker.')
  // The refusal above had to show its message; with this other fault the second bed must still end
  // up taken.
  suite.trouble('reserveBedOrRoom', { isLost: true })
  await take('102, Bed A')
})

test('what is pressed for a city on its way chooses no purpose, for which the dates wait, and a refused list is no empty one', async () => {
  const { suite } = await openWelfare('P1001')
  await openTab('Guest House')
  const select = (name: string) => page.getByRole('combobox', { name })
  // Both lists must have their options before the keyboard is used, or the typed letter would find
  // nothing to select.
  for (const [list, name] of Object.entries({ State: 'Maharashtra', Purpose: 'Official' }))
    await expect.element(select(list).getByRole('option', { name })).toBeInTheDocument()
  // Held back, so that the cities are still on their way during the key presses below.
  const release = suite.hold('getCities', { refuse: 'The cities are being renamed.' })
  ;(select('State').element() as HTMLElement).focus()
  await userEvent.keyboard('M')
  // The M has picked Maharashtra. Tab moves on to the city list, which is still waiting, and the
  // arrow key must neither choose anything there nor slip through to the purpose.
  await userEvent.keyboard('{Tab}{ArrowDown}')
  await expect.element(select('City')).toHaveFocus()
  await expect.element(select('Purpose')).toHaveValue('')
  await expect.element(page.getByLabelText('Check-in')).toBeDisabled()
  release()
  await sees('The cities are being renamed.')
  await choose('Purpose', 'Official')
  await choose('Reason', 'Inquiry or hearing')
  await fillDates()
  await button('Search').click()
  // After a refusal a city is still demanded. The next test shows the contrast: cities that arrive
  // without names are not asked for.
  await marks('Please select a city')
  await button('Retry').click()
  await choose('City', 'Pune')
})

test('a state whose cities have no names is searched as a whole', async () => {
  // One city with an id but no name, so there is nothing to offer in the list.
  await openWelfare('P1001', { prepare: suite => suite.alter('getCities', () => [{ cityId: 11 }]) })
  await openTab('Guest House')
  await choose('State', 'Maharashtra')
  await choose('Purpose', 'Official')
  await choose('Reason', 'Inquiry or hearing')
  await fillDates()
  await button('Search').click()
  // Found with the state alone: neither a city nor a location was chosen.
  await expect.element(page.getByRole('article', { name: 'Deccan Guest House' })).toBeVisible()
})

test('an official stay in a guest house takes one bed', async () => {
  const { suite } = await openBank('P1001')
  await (await menuEntry('Welfare')).click()
  await search('Guest House', inPune, official)
  await expect.element(page.getByRole('article', { name: 'Deccan Guest House' })).toHaveTextContent('₹150.00')
  await expectLarge()
  await openRooms()
  // Pressed with no bed selected, which must give the message and stay on this step.
  await next()
  await told('Please select a bed to proceed')
  await take('102, Bed B')
  // One bed is the limit here, so holding B closes A as well.
  await expect.element(place('102, Bed A')).toBeDisabled()
  await expectLarge()
  await next()
  // An official stay has no list of guests: the step opens on the user's own details, already
  // filled in.
  await expect.element(dialog.getByLabelText('Name')).toHaveValue('Ramesh Bhatt')
  await expect.element(dialog).toHaveTextContent(/Gender\s*Male\s*Room\s*102\s*Bed\s*B/)
  await expectLarge()
  await next()
  await marks('Please select your food preference')
  await choose('Food preference', 'Vegetarian')
  await next()
  // 10 to 12 January makes 2 nights, and 1 bed x 2 nights x 150.00 gives 300.00.
  await expect.element(region('Price')).toHaveTextContent(/1 Bed X 2 Nights X₹150.00₹300.00\s*Total₹300.00/)
  // The age is that of the day of booking. At check-in on 10 January 2027 he would already be 63.
  await expect.element(guest('Ramesh Bhatt')).toHaveTextContent('Sun, 5 Jan 1964 ( 62 years )')
  await expectLarge()
  await book()
  await expect.element(booking(522)).toHaveTextContent(/Pending.*Deccan Guest House.*10 Jan 2027/)
  // Compares the whole body, including the types: food preference, room and total go out as
  // strings, while the relation of the user himself is the number -1.
  expect(suite.last('createBooking')).toEqual({
    stateId: 1,
    cityId: 11,
    locationId: 101,
    purposeId: 1,
    reasonId: 12,
    otherReasonText: '',
    houseTypeId: 1,
    checkinDate: '2027-01-10T00:00:00.000Z',
    checkoutDate: '2027-01-12T00:00:00.000Z',
    guestHouseId: 1,
    totalAmount: '300',
    totalPerson: 1,
    guestDetails: [
      {
        name: 'Ramesh Bhatt',
        email: 'ramesh.bhatt@ambra.example',
        mobileNumber: '9830001001',
        dateOfBirth: '1964-01-05T00:00:00.000Z',
        foodPreferenceId: '1',
        relationShipId: -1,
        roomId: '12',
        gender: 'Male',
        relationshipText: 'Self',
        age: 62,
      },
    ],
  })
  // Exactly one call: the bed is reserved once, and neither the booking nor the closing popup
  // releases it. The dates are plain days here, unlike the timestamps in the booking.
  expect(suite.asked('reserveBedOrRoom').map(({ body }) => body)).toEqual([
    { roomId: 12, bedId: 122, isReserve: true, fromDate: '2027-01-10', toDate: '2027-01-12' },
  ])
})

test('an official stay in a transit house takes one room, and is booked only with its price', async () => {
  const { suite } = await openWelfare('P1001')
  await search('Transit Guest House', ['Maharashtra', 'Mumbai', 'Nariman Point'], official)
  // Set before the popup opens, so that it meets the first request for the list.
  suite.trouble('getFoodPreferenceList', { refuse: 'The kitchen is being set up.' })
  await openRooms()
  await take('101')
  await expect.element(place('102')).toBeDisabled()
  await next()
  await sees('The kitchen is being set up.')
  // A list that did not load does not excuse the guest from choosing: the step still asks for a
  // preference.
  await next()
  await marks('Please select your food preference')
  await button('Retry').click()
  await choose('Food preference', 'Jain')
  // Set before Next, because the price is asked for on reaching the summary.
  suite.trouble('getBookingTotalPrice', { refuse: 'The rates are being revised.' })
  await next()
  await expect.element(region('Price')).toHaveTextContent('The rates are being revised.')
  // The total is part of the booking, so Book waits until Retry has brought a price.
  await expect.element(button('Book')).toBeDisabled()
  await button('Retry').click()
  await book()
  await expect.element(booking(522)).toHaveTextContent(/Seaside Transit House.*₹800.00/)
})

test('a stay for the family says how others can come along', async () => {
  await openWelfare('P1001')
  await search('Guest House', inPune, ['Personal', 'Personal Family Members'])
  await openRooms()
  await take('102')
  await next()
  await button('Add guest').click()
  // The hint quotes the chosen reason and sends the user back to search with another one.
  await sees(/“Personal Family Members” is for the family on record/)
  await expectLarge()
})

test('a holiday home takes two rooms, the family and others', async () => {
  const { suite } = await openWelfare('P1001')
  await search('Holiday Home', inLonavala)
  await openRooms()
  // With the first answer held, the second room is pressed while the first is still being
  // reserved. Places on their way must count towards the limit of two, which is why 103 is closed
  // already.
  const answer = suite.hold('reserveBedOrRoom')
  await place('101').click()
  await place('102').click()
  await expect.element(place('103')).toBeDisabled()
  answer()
  // The first Next leads to the guests, the second is refused because nobody has been added.
  await next()
  await next()
  await told('Please add a guest')

  // Five digits are too few for a mobile number, so the form stays open.
  await addGuest('Wife( Sudha Bhatt )', '101', { 'Mobile No': '98220' })
  await marks('Please enter a valid mobile number')
  await choose('Relation', 'Others')
  // Changing the relation would lose what was entered, so it asks first. Keep leaves the wife
  // selected, and only the number has to be corrected.
  await button('Keep').click()
  await fill('Mobile No', '9822011002')
  await expectLarge()
  await button('Save guest').click()
  await sees('You are not among the guests.')
  await addGuest('Self', '101')
  await expect.element(dialog).not.toHaveTextContent('among the guests')
  const contact = { 'Mobile No': '9822011003', Email: 'guest@mail.example' }
  await addGuest('Others', '102', { Name: 'Madav Sane', Gender: 'Male', ...contact })
  // The one field left out above. The form keeps the rest, so adding the date is enough to save.
  await marks('Please select a date of birth')
  await fill('Date of Birth', '1960-02-02')
  await button('Save guest').click()
  // A saved guest can be corrected: the name was entered without its h.
  await guest('Madav Sane').getByRole('button', { name: 'Edit' }).click()
  await fill('Name', 'Madhav Sane')
  await button('Save guest').click()
  await expect.element(page.getByRole('heading', { name: /Guests/ })).toHaveFocus()
  await expect.element(guest('Madhav Sane')).toBeVisible()
  await expectLarge()
  await button('Add guest').click()
  await choose('Relation', 'Others')
  // The form must not start with what was entered for the previous guest under the same relation.
  await expect.element(page.getByLabelText('Name')).toHaveValue('')
  await button('Cancel').click()
  await button('Discard').click()
  await next()
  // 2 rooms x 2 nights x 450.50 gives 1,802.00.
  await expect.element(region('Price')).toHaveTextContent('2 Rooms X 2 Nights X₹450.50₹1,802.00')
  // A holiday home is searched without purpose and reason. Those two keys stand first in the query
  // but have no value and are not sent, which puts HouseTypeId in front.
  expect(Object.keys(suite.last('getBookingTotalPrice'))[0]).toBe('HouseTypeId')

  // Back twice, from the summary over the guests to the rooms.
  await back()
  await back()
  // Giving up 102 for 103 leaves the guest from 102 without a room, and he is not moved to 103 by
  // himself.
  await place('102').click()
  await take('103')
  await next()
  await next()
  await told('Please select a room for each guest')
  await guest('Madhav Sane').getByRole('button', { name: 'Edit' }).click()
  await choose('Room', '101')
  await sees(/^Double, air-conditioned\. Also in this room: Sudha Bhatt, .+$/)
  await button('Save guest').click()
  await next()
  // Everybody now sleeps in 101. Keep has to stay on the guests, while Give up returns 103 and
  // goes on.
  await sees('Nobody is in room 103 yet.')
  await button('Keep').click()
  await expect.element(guest('Madhav Sane')).toBeVisible()
  await next()
  await button('Give up').click()
  // With one room left, 1 x 2 nights x 450.50 gives 901.00.
  await expect.element(region('Price')).toHaveTextContent('1 Room X 2 Nights X₹450.50₹901.00')
  await sees('Sudha Bhatt, Ramesh Bhatt, Madhav Sane')
  await book()
  // The guests keep the order in which they were added. Wife and user carry the user's email, the
  // other guest his own.
  expect(suite.last('createBooking')).toMatchObject({
    purposeId: null,
    reasonId: null,
    guestDetails: [
      { relationShipId: '81', mobileNumber: '9822011002', email: 'ramesh.bhatt@ambra.example' },
      { relationShipId: -1, email: 'ramesh.bhatt@ambra.example' },
      { relationShipId: '-2', name: 'Madhav Sane', age: 66, email: contact.Email },
    ],
  })
  // The last call gives back 103, so the booking has not released room 101 after it.
  expect(suite.last('reserveBedOrRoom')).toMatchObject({ roomId: 43, isReserve: false })
})

test('what one holds another cannot take, until it is let go or lapses', async () => {
  const { suite } = await openWelfare('P1001')
  await search('Holiday Home', inLonavala)
  await openRooms()
  await take('101')
  await take('102')
  // A refused release must leave the room checked, since the server still counts it as held.
  suite.trouble('reserveBedOrRoom', { refuse: 'Please try later.' })
  await place('101').click()
  await told('Error Please try later.')
  await expect.element(place('101')).toBeChecked()

  // The first of the two releases is lost, so that 101 stays held.
  suite.trouble('reserveBedOrRoom', { status: 500 })
  await dialog.getByRole('button', { name: 'Close' }).click()
  // Waits for the release of the second room, so that the next user does not arrive before it.
  await expect.poll(() => suite.last('reserveBedOrRoom')).toMatchObject({ roomId: 42, isReserve: false })
  // The same suite is passed on, and with it the holds of the first user.
  await openWelfare('P1002', { suite })
  await search('Holiday Home', inLonavala)
  await openRooms()
  await expect.element(place('101')).toBeDisabled()
  await take('102')

  await dialog.getByRole('button', { name: 'Close' }).click()
  // Fifteen minutes later the remaining hold has lapsed, and 101 can be taken by the second user.
  suite.setTime(suite.now() + 15 * 60_000)
  await openRooms()
  await take('101')
})

/** Up to the last step, which books room 101. */
async function prepareStay() {
  // Given back at the end, so that a test can set its faults before it presses Book.
  const app = await openWelfare('P1001')
  await search('Holiday Home', inLonavala)
  await openRooms()
  await take('101')
  await next()
  await addGuest('Self', '101')
  await next()
  return app
}

test('a hold that has lapsed books nothing, and is taken anew unless somebody else was quicker', async () => {
  const { suite } = await prepareStay()
  const lapse = () => suite.setTime(suite.now() + 15 * 60_000)
  lapse()
  // Meets the renewal that follows the failed booking. The room is lost, and the popup returns to
  // the rooms with 101 unchecked.
  suite.trouble('reserveBedOrRoom', { refuse: 'Somebody else has just taken this one.', times: 2 })
  await button('Book').click()
  await told('Your reservation has lapsed.')
  await expect.element(place('101')).not.toBeChecked()

  await take('101')
  await next()
  await next()
  // Lapses again, this time with no refusal waiting: the renewal succeeds, the user stays on the
  // summary, and the next press on Book goes through.
  lapse()
  await button('Book').click()
  await told('Your reservation has lapsed.')
  await book()
  await expect.element(booking(522)).toHaveTextContent(/Pending.*Hill View Holiday Home/)
})

test('a booking whose answer got lost is made once', async () => {
  const { suite } = await prepareStay()
  suite.trouble('createBooking', { status: 504 })
  await button('Book').click()
  // Retry sends the booking a second time, hence the two requests counted below.
  await told('It has not arrived. Please try again.', 'Retry')
  await told('Booking Successful')
  expect(suite.asked('createBooking')).toHaveLength(2)
})

test("what was entered for one relation is not another one's after a booking that has not arrived", async () => {
  const { suite } = await prepareStay()
  suite.trouble('createBooking', { status: 504 })
  await button('Book').click()
  // Declines the retry, which leaves the popup open with its guest.
  await told('It has not arrived. Please try again.', 'Cancel')
  await back()
  await button('Add guest').click()
  await choose('Relation', 'Others')
  await fill('Name', 'Madhav Sane')
  // Leaving the relation after typing a name asks first. Once discarded, the name must not come
  // back when Others is chosen again.
  await choose('Relation', 'Wife( Sudha Bhatt )')
  await button('Discard').click()
  await choose('Relation', 'Others')
  await expect.element(dialog.getByLabelText('Name')).toHaveValue('')
})

test('a stay that is booked can be left at once, with its message unread', async () => {
  await prepareStay()
  await button('Book').click()
  // The message is seen but not dismissed, so the wizard has not closed itself yet. Leaving must
  // still go through without a question about the guests.
  await sees('Booking Successful')
  navigate('home')
  await expect.poll(() => sessionVars.currentPage).toBe('home')
})

test("the guests are asked about before the popup closes, also from another one's form", async () => {
  await prepareStay()
  await back()
  await button('Add guest').click()
  // Closing from a form that was just opened still asks, because of the guest saved before it.
  // Keep returns to the form, and Cancel from there to the list.
  await dialog.getByRole('button', { name: 'Close' }).click()
  await button('Keep').click()
  await button('Cancel').click()
  await expect.element(guest('Ramesh Bhatt')).toBeVisible()
})

test("the phone's Back leaves the guest's form, then a step, and closes the popup only from the first", async () => {
  await openWelfare('P1001')
  await search('Holiday Home', inLonavala)
  await openRooms()
  await take('101')
  await next()
  await button('Add guest').click()
  // Four presses, four places: from the form to the guests, to the rooms, to the house, and out of
  // the popup.
  backButtonHandler()
  await expect.element(button('Add guest')).toBeVisible()
  backButtonHandler()
  await expect.element(place('101')).toBeChecked()
  backButtonHandler()
  await expect.element(dialog.getByRole('heading', { name: 'Step 1 of 4 House' })).toBeVisible()
  backButtonHandler()
  await expect.element(dialog).not.toBeInTheDocument()
})

test('a reply without its tabs is a failure, not a page on which nothing can be booked', async () => {
  // A null instead of a list has to end in Retry rather than in a page without cards.
  await openWelfare('P1001', { prepare: suite => suite.alter('getTabs', () => null) })
  await expect.element(button('Retry')).toBeVisible()
  await expect.element(page.getByLabelText(/House type/)).not.toBeInTheDocument()
})

test('a changed search counts only once it is sent', async () => {
  const { suite } = await openWelfare('P1001')
  await search('Guest House', inPune, official)
  await button('Change search').click()
  // The popup starts from the search that was sent, not from an empty form.
  await expect.element(dialog.getByLabelText('Reason')).toHaveDisplayValue(/Inquiry or hearing/)
  await expect.element(dialog.getByLabelText('Check-in')).toHaveValue('2027-01-10')
  await choose('Purpose', 'Personal')
  await expectLarge()
  await dialog.getByRole('button', { name: 'Close' }).click()
  // Closing without Search drops the change to Personal: the line above the list still says
  // Official.
  await expect.element(region('Your search')).toHaveTextContent(/10 Jan – 12 Jan 2027.*Official/)

  await button('Change search').click()
  await choose('Location', 'Kothrud')
  // Holds back the reasons while the purpose changes twice, so that answers for both purposes are
  // under way together.
  const release = suite.hold('getReasons')
  await choose('Purpose', 'Medical')
  await choose('Purpose', 'Personal')
  // The check-in is one day past its last allowed day, 25 January. The check-out has to fall 1 to
  // 30 days after the check-in, here 27 January to 25 February, so the same day fails too.
  await fillDates('2027-01-26', '2027-01-26')
  await button('Search').click()
  await expect
    .element(dialog)
    .toHaveTextContent(/select a reason.*from 26 Dec 2026 to 25 Jan 2027.*from 27 Jan 2027 to 25 Feb 2027/)
  release()
  // Waits for the late answers, or the reason might be chosen from a list about to be replaced.
  await untilCalm(suite)
  await choose('Reason', 'Other Personal Visit')
  await fillDates()
  await button('Search').click()
  await expect
    .element(page.getByRole('article', { name: 'Kothrud Guest House' }))
    .toHaveTextContent('No room is free')
  // The purpose and reason are those of Personal, chosen last, and not of Medical.
  expect(suite.last('getGuestHouseList')).toMatchObject({ PurposeId: '2', ReasonId: '22', LocationId: '102' })

  // Going back brings the search form filled with the changed search. Pressing the tab below
  // starts it empty.
  history.back()
  await expect.element(page.getByRole('heading', { name: 'Search Guest House' })).toBeVisible()
  await expect.element(page.getByLabelText('Reason')).toHaveDisplayValue(/Personal Visit/)
  await expect.element(page.getByLabelText('Check-in')).toHaveValue('2027-01-10')
  await openTab('Guest House')
  await expect.element(page.getByLabelText('Check-in')).toHaveValue('')
})

test('the list of houses without a search leads to the tabs, and each press on one starts anew', async () => {
  // Opened directly there is no search to list houses for, so the page gives way to the tabs.
  await openWelfare('P1001', { route: 'stayListLayout' })
  await expect
    .element(page.getByRole('tablist'))
    .toHaveTextContent(/^Dashboard Guest House Holiday Home Transit Guest House$/)
  await openTab('Guest House')
  await choose('State', 'Kerala')
  await expectLarge()
  // The state chosen under the first tab must not carry over to the second.
  await openTab('Holiday Home')
  await expect.element(page.getByRole('heading', { name: 'Search Holiday Home' })).toBeVisible()
  await expect.element(page.getByLabelText('State')).toHaveValue('')
  await expect.element(page.getByLabelText(/Purpose/)).not.toBeInTheDocument()
  await choose('State', 'Maharashtra')
  // Neither of these was chosen by the test: city and location fill themselves in after the state.
  await expect.element(page.getByLabelText('City')).toHaveDisplayValue(/Lonavala/)
  await expect.element(page.getByLabelText('Location')).toHaveDisplayValue(/Tungarli/)
})

test.each(['E1001', 'P1003'])('%s has no Welfare in the menu', async code => {
  await openBank(code)
  await expect.element(await menuEntry('Welfare')).not.toBeInTheDocument()
})
