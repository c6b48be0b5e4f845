/*
 * Drives the approvals page in a browser as employee M1001, against a simulated server whose
 * recorded calls and stored requests the tests read back. All tests but the one on travel servers
 * start from `open`, which returns the app's controls together with the dialog of one request.
 * They then press what an approver would press and compare what was sent. Failures and delays are
 * set with `suite.trouble` before the press that sends the decision, since they have to be in
 * place when the call is made.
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
import { scrollTo } from '#tests/scrollTo'
import { button } from '#tests/taps'

/** Opens the details of a sample request, which the tab of its module lists. */
const open = async (tab: string, request: string, title: string) => {
  // The time is fixed, so that what depends on the current day comes out the same on each run.
  const app = await openApp({ as: 'M1001', route: 'approvals', now: '2026-03-17T06:00Z' })
  // A tab reads as its name and a count, such as "Badge 3". The pattern asks for a digit but
  // leaves the number open.
  await button(new RegExp(`^${tab} \\d`)).click()
  const card = await scrollTo(button(`Open: ${request}`))
  await card.click()
  await button('Details').click()
  const dialog = page.getByRole('dialog', { name: title })
  // Approve is enabled only once the details have been read. Waiting for it here spares the tests
  // a press on a dialog that is still loading.
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeEnabled()
  return { ...app, dialog }
}

// Each row names only the sent fields that tell its kind of request apart; the fields common to
// all approvals stand in the test itself. The planned position is sent with the approver's own
// code in lower case, the badge with E1002.
test.each([
  {
    tab: 'Badge',
    request: 'Rahul Desai, Team Player: Imran kept line 3 running through two night shifts',
    title: 'Badge Details',
    shown: 'Team Player',
    sent: { ModuleCode: 'badge', EmployeeCode: 'E1002', RoundTime: '' },
  },
  {
    tab: 'Salary',
    request: 'Deepa Menon, Salary fitment of Rohan Bhosale',
    title: 'Salary Fitment',
    shown: '₹10,20,000',
    sent: { ModuleCode: 'CompensationAndBenefits' },
  },
  {
    tab: 'Requisition',
    request: 'Deepa Menon, Requisition for a dyeing engineer',
    title: 'Requisition',
    shown: 'REQ-2217',
    sent: { SubModuleCode: 'Requisition' },
  },
  {
    tab: 'Requisition',
    request: 'Meera Pillai, Two planners for the second dyeing line',
    title: 'Requisition',
    shown: 'Laptop',
    sent: { ModuleCode: 'Recruitment', SubModuleCode: 'PlanningAndBudgeting', EmployeeCode: 'm1001' },
  },
  {
    tab: 'Travel',
    request: 'Vikram Shetty, Trip to Coimbatore',
    title: 'Travel Details',
    shown: 'Pune to Coimbatore',
    sent: { ModuleCode: 'travel' },
  },
])('approves at once: $request', async ({ tab, request, title, shown, sent }) => {
  const { suite, dialog } = await open(tab, request, title)
  // With `exact` the whole text of an element must match, so a longer sentence that contains the
  // words doesn't count.
  await expect.element(dialog.getByText(shown, { exact: true })).toBeVisible()
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  // The button of an opened card begins with "Close:" instead of "Open:", and `open` has left this
  // card opened.
  await expect.element(button(`Close: ${request}`)).not.toBeInTheDocument()
  // Status '1' approves and '2', further down, rejects. `toMatchObject` lets further fields pass.
  expect(suite.last('approvals')).toMatchObject({
    ApprovalStatus: '1',
    Remark: '',
    XMLVariable1: '',
    ...sent,
  })
})

test('rejects a planned position with its description and the remark', async () => {
  const request = 'Two planners for the second dyeing line'
  const { suite, dialog } = await open('Requisition', `Meera Pillai, ${request}`, 'Requisition')
  await dialog.getByRole('button', { name: 'Reject' }).click()
  const question = page.getByRole('dialog', { name: 'Please enter the remarks.' })
  // Cancelling the question about remarks leads back to the details and sends nothing. The same
  // dialog is then used for the real rejection.
  await question.getByRole('button', { name: 'Cancel' }).click()
  await expect.element(dialog).toBeVisible()
  expect(suite.asked('approvals')).toHaveLength(0)

  await dialog.getByRole('button', { name: 'Reject' }).click()
  await question.getByRole('textbox').fill('One is enough')
  await question.getByRole('button', { name: 'Reject' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  const sent = suite.last('approvals')
  // A rejected planned position carries its description in `XMLVariable1`, which an approval
  // leaves empty.
  expect(sent).toMatchObject({ ApprovalStatus: '2', Remark: 'One is enough', XMLVariable1: request })
  // `toMatchObject` can't tell that a field is absent, so this needs a check of its own. The
  // approval of a badge does send `RoundTime`, as an empty text.
  expect(sent).not.toHaveProperty('RoundTime')
})

test('a planned position closes where there is no network to decide over', async () => {
  const { suite, online, dialog } = await open(
    'Requisition',
    'Meera Pillai, Two planners for the second dyeing line',
    'Requisition',
  )
  // The network goes only after `open` has seen the details load; without them Approve could not
  // be pressed.
  online(false)
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await button('Ok').click()
  await expect.element(dialog).not.toBeInTheDocument()
  // The dialog is gone although no decision has reached the server.
  expect(suite.asked('approvals')).toHaveLength(0)
})

test("shows every changed field of an employee's record, and checks the customer number", async () => {
  const { suite, dialog } = await open(
    'Employee Dossier',
    'Anita Joseph, Bank account changed',
    'Employee Details',
  )
  // Each changed field is a region that bears the field's name and holds the old value before the
  // new one.
  const field = (name: string) => dialog.getByRole('region', { name })
  await expect.element(field('Account number')).toHaveTextContent(/3021 4477 1180.*3388 2045 7712/)
  // A dash stands where there was no old value.
  await expect.element(field('Pin Code')).toHaveTextContent(/Old data\s*-\s*Updated data\s*411005/)
  await expect.element(field('IFSC')).toHaveTextContent(/Old data\s*-\s*Updated data\s*AMBR0000412/)
  await expect.element(field('Bank')).not.toBeInTheDocument()
  await dialog.getByRole('button', { name: 'Validate customer number' }).click()
  await expect.element(dialog.getByRole('status')).toHaveTextContent('Active')
  // `toEqual` allows no further fields: the call takes the approver's code and the customer number
  // alone.
  expect(suite.last('verifyCIFNumber')).toEqual({ employeeCode: 'm1001', cifNumber: '85520047311' })
})

// The same button fetches each letter through a different call, named in the second column; the
// third is the request number that must go with it.
test.each([
  ['Joseph Dsouza, Passport certificate', 'getEmployeeNOCPdf', '7104'],
  ['Lakshmi Iyer, Nomination for gratuity', 'getEmployeeGratuityForm', '7105'],
])('downloads the letter of %s', async (request, key, RequestNumber) => {
  const { suite, dialog } = await open('Employee Dossier', request, 'Employee Details')
  await dialog.getByRole('button', { name: 'Download the letter' }).click()
  await expect.element(page.getByText('File downloaded successfully')).toBeVisible()
  expect(suite.last(key)).toEqual({ EmployeeCode: 'm1001', RequestNumber })
})

test("sends the approver's letter and documents with a transfer, but none that was refused or removed", async () => {
  const { suite, dialog } = await open('Transfer', 'Arjun Rao, Transfer to Plant 4, Surat', 'Transfer')
  const attach = async (name: string, size: number) => {
    // The simulated device hands over whatever `file` holds when it is asked, so the file must be
    // set before the button is pressed.
    fakeDevice.file = new File([new Uint8Array(size)], name)
    await dialog.getByRole('button', { name: /^Attach a file/ }).click()
  }
  // One file has the wrong ending, the other is a single byte over the limit of 512 KiB: 524,289
  // bytes instead of 524,288. A valid CV.PDF is attached before each, to show that a refused file
  // also drops the one chosen earlier.
  for (const [name, size] of [
    ['plan.xlsx', 10],
    ['plan.pdf', 512 * 1024 + 1],
  ] as const) {
    await attach('CV.PDF', 10)
    await expect.element(dialog.getByText('CV.PDF')).toBeVisible()
    await attach(name, size)
    await button('Ok').click()
    await expect.element(dialog.getByText('CV.PDF')).not.toBeInTheDocument()
  }
  await attach('Old plan.pdf', 10)
  await dialog.getByRole('button', { name: 'Remove Old plan.pdf' }).click()
  // Exactly 524,288 bytes still pass, and so does an ending in capitals.
  await attach('PLAN.PDF', 512 * 1024)
  await expect.element(dialog.getByText('PLAN.PDF')).toBeVisible()

  const letter = dialog.getByLabelText('Applicable letter')
  // Without a letter there is nothing to download, so the button goes until another letter is
  // chosen.
  await letter.selectOptions('No letter')
  await expect.element(dialog.getByRole('button', { name: 'Download the letter' })).not.toBeInTheDocument()
  await letter.selectOptions('Transfer order with relocation')
  await dialog.getByRole('button', { name: 'Download the letter' }).click()
  await page
    .getByRole('dialog', { name: 'File downloaded successfully' })
    .getByRole('button', { name: 'Cancel' })
    .click()
  // The file asked for must belong to the letter chosen last.
  expect(suite.last('getTransferSasUrl')).toMatchObject({
    FileName: 'Relocation order.pdf',
    TokenValue: 'DEMO',
  })

  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  // A transfer packs the letter and the files as JSON text into `XMLVariable1`, the field that
  // plain approvals send empty.
  const { letterId, files } = JSON.parse(suite.last('approvals').XMLVariable1)
  expect(letterId).toBe('3')
  // Just one file may be left of the five attached in turn: the refused, dropped and removed ones
  // must not be sent. Its name ends in small letters although PLAN.PDF was picked.
  expect(files).toEqual([expect.stringMatching(/\.pdf$/)])
})

// A server error brings the general message, a refusal the server's own words.
test.each([
  [{ status: 500 }, 'Somethinng went technically wrong!!'],
  [{ refuse: 'The trip has begun.' }, 'The trip has begun.'],
])('tells late that the approval of a trip failed with %o, and keeps the request', async (trouble, told) => {
  const { suite, dialog } = await open('Travel', 'Vikram Shetty, Trip to Coimbatore', 'Travel Details')
  suite.trouble('approvals', trouble)
  await dialog.getByRole('button', { name: 'Approve' }).click()
  // The dialog closes without waiting for the server's answer, so a failure can be told only
  // afterwards, in a message over the list.
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.element(page.getByText(told)).toBeVisible()
  await button('Ok').click()
  await expect.element(page.getByText('Trip to Coimbatore')).toBeVisible()
  // Looks the trip up in the server's own data by the id that was sent, to show that the failed
  // approval changed nothing there either.
  const trip = requestsOf(suite.company('DEMO')).find(({ id }) => id === suite.last('approvals').ID)
  expect(trip!.status).toBe('Pending')
})

// The columns are the company, the travel client chosen for it and whether the travel server is
// switched. QADB2 differs from QADB by one digit and is not switched: a name that merely begins
// alike doesn't count.
test.each([
  ['MYUATCO', '_clientuat', false],
  ['QADB', '_travel', true],
  ['QADB2', '_travel', false],
])('asks the travel server of %s', async (company, server, isSwitched) => {
  await openApp({ as: 'M1001' })
  // Removes what opening the app may have stored, so that the choice rests on the company set
  // below.
  localStorage.clear()
  user!.TokenValue = company
  chooseTravelServer()
  expect([sessionVars.currentTravelClient, settings.switchTravelServer]).toEqual([server, isSwitched])
})

test('a trip whose approval is on its way offers no second decision', async () => {
  const { suite, dialog } = await open('Travel', 'Vikram Shetty, Trip to Coimbatore', 'Travel Details')
  // Three seconds leave time to look at the card while the approval is under way; then the refusal
  // gives the request back.
  suite.trouble('approvals', { delay: 3000, refuse: 'The trip has begun.' })
  await dialog.getByRole('button', { name: 'Approve' }).click()
  const card = page.getByRole('article').filter({ hasText: 'Trip to Coimbatore' })
  await expect.element(card.getByRole('status')).toHaveTextContent('Sending…')
  // `elements()` looks at once and doesn't wait, so this must follow the check that "Sending…" is
  // shown.
  expect(card.getByRole('button', { name: /^(Details|Approve|Reject)$/ }).elements()).toEqual([])
  expect(card.getByRole('checkbox').elements()).toEqual([])
  // The message comes with the refusal. Once it has, the card offers its details again.
  await button('Ok').click()

  await card.getByRole('button', { name: 'Details' }).click()
  suite.trouble('approvals', { delay: 3000 })
  await dialog.getByRole('button', { name: 'Reject' }).click()
  await page.getByRole('dialog', { name: 'Are you sure' }).getByRole('button', { name: 'Reject' }).click()
  // Unlike an approval, a rejection leaves the dialog open while it is sent, so its Approve button
  // must be locked.
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeDisabled()
})
