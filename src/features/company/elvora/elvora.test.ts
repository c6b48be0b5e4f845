/*
 * Runs the ticket desk in a browser against a simulated server suite, through the eyes of
 * employee, maker, checker and HR desk. The helpers open the app as a person and work its fields
 * by their labels; the tests then check both what is shown and what was last sent. Handing one
 * suite from sign-in to sign-in keeps the tickets, so a later person finds what an earlier one
 * did. Faults are brought in by altering or refusing single answers.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { declarationsOf } from '#suite/company/codeOfConduct'
import { createSuite } from '#suite/start'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { button, field, marks, sees, told } from '#tests/taps'

/**
 * Searching inside main leaves out the buttons of popups. The match is partial because a row's
 * button also holds category, priority, date and status.
 */
const ticket = (name: string | RegExp) => page.getByRole('main').getByRole('button', { name, exact: false })
const option = (name: string) => page.getByRole('option', { name })
/**
 * A locator is resolved anew at each use, so this one constant means whichever dialog is last at
 * that moment.
 */
const popup = page.getByRole('dialog').last()
const answer = (name: string) => popup.getByRole('button', { name }).click()
const acknowledge = () => page.getByRole('alertdialog').getByRole('button').click()
const sample = 'Night allowance was deducted'

/**
 * The options may still be loading, so the wanted one is awaited before it is selected.
 */
async function choose(label: string, name: string) {
  await expect.element(field(label).getByRole('option', { name })).toBeInTheDocument()
  await field(label).selectOptions(name)
}

/**
 * By default the first three letters are typed, "Pay" for "Payroll". Another text can be given to
 * find an entry by something other than its name.
 */
async function pick(label: string, name: string, typed = name.slice(0, 3)) {
  await expect.element(field(label)).toBeEnabled()
  await field(label).fill(typed)
  await page.getByRole('listbox').getByText(name).click()
}

/**
 * Without a suite each call starts afresh; passing the former one signs another person in to the
 * same data.
 */
async function openAs(as: string, usertype?: string, suite = createSuite()) {
  // The maker would be held at the code of conduct.
  declarationsOf(suite.company('DEMO')).set(as, { Answer: 'no', FamilyMembers: [] })
  const app = await openApp({ as, route: 'elvora', suite })
  if (usertype) await choose('User type', usertype)
  return app
}

/**
 * Expects the popup to be open and its category chosen. Waiting for the row at the end also proves
 * that the list was loaded again.
 */
async function raise(subject: string) {
  await choose('Priority', 'High')
  await field('Subject').fill(subject)
  await field('Details').fill('Since the first of December.')
  await button('Raise ticket').click()
  await answer('Submit')
  await expect.element(ticket(subject)).toBeVisible()
}

// Four sign-ins share one suite, and each step needs the ticket as the step before left it, so the
// blocks can't be reordered.
test('a ticket goes from the employee over the maker to the checker, and she sees every step', async () => {
  const { suite } = await openAs('E1001')
  await button('Add').click()
  await pick('Category', 'Payroll')
  // "pay-d" doesn't occur in "Wrong deduction", so this finds the entry by its code.
  await pick('Sub-category', 'Wrong deduction', 'pay-d')
  // The last name has two dots and a capital ending, yet the maker must later receive it as a
  // spreadsheet. The middle file is there to be removed.
  fakeDevice.file = ['a.pdf', 'b.pdf', 'c.v2.XLSX'].map(name => new File(['x'], name))
  await page.getByRole('button', { name: /^Attach a file/ }).click()
  await expect.element(button('View c.v2.XLSX')).toBeVisible()
  await button('Remove b.pdf').click()
  await raise('Canteen charged twice')
  // She raises the ticket for herself, so empCode stays empty.
  expect(suite.last('elvora/createTicket')).toMatchObject({
    empCode: '',
    subCategoryId: 12,
    email: 'priya.nair@demo.example',
  })

  await openAs('E1012', 'Maker', suite)
  await ticket('Canteen charged twice').click()
  await button('View c.v2.XLSX').click()
  // Saving goes on after the click has returned, hence the poll.
  await expect.poll(() => fakeDevice.saved[0]?.file.type).toContain('spreadsheetml')
  await expect.element(button('View b.pdf')).not.toBeInTheDocument()
  // Blanks alone must not enable the button.
  await field('Your comment').fill('         ')
  await expect.element(button('Add comment')).toBeDisabled()
  await field('Your comment').fill('<Checking> with the canteen')
  await button('Add comment').click()
  await marks('These characters cannot be used here: < >')
  // A refused text stays as typed, so it can be corrected.
  await expect.element(field('Your comment')).toHaveValue('<Checking> with the canteen')
  await field('Your comment').fill('Checking with the canteen')
  await button('Add comment').click()
  // The tick for notifying wasn't set, and a maker is told so before sending.
  await sees('The employee will not be notified.')
  await answer('Okay')
  await acknowledge()
  await expect.element(page.getByRole('log').getByText('Checking with the canteen')).toBeVisible()

  // Text and file are left unsent on purpose: they must survive the first re-assignment and be
  // offered again at the second.
  await field('Your comment').fill('To be continued')
  fakeDevice.file = new File(['x'], 'receipt.pdf')
  await page.getByRole('button', { name: /^Attach a file/ }).click()
  await expect.element(button('Remove receipt.pdf')).toBeVisible()
  await button('Re-assign').click()
  await sees('Your comment is not on the ticket yet.')
  await answer('Not now')
  await pick('Category', 'Benefits')
  // Benefits has sub-categories, so the category alone isn't enough.
  await expect.element(button('Re-assign')).toBeDisabled()
  // Switching to units would lose the category just picked, so the popup asks first. "Keep" stays
  // with the category, and the sub-category can follow.
  await field('Branch and Org Unit').click()
  await answer('Keep')
  await pick('Sub-category', 'Provident fund')
  // Text that was typed but not picked from the list must not pass for a choice.
  await field('Sub-category').fill('Pension')
  await button('Re-assign').click()
  await sees('“Pension” is not in the list.')
  await pick('Sub-category', 'Provident fund')
  await button('Re-assign').click()
  await expect
    .element(popup)
    .toHaveTextContent(
      /Current Sub-Category\s*Wrong deduction\s*Proposed Sub-Category\s*Provident fund \(BEN-PF\)/,
    )
  await answer('Submit')
  await acknowledge()

  await expect.element(page.getByText('Re-assigned to Benefits, Provident fund.')).toBeVisible()
  // "Not now" put the comment off without throwing it away, and its file is still there too.
  await expect.element(field('Your comment')).toHaveValue('To be continued')
  await expect.element(button('Remove receipt.pdf')).toBeVisible()
  await field('Notify the employee').click()
  await button('Re-assign').click()
  // This time the comment is added first, and the re-assignment opens once the notice is
  // acknowledged.
  await answer('Add comment')
  await acknowledge()
  await field('Branch and Org Unit').click()
  await pick('Branch', 'Pune')
  await pick('Org Unit', 'Plant accounts')
  // Another branch must empty the org unit, since the one picked belonged to Pune. The button is
  // disabled again until a new one is chosen.
  await pick('Branch', 'Mumbai')
  await expect.element(field('Org Unit')).toHaveValue('')
  await expect.element(button('Re-assign')).toBeDisabled()
  await field('Org Unit').click()
  await expect.element(option('Head office HR')).toBeVisible()
  await expect.element(option('Plant HR')).not.toBeInTheDocument()
  await option('Central payroll').click()
  await button('Re-assign').click()
  await expect
    .element(popup)
    .toHaveTextContent(/Current Org Unit\s*Plant HR\s*Proposed Org Unit\s*Central payroll/)
  await answer('Submit')
  await acknowledge()

  await openAs('M1001', 'Checker', suite)
  await ticket('Canteen charged twice').click()
  await button('Update').click()
  await choose('Status', 'Closed')
  await button('Save').click()
  // One press of Save has to name all three gaps together, not one after the other.
  for (const fault of [
    'Please select a root cause.',
    'Please enter the closing remarks.',
    'Please give your consent.',
  ])
    await expect.element(page.getByText(fault)).toBeInTheDocument()
  await choose('Root cause', 'System fault')
  await field('Closing remarks').fill('Refunded.')
  await page.getByRole('checkbox').click()
  await button('Save').click()
  await answer('Update')
  await expect.element(page.getByRole('log').getByText('Refunded.', { exact: false })).toBeVisible()
  // Once closed, the ticket offers no further update.
  await expect.element(button('Update')).not.toBeInTheDocument()
  // Matching the whole string also checks the order of keys and that no others stand before the
  // subject or after the user type. Category 3 and sub-category 32 are Benefits and Provident
  // fund: the later move to a unit left them in place.
  expect(JSON.stringify(suite.last('elvora/updateticket'))).toMatch(
    /^{"category":3,"subCategoryId":32,"priorityId":3,"status":4,"subject":.*"userType":"Checker","CheckerConsent":true,"rca":2,"comment":"Refunded."}$/,
  )

  await openAs('E1001', undefined, suite)
  await ticket(/Canteen charged twice.*Closed/).click()
  // The pattern also fixes the order of the log, from the first comment down to the closing
  // remarks.
  await expect
    .element(page.getByRole('log'))
    .toHaveTextContent(/Checking.*Provident fund.*To be continued.*Central payroll.*Closed.*Refunded/)
  await sees(
    "This ticket is closed. A comment doesn't open it again: if something is still open, please raise a new one.",
  )
  await expect.element(field('Your comment')).toBeVisible()
  // Both the maker's comment with the tick set and the closing must have reached the employee as
  // notifications.
  navigate('notificationsHistoryList')
  await sees(/New comment on ticket/)
  await sees(/^Ticket TK-\d+: Closed/)
})

// Two conditions have to meet. E1002 has the desk without the role, H1001 at first has the role
// without having chosen the desk, and neither may see the choice.
test('only the HR desk with the HR role raises a ticket for another, also in a category without sub-categories', async () => {
  const { suite } = await openAs('E1002', 'HR desk')
  await button('Add').click()
  await expect.element(popup.getByText('rahul.desai@demo.example')).toBeVisible()
  expect(suite.asked('elvora/ishrRole')).toHaveLength(1)
  await expect.element(page.getByText('Ticket for', { exact: false })).not.toBeInTheDocument()

  await openAs('H1001', 'Employee', suite)
  await button('Add').click()
  await expect.element(popup.getByText('deepa.menon@demo.example')).toBeVisible()
  await sees('For a colleague, first choose the user type HR desk.')
  await expect.element(page.getByText('Ticket for', { exact: false })).not.toBeInTheDocument()
  await answer('Close')
  await choose('User type', 'HR desk')
  await button('Add').click()
  await field('Others').click()
  await pick('Employee', 'Rahul Desai')
  // Going to "Myself" and back must forget Rahul, or the ticket could be raised for someone no
  // longer in view.
  await field('Myself').click()
  await field('Others').click()
  await expect.element(field('Employee')).toHaveValue('')
  await pick('Employee', 'Priya Nair')
  await expect.element(popup.getByText('priya.nair@demo.example')).toBeVisible()
  // General has no sub-categories, so raise succeeds without one being picked.
  await pick('Category', 'General')
  await raise('A new locker')

  await openAs('E1001', undefined, suite)
  await ticket('A new locker').click()
  // The ticket is in Priya's own list although a colleague raised it, and the details say who did.
  await expect.element(popup).toHaveTextContent(/Raised by\s*Deepa Menon/)
  await expect.element(button('Update')).not.toBeInTheDocument()
})

test('the list and the filtered search both page on; Clear and another user type bring the whole list', async () => {
  const { suite } = await openAs('E1012')
  await sees('For the tickets of others choose Maker.')
  await choose('User type', 'Maker')
  // The first request went out before a user type was chosen, and so with an empty one.
  expect(suite.asked('elvora/transactionList')[0]?.query.userType).toBe('')
  // Scrolling on until this ticket shows makes the list ask for its further pages.
  await scrollTo(page.getByText('TK-5001'))
  await button('Filter').click()
  // With nothing chosen there is no filter to apply.
  await expect.element(button('Apply')).toBeDisabled()
  for (const category of ['Benefits', 'Leave and attendance', 'Payroll']) await pick('Category', category)
  await pick('Sub-category', 'Medical insurance')
  // Medical insurance belongs to Benefits and must go with it: the request below has categories 1
  // and 2 and no sub-category.
  await button('Remove Benefits').click()
  await field('From').fill('2026-01-01')
  await field('To').fill('2026-06-30')
  // Moving the start empties the end, even though 30 June would still lie after 1 February.
  await field('From').fill('2026-02-01')
  await expect.element(field('To')).toHaveValue('')
  await field('To').fill('2026-12-31')
  await choose('Status', 'Closed')
  await button('Apply').click()
  await scrollTo(page.getByText('TK-5002', { exact: false }))
  // toEqual allows no further keys. PageIndex "2" shows that scrolling fetched a second page with
  // the same filter; numbers arrive as text because they travel in the query.
  expect(suite.last('elvora/searchTransaction')).toEqual({
    PageIndex: '2',
    Pagesize: '10',
    CategoryId: '1,2',
    SubCategoryId: '',
    Priority: '',
    Status: '4',
    FromDate: '2026-02-01',
    ToDate: '2026-12-31',
    userType: 'Maker',
    SearchText: '',
  })
  await expect.element(page.getByText(sample)).not.toBeInTheDocument()

  await button('Filter').click()
  // The popup opens again with the filter in force, not with empty fields.
  await expect.element(field('To')).toHaveValue('2026-12-31')
  await button('Clear').click()
  await expect.element(page.getByText(sample)).toBeInTheDocument()
  await button('Filter').click()
  await expect.element(field('From')).toHaveValue('')
  await choose('Priority', 'Low')
  await button('Apply').click()
  await sees('This list is filtered.')
  // Choosing a user type must drop the filter, so the next request is for the whole list.
  await choose('User type', 'Employee')
  await expect.poll(() => suite.last('elvora/transactionList').userType).toBe('Employee')
  await expect.element(page.getByText('This list is filtered.', { exact: false })).not.toBeInTheDocument()
})

test('a ticket opens without its approvers; a status that does not close takes cause and remarks away', async () => {
  const { suite } = await openAs('E1012', 'Maker')
  // Only the approvers fail; the rest of the ticket must still open.
  suite.trouble('elvora/heldeskapprover', { status: 500 })
  // With these ids gone, status and priority have to be found by their names, and the ticket's id
  // has to come from the list. The update below still sends 112 and priority 2.
  suite.alter('elvora/transactionDetails', details => {
    // The names alone say where the ticket stands.
    for (const name of ['helpDeskId', 'statusid', 'priorityId']) details[name] = null
  })
  await expect.element(ticket(/Night allowance.*Priya Nair/)).toBeVisible()
  await ticket(sample).click()
  await sees('The approvers did not load')
  await expect.element(page.getByText('It will come with the next salary.')).toBeInTheDocument()
  await button('Update').click()
  await choose('Status', 'Closed')
  await expect.element(field('Root cause')).toHaveDisplayValue(/Wrong entry/)
  // A maker isn't asked for the consent that the checker had to give in the first test.
  await expect.element(page.getByRole('checkbox')).not.toBeInTheDocument()
  await field('Closing remarks').fill('Too early')
  // Leaving "Closed" would drop the remarks, so it asks: "Keep" returns to the text, "Discard"
  // goes on. The request below then has an empty comment and no cause.
  await choose('Status', 'In Progress')
  await answer('Keep')
  await expect.element(field('Closing remarks')).toHaveValue('Too early')
  await choose('Status', 'In Progress')
  await answer('Discard')

  suite.trouble('elvora/updateticket', { refuse: 'Somebody else is working on it.' })
  await button('Save').click()
  await answer('Update')
  await expect.element(page.getByText('Somebody else is working on it.')).toBeVisible()
  await acknowledge()
  // After a refusal the popup stays open with the chosen status, so the user can try again.
  await expect.element(field('Status')).toHaveDisplayValue(/In Progress/)
  const sent = suite.last('elvora/updateticket')
  expect(sent).toMatchObject({
    helpdeskId: 112,
    priorityId: 2,
    status: 2,
    comment: '',
    CheckerConsent: false,
  })
  // toMatchObject overlooks additional keys, so the absence of rca needs a check of its own.
  expect(sent).not.toHaveProperty('rca')
  await answer('Close')
  await answer('Discard')
  // Closing the update leads back to the details, not to the list.
  await expect.element(page.getByRole('dialog', { name: /^Ticket TK-/ })).toBeVisible()

  // Without any cause to choose from none is asked for.
  suite.alter('elvora/getrcaMaster', () => [])
  await button('Update').click()
  await choose('Status', 'Closed')
  await field('Closing remarks').fill('Paid')
  await button('Save').click()
  await answer('Update')
  // Closing goes through without a root cause here, because there is none to offer.
  await expect.poll(() => suite.last('elvora/updateticket')).toMatchObject({ status: 4, comment: 'Paid' })
})

// Each company can give the module its own name, and the menu and the heading must show the same
// one.
test.each([
  ['DEMO', 'Elvora'],
  ['NEXT', 'Tickets'],
])('in %s the menu and the page call it "%s"', async (company, name) => {
  await openApp({ as: 'E1001', company })
  await button('Menu').click()
  await popup.getByText(name).click()
  await expect.element(page.getByRole('heading', { level: 1, name })).toBeVisible()
})

// An update sends category, priority and status together. If one of these lists can't be read,
// nothing may be sent, as it could overwrite what the ticket has.
test.each(['getcatesubcate', 'getpriorityMaster', 'getstatusmaster'])(
  'a ticket keeps what it has where %s is refused',
  async master => {
    const { suite } = await openAs('E1012', 'Maker')
    await ticket(sample).click()
    // Refusing nine times makes sure that repeated requests meet the refusal too.
    suite.trouble(`elvora/${master}`, { refuse: 'Not at this hour.', times: 9 })
    await button('Update').click()
    await button('Save').click()
    await answer('Update')
    await told('Not at this hour.')
    // The message alone isn't proof enough: no update may have been sent at all.
    expect(suite.asked('elvora/updateticket')).toEqual([])
  },
)
