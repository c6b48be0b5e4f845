/*
 * Runs the family page in a browser against a simulated server and checks both what the user sees
 * and what is sent. A suite holds the server's state: passing it to another openApp() lets an
 * approver find what an employee has just sent, and lets the employee see the decision. Replies
 * are altered or troubled before the step that needs them. The tests cover adding, changing and
 * deleting members, the education allowance, bank accounts and what is left after a restart.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { reloadPage } from '#frame/pages'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { choose, decideLatest, edit, fill, openInInbox, openSection } from '#tests/profile'
import { button, marks, sees, told } from '#tests/taps'

const row = (name: string) => page.getByRole('listitem', { name })
const field = (label: string) => page.getByLabelText(label)
/**
 * The saved values travel as one text, such as `Age=12|IsDependant=true`. Split up, each pair can
 * be looked for without regard to the order.
 */
const pairs = (suite: Suite) => suite.last('saveFamilyDetails').keyValue.split('|')

/**
 * `within` narrows only the search for the input; the options are looked for on the whole page.
 * The typed text becomes the start of a pattern, so characters with a meaning in patterns would
 * not be taken literally.
 */
async function pick(label: string, typed: string, within = page.getByRole('dialog')) {
  await within.getByRole('combobox', { name: label }).fill(typed)
  await page
    .getByRole('listbox')
    .getByRole('option', { name: new RegExp(`^${typed}`) })
    .click()
}

/**
 * Fills in a daughter up to her school and also checks the values that the form sets by itself.
 * Stage and grade are left to the caller, so a test can try to save without them.
 */
async function addChild(name: string) {
  await button('Add member').click()
  await fill('First name', name)
  await fill('Last name', 'Nair')
  await choose('Relation', 'Daughter')
  await fill('Date of birth', '2014-03-05')
  await expect.element(field('Country')).toHaveValue('India')
  await expect.element(field('PIN code')).toHaveValue('411045')
  await expect.element(field('Dependant')).toBeChecked()
  await field('Claim education allowance').click()
  await choose('School Curriculum', 'State board')
  await field('School').selectOptions('Sahyadri Vidyalaya')
}

test('a daughter is added with her allowance and approved; a third child gets none', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'family' })
  await addChild('Diya')
  // Born on 5 March 2014, she is 12 only while the app's date lies between 5 March 2026 and 4
  // March 2027. The son's age of 11 in a later test, from 5 April 2015, narrows that to 5 April
  // 2026 and after.
  await expect.element(field('Age')).toHaveValue('12')
  await button('Save').click()
  await marks('Please select Education Stage')
  await choose('Education Stage', 'Secondary')
  await choose('School Grade', 'Grade 7')
  await fill('Education effective date', '2026-06-01')
  // The file has to be in place before the button is tapped. Its name is later expected in lower
  // case behind some digits.
  fakeDevice.file = new File(['born'], 'Born.PDF')
  await button('Attach: Certificate').click()
  await expect.element(button('View Document')).toBeVisible()
  // The first save that passes the form's checks meets trouble on the way, and the user must still
  // be told that the details were sent.
  suite.trouble('saveFamilyDetails', { isLost: true })
  await button('Save').click()
  await told('Details sent for approval')
  await expect.element(row('Diya Nair')).toHaveTextContent('Pending')
  expect(suite.last('getFamilyMaster')).toMatchObject({ FamilyMemberId: '0', tabId: 5 })
  // The lists of the allowance use the same request, so the one that counts children is looked for
  // among all of them rather than taken as the last.
  expect(suite.asked('generalDetails').map(({ body }) => body)).toContainEqual(
    expect.objectContaining({ TransType: 'GetEduAllowanceChildCount', CountryID: 47, Combinationid: 31 }),
  )
  expect(pairs(suite)).toEqual(
    expect.arrayContaining([
      'Age=12',
      'IsDependant=true',
      'school=21',
      expect.stringMatching(/=\d+_born\.pdf$/),
    ]),
  )

  // The same suite goes on to the manager, whose inbox must now hold the employee's change.
  await openApp({ as: 'M1001', route: 'approvals', suite })
  const dialog = await openInInbox('Priya Nair, Family members: Diya Nair (Daughter) added')
  await expect.element(dialog).toHaveTextContent(/Diya.*Daughter.*1 Jun 2026.*Sahyadri Vidyalaya.*Grade 7/)
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog).not.toBeInTheDocument()

  await openApp({ as: 'E1001', route: 'family', suite })
  await expect
    .element(row('Diya Nair'))
    .toHaveTextContent('Daughter · Age 12 · Dependant · Education allowance')
  await openSection('Nominations')
  await edit('Provident Fund')
  await button('Add nominee').click()
  // The approved daughter can be chosen as a nominee at once. At her age a guardian has to be
  // named, so that field must appear.
  await choose('Family member', 'Diya Nair (Daughter)')
  await expect.element(field("Guardian's name")).toBeVisible()
  reloadPage()
  // The nomination was begun but not saved, so the reload leads to a question that must be
  // answered before the next part.
  await button('Discard').click()
  // With the first daughter approved and the son already drawing the allowance, this child would
  // be the third. The limit is 2, so the save is refused.
  await addChild('Mira')
  await choose('Education Stage', 'Primary')
  await choose('School Grade', 'Grade 5')
  await button('Save').click()
  await marks(/at most 2 children/)
  // Without the allowance she may be added. Its fields vanish with the tick, and the school chosen
  // before must go out empty rather than linger in the request.
  await field('Dependant').click()
  await expect.element(field('School')).not.toBeInTheDocument()
  await button('Save').click()
  await told('Details sent for approval')
  expect(pairs(suite)).toEqual(expect.arrayContaining(['IsEducationAllowance=false', 'school=']))

  await button('Edit Aditya Nair').click()
  await expect.element(field('School Grade')).toHaveDisplayValue(/Grade 6/)
  // A slip, and back again
  await field('Dependant').click()
  await expect.element(field('School')).not.toBeInTheDocument()
  // Ticking again must bring back the grade that was there. The save then sends it as if nothing
  // had been touched.
  await field('Dependant').click()
  await expect.element(field('School Grade')).toHaveDisplayValue(/Grade 6/)
  await button('Save').click()
  await told('Details sent for approval')
  expect(pairs(suite)).toEqual(expect.arrayContaining(['IsEducationAllowance=true', 'schoolGrade=21']))
})

test('the husband opens filled in and is changed; a failed save keeps the form', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'family' })
  await button('Edit Vivek Nair').click()
  await expect.element(page.getByText('Edit Family Member Details')).toBeVisible()
  await expect.element(field('Employer')).toHaveValue('Deccan Motors')
  await expect.element(field('Country')).toHaveValue('India')
  await expect.element(field("Relative's employee code")).toHaveValue('E1002')
  expect(suite.last('getFamilyMaster').FamilyMemberId).toBe('1')

  // One letter is under the least length of 2, while the hyphen in the next name is accepted.
  await fill('First name', 'V')
  await expect.element(page.getByText('Min Length: 2')).toBeVisible()
  await fill('First name', 'Vi-vek')
  await fill('Employer', 'Sahyadri Weaving Mills')
  // Hiding the employer must not lose it: the new name is back after the answer returns to Yes.
  await choose('Gainfully employed', 'No')
  await expect.element(field('Employer')).not.toBeInTheDocument()
  await choose('Gainfully employed', 'Yes')
  await expect.element(field('Employer')).toHaveValue('Sahyadri Weaving Mills')
  await fill('Employer', '')
  await button('Save').click()
  await expect.element(page.getByText('Employer is required.')).toBeVisible()
  // An empty employer holds up the save only while its field is shown. After this answer the save
  // goes through and sends `OrganizationName=`.
  await choose('Gainfully employed', 'No')

  await choose('Works in our organisation', 'Yes')
  await pick('Employee', 'Rahul')
  await expect.element(button('Remove E1002')).toBeVisible()
  // From here on the relative's code must go out empty. The employee picked next belongs to the
  // other question and is sent as `FamilyMemberEmpCode`.
  await choose('Has a relative in our organisation', 'No')
  await pick('Employee', 'Meera')

  // The outer code reports success and the inner one doesn't, and this must count as a failure.
  // The second save follows without any new input, which shows that the form was kept.
  suite.trouble('saveFamilyDetails', { reply: { code: 1, data: { code: 0 } } })
  await button('Save').click()
  await told('Something went wrong')
  await button('Save').click()
  await told('Details sent for approval')
  // The bank accounts were not touched, so null is sent for them.
  expect(suite.last('saveFamilyDetails')).toMatchObject({
    familyId: 1,
    approverTypeID: 1253,
    otherBanks: null,
  })
  expect(pairs(suite)).toEqual(
    expect.arrayContaining([
      'DateofBirth=02 November 1988',
      'OrganizationName=',
      'RelativeEmpCode=',
      'FamilyMemberEmpCode=E1008',
      'UploadedDocument=marriage certificate.pdf',
    ]),
  )
  await decideLatest(suite)
  await expect.element(button('Edit Vi-vek Nair')).toBeVisible()
})

test("an address on record that today's rules refuse holds up no other change", async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'family',
    // The stored address is altered before the member is opened. The test never edits it, and it
    // must be sent back just as it was stored.
    prepare: suite =>
      suite.alter('getFamilyDetails', ({ Table1 }) => {
        Table1[0].Address = 'A-12, Green & Co'
      }),
  })
  await button('Edit Vivek Nair').click()
  await fill('Contact number', '9822041178')
  // When the server gives a reason, the user is told that reason and not a general text.
  suite.trouble('saveFamilyDetails', { reply: { code: 1, data: [{ message: 'It is locked.' }] } })
  await button('Save').click()
  await told('It is locked.')
  await button('Close').click()
  // After Keep the form is still open with the new number, so Save can be tapped without typing it
  // again.
  await button('Keep').click()
  await button('Save').click()
  await told('Details sent for approval')
  expect(pairs(suite)).toEqual(expect.arrayContaining(['ContactNo=9822041178', 'Address=A-12, Green & Co']))
})

test('a change erases nothing that the server has not told', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    company: 'AMBRA',
    route: 'family',
    // Rebuilds each member with a few fields only and with the PIN code under another name. The
    // rest counts as not told, so it may not be sent as empty. The expected pairs are compared as
    // a whole, because an extra `Address=` would be the very mistake, and a search for single
    // pairs would miss it.
    prepare: suite =>
      suite.alter('getFamilyDetails', reply => {
        reply.Table1 = reply.Table1.map(({ PinCode, ...one }: Record<string, unknown>) => {
          const { FamilyId, FirstName, LastName, DateofBirth, FamilyRelationID, CountryId, ContactNo } = one
          const { IsDependant, IsEducationAllowance } = one
          return {
            IsDependant,
            IsEducationAllowance,
            FamilyId,
            FirstName,
            LastName,
            DateofBirth,
            FamilyRelationID,
            CountryId,
            ContactNo,
            Pin: PinCode,
          }
        })
      }),
  })
  await button('Edit Aditya Nair').click()
  // Without its lists the form doesn't know what a son is asked.
  await untilCalm(suite)
  await fill('Contact number', '9822041178')
  await button('Save').click()
  await told('Details sent for approval')
  expect(suite.last('saveFamilyDetails').otherBanks).toBeNull()
  // Only a spouse has the last two.
  expect(pairs(suite).toSorted()).toEqual([
    'Age=11',
    'ContactNo=9822041178',
    'CountryId=47',
    'DateofBirth=05 April 2015',
    'FamilyRelationID=5',
    'FirstName=Aditya',
    'IsDependant=true',
    'IsEducationAllowance=true',
    'LastName=Nair',
    'PinCode=411045',
    'RelativeEmpCode=',
    'RelativeInOrg=',
  ])
})

// The first question is cancelled and the second confirmed. One request in all shows that
// cancelling sends nothing and that the trouble during the deletion doesn't cause another.
test('a member is deleted after a question', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'family' })
  await button('Delete Radha Nair').click()
  await button('Cancel').click()
  await button('Delete Radha Nair').click()
  suite.trouble('deleteFamilyMemDetails', { isLost: true })
  await button('Delete').click()
  await told('Details sent for approval')
  expect(suite.asked('deleteFamilyMemDetails')).toHaveLength(1)
  await decideLatest(suite)
  // The other member is awaited first. An empty page that is still loading would also lack the
  // deleted row and prove nothing.
  await expect.element(row('Vivek Nair')).toBeVisible()
  await expect.element(row('Radha Nair')).not.toBeInTheDocument()
})

test('the bank takes letters for names, and accounts under a declaration', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'family' })
  const declaration = page.getByLabelText(/^I declare/)
  const bank = (place: number) => page.getByRole('group', { name: `Other bank ${place}` })
  await button('Edit Radha Nair').click()
  // The space is dropped from the name as it is entered.
  await fill('First name', 'Ra dha')
  await expect.element(field('First name')).toHaveValue('Radha')
  await expect.element(button('Save')).toBeEnabled()

  // An account with the bank calls for the declaration, so Save is disabled until it is ticked. A
  // further answer changes what was declared and takes the tick away again.
  await choose('Has an account with us', 'Yes')
  await expect.element(button('Save')).toBeDisabled()
  await declaration.click()
  await choose('Has an account in another bank', 'Yes')
  await expect.element(declaration).not.toBeChecked()
  // Adds three accounts, ending in 1, 2 and 3. In the first round another bank is asked for while
  // the IFSC is missing: the fault shows and no second group appears.
  for (const place of [1, 2, 3]) {
    await button('Add bank').click()
    await pick('Bank', 'Konkan', bank(place))
    await bank(place).getByLabelText('Account number').fill(`55001200${place}`)
    if (place === 1) {
      await button('Add bank').click()
      await expect.element(page.getByText('IFSC is required.')).toBeVisible()
      await expect.element(bank(2)).not.toBeInTheDocument()
    }
    await bank(place).getByLabelText('IFSC').fill('KCBK0001204')
  }
  // Three is the most, so the button is gone.
  await expect.element(button('Add bank')).not.toBeInTheDocument()
  // The others move up: the account ending in 3 is now in second place, where it is expected after
  // the approval. Another removal later brings it to the first.
  await button('Remove Other bank 1').click()

  await fill('CIF number', '85520047311')
  await button('Validate CIF').click()
  // The number belongs to somebody else by name, so it isn't accepted. The field is locked all the
  // same until Edit CIF opens it, and saving then requires a new validation.
  await sees('This number belongs to Anita Joseph')
  await expect.element(field('CIF number')).toBeDisabled()
  await button('Edit CIF').click()
  await declaration.click()
  await button('Save').click()
  await marks('Please validate the CIF number.')
  // The name now has capitals, another order and an extra initial, and it must still pass for this
  // member.
  suite.alter('verifyCIFNumber', customer => Object.assign(customer, { customerName: 'NAIR RADHA S' }))
  await button('Validate CIF').click()
  await sees('CIF validated')
  await button('Save').click()
  await told('Details sent for approval')

  await decideLatest(suite, 'Approved', 'AMBRA')
  await button('Edit Radha Nair').click()
  await expect.element(field('CIF number')).toHaveValue('85520047311')
  await expect.element(bank(2).getByLabelText('Account number')).toHaveValue('550012003')
  await expect.element(bank(3)).not.toBeInTheDocument()
  await button('Remove Other bank 1').click()
  await button('Add bank').click()
  await button('Close').click()
  await button('Keep').click()
  await expect.element(bank(1).getByLabelText('Account number')).toHaveValue('550012003')

  // An entry is typed, removed and replaced by a new one in the same place. After the restart that
  // place must show 772 and not the 771 of the removed entry.
  await bank(2).getByLabelText('Account number').fill('771')
  await button('Remove Other bank 2').click()
  await button('Add bank').click()
  await bank(2).getByLabelText('Account number').fill('772')
  await declaration.click()
  // Nothing was saved since the last changes. The banks and the ticked declaration must therefore
  // come back from what was kept of the form.
  await startAgain({ as: 'E1001', company: 'AMBRA', route: 'family', suite })
  await button('Edit Radha Nair').click()
  await expect.element(bank(1).getByLabelText('Account number')).toHaveValue('550012003')
  await expect.element(bank(2).getByLabelText('Account number')).toHaveValue('772')
  await expect.element(bank(1).getByRole('combobox')).toHaveDisplayValue(/^Konkan/)
  await expect.element(declaration).toBeChecked()
})

// Covers a member whose change is pending, a family that can be seen but not changed, and an
// employee without family members.
test.each([
  ['E1008', /Ishaan Pillai.*Pending/],
  ['E1009', /Radha Rao/],
  ['E1010', /No family members yet/],
])('what %s finds', async (as, shown) => {
  await openApp({ as, route: 'family' })
  await expect.element(page.getByRole('main')).toHaveTextContent(shown)
  // The buttons are counted at once, without waiting, so the text above has to be found first.
  // Only E1009 gets none; E1010 has no members and still must have a button.
  expect(button(/^(Add|Edit|Delete)/).elements().length > 0).toBe(as !== 'E1009')
})
