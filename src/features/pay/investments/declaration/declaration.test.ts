/*
 * Runs the investment declaration in a real browser page against a simulated service, from the
 * dashboard through the sections to the submitted form. The helpers tap and type as a user would,
 * and the tests then compare what the page shows with what the service was asked or has stored.
 * Several tests change the service's replies or make it fail, either before the app opens or
 * midway. The walk goes forward only, so the order of the sections matters to the steps.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { logoutApp, sessionEnded } from '#session/logout'
import { personOf } from '#suite/company'
import { yearOf } from '#suite/pay/investments/years'
import { comeBack, keepSignedIn } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, marks, sees } from '#tests/taps'

const dialog = page.getByRole('dialog')
/**
 * Declared amounts and lenders are both rendered as named groups, so this finds either.
 */
const row = (name: string) => page.getByRole('group', { name })
const input = (name: string) => dialog.getByLabelText(name)

const openDashboard = (company = 'DEMO') => openApp({ as: 'E1001', company, route: 'investmentDashboard' })

/**
 * Taps forward until the heading matches, and not at all if it does already. A section that lies
 * behind is never reached, and the loop then runs until the test times out. The heading has to be
 * visible first because it is read directly, without waiting.
 */
async function walkTo(section: string) {
  const heading = page.getByRole('region', { name: 'Totals' }).getByRole('heading')
  await expect.element(heading).toBeVisible()
  while (heading.element().textContent !== section) await button('Save and next').click()
}

/**
 * Fills the form by its labels; figures come last and may replace a default. The PAN is typed in
 * lower case and is the same for each lender added here.
 */
async function addLender(name: string, figures: Record<string, string> = {}, { isTwice = false } = {}) {
  const values = {
    "Lender's name": name,
    "Lender's address": 'Fort, Mumbai',
    "Lender's PAN": 'aaacb1111c',
    ...figures,
  }
  for (const [label, value] of Object.entries(values)) await input(label).fill(value)
  await input('Lender type').selectOptions('Others')
  if (isTwice) await button('Add lender').dblClick()
  else await button('Add lender').click()
}

/**
 * Also proves that the statement can't be accepted before its box is ticked.
 */
async function accept() {
  await expect.element(button('Accept')).toBeDisabled()
  await dialog.getByRole('checkbox').click()
  await button('Accept').click()
}

/**
 * The last section ends in Save instead of Save and next, which is why the walk stops there and
 * the final taps differ.
 */
async function submit() {
  await walkTo('Previous employer')
  await button('Save').click()
  await button('Submit declaration').click()
  await accept()
}

test('the walk declares amounts, landlord and lenders, which last and lower the tax', async () => {
  const { suite } = await openDashboard()
  await expect.element(page.getByRole('main')).toHaveTextContent(/Taxable income\s*₹8,51,200/)
  await button('Declare investments').click()
  await expect.element(button('Previous')).toBeDisabled()

  await button(/^Landlord details/).click()
  // Two spaces must count as empty; the name typed next has spaces around it that must be gone
  // from what is sent.
  await input("Landlord's name").fill('  ')
  await button('Update').click()
  await marks('Please fill in all required fields.')
  await input("Landlord's name").fill(' Asha Rane ')
  await input("Landlord's PAN").fill('AB123')
  await button('Update').click()
  await marks('Please enter a valid PAN.')
  await input("Landlord's PAN").fill('abcpr1234k')
  await button('Update').click()
  await sees('Landlord details saved locally')

  await walkTo('Savings and insurance (80C)')
  // Amounts are whole rupees, so the decimals are refused and the walk stays in this section.
  await row('Public provident fund').getByLabelText('Amount').fill('2000.50')
  await button('Save and next').click()
  await sees('Please enter a whole number with at most 10 digits.')
  await row('Public provident fund').getByLabelText('Amount').fill('-')
  await button('Save and next').click()
  await button('Ok').click()
  await row('Public provident fund').getByLabelText('Amount').fill('2,00,000')
  await expect.element(page.getByRole('region', { name: 'Totals' })).toHaveTextContent(/Declared\s*₹2,60,000/)

  await walkTo('Disability and illness')
  // The chosen option decides the limit: this one raises it to ₹1,25,000, where the test below
  // meets ₹75,000 with none chosen.
  await row('Own disability (80U)').getByLabelText('Select Any').selectOptions('2')
  await expect.element(row('Own disability (80U)')).toHaveTextContent('Maximum ₹1,25,000')

  await walkTo('Interest on loans')
  const condition = 'Only if you can say YES to this: Is this the only house that you own?'
  await expect.element(row('First home loan (80EE)')).toHaveTextContent(condition)
  await expect.element(row('Affordable housing loan (80EEA)')).not.toHaveTextContent('metro city')

  await walkTo('House property')
  // Repairs are 30% of the rent, rounded down: 1005 gives 301.5 and shows 301. The net is then
  // 1005 - 301 - 50704 = -50000.
  await row('Annual rent').getByLabelText('Amount').fill('1005')
  await row('Interest on the housing loan').getByLabelText('Amount').fill('50704')
  await expect.element(row('Repairs')).toHaveTextContent('₹301')
  await sees("Form 12BB asks for your lender's details.")
  await expect.element(row('Net income or loss')).toHaveTextContent('-₹50,000')
  await button(/^Housing loan lenders/).click()
  await sees('No lender details have been added yet.')
  // The first lender's form takes the rent over from the section; after that lender is added, the
  // field is empty for the second.
  await expect.element(input('Annual rent')).toHaveValue('1005')
  await addLender('First Bank', { 'Annual rent': '1000', 'Interest on the housing loan': '900' })
  await expect.element(input('Annual rent')).toHaveValue('')
  await addLender('Second Bank', { 'Interest on the housing loan': '300' })
  await button('Edit First Bank').click()
  await input('Interest on the housing loan').fill('950')
  // The disabled field follows the typing: 1000 rent less 300 repairs less 950 interest is -250.
  await expect.element(input('Net income or loss')).toHaveValue('-250')
  await button('Update lender').click()
  await button('Close', dialog).click()
  // The sum over the lenders, 950 + 300, which differs from the 50704 of the section and is
  // therefore pointed out.
  await sees('Interest given with your lenders: ₹1,250')

  // Up to here the changes exist in the draft alone.
  expect(suite.asked('submitDeclaration')).toEqual([])
  await submit()
  await expect
    .element(page.getByRole('dialog', { name: 'Form 12BB' }))
    .toHaveTextContent(/Asha Rane.*₹50,704.*First Bank.*₹950.*Second Bank.*₹300/)
  const sent = suite.last('submitDeclaration')
  expect(sent).toMatchObject({
    EmpCodeNew: 'e1001',
    CountryId: '47',
    LandlordName: 'Asha Rane',
    LandlordPan: 'ABCPR1234K',
  })
  // The lenders travel in one declaration, their values joined by ^ in list order. The second has
  // no rent, so A ends in the separator, and its net is just its interest, -300.
  expect(sent.Declarations).toContainEqual(
    expect.objectContaining({
      InvestmentTypeId: 72,
      LenderName: 'First Bank^Second Bank',
      A: '1000^',
      G: '-250^-300',
    }),
  )

  // After a new sign-in the figures must still be there, now as submitted ones.
  logoutApp()
  await sessionEnded
  await page.getByLabelText('Company code').fill('DEMO')
  await page.getByLabelText('Employee code').fill('E1001')
  await page.getByLabelText('Password').fill('demo')
  await button('Sign in').click()
  await vi.waitUntil(() => location.hash === '#home', { timeout: 60_000 })
  navigate('investmentDashboard')
  await expect.element(button(/^Savings and insurance/)).toHaveTextContent('₹2,60,000')
  await button(/^House property/).click()
  await expect.element(button(/^Housing loan lenders/)).toHaveTextContent('First Bank, Second Bank')
  navigate('tax')
  // 90,000 less than the ₹8,51,200 at the start.
  await expect.element(page.getByRole('tabpanel')).toHaveTextContent(/Taxable income\s*₹7,61,200/)
})

test('a section is declared alone, too; it takes over what a loan costs, and names what is missing', async () => {
  const { suite } = await openApp({ as: 'E1005', route: 'investmentDashboard' })
  await button('Declare investments').click()
  await page.getByLabelText('Amount').fill('96000')
  // Rent alone raises the notice about the landlord; the amount is cleared again so that it plays
  // no part in the rest.
  await sees("Form 12BB asks for your landlord's details.")
  await page.getByLabelText('Amount').fill('')
  navigate('investmentDashboard')
  await button(/^House property/).click()
  await button('Declare investments').click()
  await button(/^Housing loan lenders/).click()
  await addLender('First Bank', { 'Annual rent': '0', 'Interest on the housing loan': '250000' })
  await button('Close', dialog).click()
  const interest = row('Interest on the housing loan').getByLabelText('Amount')
  // The section had no interest of its own, so it takes the lender's.
  await expect.element(interest).toHaveValue('250000')
  // A typed zero is an answer and stands, with a note of what the lenders add up to. An emptied
  // field is none, so the lender's 250000 returns.
  await interest.fill('0')
  await sees('Interest given with your lenders: ₹2,50,000')
  await interest.fill('')
  await expect.element(interest).toHaveValue('250000')
  await sees('At most ₹2,00,000 of this section counts.')

  await button('Save').click()
  await button(/^Disability/).click()
  await button('Declare investments').click()
  const disability = row('Own disability (80U)')
  await disability.getByLabelText('Amount').fill('80000')
  // 80000 is over the ₹75,000 that applies without an option; with the second option the limit is
  // ₹1,25,000 and the notice goes.
  await sees('At most ₹75,000 of it counts.')
  await button('Save').click()
  await marks('Please select an option.')
  await expect.element(disability.getByLabelText('Select Any')).toHaveFocus()
  await disability.getByLabelText('Select Any').selectOptions('2')
  await expect.element(page.getByText(/^At most/)).not.toBeInTheDocument()
  await button('Save').click()
  await button('Submit').click()
  await accept()
  await sees('Form No. 12BB')
  // The limit of ₹2,00,000 affects what counts, not what is sent: the full 250000 goes out.
  expect(suite.last('submitDeclaration').Declarations).toContainEqual(
    expect.objectContaining({ InvestmentTypeId: 72, DeclaredAmount: '250000' }),
  )
})

test('a faulty amount that a proof has led past is named before the declaration goes', async () => {
  const { suite } = await openDashboard()
  await button('Declare investments').click()
  await walkTo('Savings and insurance (80C)')
  const amount = row('Public provident fund').getByLabelText('Amount')
  await amount.fill('2000.50')
  // Save and next would stop at the faulty amount, so the test leaves by way of a proof and picks
  // a type from a later section. Going back then resumes the walk beyond the fault.
  await button('Add proof', row('Public provident fund')).click()
  await button('Choose another type').click()
  await page.getByLabelText('Investment type').fill('disability')
  await page.getByRole('option', { name: /^Own disability/ }).click()
  await expect.element(button('Choose another type')).toBeVisible()
  history.back()
  await walkTo('Previous employer')
  await button('Save').click()
  await button('Submit declaration').click()
  // Submitting leads back to the faulty field instead of opening the statement, and nothing has
  // been sent.
  await expect.element(amount).toHaveFocus()
  await expect.element(button('Accept')).not.toBeInTheDocument()
  expect(suite.asked('submitDeclaration')).toEqual([])
})

test('unsent changes outlast a fresh reply and a refusal', async () => {
  const { suite } = await openDashboard()
  await button('Declare investments').click()
  await page.getByLabelText('Amount').fill('1234')
  // The changed name shows when the fresh reply has arrived; without it, the amount below could
  // still come from the old data.
  suite.alter('getInvestmentDeclarationData', data => {
    data.EmployeeDetails.EmpName = 'Priya Fresh'
  })
  navigate('investmentDashboard')
  await sees('Priya Fresh')
  await expect.element(button(/^House rent/)).toHaveTextContent('₹1,234')

  // A refused submission must leave the draft as it was, with the notice that it is unsent.
  suite.trouble('submitDeclaration', { refuse: 'Payroll is running.' })
  await button('Declare investments').click()
  await submit()
  await sees('Payroll is running.')
  await button('Ok').click()
  navigate('investmentDashboard')
  await sees('Your changes are not submitted yet.')

  await button(/^Disability/).click()
  await button('Declare investments').click()
  await row('Own disability (80U)').getByLabelText('Amount').fill('75000')
  navigate('investmentDashboard')
  // Submitting from the dashboard checks the sections too, and marks the option that is still
  // missing.
  await button('Submit').click()
  await marks('Please select an option.')
  await row('Own disability (80U)').getByLabelText('Select Any').selectOptions('1')
  await button('Save').click()
  await button('Submit').click()
  await accept()
  await button('Close', page.getByRole('dialog', { name: 'Form 12BB' })).click()
  await expect.element(page.getByText('Your changes are not submitted yet.')).not.toBeInTheDocument()
  // The amount typed at the very start has outlasted the reload and the refusal.
  expect(suite.last('submitDeclaration').Declarations).toContainEqual(
    expect.objectContaining({ InvestmentTypeId: 1, DeclaredAmount: '1234' }),
  )
})

test('what another device has declared meanwhile stays', async () => {
  const { suite } = await openDashboard()
  await button('Declare investments').click()
  await walkTo('Savings and insurance (80C)')
  await row('Public provident fund').getByLabelText('Amount').fill('2000')
  const declared = yearOf(suite.company('DEMO'), personOf(suite.company('DEMO'), 'E1001'))
  // Changed in the service behind the app's back, after the page has loaded its own figures.
  // Submitting type 12 must not put the older amount of type 11 back.
  declared.amounts[11] = 12_000
  await submit()
  await sees('Form 12BB')
  expect(declared.amounts).toMatchObject({ 11: 12_000, 12: 2000 })
})

test('what was not sent by the end of the window counts no more, and goes into no other year', async () => {
  // Only Date is faked, so real timers and the waiting of the assertions go on. The clock starts
  // on the last afternoon of an Indian financial year, which ends on 31 March.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-03-31T16:30:00+05:30') })
  const { suite } = await openDashboard()
  await keepSignedIn(suite)
  await button('Declare investments').click()
  await page.getByLabelText('Amount').fill('23456')
  // The new year's window doesn't arrive at once.
  suite.trouble('getCheckPeriod', { status: 500 })
  suite.trouble('getInvestmentDeclarationData', { status: 500 })
  await comeBack(suite, 16 * 60)
  await sees('The declaration window is closed')
  await sees('Your changes were not submitted in time.')
  // The total is back to what the service holds, without the unsent 23456.
  await expect.element(page.getByRole('region', { name: 'Totals' })).toHaveTextContent(/Declared\s*₹96,000/)

  await comeBack(suite)
  // Now the new year's data arrives, and its empty amount shows that the old draft wasn't carried
  // over.
  await expect.element(page.getByLabelText('Amount')).toHaveValue('')
  navigate('investmentDashboard')
  await sees('Financial year 2027-2028')
  await expect.element(button(/^House rent/)).toHaveTextContent(/₹0$/)
  await sees('Your changes were not submitted in time.')
  await button('Declare investments').click()
  // Starting to declare again takes the notice away; until then it had stayed, even in the new
  // year.
  await expect.element(page.getByText('Your changes were not submitted in time.')).not.toBeInTheDocument()
  await page.getByLabelText('Amount').fill('97000')
  navigate('investmentDashboard')
  await sees('Your changes are not submitted yet.')
})

test('amounts that the service does not tell stay as they are', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'investmentDashboard',
    prepare: suite =>
      suite.alter('getInvestmentDeclarationData', ({ collectionData }) => {
        // Removes the amounts from the reply altogether, which isn't the same as zero. If the app
        // sent zeros for them, the 96,000 and 36,000 stored by the service would be lost.
        for (const { investmentTypes } of collectionData)
          for (const type of investmentTypes) delete type.DeclaredAmount
      }),
  })
  await button('Declare investments').click()
  await walkTo('Savings and insurance (80C)')
  await row('Public provident fund').getByLabelText('Amount').fill('2000')
  await submit()
  await sees('Form 12BB')
  const { amounts } = yearOf(suite.company('DEMO'), personOf(suite.company('DEMO'), 'E1001'))
  expect(amounts).toMatchObject({ 1: 96_000, 11: 36_000, 12: 2000 })
})

test('a lender is checked, and deleted alone though another has the same PAN', async () => {
  await openDashboard()
  await button(/^Interest on loans/).click()
  await button('Lenders').click()
  // The separator of the joined lender values can't be part of a name, or the list would fall
  // apart differently.
  await addLender('A^B')
  await sees('The character ^ cannot be used here.')
  await addLender('Car loan')
  // A second tap that reached the emptied form would mark its required fields, so the missing
  // alert shows that it didn't.
  await addLender('Scooter loan', {}, { isTwice: true })
  await expect.element(row('Scooter loan')).toBeVisible()
  await expect.element(dialog.getByRole('alert')).not.toBeInTheDocument()

  await button('Edit Car loan').click()
  // Refused while the other lender is in the form, because deleting would shift positions.
  await button('Delete Scooter loan').click()
  await sees('Please finish editing before you delete.')
  await button('Ok').click()
  await button('Cancel').click()
  await button('Delete Car loan').click()
  await button('Delete').click()
  await expect.element(row('Car loan')).not.toBeInTheDocument()
  await expect.element(row('Scooter loan')).toBeVisible()
})

test('Form 12BB is saved on A4 pages and opened; a failure is told', async () => {
  await openApp({
    as: 'E1001',
    route: 'investmentDashboard',
    prepare: suite =>
      suite.alter('getInvestmentDeclarationData', data => {
        // Four lenders make the form long enough for a second page.
        data.Lenders = Array(4).fill(data.Lenders[0])
      }),
  })
  await button(/^Form 12BB/).click()
  await button('Download PDF').click()
  await expect.poll(() => fakeDevice.opened, { timeout: 60_000 }).toEqual(['file:///form12BB.pdf'])
  const pdf = await fakeDevice.saved[0]!.file.text()
  // One MediaBox per page; about 595 by 841 points is A4 in portrait.
  expect(pdf.match(/MediaBox \[0 0 595\.\d+ 841\.\d+\]/g)).toHaveLength(2)

  // Without a drawing context the pages can't be painted, which forces the failure. The spy is
  // restored in finally so that a failed assertion doesn't leave it in place for later tests.
  const drawing = vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null)
  await button('Download PDF').click()
  await sees('File download error').finally(() => drawing.mockRestore())
})

test('outside the window all can be read and nothing changed', async () => {
  const { suite } = await openDashboard('AMBRA')
  const notice = /window is closed\s*It was open until 19 Dec 2026/
  await expect.element(page.getByRole('note')).toHaveTextContent(notice)
  await expect.element(button('Declare investments')).not.toBeInTheDocument()

  await button(/^House rent/).click()
  await expect.element(row('Rent paid in the year')).toHaveTextContent(/Non Metro\s*₹96,000/)
  await expect.element(button('Add proof')).not.toBeInTheDocument()
  await button(/^Landlord details/).click()
  await expect.element(dialog).toHaveTextContent('AKLPG4821M')
  await expect.element(dialog.getByRole('textbox')).not.toBeInTheDocument()

  navigate('investmentDashboard')
  await button(/^Proofs and batches/).click()
  await expect.element(row('Life insurance premium')).toBeVisible()
  await button('Batches').click()
  await sees('Batch B-5')
  // Anchored at both ends, so that other buttons that merely contain one of these words don't
  // match.
  await expect.element(button(/^(Discard|Edit|Flag|Submit batch)$/)).not.toBeInTheDocument()

  // A reply with nothing but the end date must still give the full notice.
  suite.alter('getCheckPeriod', () => ({ ToDate: '2026-12-19T00:00:00' }))
  navigate('investmentDashboard')
  await expect
    .element(page.getByRole('note'))
    .toHaveTextContent(/window is closed\s*It was open until 19 Dec 2026/)
})

// These pages depend on state handed over on navigation, which is absent when they are opened
// directly by route.
test.each(['investmentDetails', 'addProof'] as const)(
  '%s without its state leads to the dashboard',
  async route => {
    await openApp({ as: 'E1001', route })
    await expect.element(button('Declare investments')).toBeVisible()
  },
)
