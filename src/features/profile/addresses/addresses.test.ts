/*
 * Plays the addresses tab from the user's side: the present and permanent address, the emergency
 * contacts, and the lists of places that depend on each other. Each test opens the app as an
 * employee, works in the popup and checks the messages and the cards. Where it matters, it also
 * checks the `KeyValue` of the last save, which shows that only changed fields are sent.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { openApp } from '#tests/openApp'
import { choose, decideLatest, edit, fill, region } from '#tests/profile'
import { button, marks, sees, told } from '#tests/taps'

const list = (name: string) => page.getByRole('combobox', { name })

test('the present address opens on its stored choices, goes for approval with a proof, and is locked', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'co_ordinates' })
  await expect.element(region('Domicile')).toHaveTextContent('Fort Kochi')
  // The edit waits for the Domicile card above, so the page's records are there before the button
  // is used.
  await edit('Present address')
  await expect.element(list('Kind of home')).toHaveDisplayValue(/Rented house/)
  await expect.element(list('City')).toHaveDisplayValue(/Pune/)
  await expect.element(list('Village')).toHaveValue('Baner')
  await sees('For this address only.')
  await choose('State', 'Kerala')
  await choose('District', 'Ernakulam')
  await choose('Village', 'Cherai')
  // Baner belongs to the former state, so it must be gone from the list and not merely unselected.
  await expect.element(page.getByRole('option', { name: /Baner/ })).not.toBeInTheDocument()

  // From here on a reply names the file `1_LEASE`, yet the save below has to carry `1_lease.pdf`.
  suite.alter('', reply => reply.replace('1_lease', '1_LEASE'))
  fakeDevice.file = new File(['lease'], 'Lease.pdf')
  await button('Attach: Proof of address').click()
  await button('Remove Proof of address').click()
  // Answers the question that the removal asks, so the proof stays attached and is part of the
  // save.
  await button('Cancel').click()
  await button('Save').click()
  await marks('Please enter the PIN code of the new address.')
  // Five digits are one too few for an address in India.
  await fill('PIN code', '68351')
  await marks('Please enter valid 6 digit Pincode.')
  await fill('PIN code', '683514')
  await button('Save').click()
  await told('Present Address details has been sent for approval')
  // The country is unchanged and stays out, while the city goes along empty, because the choice of
  // Kerala took Pune away.
  expect(suite.last('savePrimaryLocationDetails').KeyValue).toBe(
    'StateId=472|CityId=|District=Ernakulam|VillageName=Cherai|PinCode=683514|UploadedDocument=1_lease.pdf',
  )
  // While the change waits, the card keeps the stored village, and the edit ends in a message
  // instead of the popup.
  await expect.element(region('Present address')).toHaveTextContent(/Baner.*Pending for approval/)
  await edit('Present address')
  await told('Can not modify Present Address Details')

  // After the decision the new address is the stored one, and its proof must give back the very
  // content that was attached.
  await decideLatest(suite)
  await expect.element(region('Present address')).toHaveTextContent('Cherai, Ernakulam, Kerala')
  await button('View Document').click()
  await expect.poll(() => fakeDevice.saved[0]?.file.text()).toBe('lease')
})

test('the old village goes with the old PIN code', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'co_ordinates' })
  await edit('Present address')
  await fill('PIN code', '412207')
  // Nobody touched the village: the new PIN code alone emptied it, and the save has to send that
  // as a change too.
  await expect.element(list('Village')).toHaveValue('')
  await button('Save').click()
  await told('Present Address details has been sent for approval')
  expect(suite.last('savePrimaryLocationDetails').KeyValue).toBe('VillageName=|PinCode=412207')
})

// The lists remember what was chosen under each upper choice. Nepal empties the state, and India
// brings back the state, Pune and Baner. The same holds for a choice made in the form: Kerala with
// Cherai returns after a detour through Nepal and Bagmati.
test('a slip at the country takes nothing from the lists below it', async () => {
  await openApp({ as: 'E1001', route: 'co_ordinates' })
  await edit('Present address')
  await choose('Country', 'Nepal')
  await expect.element(list('State')).toHaveValue('')
  await choose('Country', 'India')
  await expect.element(list('City')).toHaveDisplayValue(/Pune/)
  await expect.element(list('Village')).toHaveValue('Baner')
  await choose('State', 'Kerala')
  await choose('Village', 'Cherai')
  await choose('Country', 'Nepal')
  await choose('State', 'Bagmati')
  await expect.element(list('Village')).toHaveValue('')
  await choose('Country', 'India')
  await expect.element(list('State')).toHaveDisplayValue(/Kerala/)
  await expect.element(list('Village')).toHaveValue('Cherai')
  // Back at the stored state the stored village returns as well, so nothing differs from the
  // record and the save has nothing to send.
  await choose('State', 'Maharashtra')
  await expect.element(list('Village')).toHaveValue('Baner')
  await expect.element(page.getByLabelText('PIN code')).toHaveValue('411045')
  await button('Save').click()
  await told('No changes made')
})

test('the permanent address stays open after a refusal, and applies at once', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'co_ordinates' })
  await edit('Permanent address')
  await choose('Country', 'Nepal')
  await choose('State', 'Bagmati')
  // Fourteen characters, over the limit of ten; the eight of `NP 44600` pass, since the rule of
  // six digits holds for India only.
  await fill('PIN code', 'NP 44600 Nepal')
  await button('Save').click()
  await marks('Please enter at most 10 characters.')
  await fill('PIN code', 'NP 44600')
  suite.trouble('savePermanentLocationDetails', { refuse: '' })
  await button('Save').click()
  await told('Please provide the permanent address details')
  // Code 1 alone is no success: the message must read `Success` too, so this reply counts as a
  // refusal and its text is told.
  suite.trouble('savePermanentLocationDetails', { reply: { Code: 1, Message: 'It is locked.' } })
  await button('Save').click()
  await told('It is locked.')
  // Closing with unsaved changes asks first, and Keep leaves the form with its values, which the
  // next save sends.
  await button('Close').click()
  await button('Keep').click()
  await button('Save').click()
  await told('Permanent Address details has been modified successfully')
  await expect.element(region('Permanent address')).toHaveTextContent('Bagmati, NP 44600, Nepal')
})

test('an emergency contact is added, opened again, reset and changed', async () => {
  const { suite } = await openApp({ as: 'E1010', route: 'co_ordinates' })
  await button('Add emergency contact').click()
  // An untouched form is told that nothing changed, before the mandatory name could be marked.
  await button('Save').click()
  await told('No changes made')
  await fill('Contact person', 'Ravi Reddy')
  await choose('Relation', 'Brother')
  await fill('Mobile number', '981112223')
  await button('Save').click()
  await marks('Enter a Valid Mobile number')
  await fill('Mobile number', '9811122233')
  await fill('Landline number', '0402345')
  await button('Save').click()
  await expect.element(page.getByText('Do you really want to add new emergency contact?')).toBeVisible()
  await button('Ok').click()
  await sees('Emergency Contact details has been added successfully')

  await button(/Ravi Reddy/).click()
  await choose('Relation', 'Friend')
  // Both edits must be undone by Reset, which goes back to the stored contact and not to an empty
  // form.
  await fill('Landline number', '1')
  await button('Reset').click()
  await expect.element(list('Relation')).toHaveDisplayValue(/Brother/)
  await expect.element(page.getByLabelText('Landline number')).toHaveValue('0402345')
  await choose('Relation', 'Father')
  await button('Save').click()
  await expect.element(page.getByText('Do you really want to update the changes?')).toBeVisible()
  await button('Ok').click()
  await sees(/modified successfully/)
  await expect.element(button(/Ravi Reddy/)).toHaveTextContent('Father')
  // The landline number was reset, so the relation is the only change left.
  expect(suite.last('saveAddressDetails').KeyValue).toBe('EmergencyFamilyRelationID=3')
})

test('an unfinished mobile number is not taken, also where the company has no rule for it', async () => {
  await openApp({
    as: 'E1010',
    route: 'co_ordinates',
    // Takes the mobile number's field out of the configuration, so that the fixed field with its
    // own minimum of eight characters has to do the check; `12` falls short of it.
    prepare: suite =>
      suite.alter('getEDFieldConfig', reply => {
        reply.fieldConfigDetails = reply.fieldConfigDetails?.filter(
          ({ fieldCode }: { fieldCode: string }) => fieldCode !== 'MobileNo',
        )
      }),
  })
  await button('Add emergency contact').click()
  await fill('Mobile number', '12')
  await button('Save').click()
  await marks('Enter a Valid Mobile number')
})

test("in the bank's edition the numbers take digits only", async () => {
  await openApp({ as: 'E1001', company: 'AMBRA', route: 'co_ordinates' })
  await edit('Permanent address')
  // The space is dropped while typing, so nothing has to be marked afterwards.
  await fill('PIN code', '446 00')
  await expect.element(page.getByLabelText('PIN code')).toHaveValue('44600')
})
