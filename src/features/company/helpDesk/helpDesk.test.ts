/*
 * Drives the help desk in a browser against a simulated server whose answers can be delayed,
 * refused, changed or lost. The tests cover the way from a new request to a reply, the list's tabs
 * and search, and the look-up of the call owner. The later ones deal with sending when the outcome
 * is unclear: a text must neither vanish before it has arrived nor be sent twice. Most steps wait
 * for something visible, since the app answers in its own time.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { communication } from '#server/communication'
import { comeBack, startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, sees, tab, told } from '#tests/taps'

/**
 * Matches the start of the link's name, which is the subject, or the request number where a ticket
 * has no subject.
 */
const ticket = (subject: string) => page.getByRole('link', { name: new RegExp(`^${subject} `) })
/**
 * Reads the text beside a label at once, without waiting, so a waiting check has to come before
 * it. Non-breaking spaces become plain ones to keep the expected texts simple.
 */
const fact = (label: string) =>
  page.getByText(label).elements()[0]?.nextElementSibling?.textContent?.trim().replaceAll('\u00a0', ' ')

async function fillRequest(category = 'IT', subcategory = 'Laptop') {
  await button('Add').click()
  // The categories come from the server after the form has opened, so choosing has to wait for
  // them.
  await expect.element(page.getByRole('option', { name: category })).toBeInTheDocument()
  await page.getByLabelText('Category').selectOptions(category)
  await page.getByLabelText('Sub-category').selectOptions(subcategory)
  await page.getByLabelText('Subject').fill('Keyboard sticks')
  await page.getByLabelText('Your request').fill('The letter E stays down.')
}

test('raises a request with a picture, downloads the answer and replies with another priority', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'help_desk' })
  fakeDevice.photo = new File(['jpeg'], 'keys.jpg')
  await button('Add').click()
  // Sending an empty form must stop at the first missing field. The form is then closed and opened
  // afresh.
  await button('Send request').click()
  await expect.element(page.getByText('Please select a category.')).toBeVisible()
  await button('Close').click()
  await fillRequest()
  await button('Take a photo').click()
  await expect.element(button('View keys.jpg')).toBeVisible()
  expect(fakeDevice.photoChoice).toEqual({
    from: 'camera',
    quality: 90,
    width: 1024,
    height: 1024,
    keepsCopy: false,
  })
  // A message takes one picture, so the button goes once there is one.
  await expect.element(button('Take a photo')).not.toBeInTheDocument()
  await button('Send request').click()
  await ticket('Keyboard sticks').click()
  expect(suite.last('raiseHelpDeskRequest')).toMatchObject({
    AttributeComboID: '12',
    CallOwnerComboID: '421',
  })
  // For this company the first look-up settles the owner; the second is only asked for in the
  // cases with another company below.
  expect(suite.asked('getCombinationIDForHelpDesk')).toEqual([])

  // Only the ending is checked, as the stored picture may bear another name than `keys.jpg`.
  await expect.element(page.getByRole('button', { name: /\.jpg, Download$/ })).toBeVisible()
  await button('Help desk guide.pdf, Download').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  expect(fakeDevice.saved).toMatchObject([{ name: 'Help desk guide.pdf' }])
  expect(suite.last('downloadAttachment')).toMatchObject({
    TransType: 'GetHelpDeskSingleTransactionData',
    DocumentOf: 'HelpDeskManagementSystem\\HelpDeskTransactionFiles',
  })

  await page.getByLabelText('Priority').selectOptions('Very Urgent')
  await page.getByLabelText('Your reply').fill('Now the A too.')
  // Choosing a priority for the reply must not alter the ticket's own before the reply is sent.
  expect(fact('Priority')).toBe('Normal')
  // The offset is written out, so this instant is the same whatever the machine's time zone. It
  // returns below as "Today, 11:09 am".
  suite.setTime(Date.parse('2026-12-26T11:09:00+05:30'))
  await button('Send reply').click()
  await expect.element(page.getByText('Thank you, we have noted that.')).toBeVisible()
  // The picture belonged to the request; a reply without one sends an empty name.
  expect(suite.last('replyToHelpDesk')).toMatchObject({
    priorityId: '3',
    relatedDocName: '',
    CallOwnerComboID: '421',
  })
  expect(['Priority', 'Last updated by', 'Last updated'].map(fact)).toEqual([
    'Very Urgent',
    'Help desk',
    'Today, 11:09 am',
  ])
  await expect.element(page.getByLabelText('Your reply')).toHaveValue('')
})

test('a search keeps the tab and outlasts its box; a tab clears it and is remembered', async () => {
  await openApp({ as: 'E1001', route: 'help_desk' })
  await expect.element(ticket('HD-1001')).toHaveTextContent('Very Urgent')
  await tab('In Progress').click()
  await button('Search').click()
  // The last letters and Enter come from the keyboard, so the search is submitted as a user would
  // do it.
  await page.getByRole('searchbox').fill('t')
  await userEvent.keyboard('ax{Enter}')
  await button('Close search').click()
  await expect.element(ticket('Too much tax')).toBeVisible()
  // Still absent after the box has closed: closing it must not drop the search.
  await expect.element(ticket('Laptop does not start')).not.toBeInTheDocument()
  await tab('Closed').click()
  // This subject doesn't contain "tax", so seeing it proves that the tab has cleared the search.
  await expect.element(ticket('Mailbox is full')).toBeVisible()

  // An id that no ticket has leads back to the list, which must open with the remembered tab and
  // without the old search.
  navigate('supportChat/999')
  await expect.element(page.getByText('This request was not found.')).toBeVisible()
  await expect.element(tab('Closed')).toHaveAttribute('aria-selected', 'true')
  await expect.element(ticket('Mailbox is full')).toBeVisible()
  await expect.element(ticket('Too much tax')).not.toBeInTheDocument()
})

test('a refused conversation says why, and the list leads there again', async () => {
  const refusal = 'The help desk is moving its files.'
  await openApp({
    as: 'E1001',
    route: 'supportChat/1',
    prepare: suite => suite.trouble('getHelpDeskConversation', { refuse: refusal }),
  })
  await sees(refusal)
  // The same conversation opens this time: the refusal must not stick to it.
  await ticket('HD-1001').click()
  await expect.element(page.getByLabelText('Your reply')).toBeVisible()
})

// An owner that can't be found never holds up a new request: it goes out with "0". A reply is
// treated differently, as the next test shows.
test.each([
  { why: 'the second look-up', company: 'NEXT', owner: '1421' },
  { why: 'a failed second look-up', company: 'NEXT', fails: 'getCombinationIDForHelpDesk', owner: '0' },
  { why: 'a failed look-up', fails: 'attributeCombination', owner: '0' },
  { why: 'a sub-category without one', kind: ['Facilities', 'Something else'], owner: '0' },
])('a new request has the call owner $owner after $why', async ({ company, fails, kind = [], owner }) => {
  // Cases without `kind` spread an empty list, so `fillRequest` uses IT and Laptop.
  const { suite } = await openApp({ as: 'E1001', company, route: 'help_desk' })
  await fillRequest(...kind)
  // Set only after the form is filled, so that the failure hits the look-up on sending. Two
  // failures in a row cover a second try as well.
  if (fails) suite.trouble(fails, { status: 500, times: 2 })
  await button('Send request').click()
  await expect.element(ticket('Keyboard sticks')).toBeVisible()
  expect(suite.last('raiseHelpDeskRequest').CallOwnerComboID).toBe(owner)
})

test('a failed look-up stops a reply, whose text stays; an empty one does not', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'supportChat/1' })
  await page.getByLabelText('Your reply').fill('It flickers again.')
  suite.trouble('attributeCombination', { status: 500 })
  await button('Send reply').click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click()
  // After cancelling, nothing may have been sent.
  expect(suite.asked('replyToHelpDesk')).toEqual([])
  expect(suite.last('attributeCombination')).toEqual({
    ModuleCode: 'HD',
    SubModuleCode: 'CallOwner',
    ActionCode: '32',
    ReasonCode: '',
  })
  // Nothing is typed again, so the message seen below also proves that the text had stayed in the
  // box.
  await button('Send reply').click()
  await expect.element(page.getByRole('log').getByText('It flickers again.')).toBeVisible()
  // This time the look-up succeeds but names nobody, which gives "0" and doesn't stop the reply.
  expect(suite.last('replyToHelpDesk').CallOwnerComboID).toBe('0')
})

test('a reply whose answer got lost stands there once, and the box is empty', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'supportChat/4' })
  await page.getByLabelText('Your reply').fill('It starts now.')
  // The server takes the reply, but its answer never reaches the app, which has to find the
  // message in the conversation.
  suite.trouble('replyToHelpDesk', { isLost: true })
  await button('Send reply').click()
  // The locator must match a single element, so a message shown twice would fail here.
  await expect.element(page.getByRole('log').getByText('It starts now.')).toBeVisible()
  await expect.element(page.getByLabelText('Your reply')).toHaveValue('')
})

test('a message that comes while a reply is written leaves its box in place', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'supportChat/4' })
  const box = page.getByLabelText('Your reply')
  await box.click()
  await userEvent.keyboard('It starts now')
  // The box's place is noted before the new message arrives, to be compared afterwards.
  const { top } = box.element().getBoundingClientRect()
  // A copy of the last message keeps its other fields valid; only the text differs.
  suite.alter('getHelpDeskConversation', ({ messages }) => {
    messages.push({ ...messages.at(-1), message: 'We come at noon.' })
  })
  await comeBack(suite)
  await expect.element(page.getByRole('log').getByText('We come at noon.')).toBeInTheDocument()
  // Less than two pixels of difference leaves room for rounding.
  expect(Math.abs(box.element().getBoundingClientRect().top - top)).toBeLessThan(2)
})

test('who is told to look whether a request has arrived sees the list, and it waits', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'help_desk' })
  await fillRequest()
  // The request is held back and gets its 504 only on release, which leaves time for another one
  // to slip in.
  const release = suite.hold('raiseHelpDeskRequest', { status: 504 })
  await button('Send request').click()
  // The request must be out before its key and body can be reused.
  await expect.poll(() => suite.asked('raiseHelpDeskRequest').length).toBe(1)
  // From another window.
  const { key, body } = suite.asked('raiseHelpDeskRequest')[0]!
  const other = { ...body, subject: 'A mouse is missing' }
  // A new ticket with another subject is now in the list. That makes the outcome uncertain;
  // without it, the next test gets the plain "It has not arrived".
  await communication({ base: '_mService', key, header: 'setMicroServiceHeader', body: other })
  release()
  await told(/know yet whether it has arrived/)
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await expect.element(ticket('A mouse is missing')).toBeVisible()
  // The unsent request stays visible above its uncertain state, so the user can compare it with
  // the list.
  await sees(/New request.*Sent at .*We don't know yet whether it has arrived/s)
  await button('Add').click()
  // The waiting text is back in the form, ready to be sent again without retyping.
  await expect.element(page.getByLabelText('Subject')).toHaveValue('Keyboard sticks')
  await expect.element(page.getByLabelText('Your request')).toHaveValue('The letter E stays down.')
  await button('Send request').click()
  await sees('Your request has been sent.')
  await expect.element(ticket('Keyboard sticks')).toBeVisible()
})

test('a request that has not arrived stays as it was typed; one whose answer got lost is in the list', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'help_desk',
    // The first blank of each subject is doubled, so "Keyboard sticks" comes back with two. The
    // sent request must be recognised all the same.
    prepare: suite =>
      // A server may write it otherwise.
      suite.alter('getHelpDeskTickets', (tickets: { subject?: string }[]) =>
        tickets.map(one => ({ ...one, subject: one.subject?.replace(' ', '  ') })),
      ),
  })
  const subject = page.getByLabelText('Subject')
  await fillRequest()
  // The list shows no new ticket after this failure, so the app can say for certain that the
  // request has not arrived.
  suite.trouble('raiseHelpDeskRequest', { status: 504 })
  await button('Send request').click()
  await told('It has not arrived. Please try again.', 'Cancel')
  await expect.element(subject).toHaveValue('Keyboard sticks')
  // Now the ticket is created and only the answer is missing. It must count as sent.
  suite.trouble('raiseHelpDeskRequest', { isLost: true })
  await button('Send request').click()
  await expect.element(ticket('Keyboard sticks')).toBeVisible()
  // One failed and one lost: the app may not send a third by itself.
  expect(suite.asked('raiseHelpDeskRequest')).toHaveLength(2)
  await button('Add').click()
  // Once a request has arrived, its text must not wait in the form any longer.
  await expect.element(subject).toHaveValue('')
})

test('a request that has waited goes out with its category, which comes last', async () => {
  const opened = { as: 'E1001', route: 'help_desk' } as const
  await openApp(opened)
  await fillRequest()
  // The app starts anew with the same options, and the typed text has to survive that.
  const { suite } = await startAgain(opened)
  // The categories are held back, so the restored form has its text before it has any choices.
  const tellCategories = suite.hold('getHelpDeskCategories')
  await button('Add').click()
  await expect.element(page.getByLabelText('Subject')).toHaveValue('Keyboard sticks')
  // Sent while the categories are still missing; they are released only afterwards.
  await button('Send request').click()
  tellCategories()
  await expect.element(ticket('Keyboard sticks')).toBeVisible()
  // The category must not go out empty just because its list came late.
  expect(suite.last('raiseHelpDeskRequest').categoryId).toBeTruthy()
})
