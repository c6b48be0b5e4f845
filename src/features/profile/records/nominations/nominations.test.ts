/*
 * Drives the nominations section of the family page in a browser and checks both what the user
 * sees and what reaches the test server. The shared steps open the provident fund's editor and
 * change one share; a test then works the form, saves, and reads the last request from the suite.
 * The order of steps matters: an altered or held answer must be set up before the click that asks
 * for it, and a saved list counts as the record once the request has been decided.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { openApp } from '#tests/openApp'
import { choose, decideLatest, edit, fill, openInInbox, openSection, region } from '#tests/profile'
import { button, sees, told } from '#tests/taps'
import { calculateTotalShare, shareText } from './shares'

const fund = region('Provident Fund')
/**
 * Matched by the start of the label, so further text after these words does no harm.
 */
const members = page.getByRole('combobox', { name: /^Family member/ })

/**
 * Leaves the editor of the provident fund open. The options are spread last, so a test can replace
 * the employee or the route, and the returned app gives access to the suite.
 */
async function openFund(options: Parameters<typeof openApp>[0] = {}) {
  const app = await openApp({ as: 'E1001', route: 'family', ...options })
  await openSection('Nominations')
  await edit('Provident Fund')
  return app
}

/**
 * Works for a listed nominee, whose form ends in Update where a new one's ends in Add. The change
 * then stands in the unsaved list, and nothing is sent until Save is pressed.
 */
async function changeShare(name: string, share: string) {
  await button(`Edit ${name}`).click()
  await fill('Share in %', share)
  await button('Update').click()
}

test('shares count exactly', () => {
  const shares = [33.33, '33.33', 33.34, null].map(share => ({ share }))
  // 33.33 + 33.33 + 33.34 is exactly 100, with a number, a text and a blank share in one list. The
  // blank adds nothing.
  expect(calculateTotalShare(shares).toNumber()).toBe(100)
  expect([25, '33.50', 0, null].map(shareText)).toEqual(['25%', '33.5%', '-', '-'])
})

test('a share is changed and a minor added; at 100% it is saved, and shows once approved', async () => {
  const { suite } = await openFund()
  await expect.element(fund).toHaveTextContent(/Vivek Nair 70%.*Radha Nair 30%/)
  await button('Edit Vivek Nair').click()
  // Zero is an entry and not a blank, so it is refused as invalid instead of being passed over.
  await fill('Share in %', '0')
  await expect.element(page.getByText('Please enter valid Share in %.')).toBeVisible()
  await fill('Share in %', '40')
  // While a listed nominee is being changed, the other listed members are still offered, so the
  // choice has to be refused by a message.
  await choose('Family member', 'Radha Nair (Mother)')
  await expect.element(page.getByText('This member is nominated already.')).toBeVisible()
  await button('Cancel').click()
  await button('Discard').click()

  await button('Add nominee').click()
  // The guardian's fields are hidden until the date of birth is that of a minor.
  await expect.element(page.getByLabelText(/Guardian's name/)).not.toBeInTheDocument()
  await choose('Family member', 'Aditya Nair (Son)')
  // A new nominee's list leaves out whoever is nominated already, unlike the list of a nominee
  // being changed above.
  await expect.element(members).not.toHaveTextContent(/Vivek|Radha/)
  await expect.element(page.getByLabelText('Name of nominee')).toHaveValue('Aditya Nair')
  await expect.element(page.getByLabelText('Your marital status')).toHaveDisplayValue(/Single|Married/)
  await fill('Share in %', '20')
  await button('Add').click()
  await expect.element(page.getByText("Guardian's name is required.")).toBeVisible()
  // The leading blank is typed on purpose: the request below must hold the name without it.
  await fill("Guardian's name", ' Vivek Nair')
  await fill("Guardian's relation to the child", 'Father')
  await fill("Guardian's address", 'Pune')
  await button('Add').click()
  // The pattern ends right after the mother's 30%, which proves that the new nominee has not
  // slipped in among the saved ones.
  await expect
    .element(region('Saved nominations'))
    .toHaveTextContent(/^Saved nominations Vivek.*Radha Nair\s*Mother · 30%$/)
  // 70 + 30 + 20: the total counts saved and unsaved nominees together.
  await sees('120%')
  await button('View Aditya Nair').click()
  await expect.element(region('Unsaved nominations')).toHaveTextContent(/5 Apr 2015.*Father/)

  await button('Save').click()
  await told('The shares must total 100%.')
  // 40 and 30, with the mother's untouched 30, make the 100% that Save asks for.
  await changeShare('Vivek Nair', '40')
  await changeShare('Aditya Nair', '30')
  await expect.element(region('Unsaved nominations')).toHaveTextContent(/Spouse · 40%.*Son · 30%/)
  await button('Save').click()
  await told('Nomination sent for approval')
  // One request after two presses of Save: the one at 120% was stopped before anything was sent.
  expect(suite.asked('saveEmployeesPFNominationDetails')).toHaveLength(1)
  // The whole list is sent, not just the changes, and the new nominee comes last. The share goes
  // as the text that was typed.
  expect(suite.last('saveEmployeesPFNominationDetails').nominations[2]).toMatchObject({
    nominationRelationID: 3,
    nominationRelation: 'Son',
    guardianName: 'Vivek Nair',
    share: '30',
  })
  // Until the approval, the card keeps the old 70% beside the pending mark.
  await expect.element(fund).toHaveTextContent(/Pending for approval.*Vivek Nair 70%/)

  await decideLatest(suite)
  await openSection('Nominations')
  await expect.element(fund).toHaveTextContent(/Vivek Nair 40%.*Radha Nair 30%.*Aditya Nair 30%/)
  await fund.getByRole('button', { name: 'History' }).click()
  // The newly approved set comes first, and the one from 2019 with its 70% after it.
  await expect
    .element(page.getByRole('dialog', { name: 'Provident Fund Nomination History' }))
    .toHaveTextContent(/26 Dec 2026 Approved.*Aditya Nair.*3 Jun 2019.*70%/)
})

test('a name on record is taken as it is, and every nominee of a set has the same marital status', async () => {
  const { suite } = await openFund({
    prepare: suite =>
      suite.alter('getNominationFamilyDetailsById', details => {
        // The apostrophe shows that a name from the record passes unhindered through the form and
        // into the request.
        details.nameofnominee = "Aditya D'Souza"
      }),
  })
  // Makes room for the new nominee: 60 + 30 + 10 is 100.
  await changeShare('Vivek Nair', '60')
  await button('Add nominee').click()
  await choose('Family member', 'Aditya Nair (Son)')
  await expect.element(page.getByLabelText('Name of nominee')).toHaveValue("Aditya D'Souza")
  await expect.element(page.getByLabelText('Your marital status')).toBeDisabled()
  await fill('Share in %', '10')
  await fill("Guardian's name", 'Vivek Nair')
  await fill("Guardian's relation to the child", 'Father')
  await fill("Guardian's address", 'Pune')
  await button('Add').click()
  await button('Save').click()
  await told('Nomination sent for approval')
  const { nominations } = suite.last('saveEmployeesPFNominationDetails')
  // Matching a list also compares its length and order. The birth date keeps its time part because
  // a field that nobody changed is sent as it came, while the share is the newly typed text.
  expect(nominations).toMatchObject([
    {
      nominationRelationID: 1,
      nameOfNominee: 'Vivek Nair',
      dateOfBirth: '1988-11-02T00:00:00',
      share: '60',
      nominationType: 'Married',
    },
    { nameOfNominee: 'Radha Nair', nominationType: 'Married' },
    { nameOfNominee: "Aditya D'Souza", nominationType: 'Married' },
  ])
})

test('a nominee who was chosen anew is sent with the details on show, and takes away no typed ones unasked', async () => {
  const { suite } = await openFund({
    prepare: suite =>
      suite.alter('getNominationFamilyDetailsById', details => {
        // The blank is the record's own.
        details.address = `New house of ${details.nameofnominee} `
      }),
  })
  await button('Edit Vivek Nair').click()
  const address = page.getByLabelText('Address')
  await choose('Family member', 'Aditya Nair (Son)')
  await expect.element(address).toHaveValue('New house of Aditya Nair ')
  // Nothing has been typed yet, so the details may be exchanged without a question.
  await choose('Family member', 'Vivek Nair (Spouse)')
  await expect.element(address).toHaveValue('New house of Vivek Nair ')
  await choose('Family member', 'Aditya Nair (Son)')
  await fill('Address', 'Hostel 4, Pune')
  // Now a typed address would be lost, so the form asks first. Keep must restore both the former
  // member and the typed text.
  await choose('Family member', 'Vivek Nair (Spouse)')
  await button('Keep').click()
  await expect.element(members).toHaveDisplayValue(/Aditya/)
  await expect.element(address).toHaveValue('Hostel 4, Pune')
  await choose('Family member', 'Vivek Nair (Spouse)')
  await button('Discard').click()
  await expect.element(address).toHaveValue('New house of Vivek Nair ')
  await button('Update').click()
  // Allowed without touching a share, since 70 + 30 still stands.
  await button('Save').click()
  await told('Nomination sent for approval')
  // The address comes from the company's record and not from the old nomination, and loses its
  // trailing blank on the way. The place belongs to the nomination, so it outlives the change of
  // member.
  expect(suite.last('saveEmployeesPFNominationDetails').nominations[0]).toMatchObject({
    address: 'New house of Vivek Nair',
    place: 'Pune',
  })
})

test("what was typed outlasts the member's details, which come late", async () => {
  const { suite } = await openFund()
  await button('Add nominee').click()
  await fill('Address', 'Camp')
  // The answer is held before the member is chosen, so that the name can be typed while the
  // request is still under way.
  const release = suite.hold('getNominationFamilyDetailsById')
  await choose('Family member', 'Aditya Nair (Son)')
  await fill('Name of nominee', 'Aditya V Nair')
  release()
  // The birth date was blank, so its arrival proves that the details have come. Without this wait
  // the next two checks could pass too early.
  await expect.element(page.getByLabelText('Date of birth')).toHaveValue('2015-04-05')
  await expect.element(page.getByLabelText('Name of nominee')).toHaveValue('Aditya V Nair')
  await expect.element(page.getByLabelText('Address')).toHaveValue('Camp')
})

test("a type whose nominees didn't come says so, and tries again", async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'family',
    // The failure covers up to 99 requests, so it lasts until the test lifts it before pressing
    // Retry.
    prepare: suite => suite.trouble('getNominationDetails', { status: 500, times: 99 }),
  })
  await openSection('Nominations')
  await expect.element(fund).toHaveTextContent('The nominees did not load')
  suite.trouble('getNominationDetails', { times: 0 })
  await fund.getByRole('button', { name: 'Retry' }).click()
  await expect.element(fund).toHaveTextContent('Vivek Nair 70%')
})

test('who has no family on record is told that nobody can be chosen yet', async () => {
  const { suite } = await openApp({ as: 'E1010', route: 'family' })
  await openSection('Nominations')
  // Set only after the section has opened, so the refusal meets the editor's request for its
  // fields and not the page itself.
  suite.trouble('getSubSectionEDFieldConfig', { refuse: 'The records are being moved.' })
  await region('Gratuity').getByRole('button', { name: 'Nominate' }).click()
  await sees('The records are being moved.')
  await button('Retry').click()
  await button('Add nominee').click()
  await sees('There is nothing to choose from. A new family member can be nominated once approved.')
})

test("Cancel asks only about unsaved nominees, and every opening starts from the server's list", async () => {
  await openFund()
  // Deleting a nominee and cancelling raises no question, and the next opening lists her again.
  await button('Delete Radha Nair').click()
  await button('Cancel').click()
  await edit('Provident Fund')
  await button('Edit Radha Nair').click()
  // Closes the nominee's form alone; the editor behind it stays open for the next step.
  await userEvent.keyboard('{Escape}')
  await changeShare('Radha Nair', '10')
  // A changed share is an unsaved nominee, so this time closing asks.
  await button('Close').click()
  await expect.element(page.getByText(/nominations are not saved yet/)).toBeVisible()
  await button('Discard').click()
  // Another type must open with its own empty list, not with what was left of the provident
  // fund's.
  await region('Gratuity').getByRole('button', { name: 'Nominate' }).click()
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/Gratuity Nomination Details.*No saved nominations/)
})

test('saved nominees are asked about no more, even while the message stands', async () => {
  await openFund()
  await changeShare('Vivek Nair', '60')
  await changeShare('Radha Nair', '40')
  await button('Save').click()
  // Navigation follows at once, while the message is still up. The editor's disappearance shows
  // that no question held it back.
  await sees('Nomination sent for approval')
  navigate('settings')
  await expect.element(region('Saved nominations')).not.toBeInTheDocument()
})

test('the second generation locks the relation, and lists nothing for a change that changes nothing', async () => {
  await openFund({ company: 'NEXT' })
  await button('Edit Vivek Nair').click()
  await expect.element(members).toBeDisabled()
  await expect.element(page.getByLabelText('Your marital status')).toHaveDisplayValue(/Single|Married/)
  // Differs from the stored place only in case and a trailing blank, which counts as no change, so
  // the nominee stays among the saved.
  await fill('Place', 'pune ')
  await button('Update').click()
  await expect.element(region('Saved nominations')).toHaveTextContent('Vivek Nair')
  await changeShare('Vivek Nair', '60')
  await expect.element(region('Unsaved nominations')).toHaveTextContent('Spouse · 60%')
})

test('a nomination that waits from the start shows as pending, and as the record once approved', async () => {
  const { suite } = await openApp({ as: 'E1005', route: 'family' })
  await openSection('Nominations')
  await expect.element(region('Gratuity')).toHaveTextContent('Pending for approval')
  await expect.element(region('Gratuity').getByRole('button', { name: 'Nominate' })).not.toBeInTheDocument()

  // The same suite is handed on to each opening, so the approver meets the employee's request and
  // the employee later meets the decision.
  await openApp({ suite, as: 'M1001', route: 'approvals' })
  const dialog = await openInInbox('Lakshmi Iyer, Nomination for gratuity')
  await expect.element(dialog.getByRole('button', { name: /^Signed form\.pdf/ })).toBeVisible()
  await dialog.getByRole('button', { name: 'Approve' }).click()
  // Waits until the approval is through before the employee's page is opened again.
  await expect.element(dialog).not.toBeInTheDocument()
  await openApp({ suite, as: 'E1005', route: 'family' })
  await openSection('Nominations')
  await expect.element(region('Gratuity')).toHaveTextContent(/Karthik Iyer \d+%/)
})
