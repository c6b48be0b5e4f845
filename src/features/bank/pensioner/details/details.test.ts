/*
 * Drives the pensioner's profile in a browser, from opening a section to editing it, sending the
 * change and seeing what the record then shows. A suite answers for the servers: tests spoil,
 * alter or hold its replies and read what was last sent to it. Where a change needs approval, the
 * same suite is handed to the next login, or to decideLatest, so that the request is still there.
 * File choices come from fakeDevice.file, which must be set before the button is pressed.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { reloadPage } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { untilCalm } from '#tests/calm'
import { startAgain } from '#tests/comeBack'
import { expectLarge, openBank, search } from '#tests/pensioner'
import { picture } from '#tests/pictures'
import { decideLatest, fill, openInInbox, region } from '#tests/profile'
import { button, marks, told } from '#tests/taps'
import { getEmergencyContact } from './address.server'

const dialog = page.getByRole('dialog')
const searched = (name: string) => page.getByRole('combobox', { name })
const show = (section: string) => button(`${section} Show`).click()
const save = () => button('Save').click()
const sent = 'Your change has been sent for approval.'

async function editAddress(more?: Parameters<typeof openBank>[1]) {
  const app = await openBank('P1001', more)
  await show('Addresses')
  await button('Edit: Permanent address').click()
  // The chosen city stands in its field once the form is ready; a test that typed before this
  // could be working on a form still being filled.
  await expect.element(searched('City')).toHaveValue('Pune')
  return app
}

test('personal details are viewed, and any other section is shown as it comes', async () => {
  await openBank('P1001')
  await show('Pension Details')
  await expect.element(region('Pension Details')).toHaveTextContent('AMB/PPO/1001')
  await button('Personal Details View').click()
  await expect.element(dialog).toHaveTextContent('Mr Ramesh Bhatt')
  await expectLarge()
})

test('a new mobile number applies at once, and the section can be edited again', async () => {
  const { suite } = await openBank('P1001')
  await show('Contact Details')
  await button('Edit: Contact Details').click()
  // However the other characters are treated, the digits are just 9876, four where ten are needed.
  await fill('Mobile number', '98-7x6')
  await expectLarge()
  await save()
  await marks('Please enter a valid 10-digit mobile number.')
  await expectLarge()
  await fill('Mobile number', '98765 43210')
  await save()
  await told('Contact detail saved successfully!')
  await expect.element(region('Contact Details')).toHaveTextContent('9876543210')

  await button('History: Contact Details').click()
  await expect.element(dialog).toHaveTextContent(/Approved.*9876543210 Before: 9830001001/)
  await expectLarge()
  await button('Close').click()

  // Code 0 with no Message falls back on the general error text. The popup stays open with the
  // number in it, so the later save needs no new typing.
  suite.trouble('UpdateContactDetailsBySelf', { reply: { code: 0, Message: null } })
  await button('Edit: Contact Details').click()
  await fill('Mobile number', '9876543211')
  await save()
  await told('Some error in fetching data.')
  await button('Cancel').click()
  await button('Keep').click()
  await expect.element(page.getByLabelText('Mobile number')).toHaveValue('9876543211')
  await save()
  await told('Contact detail saved successfully!')
  await expect.element(dialog).not.toBeInTheDocument()
})

test('a new address waits for the branch manager, and shows once he has approved it', async () => {
  const { suite } = await editAddress()
  await expectLarge()
  // One more than addressLineLimit, so the count of characters left is 1000 - 1001 = -1 and
  // validateAddress refuses the save.
  await fill('Address line', 'x'.repeat(1001))
  await expect.element(page.getByText('Characters left: -1')).toBeVisible()
  await save()
  await marks('1000 characters at most')
  await fill('Address line', '5 Beach Road')
  await search('State', 'RAL', 'Kerala')
  await search('City', '4721', 'Kochi')
  await save()
  // Choosing another place has emptied the PIN code. Had the stored 411005 stayed, faultOf would
  // have let it through unjudged, as it skips a number equal to the record's.
  await marks('Please enter a PIN code of 6 digits.')
  await fill('Pin code', '682001')
  await save()
  await told(sent)
  // The chosen state and city go with their new ids, while the relation and the landline, which
  // nobody touched, go back as they are stored.
  expect(suite.last('UpdateAddressBySelf')).toMatchObject({
    AddressId: '71',
    CountryId: '47',
    StateId: '472',
    CityId: '4721',
    PinCode: '682001',
    FamilyRelation: 'Wife',
    LandlineNo: '020 2565 1100',
  })
  await expect.element(region('Addresses')).toHaveTextContent('12 Gulmohar Society')
  await expectLarge()
  await button('Edit: Postal address').click()
  await button('Edit anyway').click()
  // Five digits, which the form refuses itself. The six of 411004 pass the form, and then the
  // change is turned down because the earlier one is undecided.
  await fill('Pin code', '41104')
  await save()
  await marks('Please enter a PIN code of 6 digits.')
  await fill('Pin code', '411004')
  await save()
  await told('still waits for approval')
  await button('Close').click()
  await button('Discard').click()
  await expect.element(region('Addresses')).toHaveTextContent(/Your change of.*Pending/)
  await button('History: Addresses').click()
  await expect.element(dialog).toHaveTextContent(/Pending.*Kochi Before: Pune/)

  // The suite carries the request over to the branch manager's login; a new one would not know of
  // it.
  await openBank('M1001', { suite, route: 'approvals' })
  const request = await openInInbox('Ramesh Bhatt, Permanent address')
  await expect.element(request).toHaveTextContent('5 Beach Road')
  await request.getByRole('button', { name: 'Approve' }).click()
  await expect.element(request).not.toBeInTheDocument()

  await openBank('P1001', { suite })
  await show('Addresses')
  await expect.element(region('Addresses')).toHaveTextContent(/5 Beach Road.*Kerala.*Kochi/)
})

test('an address that was refused is put right from where it was sent', async () => {
  const { suite } = await editAddress()
  await fill('Address line', '5 Beach Road')
  await search('State', 'RAL', 'Kerala')
  await search('City', '4721', 'Kochi')
  // Two digits are swapped against 682001. It still has six digits, so the form lets it go and the
  // refusal has to come from the approver.
  await fill('Pin code', '628001')
  await save()
  await told(sent)
  await decideLatest(suite, 'Rejected', 'AMBRA')
  await show('Addresses')
  await button('Edit: Postal address').click()
  await expect.element(searched('City')).toHaveValue('Pune')
  await button('Close').click()
  await button('Edit: Permanent address').click()
  await expect.element(dialog).toHaveTextContent('Your last change was rejected')
  await expectLarge()
  await fill('Pin code', '682001')
  await save()
  await told(sent)
  // Just the PIN code was typed this time. The street, state and city come from the refused
  // change, and the landline, which nobody changed, goes back as it is stored.
  expect(suite.last('UpdateAddressBySelf')).toMatchObject({
    AddressLine: '5 Beach Road',
    StateId: '472',
    CityId: '4721',
    City: 'Kochi',
    PinCode: '682001',
    LandlineNo: '020 2565 1100',
  })
})

test('what was entered for one address comes back there, and on no other', async () => {
  const { suite } = await editAddress()
  await fill('Address line', '5 Beach Road')
  await startAgain({ as: 'P1001', company: 'AMBRA', suite })
  // On a phone it is back before the page opens.
  await reloadPage()
  const line = page.getByLabelText('Address line')
  // The other address is opened first, to show that the kept entry does not turn up in it.
  await button('Edit: Postal address').click()
  await expect.element(line).not.toHaveValue('5 Beach Road')
  await button('Close').click()
  await button('Edit: Permanent address').click()
  await expect.element(line).toHaveValue('5 Beach Road')
})

test('a change does not empty what the record leaves out', async () => {
  // Strips the fields whose code matches from each record of a reply. With no end to the pattern,
  // FamilyRelation covers FamilyRelationId as well.
  const without = (codes: RegExp) => (records: { fieldCode: string }[][]) =>
    records.map(fields => fields.filter(({ fieldCode }) => !codes.test(fieldCode)))
  const { suite } = await editAddress({
    prepare: suite => {
      suite.alter('getPensionerAddress', without(/^(LandlineNo|FamilyRelation)/))
      suite.alter('getPensionerSectionDetails', without(/^AlternateMobile/))
    },
  })
  await fill('Address line', '5 Beach Road')
  await save()
  await told(sent)
  const address = suite.last('UpdateAddressBySelf')
  expect(address).toMatchObject({ AddressLine: '5 Beach Road', CityId: '4711' })
  // An empty text under these codes could clear what the server holds, so the codes themselves
  // must be absent.
  expect(Object.keys(address).filter(code => /^(LandlineNo|FamilyRelation)/.test(code))).toEqual([])

  await show('Contact Details')
  await button('Edit: Contact Details').click()
  await fill('Mobile number', '9876543210')
  await save()
  await told('Contact detail saved successfully!')
  expect(Object.keys(suite.last('UpdateContactDetailsBySelf'))).toEqual(['MobileNumber', 'PersonalEmailId'])
})

test('another country empties the fields below it until the stored one is back, and a text that names no entry holds up the save', async () => {
  const { suite } = await editAddress()
  await search('Country', 'nep', 'Nepal')
  await expect.element(searched('State')).toHaveValue('')
  await search('Country', 'ind', 'India')
  await expect.element(searched('State')).toHaveValue('Maharashtra')
  await expect.element(searched('City')).toHaveValue('Pune')
  await expect.element(page.getByLabelText('Pin code')).toHaveValue('411005')
  await search('Country', 'nep', 'Nepal')
  // Typed by hand under Nepal, the code outlasts the change of country; it is not swapped for the
  // stored 411005.
  await fill('Pin code', 'SW1A 1AA')
  await search('Country', 'ind', 'India')
  await expect.element(page.getByLabelText('Pin code')).toHaveValue('SW1A 1AA')
  await search('Country', 'nep', 'Nepal')
  await searched('City').fill('Pune')
  await expect.element(page.getByText('Choose the state first').last()).toBeVisible()
  await searched('Relation').fill('Neighbour')
  // City is checked and emptied first while Relation still holds its text, so each pass meets a
  // different field. Once both are empty, the save after the loop goes through.
  for (const [name, text] of [
    ['City', 'Pune'],
    ['Relation', 'Neighbour'],
  ]) {
    await save()
    await marks(`“${text}” is not in the list.`)
    await searched(name!).fill('')
  }
  expect(suite.asked('UpdateAddressBySelf')).toEqual([])
  await save()
  await told(sent)
  // An emptied choice loses name and id together. The PIN code with letters passes because the
  // six-digit rule holds for India alone.
  const emptied = { State: '', StateId: '', City: '', CityId: '', FamilyRelation: '', FamilyRelationId: '' }
  expect(suite.last('UpdateAddressBySelf')).toMatchObject({
    ...emptied,
    Country: 'Nepal',
    PinCode: 'SW1A 1AA',
  })
})

test("a country never offers another one's states, after a failure or a late reply", async () => {
  const { suite } = await editAddress()
  // Opens India's list first, so that its states are loaded and could be left standing when
  // Nepal's list fails.
  await searched('State').click()
  await expect.element(page.getByRole('option', { name: 'Kerala' })).toBeVisible()
  suite.trouble('getState', { status: 500 })
  await search('Country', 'nep', 'Nepal')
  await page
    .getByRole('alert')
    .filter({ hasText: 'State: The list did not load' })
    .getByRole('button', { name: 'Retry' })
    .click()
  await search('State', 'a', 'Bagmati')

  // Holds the reply for India while Nepal's goes through, so that India's states arrive last,
  // after Gandaki has been chosen.
  const release = suite.hold('getState')
  await search('Country', 'ind', 'India')
  await search('Country', 'nep', 'Nepal')
  await search('State', 'a', 'Gandaki')
  release()
  await untilCalm(suite)
  await searched('State').fill('a')
  // Kerala and Maharashtra contain an "a" too, so they would be among the options had the late
  // reply replaced the list. elements() reads at once, hence the poll.
  await expect
    .poll(() =>
      page
        .getByRole('option')
        .elements()
        .map(one => one.textContent.trim()),
    )
    .toEqual(['Bagmati', 'Gandaki'])
})

test("a dependant's numbers are masked in the list, and travel enciphered with a picture", async () => {
  const { suite } = await openBank('P1001')
  await show('Dependent Details')
  await expect.element(region('Dependent Details')).toHaveTextContent('XXXXXXXX0081')
  // Editing asks for the dependants again, this time with full numbers. The refusal meets that
  // request, and Retry sends it anew.
  suite.trouble('getProfileDependentSection', { refuse: 'The records are being checked.' })
  await button('Edit: Sudha Bhatt').click()
  await expect.element(dialog).toHaveTextContent('The records are being checked.')
  await button('Retry').click()
  await expect.element(page.getByLabelText('Aadhaar number')).toHaveValue('512345670081')
  await search('Blood group', 'o+', 'O+')
  await fill('Aadhaar number', '512345679999')
  await save()
  await marks('Please upload a picture to proceed.')
  fakeDevice.file = new File(['%PDF'], 'sudha.pdf')
  await button("Choose the dependant's photo").click()
  await told('of these types: JPG, PNG.')
  fakeDevice.file = picture('sudha.png')
  await button("Choose the dependant's photo").click()
  await expect.element(page.getByAltText('Chosen picture')).toBeInTheDocument()
  await expectLarge()
  // A 504 leaves open whether the change arrived. The form closes, but the entries and the picture
  // are kept, so the second save needs no new choice.
  suite.trouble('UpdateDependentBySelf', { status: 504 })
  await save()
  await told(/know yet whether it has arrived/, 'Ok')
  await expect.element(region('Dependent Details')).toBeVisible()
  await button('Edit: Sudha Bhatt').click()
  await expect.element(page.getByAltText('Chosen picture')).toBeInTheDocument()
  await save()
  await told(sent)
  // The whole request is searched as one text, so a plain Aadhaar or PAN number would be found
  // under any name.
  expect(JSON.stringify(suite.last('UpdateDependentBySelf'))).not.toMatch(/512345679999|BQRPB4410M/)

  await decideLatest(suite, 'Approved', 'AMBRA')
  await show('Dependent Details')
  await expect.element(region('Dependent Details')).toHaveTextContent(/O\+.*XXXXXXXX9999/)
  await button('History: Dependent Details').click()
  await expect.element(dialog).toHaveTextContent(/Dependant Sudha Bhatt.*Approved/)
})

test('what is on record of a dependant stands in the form, also in plain text and without the names', async () => {
  const { suite } = await openBank('P1001')
  suite.alter('getProfileDependentSection', records => {
    // The reply may hold the fields of a record directly or under fieldList; set changes them in
    // place.
    const fields: Record<string, string>[] = records[0].fieldList ?? records[0]
    const set = (code: string, value: string) =>
      Object.assign(fields.find(({ fieldCode }) => fieldCode === code)!, { value, syncVal: null })
    // An id without its name. The form has to find B+ for 3 in the list of blood groups.
    set('BloodGroupID', '3')
    set('BloodGroup', '')
    set('Aadhaar', '512345670081')
    set('PanCard', 'BQRPB4410M')
  })
  await show('Dependent Details')
  await button('Edit: Sudha Bhatt').click()
  await expect.element(searched('Blood group')).toHaveValue('B+')
  await expect.element(page.getByLabelText('Aadhaar number')).toHaveValue('512345670081')
  await save()
  await marks('Please upload a picture to proceed.')
})

test('a new PAN needs its own proof, and the approver sees it masked', async () => {
  const { suite, online } = await openBank('P1001')
  await show('Identity')
  await button('Edit: Identity').click()
  await page.getByRole('radio', { name: 'Aadhaar' }).click()
  await expect.element(page.getByLabelText('Aadhaar number')).toHaveValue('412345678901')
  fakeDevice.file = new File(['scan'], 'proof.png')
  await button('Choose the proof').click()
  await expect.element(page.getByText('proof.png')).toBeVisible()
  await expectLarge()
  // Another type would drop the chosen proof, so the form asks first. Keep leaves type and file
  // alone; Discard goes on to PAN without the file, as the refused save below shows.
  await page.getByRole('radio', { name: 'PAN' }).click()
  await button('Keep').click()
  await expect.element(page.getByText('proof.png')).toBeVisible()
  await expect.element(page.getByRole('radio', { name: 'Aadhaar' })).toBeChecked()
  await page.getByRole('radio', { name: 'PAN' }).click()
  await button('Discard').click()
  await expect.element(page.getByLabelText('PAN number')).toHaveValue('ABCPB1234K')
  await fill('PAN number', 'abcpb7788z')
  await save()
  await marks('Please upload your document proof.')
  await button('Choose the proof').click()
  // The save without a network is not counted as a request, so exactly one is expected below.
  online(false)
  await save()
  await told('Check your network connection and try again.', 'Cancel')
  online(true)
  await save()
  await told(sent)
  await expect.element(region('Identity')).toHaveTextContent(/Your change of.*Pending/)
  expect(suite.asked('UpdateIdentityBySelf')).toHaveLength(1)
  expect(suite.last('UpdateIdentityBySelf')).toMatchObject({ identityType: '2', File: { name: 'proof.png' } })

  await openBank('M1001', { suite, route: 'approvals' })
  const request = await openInInbox('Ramesh Bhatt, PAN')
  await expect.element(request).toHaveTextContent(/XXXXXX234K.*XXXXXX788Z/)
  await request.getByRole('button', { name: /proof.png View$/ }).click()
  await expect.poll(() => fakeDevice.saved[0]?.file.text()).toBe('scan')
  await request.getByRole('button', { name: 'Approve' }).click()
  await expect.element(request).not.toBeInTheDocument()

  await openBank('P1001', { suite })
  await show('Identity')
  await expect.element(region('Identity')).toHaveTextContent('XXXXXX788Z')
})

test.each([
  [{ code: 2 }, 'Some error in fetching data.'],
  [{ code: 0, Message: 'The numbers are being checked.' }, 'The numbers are being checked.'],
])(
  "a section's buttons come with its answer, and a number can be given where %o came",
  async (reply, reason) => {
    const { suite } = await openBank('P1001')
    // Two replies are spoiled: the one for the section and the one for the edit form. The third,
    // after Retry in the dialog, comes through.
    const release = suite.hold('PensionerIdentityByEmpCodeSection', { reply, times: 2 })
    await show('Identity')
    await expect.element(button('Identity Hide')).toBeVisible()
    expect(button('History: Identity').elements()).toEqual([])
    release()
    await expect.element(region('Identity')).toHaveTextContent(reason)
    await expect.element(region('Identity')).not.toHaveTextContent('Nothing is on record')
    await button('Edit: Identity').click()
    await expect.element(dialog).toHaveTextContent(reason)
    await page.getByRole('radio', { name: 'PAN' }).click()
    // Typed before the Retry and not again after it, so the numbers that then arrive must leave
    // the entry alone.
    await fill('PAN number', 'abcpb7788z')
    await button('Retry', dialog).click()
    await expect.element(button('Retry', dialog)).not.toBeInTheDocument()
    fakeDevice.file = new File(['scan'], 'proof.png')
    await button('Choose the proof').click()
    await save()
    await told(sent)
  },
)

test('a first emergency contact starts empty and applies at once', async () => {
  const { suite } = await openBank('P1002')
  // The contact is read first, and is nothing for this user. The popup's promise is kept without
  // await, since it settles when the popup closes.
  const isSaved = showPopup('pensionerEditContactDetailsPopup', { contact: await getEmergencyContact() })
  await save()
  await marks('Please enter the contact person.')
  await fill('Contact person', 'Anand Gokhale')
  await search('Relation', 'son', 'Son')
  await fill('Contact number', '9822033004')
  await save()
  await told('Contact detail saved successfully!')
  expect(await isSaved).toBe(true)
  // With no contact on record the id goes out as 0, and the type tells it from the other
  // addresses.
  expect(suite.last('UpdateAddressBySelf')).toMatchObject({ AddressId: '0', AddressType: 'EMERGENCYContact' })
  expect(await getEmergencyContact()).toMatchObject({
    contactPersonName: 'Anand Gokhale',
    familyRelation: 'Son',
  })
})
