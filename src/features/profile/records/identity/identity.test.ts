/*
 * Drives the identity proofs and visas of the app in a browser, and compares what the page shows
 * with the requests that `suite` has received. Apart from the table of patterns, the tests open
 * the app as one employee and go through the real form. State lives in `suite`: handing the same
 * one to a second `openApp`, or to `decideLatest`, lets a later step see what an earlier one sent.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { sectionsOf } from '#suite/profile/configuration'
import { passport } from '#suite/profile/records/identityProofs'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import {
  choose,
  decideLatest,
  edit,
  fill,
  openInInbox,
  openSection,
  region,
  sendWithoutCopy,
  takeBack,
} from '#tests/profile'
import { button, sees, told } from '#tests/taps'
import { isValidIdNo } from './numbers'

// Each row gives a field's code, the values to accept and the values to refuse. `PanHolderName`
// has no pattern of its own and falls to the rule for names, which accepts an empty text and
// refuses the digit in 'Rao 2'.
test.each([
  ['AadharCardNumber', ['2345 6789 0123'], ['1345 6789 0123', '234567890123', '2345 6789 012']],
  ['PanCardNumber', ['ABCDE1234F'], ['abcde1234f', 'ABCD12345F']],
  ['PassportNumber', ['A1234567', 'Y10 34567'], ['Q1234567', 'X1234567', 'Z1234567', 'A0234567', 'A1234560']],
  ['PanHolderName', ['Anne-Marie Rao', ''], ['Rao 2']],
])('the pattern of %s', (code, right, wrong) => {
  // Filtering both lists together catches a good value refused as well as a bad one accepted,
  // since the filter keeps the order.
  expect([...right, ...wrong].filter(value => isValidIdNo(value, code))).toEqual(right)
})

test('an Aadhaar number is grouped, waits for the declaration, leaves enciphered and reaches the manager readable', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'id_proofs' })
  await edit('Aadhaar')
  // Twelve digits, but the first one has to be from 2 to 9.
  await fill('Aadhaar number', '134567890123')
  await expect.element(page.getByText('Please enter valid Aadhaar number.')).toBeVisible()
  // The thirteenth digit makes a fourth group, '2345 6789 0123 4', for which the pattern has no
  // room.
  await fill('Aadhaar number', '2345678901234')
  await expect.element(page.getByText('Please enter valid Aadhaar number.')).toBeVisible()
  // The count includes blanks: '23456' becomes '2345 6', six of the fourteen characters allowed,
  // which leaves 8.
  await fill('Aadhaar number', '23456')
  await expect.element(page.getByText('Characters left: 8')).toBeVisible()
  await fill('Aadhaar number', '234567890123')
  await expect.element(page.getByLabelText('Aadhaar number')).toHaveValue('2345 6789 0123')
  await expect.element(button('Submit')).toBeDisabled()
  const consent = page.getByRole('checkbox', { name: /I agree/ })
  await consent.click()
  // The approvers' answer is held back until `comeLate()` runs. After the restart the declaration
  // is still ticked, so a disabled button shows that the form waits for the approvers as well.
  const comeLate = suite.hold('getEDApprovers')
  await startAgain({ as: 'E1001', route: 'id_proofs', suite })
  await expect.element(consent).toBeChecked()
  await expect.element(button('Submit')).toBeDisabled()
  comeLate()
  await button('Submit').click()
  await told('Details sent for approval')
  // The pattern for `keyValue` is anchored at both ends, so the changed number is the one value
  // sent. Its 22 Base64 characters and two signs of padding make 16 bytes, not the fourteen
  // characters typed.
  expect(suite.last('saveIdentityProofDetails')).toEqual({
    role: 'Employee',
    combinationID: 31,
    approverTypeID: 1301,
    id: 1,
    section: 'AadharDetails',
    identityId: 1,
    keyValue: expect.stringMatching(/^AadharCardNumber=[\w+/]{22}==$/),
    employeeCode: 'e1001',
    tabId: 6,
  })
  // The manager works on the same `suite`, so the enciphered number just sent has to come out
  // readable in the inbox.
  await openApp({ as: 'M1001', route: 'approvals', suite })
  await openInInbox('Priya Nair, Aadhaar: changed')
  await expect.element(region('Aadhaar number')).toHaveTextContent('2345 6789 0123')
})

test('values on record that the rules would refuse hold up no other change', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'id_proofs',
    // The stored number has no blanks between its groups and the stored name has full stops, so
    // `isValidIdNo` refuses both. The test changes the name alone and expects the untouched number
    // neither to block the form nor to be sent.
    prepare: suite =>
      suite.alter('getAboutMeDetails', ([record]) => {
        Object.assign(record, { AadharCardNumber: '482177301001', AadharHolderName: 'Dr. P. Nair' })
      }),
  })
  await edit('Aadhaar')
  await fill("Holder's name", 'Priya Nair')
  await page.getByRole('checkbox', { name: /I agree/ }).click()
  await button('Submit').click()
  await told('Details sent for approval')
  expect(suite.last('saveIdentityProofDetails').keyValue).toBe('AadharHolderName=Priya Nair')
})

test('a new passport is not sent with the last day of the old one', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'id_proofs' })
  await openSection('Passport')
  await edit('Passport')
  const [number, lastDay] = [page.getByLabelText('Passport number'), page.getByLabelText('Valid until')]
  await expect.element(lastDay).toHaveValue('2031-08-14')
  // The old number is cleared and the new one typed key by key, while the date keeps the old
  // passport's value.
  await number.clear()
  await userEvent.type(number, 'K7345121')
  await button('Submit').click()
  await sees('Please give this for the new number, too.')
  // The question about the date comes before any request, so nothing may have been asked yet.
  expect(suite.asked('saveIdentityProofDetails')).toEqual([])
  await lastDay.fill('2036-08-14')
  await button('Submit').click()
  await page
    .getByRole('dialog', { name: 'Send it without a copy?' })
    .getByRole('button', { name: 'Cancel' })
    .click()
  // Cancelling the question about the missing copy must send nothing either; the next submission
  // asks again.
  expect(suite.asked('saveIdentityProofDetails')).toEqual([])
  await button('Submit').click()
  await sendWithoutCopy()
  await told('Details sent for approval')
  // The input holds '2036-08-14', but the request carries the date in words.
  expect(suite.last('saveIdentityProofDetails').keyValue).toContain('PassportExpiryDate=14 August 2036')
})

// The wrong PAN has four letters in front instead of five; the wrong passport number starts with
// Z, which the pattern leaves out.
test.each([
  ['PAN', 'PAN', 'ABCD12345F', 'ABCDE1234F'],
  ['Passport', 'Passport number', 'Z1234567', 'K1234567'],
])("a newcomer's first %s is checked and enciphered", async (section, label, wrong, right) => {
  const { suite } = await openApp({ as: 'E1010', route: 'id_proofs' })
  await page.getByRole('tab', { name: section }).click()
  await edit(section)
  const number = page.getByRole('textbox', { name: label })
  await number.fill(wrong)
  await fill("Holder's name", 'Kavya Reddy')
  await button('Submit').click()
  await expect.element(page.getByText(`Please enter valid ${label}.`)).toBeVisible()
  expect(suite.asked('saveIdentityProofDetails')).toEqual([])
  // Typed in lower case, the number still has to pass a pattern that accepts capitals only, so
  // this also covers the `capitals` typing.
  await number.fill(right.toLowerCase())
  await button('Submit').click()
  await sendWithoutCopy()
  await told('Details sent for approval')
  // The number must not be readable in the request, yet the page has to show it in full once the
  // request is decided.
  expect(suite.last('saveIdentityProofDetails').keyValue).not.toContain(right)
  await decideLatest(suite)
  await page.getByRole('tab', { name: section }).click()
  await expect.element(region(section)).toHaveTextContent(right)
})

test('visas are added, also where the answer gets lost and the number comes back enciphered, changed and deleted', async () => {
  const { suite } = await openApp({
    as: 'H1001',
    route: 'id_proofs',
    // Gives the visas the first field of the passport as well, so that a visa holds a number that
    // gets enciphered. The section is replaced by a copy, which leaves the original object and its
    // fields as they were.
    prepare: suite => {
      const sections = sectionsOf(suite.company('DEMO'))
      const place = sections.findIndex(({ code }) => code === 'VisaDetails')
      const visas = sections[place]!
      sections[place] = { ...visas, fields: [...visas.fields, passport.fields[0]!] }
    },
  })
  await openSection('Visas')
  await button('Add').click()
  await expect.element(page.getByRole('dialog', { name: 'Add VisaDetails' })).toBeVisible()
  await choose('Country', 'Germany')
  await choose('Kind of visa', 'Work')
  await fill('Visa number', 'DE100')
  await fill('Passport number', 'K1234567')
  // The answer to this save gets lost, and the page must still report success.
  suite.trouble('saveAboutMeDetails', { isLost: true })
  await button('Save').click()
  await sendWithoutCopy()
  await told('Details successfully updated')
  await edit('Visas 1')
  // Another country brings up the question about replacing the visa on record. Changing the kind
  // alone, as done further down, saves without it.
  await choose('Country', 'Japan')
  await button('Save').click()
  const question = page.getByRole('dialog', { name: 'Replace the one on record?' })
  await expect.element(question).toHaveTextContent('Germany, DE100, K1234567 would be gone.')
  await button('Cancel', question).click()
  await choose('Country', 'Germany')
  await choose('Kind of visa', 'Tourist')
  await button('Save').click()
  await sendWithoutCopy()
  await told('Details successfully updated')
  await expect.element(region('Visas 1')).toHaveTextContent(/Germany.*Tourist.*DE100.*K1234567/)
  await edit('Visas 1')
  await button('Delete').click()
  await page.getByRole('dialog', { name: 'Confirm?' }).getByRole('button', { name: 'Delete' }).click()
  await told('Details successfully updated')
  await expect.element(page.getByText('No data found')).toBeVisible()
  // Deleting goes through the same service as saving and is told apart by `transType`, which has
  // this value for a visa too.
  expect(suite.last('saveAboutMeDetails').transType).toBe('DeleteBankDetails')
})

test('a visa that was just added can be seen and cancelled at once', async () => {
  // For this employee a new visa goes for approval, unlike in the test above, where it is updated
  // at once; that leaves a request to take back.
  await openApp({ as: 'E1001', route: 'id_proofs' })
  await openSection('Visas')
  await button('Add').click()
  await choose('Country', 'Germany')
  await choose('Kind of visa', 'Work')
  await fill('Visa number', 'DE100')
  await button('Save').click()
  await sendWithoutCopy()
  await told('Details sent for approval')
  await takeBack()
})

// The button bears the question, while the dialog is found by its own title and has to be gone
// after 'Ok'.
test.each([
  ['Aadhaar', 'Which proofs count?', 'Identity proofs'],
  ['Passport certificate', 'Why is a certificate needed?', 'Passport Act'],
])('the section %s has its note', async (section, question, title) => {
  await openApp({ as: 'E1001', route: 'id_proofs' })
  await openSection(section)
  await button(question).click()
  await page.getByRole('dialog', { name: title }).getByRole('button', { name: 'Ok' }).click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})
