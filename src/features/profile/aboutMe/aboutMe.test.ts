/*
 * Runs the page of personal details in a browser against a simulated company, the suite, and
 * checks both what the user sees and what is sent. Most tests edit a section, submit it and
 * compare the keyValue of the last save. Where a request passes through several hands, the same
 * suite is given to openApp again under another employee, so that the next one finds what the one
 * before has left.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { navigate, reloadPage } from '#frame/pages'
import { field, findSection } from '#suite/profile/configuration'
import { decide, requestsOf, waitsFor } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { comeBack, startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { choose, decideLatest, edit, fill, openInInbox, openSection, region, takeBack } from '#tests/profile'
import { button, sees, told } from '#tests/taps'

const personal = region('Personal details')

/**
 * Leaves the form just submitted, without waiting for an answer: each caller checks the message
 * itself. The date field exists only once "Married" is chosen, so the choice has to come before
 * the date.
 */
async function marry() {
  await edit('Personal details')
  await expect.element(page.getByLabelText(/Date of marriage/)).not.toBeInTheDocument()
  await choose('Marital status', 'Married')
  await fill('Date of marriage', '2024-03-05')
  await button('Submit').click()
}

test('a change waits, is read by the manager, and shows once it is approved', async () => {
  const { suite } = await openApp({ as: 'E1003', route: 'aboutMe' })
  await expect.element(region('Approvers')).toHaveTextContent(/Sanjay Kulkarni\s*M1001\s*Approver-1/)
  // The save is made to go wrong as lost, yet the user is told of success, and the count below
  // proves that it was not sent a second time.
  suite.trouble('saveAboutMeDetails', { isLost: true })
  await marry()
  await told('Details sent for approval')
  expect(suite.asked('saveAboutMeDetails')).toHaveLength(1)
  // Only the changed fields travel, as name=value pairs joined by a bar. The date typed as
  // 2024-03-05 leaves as "05 March 2024", and the employee's code goes out in lower case.
  expect(suite.last('saveAboutMeDetails')).toEqual({
    tabId: '1',
    sectionId: 114,
    role: 'Employee',
    id: null,
    combinationID: 31,
    approverTypeID: 1114,
    transType: null,
    keyValue: 'MaritalStatusID=2|DateofMarriage=05 March 2024',
    customFields: null,
    employeeCode: 'e1003',
  })
  // Until the decision the section goes on showing the old value, and its "Edit" is gone: the
  // pending change can only be looked at or cancelled.
  await expect.element(personal).toHaveTextContent(/Pending for approval.*Single/)
  await expect.element(button(/^Edit/)).not.toBeInTheDocument()
  await button('About the pending change').click()
  await told('Cannot modify records')
  await button(/^See or cancel the change/).click()
  await expect.element(region('Marital status')).toHaveTextContent(/Single.*Married/)

  // The suite is handed over, so the manager's inbox holds the request that E1003 has just sent. A
  // new suite would not know of it.
  await openApp({ as: 'M1001', route: 'approvals', suite })
  const dialog = await openInInbox('Anita Joseph, Personal details: changed')
  await expect.element(region('Marital status')).toHaveTextContent(/Single.*Married/)
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog).not.toBeInTheDocument()

  await openApp({ as: 'E1003', route: 'aboutMe', suite })
  await expect.element(personal).toHaveTextContent(/Married.*5 Mar 2024/)
})

test('a change that was sent by mistake is taken back where it waits, and the record can be changed again', async () => {
  await openApp({ as: 'E1003', route: 'aboutMe' })
  await marry()
  await told('Details sent for approval')
  await takeBack()
  await expect.element(button(/^Edit/)).toBeEnabled()
})

test('a rejected change leaves the old values, unlocked, and says why', async () => {
  const { suite } = await openApp({ as: 'E1003', route: 'aboutMe' })
  await marry()
  await told('Details sent for approval')
  // The reason given here has to turn up in two places: at the section itself, and in the list of
  // requests under the transaction route.
  await decideLatest(suite, 'Rejected', 'DEMO', 'Please attach the certificate.')
  await expect.element(button(/^Edit/)).toBeEnabled()
  await expect.element(personal).toHaveTextContent('Single')
  await button(/^Your last change was rejected/).click()
  await sees('Please attach the certificate.')
  navigate('transaction')
  await button(/^Personal details: changed/).click()
  await sees('Please attach the certificate.')
})

test("the head's own change applies at once, also of a field that the company has just added", async () => {
  const { suite } = await openApp({
    as: 'H1001',
    route: 'aboutMe',
    // The new field is put into section 114 of the company's configuration, with no change to the
    // page. Its rule asks for a length of 3 and for digits: "1a2" has the length but is refused
    // for its letter, and "123" passes.
    prepare: suite =>
      findSection(suite.company('DEMO'), 114)!.fields.push(
        field.text('Locker', 'Locker', 'length(3),numeric'),
      ),
  })
  await edit('Personal details')
  await expect.element(page.getByLabelText('Date of birth')).toBeDisabled()
  await expect.element(page.getByLabelText(/Badge serial/)).not.toBeInTheDocument()
  await fill('Last name', 'Varma')
  await choose('Size of uniform', 'XL')
  await choose('Country of birth', 'Nepal')
  // A new country empties the state and narrows its list, so that a state of the former country
  // can't be sent along with it.
  await expect.element(page.getByLabelText('State of birth')).toHaveValue('')
  await choose('State of birth', 'Gandaki')
  await expect.element(page.getByRole('option', { name: /Kerala/ })).not.toBeInTheDocument()
  await fill('Locker', '1a2')
  await button('Submit').click()
  await expect.element(page.getByText('Enter a Valid Locker')).toBeVisible()
  await fill('Locker', '123')
  await button('Submit').click()
  await told('Details successfully updated')
  // The pairs don't follow the order of entry: the size was chosen before the country but stands
  // after the state. The disabled date of birth is not among them.
  expect(suite.last('saveAboutMeDetails').keyValue).toBe(
    'LastName=Varma|CountryofBirth=52|StateofBirth=522|ShirtSize=XL|Locker=123',
  )
  await expect.element(personal).toHaveTextContent(/Gandaki.*123/)
  await expect.element(region('Profile card')).toHaveTextContent('Deepa Varma')
})

test('the keyboard goes on from "Edit" to the first field, and from the sent form to what it changed', async () => {
  await openApp({ as: 'E1001', route: 'aboutMe' })
  await openSection('Contact details')
  await expect.element(button(/^Edit/)).toBeEnabled()
  // The button is focused and pressed by key, as a click would not prove the way of the keyboard.
  // Focus lands on the form as a whole first, and one Tab leads on to its first field.
  button(/^Edit/).element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('form', { name: 'Contact details' })).toHaveFocus()
  await userEvent.keyboard('{Tab}')
  await expect.element(page.getByLabelText('Personal e-mail')).toHaveFocus()
  // The whole old address is selected, so typing replaces it, and Enter within the field submits
  // the form. Afterwards the form is gone, and focus must be on the section rather than lost.
  await userEvent.keyboard('{ControlOrMeta>}a{/ControlOrMeta}priya@mail.example{Enter}')
  await told('Details sent for approval')
  await expect.element(region('Contact details')).toHaveFocus()
})

test('another section opens over a change only by the word of the user', async () => {
  await openApp({ as: 'E1001', route: 'aboutMe' })
  await edit('Personal details')
  await fill('Place of birth', 'Goa')
  await openSection('Bank details')
  // "Keep" stays in the form with "Goa" still entered; only "Discard" lets the other section open.
  await button('Keep').click()
  await expect.element(page.getByLabelText('Place of birth')).toHaveValue('Goa')
  await openSection('Bank details')
  await button('Discard').click()
  await expect.element(region('Bank details 1')).toBeVisible()
})

test('nothing is changed before the approvers have come', async () => {
  await openApp({
    as: 'E1001',
    route: 'aboutMe',
    // Without the approvers a change could not be addressed, so "Edit" stays disabled. The trouble
    // is not lifted by hand, yet "Retry" succeeds: it does not outlast the first load.
    prepare: suite => suite.trouble('getEDApprovers', { status: 500 }),
  })
  await sees('The approvers did not load')
  await expect.element(button(/^Edit/)).toBeDisabled()
  await button('Retry').click()
  await expect.element(button(/^Edit/)).toBeEnabled()
})

/**
 * Typing alone does not choose: the option has to be clicked in the list that the typed part has
 * narrowed. Case does not matter, as "decc" finds "Deccan Union Bank".
 */
async function chooseBank(typed: string, name: string) {
  await fill('Bank', typed)
  await page.getByRole('listbox').getByRole('option', { name }).click()
}

test('in a bank row the bank and the payment mode decide on the other fields', async () => {
  await openApp({ as: 'E1001', company: 'AMBRA', route: 'aboutMe' })
  await openSection('Bank details')
  await expect.element(region('Bank details 1')).toHaveTextContent('Ambra Bank')
  await expect.element(region('Bank details 1')).not.toHaveTextContent('IFSC')
  await edit('Bank details 2')
  // Row 2 is in edit already, so this second edit is refused. All the fields filled below
  // therefore belong to row 2, which is also the row checked at the end.
  await edit('Bank details 1')
  await told('One edit is already in Process.')
  await expect.element(button('Delete')).not.toBeInTheDocument()

  // With "No other bank" there is no account to name and the number's field goes away; choosing a
  // real bank brings it back, along with that bank's own branches.
  await chooseBank('no oth', 'No other bank')
  await expect.element(page.getByLabelText('Account number')).not.toBeInTheDocument()
  await chooseBank('decc', 'Deccan Union Bank')
  await choose('Branch Name', 'Camp, Pune')
  await expect.element(page.getByRole('option', { name: /Dadar, Mumbai/ })).not.toBeInTheDocument()
  // Eight digits are too few for this bank: the next test reads its hint of 9–18 digits.
  await fill('Account number', '12345678')
  await button('Save').click()
  await expect.element(page.getByText('Enter a Valid Account number')).toBeVisible()

  // The payment mode disables the number but leaves it in the form, unlike the choice of no bank,
  // which removes it.
  await choose('Payment mode', 'Cheque')
  await expect.element(page.getByLabelText('Account number')).toBeDisabled()
  await choose('Payment mode', 'Bank transfer')
  await expect.element(page.getByLabelText('Account number')).toBeEnabled()
  await button('Cancel').click()
  await page.getByRole('button', { name: 'Discard' }).click()
  await expect.element(region('Bank details 2')).toHaveTextContent('Konkan Coast Bank')
})

test("another account's number is typed twice, and only once it is another", async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'aboutMe' })
  await openSection('Bank details')
  await edit('Bank details 2')
  const again = page.getByLabelText('Confirm account number')
  await chooseBank('decc', 'Deccan Union Bank')
  await sees('9–18 digits')
  // The second field is missing as long as the number is still the stored one. It appears after
  // the number has been changed, so it can't be filled any earlier than here.
  await expect.element(again).not.toBeInTheDocument()
  await fill('Account number', '5550001234')
  // The last two digits are swapped, 1243 for 1234: both numbers have the same length and the same
  // digits, so only a true comparison tells them apart.
  await fill('Confirm account number', '5550001243')
  await button('Save').click()
  await sees('Account Number and Confirm Account Number should match')
  await fill('Confirm account number', '5550001234')
  await button('Save').click()
  await told('Details sent for approval')
  // The branch belonged to the former bank, so it is sent empty to clear it. The repeated number
  // is only compared in the form and is not sent.
  expect(suite.last('saveAboutMeDetails').keyValue).toBe('BankID=130|BranchID=|AccountNo=5550001234')
})

test('a row stays in edit when the user comes back, whatever has changed meanwhile', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'aboutMe' })
  await openSection('Bank details')
  await edit('Bank details 2')
  // The first row is skipped, and the second is changed in place. The form was opened before that,
  // so it has to keep the number it started with and not take over the "1".
  suite.alter('getAboutMeDetails', ([, row]) => {
    row.AccountNumber = '1'
  })
  await comeBack(suite)
  await expect.element(page.getByLabelText('Account number')).toHaveValue('55001201001')
})

test('what was entered for a row comes back to it, also where the rows have no id', async () => {
  // Strips the id from each row, however its name is cased, so that what was entered must find its
  // row by something else. The check looks within the form of row 2, as a value restored to row 1
  // would be wrong.
  const prepare = (suite: Suite) =>
    suite.alter('getAboutMeDetails', rows =>
      rows.map((row: object) =>
        Object.fromEntries(Object.entries(row).filter(([name]) => !/^id$/i.test(name))),
      ),
    )
  const { suite } = await openApp({ as: 'E1001', route: 'aboutMe', prepare })
  await openSection('Bank details')
  await edit('Bank details 2')
  await fill('Account number', '77001')
  await startAgain({ as: 'E1001', route: 'aboutMe', suite })
  await expect
    .element(page.getByRole('form', { name: 'Bank details 2' }).getByLabelText('Account number'))
    .toHaveValue('77001')
})

test('a bank that is typed over the stored one is chosen once the list has come', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'aboutMe' })
  // The lists are held back until release is called. The bank is thus typed and left while there
  // is nothing to match it with; the match has to be made later, and shows the name in the list's
  // own spelling.
  const release = suite.hold('getDropDownMaster', { times: 9 })
  await openSection('Bank details')
  await edit('Bank details 1')
  const bank = page.getByRole('combobox', { name: 'Bank' })
  await expect.element(bank).toHaveValue('Ambra Bank')
  await bank.fill('deccan union bank')
  await userEvent.tab()
  release()
  await expect.element(bank).toHaveValue('Deccan Union Bank')
})

test('a proof is attached, viewed, removed and attached again; both approvers decide on that very file', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'aboutMe' })
  // The content is the file's name unless given, so reading back the text of a saved file tells
  // which one it was.
  const attach = (name: string, content: BlobPart = name) => {
    fakeDevice.file = new File([content], name)
    return button('Attach: Proof of account').click()
  }
  const form = page.getByRole('form')
  await openSection('Bank details')
  // The document is viewed twice, but the counts after the loop are one each: the second view
  // makes do with what the first has fetched.
  for (const times of [1, 2]) {
    await region('Bank details 2').getByRole('button', { name: 'View Document' }).click()
    await expect.poll(() => fakeDevice.opened).toHaveLength(times)
  }
  expect(suite.asked('getPics')).toHaveLength(1)
  expect(suite.asked('stored/demo/Documents/ED/Cancelled cheque.pdf')).toHaveLength(1)

  await edit('Bank details 1')
  // The first two files are refused for different reasons: the spreadsheet for its type, the other
  // for 5.1 MB where 5 are allowed. Neither is attached, so "first.docx" still finds the button to
  // attach.
  await attach('sheet.xlsx')
  await told('Please choose a file of up to 5 MB of these types: JPG, PNG, DOC, DOCX, PDF.')
  await attach('big.pdf', new Uint8Array(5.1 * 1024 * 1024))
  await told('This file is too large')
  await attach('first.docx')
  await form.getByRole('button', { name: 'View Document' }).click()
  await expect.poll(() => fakeDevice.saved.at(-1)!.file.text()).toBe('first.docx')
  await button('Remove Proof of account').click()
  // Cancelling the question leaves the file attached, which is why "Remove" can be pressed once
  // more. Only after the second answer is the field free for "second.png".
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click()
  await button('Remove Proof of account').click()
  await button('Remove').click()
  await attach('second.png')
  await expect.element(button('Remove Proof of account')).toBeVisible()
  await button('Save').click()
  await told('Details sent for approval')
  const [upload] = suite.asked('')
  // The file is the only field of the body: the module goes in the query and the token in a
  // header.
  expect([Object.keys(upload!.body), upload!.query.ModuleName, upload!.headers.get('TokenValue')]).toEqual([
    ['FileObject'],
    'ED',
    'DEMO',
  ])
  // Nothing but the document was changed, so it is the only pair, under the name by which the
  // approver will find it.
  expect(suite.last('saveAboutMeDetails')).toMatchObject({
    id: 1,
    transType: 'InsertBankDetails',
    keyValue: 'UploadedDocument=2_second.png',
  })
  await expect.element(region('Bank details 1')).toHaveTextContent('Pending for approval')

  await openApp({ as: 'M1001', route: 'approvals', suite })
  const dialog = await openInInbox('Priya Nair, Bank details: Ambra Bank changed')
  await button('2_second.png View').click()
  await expect.poll(() => fakeDevice.saved.at(-1)!.file.text()).toBe('second.png')
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog).not.toBeInTheDocument()

  await openApp({ as: 'E1001', route: 'aboutMe', suite })
  await openSection('Bank details')
  // One approval is not enough here: M1001 has agreed, but the row stays pending until H1001 has
  // agreed too.
  await expect.element(region('Bank details 1')).toHaveTextContent('Pending for approval')

  await openApp({ as: 'H1001', route: 'approvals', suite })
  await openInInbox('Priya Nair, Bank details: Ambra Bank changed')
  // The locator from the manager's inbox serves again: it looks for its element at each use, so it
  // finds the dialog that is open now.
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog).not.toBeInTheDocument()

  await openApp({ as: 'E1001', route: 'aboutMe', suite })
  await openSection('Bank details')
  await expect.element(region('Bank details 1')).toHaveTextContent(/Proof of account.*Edit/)
})

test('a request from before stands as pending, and applies like any other', async () => {
  const { suite } = await openApp({ as: 'E1003', route: 'aboutMe' })
  await openSection('Bank details')
  await expect.element(region('Bank details 1')).toHaveTextContent('Pending for approval')
  await expect.element(region('Bank details 2')).not.toHaveTextContent('Pending for approval')

  const company = suite.company('DEMO')
  const request = requestsOf(company).find(({ employee, module }) => employee === 'E1003' && module === 'ed')!
  // Approves in the name of whoever is next, until nobody is left. The loop ends because decide
  // changes this same request, whose status is read anew each time round.
  while (request.status === 'Pending')
    decide(company, request.id, { status: 'Approved', by: waitsFor(request)! })
  await reloadPage()
  await openSection('Bank details')
  await expect.element(region('Bank details 1')).toHaveTextContent(/338820457712.*Edit/)
})

test('a vehicle needs its confirmation and a proper registration, and stays in edit', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'aboutMe' })
  await openSection('Vehicle')
  await edit('Vehicle')
  // An emptied field counts as a change, so "Cancel" asks first, and "Keep" returns to the form.
  await fill('Registration number', '')
  await button('Cancel').click()
  await button('Keep').click()
  // What is put back as it was can go without a question.
  await fill('Registration number', 'MH12AB1001')
  await button('Cancel').click()
  await edit('Vehicle')
  // "Submit" waits for the confirmation that a vehicle needs. "No Vehicle" has nothing to confirm
  // and enables it at once; going back to "Car" asks for the tick again.
  await expect.element(button('Submit')).toBeDisabled()
  await choose('Vehicle type', 'No Vehicle')
  await expect.element(button('Submit')).toBeEnabled()
  await choose('Vehicle type', 'Car')
  await button('About Reimbursement').click()
  await told('on litre basis')
  await page.getByRole('checkbox').click()
  // Four characters where at least seven are needed. The press on "Submit" that follows must send
  // nothing, which the list of saves at the end proves by holding one entry only.
  await fill('Registration number', 'MH12')
  await expect.element(page.getByText('Minimum length:07')).toBeVisible()
  await button('Submit').click()
  await fill('Registration number', 'MH12XY9876')
  await button('Submit').click()
  await told('Details sent for approval')
  // The form is still open after a successful save, so it can be submitted again. As nothing
  // differs from what was just sent, no second request goes out.
  await button('Submit').click()
  await told('No Changes were made!')
  expect(suite.asked('saveAboutMeDetails').map(({ body }) => body.keyValue)).toEqual([
    'VehicletypeId=2|RegistrationNumber=MH12XY9876',
  ])

  await openSection('Organisation')
  await expect.element(page.getByText('Cost centre')).toBeVisible()
  await expect.element(button(/^Edit/)).not.toBeInTheDocument()
})

test("the bank's edition has no documents in bank rows, and locks the salary account", async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'aboutMe' })
  await openSection('Bank details')
  await edit('Bank details 2')
  await expect.element(page.getByLabelText('IFSC')).toBeVisible()
  await expect.element(page.getByText('Proof of account', { exact: false })).not.toBeInTheDocument()

  location.hash = 'myProfile'
  await page.getByRole('link', { name: 'Salary account' }).click()
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('Salary account')
  await expect.element(region('Salary account 1')).toHaveTextContent('Ambra Bank')
  // The salary account is for reading only, so the main part may hold neither an "Edit" nor an
  // "Add" button.
  expect(
    page
      .getByRole('main')
      .getByRole('button', { name: /Edit|Add/ })
      .elements(),
  ).toEqual([])
  // The section is reached by a link of its own, yet its request still names tab 1.
  expect(suite.last('getAboutMeDetails')).toMatchObject({ tabId: '1', sectionId: 120 })
})
