/*
 * Checks the dialogs of requests from opening to decision: that they show what is decided on, send
 * the right fields, and lock Approve while the details are missing. The plain approvals open their
 * request through `openRequest`; the others open the app themselves, because they press within the
 * card or must set up a refusal before the details are first read.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { openRequest } from '#tests/openRequest'
import { pressInCard } from '#tests/scrollTo'
import { button, requestCard } from '#tests/taps'

// Each row pairs a text that only the loaded details can be relied on to show with the fields that
// mark its kind of request when it is sent.
test.each([
  {
    request: 'Rahul Desai, Team Player: For Imran Sheikh. Imran kept line 3 running through two night shifts',
    title: 'Badge Details',
    shown: 'Imran Sheikh E1006',
    sent: { ModuleCode: 'badge', EmployeeCode: 'E1002', RoundTime: '' },
  },
  {
    request: 'Deepa Menon, Salary fitment of Rohan Bhosale',
    title: 'Salary Fitment',
    shown: '₹10,20,000',
    sent: { ModuleCode: 'CompensationAndBenefits' },
  },
  {
    request: 'Deepa Menon, Requisition for a dyeing engineer',
    title: 'Requisition',
    shown: 'REQ-2217',
    sent: { SubModuleCode: 'Requisition' },
  },
  {
    request: 'Meera Pillai, Two planners for the second dyeing line',
    title: 'Requisition',
    shown: 'Laptop',
    sent: { ModuleCode: 'Recruitment', SubModuleCode: 'PlanningAndBudgeting', EmployeeCode: 'm1001' },
  },
  {
    request: 'Vikram Shetty, Trip to Coimbatore',
    title: 'Travel Details',
    shown: 'Pune to Coimbatore',
    sent: { ModuleCode: 'travel' },
  },
  {
    request: 'Vikram Shetty, Location Mapping, 17 March to 16 April',
    title: 'Location Request',
    shown: 'Mr Sanjay Kulkarni',
    sent: { ModuleCode: 'GeoConfig' },
  },
])('approves at once: $request', async ({ request, title, shown, sent }) => {
  const { suite, dialog } = await openRequest(request, title)
  await expect.element(dialog.getByText(shown)).toBeVisible()
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  // An approved request leaves the list as well as its dialog.
  await expect.element(requestCard(request)).not.toBeInTheDocument()
  expect(suite.last('approvals')).toMatchObject({
    ApprovalStatus: '1',
    Remark: '',
    XMLVariable1: '',
    ...sent,
  })
})

// For these requests Approve on the card doesn't decide: it opens the dialog with the salary or
// the date, and only Approve in there sends anything.
test.each([
  ['Deepa Menon, Salary fitment of Rohan Bhosale', '₹10,20,000'],
  ['Arjun Rao, Transfer to Plant 4, Surat', /Effective date\s*17 Apr 2026/],
])('the card of %s leads to what is decided on', async (request, shown) => {
  const { suite } = await openApp({ as: 'M1001', route: 'approvals', now: '2026-03-17T06:00Z' })
  await pressInCard(request, 'Approve')
  const dialog = page.getByRole('dialog')
  await expect.element(dialog).toHaveTextContent(shown)
  // Nothing may have been sent by the press on the card.
  expect(suite.asked('approvals')).toEqual([])
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(requestCard(request)).not.toBeInTheDocument()
})

test('nobody decides on details that did not load', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'approvals', now: '2026-03-17T06:00Z' })
  // Set before the card is opened, so that the first reading of the details meets the refusal. It
  // is used up by the time Retry is pressed.
  suite.trouble('getLocationChangeDetails', { refuse: 'No such request' })
  await button(/^Vikram Shetty E1004 Location/).click()
  await button('Details').click()
  const dialog = page.getByRole('dialog', { name: 'Location Request' })
  // Here the dialog shows a general text in place of the server's "No such request"; the outdoor
  // duty below shows the server's own reason.
  await expect.element(dialog).toHaveTextContent('Unable to fetch request details, please try again')
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeDisabled()
  await dialog.getByRole('button', { name: 'Retry' }).click()
  // The map can be asked for only when the retry has brought the details, which is also what
  // unlocks Approve.
  await dialog.getByRole('button', { name: 'Show Map' }).click()
  await expect.element(dialog.getByRole('region', { name: 'Map' })).toBeVisible()
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeEnabled()
})

test('of a request whose days were refused the reason is told', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'approvals', now: '2026-03-17T06:00Z' })
  // Two calls are refused, so the reason still stands when the dialog is read; the retry after
  // them gets through.
  suite.trouble('getOutdoordata', { refuse: 'The request is being changed.', times: 2 })
  await button(/^Rahul Desai E1002 Outdoor/).click()
  await button('Details').click()
  const dialog = page.getByRole('dialog', { name: 'Outdoor duty' })
  await expect.element(dialog).toHaveTextContent('The request is being changed.')
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeDisabled()
  await dialog.getByRole('button', { name: 'Retry' }).click()
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeEnabled()
})
