/*
 * Walks through the identity documents in a real browser: adding one, deciding on a change,
 * switching the type, and looking up the approvers. Each test opens the app anew and uses `suite`
 * to bend the server's answers or to read what was last sent. Handing the same `suite` to a second
 * `openApp` lets another user see what the first one did.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { showPopup } from '#frame/popups'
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
} from '#tests/profile'
import { button, told } from '#tests/taps'

/**
 * Locators search the page at the moment they are used, so these two can be shared by tests that
 * each open their own app.
 */
const consent = page.getByLabelText(/^I have obtained consent/)
const expiry = page.getByLabelText('Date of expiry')

async function openIdentities() {
  const app = await openApp({ as: 'E1001', route: 'family' })
  await openSection('Identity Details')
  return app
}

test('a document is added with consent, and its number leaves enciphered', async () => {
  const { suite } = await openIdentities()
  await button('Add').click()
  // Consent comes before everything else: without it Save is disabled, and the missing family
  // member isn't reported until it is pressed.
  await expect.element(button('Save')).toBeDisabled()
  await consent.click()
  await button('Save').click()
  await expect.element(page.getByText('Family member is required.')).toBeVisible()
  await choose('Family member', 'Vivek Nair')
  await choose('Identity type', 'Passport')
  // The match is loose because the note goes on to say how to replace the document.
  const known = page.getByText('Vivek Nair has one here already: Passport N4471902.', { exact: false })
  await expect.element(known).toBeVisible()
  await choose('Family member', 'Aditya Nair')
  await choose('Identity type', 'Aadhaar')
  await expect.element(known).not.toBeInTheDocument()
  // Five characters at the most, so short of the twelve that this type asks for. The expiry is
  // gone too, as this type has none.
  await fill('Number', '12a34')
  await expect.element(page.getByText('Min Length: 12')).toBeVisible()
  await expect.element(expiry).not.toBeInTheDocument()
  await fill('Number', '987654321098')

  // A refusal without a message brings up the popup's own wording. Pressing Save again after
  // "Keep" shows that the answers outlived the refusal.
  suite.trouble('saveFamilyIdentityDetails', { refuse: '' })
  await button('Save').click()
  await sendWithoutCopy()
  await told('Please provide the valid family identity details')
  await button('Close').click()
  await button('Keep').click()
  await button('Save').click()
  await sendWithoutCopy()
  await told('Details sent for approval')
  // The number must not leave in the clear, yet the new card has to show it readably.
  expect(suite.last('saveFamilyIdentityDetails').keyValue).not.toContain('987654321098')
  await expect.element(region('Identity Details 3')).toHaveTextContent(/Pending.*Aditya Nair.*987654321098/)
})

test('who decides reads whose document it is, and of which kind', async () => {
  const { suite } = await openIdentities()
  await edit('Identity Details 1')
  await fill('Number', 'N7712045')
  // A new number means a new document, so the old expiry is emptied and must be given again.
  await expect.element(expiry).toHaveValue('')
  await expiry.fill('2036-08-19')
  await consent.click()
  await button('Save').click()
  await sendWithoutCopy()
  await told('Details sent for approval')
  // The same `suite` carries the change over to the person who decides.
  await openApp({ as: 'M1001', suite, route: 'approvals' })
  const dialog = await openInInbox('Priya Nair, Identity Details: Vivek Nair changed')
  // The pattern is ordered: the old number has to stand before the new one, with the new expiry
  // after both.
  await expect
    .element(dialog)
    .toHaveTextContent(/Family member\s*Vivek Nair\s*Identity type\s*Passport.*N4471902.*N7712045.*2036/)
})

test('a saved document opens under the rules of its type, and loses its expiry with another', async () => {
  const { suite } = await openIdentities()
  await edit('Identity Details 1')
  await expect.element(expiry).toHaveValue('2031-08-19')
  await expect.element(page.getByLabelText('I have seen the original')).toBeChecked()
  // Four characters, against the eight a passport number needs at least.
  await fill('Number', 'N447')
  await expect.element(page.getByText('Min Length: 8')).toBeVisible()
  // The number stays when the type changes and is judged again, now by the rule of the new type.
  await choose('Identity type', 'PAN')
  await expect.element(page.getByText('Please enter valid Number.')).toBeVisible()
  await fill('Number', 'ABCPN1234K')
  // The tick was given for the earlier document, so it must not carry over to this one.
  await expect.element(page.getByLabelText('I have seen the original')).not.toBeChecked()
  await consent.click()
  await button('Save').click()
  const question = page.getByRole('dialog', { name: 'Replace the one on record?' })
  await expect.element(question).toHaveTextContent('Vivek Nair, Passport, N4471902 would be gone.')
  await button('Replace', question).click()
  await sendWithoutCopy()
  await told('Details sent for approval')
  // The key is sent even though the new type doesn't ask for an expiry.
  expect(suite.last('saveFamilyIdentityDetails').keyValue).toContain('DateOfExpiry=')
  await decideLatest(suite)
  await openSection('Identity Details')
  await expect.element(region('Identity Details 1')).toHaveTextContent(/PAN.*ABCPN1234K/)
})

test('"Approver" shows who decides, without what can not be deciphered', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'family',
    // Every row gets a mobile number that can't be deciphered. The pattern below lets the button
    // follow the mail address directly, so nothing may be shown for it.
    prepare: suite =>
      suite.alter('getEDApprovers', rows => rows.map((row: object) => ({ ...row, mobileNo: 'x' }))),
  })
  await openSection('Identity Details')
  await button('Approver').click()
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/Sanjay M1001 · Approver- 1 sanjay\S+@demo.example Okay/)
  // The employee code goes out in lower case, although the user signed in with a capital letter.
  expect(suite.last('getEDApprovers')).toEqual({
    tabId: '5',
    moduleCode: 'ED',
    employeeCode: 'e1001',
    myTeam: 'N',
  })
})

test('the approver popup also shows a single approver', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  // Opened directly and from an unrelated page: the popup also takes one name and code in place of
  // `approverData`.
  showPopup('approverFamilyPopup', { ApproverName: 'Deepa Menon', ApproverCode: 'H1001' })
  await expect
    .element(page.getByRole('dialog').getByRole('listitem'))
    .toHaveTextContent(/Deepa Menon\s*H1001/)
})
