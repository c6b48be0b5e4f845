/*
 * Follows trips through approval, from the approver's side and from that of the person who asked,
 * and checks which travel server a company gets. The tests open a request or a list in the running
 * app, make chosen requests fail, be refused or wait, and then look at which buttons remain and
 * what is told. An approver must not decide on half a trip, nor twice on the same one.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { chooseTravelServer } from '#server/travel'
import { requestsOf } from '#suite/requests'
import { openApp } from '#tests/openApp'
import { openRequest } from '#tests/openRequest'
import { pressInCard } from '#tests/scrollTo'
import { button } from '#tests/taps'

// A failing server gets the general message, while a refusal is told in the server's own words.
test.each([
  [{ status: 500 }, 'Somethinng went technically wrong!!'],
  [{ refuse: 'The trip has begun.' }, 'The trip has begun.'],
])('tells late that the approval of a trip failed with %o, and keeps the request', async (trouble, told) => {
  const { suite, dialog } = await openRequest('Vikram Shetty, Trip to Coimbatore', 'Travel Details')
  suite.trouble('approvals', trouble)
  await dialog.getByRole('button', { name: 'Approve' }).click()
  // The dialog closes without waiting for the outcome, so the message turns up later, over the
  // list.
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.element(page.getByText(told)).toBeVisible()
  await button('Ok').click()
  await expect.element(page.getByText('Trip to Coimbatore, ₹14,000, advance ₹12,000')).toBeVisible()
  // Looks into the suite's own data by the ID that was sent: after a failed approval the trip must
  // still be pending there, not just look so on the page.
  const trip = requestsOf(suite.company('DEMO')).find(({ id }) => id === suite.last('approvals').ID)
  expect(trip!.status).toBe('Pending')
})

// The details are put together from both of these requests, and the refusal of either one must be
// enough to block the decision.
test.each(['getItineraryDataForTravelDesk', 'getGeneralTravelInfo'])(
  'a trip of which %s is refused tells why, and is decided on once all of it is there',
  async key => {
    const { suite } = await openApp({ as: 'M1001', route: 'approvals' })
    suite.trouble(key, { refuse: 'The trip is being changed.' })
    await pressInCard('Vikram Shetty, Trip to Coimbatore', 'Details')
    const dialog = page.getByRole('dialog', { name: 'Travel Details' })
    await expect.element(dialog).toHaveTextContent('The trip is being changed.')
    for (const name of ['Approve', 'Reject'])
      await expect.element(dialog.getByRole('button', { name })).toBeDisabled()
    // The refusal was spent on the first request, so this one succeeds and the buttons come to
    // life.
    await dialog.getByRole('button', { name: 'Retry' }).click()
    await expect.element(dialog).toHaveTextContent(/Coimbatore to Pune.*₹12,000/s)
    await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeEnabled()
  },
)

test('whoever asked reads why a trip was rejected, and its days also where its journeys are refused', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'transaction' })
  suite.trouble('getItineraryDataForTravelDesk', { refuse: 'Only for the travel desk.' })
  await button(/^Trip to Kolkata/).click()
  const dialog = page.getByRole('dialog', { name: 'Travel Details' })
  // The trip's days are there although its journeys were refused. The `s` flag lets the dots run
  // across line breaks in the dialog's text.
  await expect.element(dialog).toHaveTextContent(/FromMon 14 Dec.*Only for the travel desk\./s)
  await dialog.getByRole('button', { name: 'Retry' }).click()
  await expect.element(dialog).toHaveTextContent(/Kolkata to Pune.*The visit can wait until April\./s)
  // `elements()` looks once, without waiting. It stands after the awaited text, when the dialog
  // has been filled, as an empty result would otherwise prove little.
  expect(dialog.getByRole('button', { name: /Approve|Reject/ }).elements()).toEqual([])
})

test('whoever asked downloads the trip that was made where it is read, and cannot cancel it any more', async () => {
  await openApp({ as: 'E1001', route: 'transaction' })
  await button(/^Trip to Ahmedabad/).click()
  await button('Download').click()
  expect(button('Cancel request').elements()).toEqual([])
  await button('Open').click()
  // The opening is noted by the fake device some time after the press, hence the poll.
  await expect.poll(() => fakeDevice.opened.length).toBe(1)
})

test('a trip whose approval is on its way offers no second decision', async () => {
  const { suite, dialog } = await openRequest('Vikram Shetty, Trip to Coimbatore', 'Travel Details')
  // The refusal is held until `answer()` is called, which keeps the card at "Sending…" while its
  // buttons are checked.
  const answer = suite.hold('approvals', { refuse: 'The trip has begun.' })
  await dialog.getByRole('button', { name: 'Approve' }).click()
  const card = page.getByRole('article').filter({ hasText: 'Trip to Coimbatore' })
  await expect.element(card.getByRole('status')).toHaveTextContent('Sending…')
  for (const name of ['Details', 'Approve'])
    await expect.element(card.getByRole('button', { name })).toBeDisabled()
  // The checkbox has to be gone and not merely disabled, so that the trip can't be ticked either
  // while it is being sent.
  expect(card.getByRole('checkbox').elements()).toEqual([])
  answer()
  await button('Ok').click()

  // The refusal has freed the request for another decision. This second hold is not released, so
  // the rejection stays on its way to the end of the test and "Approve" must remain disabled in
  // the dialog.
  await card.getByRole('button', { name: 'Details' }).click()
  suite.hold('approvals')
  await dialog.getByRole('button', { name: 'Reject' }).click()
  const question = page.getByRole('dialog', { name: 'Are you sure you want to reject the request?' })
  await question.getByRole('textbox').fill('It has begun.')
  await button('Reject', question).click()
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeDisabled()
})

// QADB and QADB2 share a server but differ in the switch, so the name has to be compared as a
// whole and not by its beginning.
test.each([
  ['MYUATCO', '_clientuat', false],
  ['QADB', '_travel', true],
  ['QADB2', '_travel', false],
])('asks the travel server of %s', async (company, server, isSwitched) => {
  await openApp({ as: 'M1001' })
  // Empties what the start of the app has stored, then sets the company by hand and has the server
  // chosen again for it.
  localStorage.clear()
  user!.TokenValue = company
  chooseTravelServer()
  expect([sessionVars.currentTravelClient, settings.switchTravelServer]).toEqual([server, isSwitched])
})
