/*
 * Walks through the welfare bookings in a browser, as the approver P1004 and as the booker P1001.
 * The suite stands in for the server: tests read the requests it got, alter its replies, make
 * requests fail, or change its stored bookings behind the page's back. Passing the same suite to a
 * second openWelfare or openBank keeps the bookings, so that one user sees what the other has
 * done. Several numbers recur: 518 is decided without a password, while 520 and 521 need one.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { registerOf } from '#suite/bank/welfare/register'
import type { Suite } from '#suite/suite'
import { expectLarge, openBank, savedText } from '#tests/pensioner'
import { choose, fill, region } from '#tests/profile'
import { scrollTo } from '#tests/scrollTo'
import {
  booking,
  fillDates,
  openBooking,
  openRooms,
  openTab,
  openWelfare,
  place,
  search,
} from '#tests/stayWalks'
import { button, marks, sees, told } from '#tests/taps'

const dialog = page.getByRole('dialog')
/**
 * The booking's own dialog stays open below the question, so the question is found by how its
 * title begins.
 */
const question = page.getByRole('dialog', { name: /^Are you sure/ })

/**
 * The button in the popup and the one in the question bear the same name, so the second click has
 * to look inside the question.
 */
async function confirmed(name: string) {
  await button(name).click()
  await question.getByRole('button', { name }).click()
}

async function verify(password: string) {
  await fill('One-time password', password)
  await button('Verify').click()
}

async function decide(id: number, action: string, remark: string) {
  await openBooking(id)
  await fill('Remark', remark)
  await confirmed(action)
}

/**
 * Gives the stored object itself, not a copy, so a test that assigns to it changes what the server
 * answers next.
 */
const storedBooking = (suite: Suite, id: number) =>
  registerOf(suite.company('AMBRA')).bookings.find(one => one.id === id)!

test('the approver approves, rejects and cancels, and the booker sees it', async () => {
  const { suite } = await openWelfare('P1004')
  await openTab('Approve/Reject Requests')
  await scrollTo(booking(501))
  await expectLarge()
  await openBooking(518)
  // The text must end after the age, which shows that an approver's guest cards carry no note.
  await expect.element(region('Guests')).toHaveTextContent(/Sun, 5 Jan 1964 \(62 years\)$/)
  await expectLarge()
  await button('Approve').click()
  await marks('Please enter a remark')
  // The exclamation mark is not among the allowed characters; the full stop used below is.
  await fill('Remark', 'Fine!')
  await button('Approve').click()
  await marks('are allowed in this section')
  await fill('Remark', 'Fine.')
  await confirmed('Approve')
  // Once approved, it no longer belongs to the status on show.
  await expect.element(booking(518)).not.toBeInTheDocument()
  await decide(519, 'Reject', 'The house is needed.')

  await decide(520, 'Approve', 'Enjoy.')
  // A blank password is refused in the popup and not sent.
  await verify(' ')
  await expect.element(dialog).toHaveTextContent('This field is required')
  // One request each for 518 and 519, and the first one for 520. The blank password has added
  // none.
  expect(suite.asked('approveRejectRequest')).toHaveLength(3)
  await expectLarge()
  // Closing now would lose the approval that waits for its password, so the popup asks first.
  await button('Close', dialog).click()
  await sees('the booking does not change')
  await button('Keep').click()
  await verify('654321')
  await told('The one-time password is wrong.')
  // Puts the clock 122 seconds ahead before asking for a new password. Only Date is faked, so
  // timers go on running.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 122_000 })
  // Restores the clock even if a step before the next useRealTimers fails.
  onTestFinished(() => void vi.useRealTimers())
  await button('Send it again').click()
  vi.useRealTimers()
  // Sending again repeats the first request: the same remark, with an empty password.
  await expect
    .poll(() => suite.last('approveRejectRequest'))
    .toEqual({ bookingId: 520, status: true, remarks: 'Enjoy.', otp: '', syncVal: '' })
  // The wrong password must not be left in the field after a new one was sent.
  await expect.element(page.getByLabelText('One-time password')).toHaveValue('')
  await verify('123456')
  await expect.element(dialog).not.toBeInTheDocument()

  await choose('Status', 'Approved')
  await openTab('Dashboard')
  await openTab('Approve/Reject Requests')
  // The chosen status outlives a visit to another tab.
  await expect.element(page.getByLabelText('Status')).toHaveDisplayValue(/Approved/)
  await decide(521, 'Cancel booking', 'Repairs.')
  await verify('123456')
  await told('The booking is cancelled.')
  // A cancelled booking leaves the list of approved ones.
  await expect.element(booking(521)).not.toBeInTheDocument()

  await openWelfare('P1001', { suite })
  for (const [id, status] of [
    [518, 'Approved'],
    [519, 'Rejected'],
    [520, 'Approved'],
    [521, 'Cancelled'],
  ] as const)
    await expect.element(booking(id)).toHaveTextContent(status)
})

test('a booking that its booker moves meanwhile is approved only as the approver has seen it', async () => {
  const { suite } = await openWelfare('P1004')
  const stored = storedBooking(suite, 520)
  await openTab('Approve/Reject Requests')
  await openBooking(520)
  await fill('Remark', 'Enjoy.')
  // Changes the stay while the popup still shows the old dates.
  Object.assign(stored, { from: '2027-03-10', to: '2027-03-12' })
  await confirmed('Approve')
  await told('This booking has been changed.')
  // The failed request made the popup read the booking again, so the second approval is for the
  // dates now on show.
  await expect.element(dialog).toHaveTextContent('10 Mar 2027')
  await confirmed('Approve')
  await expect.element(button('Verify')).toBeVisible()
  // Now the dates change between the two requests, so the one with the password has to be refused
  // as well.
  Object.assign(stored, { from: '2027-03-17', to: '2027-03-19' })
  await verify('123456')
  await told('This booking has been changed.')
  expect(stored.status).toBe(1)
})

test('an approval that got lost is no success where another approver has rejected the booking', async () => {
  const { suite } = await openWelfare('P1004')
  await openTab('Approve/Reject Requests')
  await openBooking(518)
  await fill('Remark', 'Fine.')
  // Set before the approval is sent, so the check that follows the lost answer finds a status that
  // is neither approved nor pending.
  storedBooking(suite, 518).status = 3
  suite.trouble('approveRejectRequest', { status: 504 })
  await confirmed('Approve')
  // The outcome stays open, and the user is told so.
  await told(/know yet whether it has arrived/, 'Ok')
})

test('a booking without its status and its type’s name is decided on, and a holiday home wants the password', async () => {
  // The list fills in the status from its query, and the popup finds the type's name through the
  // dashboard's tabs.
  const without = (one: Record<string, unknown>) =>
    Object.assign(one, { statusId: undefined, houseTypeName: undefined })
  const { suite } = await openWelfare('P1004', {
    prepare: suite => {
      suite.alter('getBookingListForApproval', rows => void rows.forEach(without))
      suite.alter('getBookingDetailsById', without)
    },
  })
  await openTab('Approve/Reject Requests')
  await decide(520, 'Approve', 'Enjoy.')
  await fill('One-time password', '123456')
  await button('Close').click()
  // The typed password must survive this, as it is not entered again before Verify.
  await button('Keep').click()
  await button('Verify').click()
  await expect.element(booking(520)).not.toBeInTheDocument()
  await decide(518, 'Approve', 'Fine.')
  await expect.element(dialog).not.toBeInTheDocument()
  // Two requests for 520, without and with the password, and one for 518.
  expect(suite.asked('approveRejectRequest')).toHaveLength(3)
})

test('the approvals have their filter also without a tab of a house', async () => {
  // Leaves just the last tab.
  await openWelfare('P1004', { prepare: suite => suite.alter('getTabs', tabs => tabs.slice(-1)) })
  await openTab('Approve/Reject Requests')
  await choose('Status', 'Rejected')
  await expect.element(booking(514)).toBeVisible()
})

test('pages and filters the bookings, saves one, and cancels at each one’s own charge', async () => {
  const { suite } = await openWelfare('P1001')
  await scrollTo(booking(510))
  await expectLarge()
  await choose('House type', 'Guest House')
  await expect.element(booking(521)).not.toBeInTheDocument()
  await openBooking(516)
  // Unlike the approver's text, the booker's has spaces inside the brackets and the note after it.
  await expect.element(region('Guests')).toHaveTextContent('( 62 years ) Please carry Government issued')
  await expectLarge()
  await button('Save PDF').click()
  // The s flag lets the dots run across line breaks in the file's text.
  expect(await savedText()).toMatch(/^%PDF.*Booking 516.*Harbour Guest House.*27 Dec 2026.*Rs 1,400.00/s)
  await button('Cancel booking').click()
  await expect
    .element(question)
    .toHaveTextContent('Cancellation charges: 100% of the rent. Days before check-in: 1')
  await question.getByRole('button', { name: 'Cancel booking' }).click()
  await told('The booking is cancelled.')
  // The list was filtered by Guest House; the cancellation has set it back to all.
  await expect.element(page.getByLabelText('House type')).toHaveDisplayValue(/All/)

  // The reply is refused but still holds the rules. The popup shows the refusal, and the question
  // below can name the charge all the same.
  suite.trouble('getCancellationCharges', { refuse: 'The charges are being revised.' })
  await openBooking(517)
  await sees('The charges are being revised.')
  await button('Cancel booking').click()
  await expect.element(question).toHaveTextContent('50% of the rent. Days before check-in: 5')
})

test('moves a holiday at the price of the dates on show, and cancels it with the password', async () => {
  const { suite } = await openWelfare('P1001')
  await openBooking(521)
  await button('Change dates').click()
  const change = page.getByRole('dialog', { name: 'Change dates' })
  await fillDates('2027-02-06', '2027-02-07')
  await button('Check price').click()
  await expect.element(change.getByRole('status')).toHaveTextContent('1 Room X 1 Night X₹550.00')
  await expectLarge()
  await fillDates('2027-02-04', '2027-02-07')
  // A price belongs to the dates it was asked for, so changing them takes it away.
  await expect.element(change).not.toHaveTextContent('Total')
  await button('Check price').click()
  await button('Modify booking').click()
  // The price could be had for these dates, yet the booking is refused when it is sent.
  await told('The room is taken on these dates.')
  await button('Close', change).click()
  await button('Keep').click()

  await fillDates('2027-01-10', '2027-01-13')
  await button('Check price').click()
  await button('Modify booking').click()
  await sees('The booking is moved.')
  // Three nights at 550 make 1,650.
  await expect.element(region('Price')).toHaveTextContent('₹1,650.00')
  await expect
    .element(page.getByRole('dialog', { name: 'Booking 521' }))
    .toHaveTextContent(/Pending.*Sun, 10 Jan 2027/)
  // The amount goes out as plain text, without the sign, comma or decimals that are shown.
  expect(suite.last('updateBooking')).toEqual({
    bookingId: 521,
    checkinDate: '2027-01-10',
    checkoutDate: '2027-01-13',
    totalAmount: '1650',
  })

  await button('Cancel booking').click()
  // From 15 days before check-in on 10 January there is no charge in this case, unlike the 1 and 5
  // days above.
  await expect.element(question).toHaveTextContent('No cancellation charges. Days before check-in: 15')
  await question.getByRole('button', { name: 'Cancel booking' }).click()
  await verify('123456')
  await told('The booking is cancelled.')
  await expect.element(booking(521)).toHaveTextContent(/Cancelled.*10 Jan 2027/)
  await search('Holiday Home', ['Kerala', 'Munnar', 'Chithirapuram'])
  await openRooms()
  // The cancellation has freed the room for others.
  await expect.element(place('101')).toBeEnabled()

  // The move has also reached the approver as a notification, whose button leads to the requests.
  await openBank('P1004', { suite, route: 'notificationsHistoryList' })
  await button(/a stay waits for you/).click()
  await expect.element(dialog).toHaveTextContent(/has moved the stay of .* to 10 Jan to 13 Jan 2027/)
  await button('Welfare', dialog).click()
  await expect.element(page.getByRole('heading', { name: 'Approve/Reject Requests' })).toBeVisible()
})

test('a stay that adjoins another one has the note on its payment', async () => {
  await openWelfare('P1001')
  await openBooking(521)
  await button('Change dates').click()
  await fillDates('2027-02-06', '2027-02-07')
  await button('Check price').click()
  await button('Modify booking').click()
  // The reloaded price brings the note, so it shows in the booking and not just in the dialog for
  // the dates.
  await expect.element(region('Price')).toHaveTextContent('the payment rules for consecutive stays apply')
})

test('a change of dates whose answer got lost shows in the booking below', async () => {
  const { suite } = await openWelfare('P1001')
  await openBooking(521)
  await button('Change dates').click()
  await fillDates('2027-01-10', '2027-01-13')
  await button('Check price').click()
  // Set after the price check, so that it is the change itself whose answer goes missing.
  suite.trouble('updateBooking', { isLost: true })
  await button('Modify booking').click()
  // Reading the booking again shows the new dates, which counts as success.
  await expect.element(page.getByRole('dialog', { name: 'Booking 521' })).toHaveTextContent('10 Jan 2027')
})

// With the details unaltered, the check finds the booking cancelled. With an empty object it finds
// no status and cannot say either way.
test.each([
  ['is done', (booking: object) => booking, 'The booking is cancelled.'],
  ['is left to the user where no status comes', () => ({}), 'know yet whether it has arrived'],
])('a cancellation whose answer got lost %s', async (_, alter, text) => {
  const { suite } = await openWelfare('P1001')
  await openBooking(521)
  await confirmed('Cancel booking')
  // Waits for the first request to finish, so that the trouble set below strikes the one with the
  // password.
  await expect.element(button('Verify')).toBeVisible()
  suite.alter('getBookingDetailsById', alter)
  suite.trouble('cancelBooking', { isLost: true })
  await verify('123456')
  await told(text)
})
