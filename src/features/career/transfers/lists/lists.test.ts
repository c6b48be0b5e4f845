/*
 * Walks through the transfer lists in a browser: opening them from the dashboards, searching,
 * paging, filtering and opening rows. Besides what is on the screen, most tests compare the
 * requests the suite has received, because a superfluous or wrongly numbered request would not
 * show in the rows. Lists and transactions are popups over a page, so several tests close one and
 * check that the layer below is still as it was.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { launch } from '#features/home/menu/launch'
import { navigate } from '#frame/pages'
import { barriers } from '#tests/barriers'
import { control, dialog, findHolder, pick } from '#tests/positionWalks'
import { button, sees, told } from '#tests/taps'
import { dashboardCard, inBank, openList, openRow, press, row } from '#tests/transferWalks'

/**
 * Finds rows by an employee code such as E1003, M1001 or H1001, so its count is the number of rows
 * shown.
 */
const people = () => row('[EMH]1\\d{3}')
const search = () => page.getByLabelText('Search by name or code')
const ofOrders = 'getTransferTransactionBasedData'

// Several cards share a service method and differ by TransType alone, so both are checked. "Intra
// Org Transfer" and "Transfer Approvals" lead to the same list from different dashboards.
test.each([
  ['pmLifeCycle', 'Order Initiation', 'getEmpTransferInitiationList', 'OI'],
  ['pmLifeCycle', 'Transfer Order Admin View', ofOrders, 'TransferOrderAdminView'],
  ['pmLifeCycle', 'Recommendation/Relieving Employee', ofOrders, 'Recommendation/RelievingEmployee'],
  ['pmLifeCycle', 'Employee Reporting/Position Assignment', ofOrders, 'EmployeeReporting/PositionAssignment'],
  ['pmLifeCycle', 'Intra Org Transfer', 'getIntraOrgTransferTransactionList', 'IntraOrg'],
  ['intraOrgDashboard', 'Transfer Approvals', 'getIntraOrgTransferTransactionList', 'IntraOrg'],
  [
    'intraOrgDashboard',
    'Initiated Transactions',
    'getIntraOrgTransferTransactionList',
    'IntraOrgTransferInitiated',
  ],
  [
    'intraOrgDashboard',
    'Transfer Initiation',
    'getIntraOrgTransferTransactionList',
    'IntraOrgTransferInitiation',
  ],
] as const)('%s: the card %s opens its list, and stays marked', async (route, card, key, TransType) => {
  const { suite } = await openList(card, { route })
  await expect.element(people().first()).toBeVisible()
  expect(suite.asked(key).map(({ query }) => query)).toMatchObject([
    { TransType, PageIndex: '1', PageSize: '5' },
  ])
  await press('Close')
  await expect.element(dashboardCard(card)).toHaveAttribute('aria-current', 'true')
  // The life cycle dashboard starts with "Order Initiation" marked; pressing another card must
  // move the mark, not add a second one.
  expect(document.querySelectorAll('main [aria-current]')).toHaveLength(1)
})

test('a manager is shown only the cards of his role, also where his details fail', async () => {
  await inBank('M1001', {
    route: 'pmLifeCycle',
    // Set while the app is being prepared, since the details are requested as soon as the page
    // opens.
    prepare: suite => suite.trouble('getTransferEmployeeDetails', { status: 500 }),
  })
  await expect.element(dashboardCard('Intra Org Transfer')).toBeVisible()
  expect(dashboardCard('Order Initiation').elements()).toEqual([])
  await button('Retry').click()
  await expect.element(page.getByRole('main')).toHaveTextContent(/Sanjay Kulkarni\s*M1001/)
})

test('a search from page 3 starts on page 1, is paged, and is asked once', async () => {
  const { suite } = await openList('Transfer Order Admin View')
  const asked = () => suite.asked(ofOrders).map(({ query }) => `${query.SearchText} ${query.PageIndex}`)
  await expect.poll(() => people().elements()).toHaveLength(5)
  await button('Page 3').click()
  await expect.element(row('E1008')).toBeVisible()
  await search().fill('Priya')
  await expect.poll(() => people().elements()).toHaveLength(2)
  await search().fill('E100')
  await button('Page 2').click()
  // The part before the space is the search text, so " 3" is page 3 without a search. "Priya 1"
  // follows it directly: the new search must not ask for page 3 first.
  await expect.poll(asked).toEqual([' 1', ' 3', 'Priya 1', 'E100 1', 'E100 2'])
  await search().fill('Priya')
  await expect.poll(() => row('E1001').elements()).toHaveLength(2)
  await button('Clear').click()
  // Leaves out the five requests checked above. What remains must be one request for the first
  // page without a search, and none for the repeated "Priya".
  await expect.poll(() => asked().slice(5)).toEqual([' 1'])
})

test('the filter narrows the list, outlasts a popup, and ends with the list', async () => {
  const card = 'Recommendation/Relieving Employee'
  await openList(card)
  await button('Filters').click()
  // The misspelling is intended: it matches no unit, so Apply must refuse it and keep the popup
  // open.
  await control('Designation').fill('Line Operater')
  await sees('Nothing found')
  await button('Apply').click()
  await told('“Line Operater” is not in the list.')
  await pick('Designation', 'Line Operator')
  // "Grade" would match every grade by name, yet with Line Operator chosen just these two are
  // offered.
  await control('Grade').fill('Grade')
  await expect
    .poll(() =>
      page
        .getByRole('option')
        .elements()
        .map(one => one.textContent?.trim()),
    )
    .toEqual(['Grade W1', 'Grade W2'])
  await page.getByRole('option', { name: 'Grade W1' }).click()
  expect(await barriers()).toEqual([])
  await button('Apply').click()
  await expect.poll(() => people().elements()).toHaveLength(3)
  // Three rows for two employees: a row is a transaction, and one of them has two.
  expect(row('E1006|E1011').elements()).toHaveLength(3)
  expect(await barriers()).toEqual([])

  // Opening and closing a transaction must not lose the filter, so three rows are expected again.
  // Closing the list itself does end it, as the last steps check.
  await row('E1006.*Accepted').click()
  await expect.element(dialog('Relieving')).toBeVisible()
  await press('Close')
  await expect.poll(() => people().elements()).toHaveLength(3)
  await button('Remove Line Operator').click()
  await expect.element(row('Storekeeper').first()).toBeVisible()
  await press('Close')
  await dashboardCard(card).click()
  await expect.element(button('Filters')).toBeVisible()
})

test("a row starts that employee's transfer, whatever was looked at before; the list comes back", async () => {
  const { suite } = await inBank('H1001', { route: 'transfer' })
  // Another employee is looked up first, so that a form still holding E1004 would be noticed when
  // the row of E1003 is opened.
  await findHolder('E1004')
  await launch('showPMLifeCycle')
  await dashboardCard('Order Initiation').click()
  await openRow('E1003')
  await expect.element(dialog('Transfer')).toHaveTextContent(/Anita Joseph\s*E1003 · POS105/)
  // The form is loaded by the position of the row, POS105, and with the TransType of the list as
  // the screen type.
  expect(suite.asked('getPositionCodeEmpTransferDeatils').at(-1)?.query).toEqual({
    PositionCode: 'POS105',
    ScreenType: 'OI',
  })
  await press('Close')
  await expect.element(dialog('Order Initiation')).toBeVisible()

  await openRow('E1003')
  await expect.element(dialog('Transfer')).toBeVisible()
  // Leaving the page must close the transaction and the list beneath it, as both lie above that
  // page.
  navigate('holiday_list')
  await expect.element(page.getByRole('heading', { name: /Holiday/ }).first()).toBeVisible()
  await expect.poll(() => page.getByRole('dialog').elements()).toEqual([])
})

test('a row whose details are refused or empty leaves the list as it is', async () => {
  const key = 'getTransferOrderAdminViewDetails'
  const { suite } = await openList('Transfer Order Admin View')
  // A refusal is shown in the server's own words; a successful answer without data gets a general
  // message.
  for (const [trouble, message] of [
    [{ refuse: 'Not now.' }, 'Not now.'],
    [{ reply: { code: 1, data: null } }, 'The details are not available right now.'],
  ] as const) {
    suite.trouble(key, trouble)
    await openRow('E1002')
    await expect.element(page.getByRole('alertdialog')).toHaveTextContent(message)
    await button('Ok').click()
  }
  await expect.element(dialog('Transfer Order Admin View')).toBeVisible()
  // One request in all: a row that fails to open must not make the list load again.
  expect(suite.asked(ofOrders)).toHaveLength(1)
})
