/*
 * Drives the app in a real browser as E1012, who has yet to declare, from the login through the
 * code of conduct to the home page. Each test opens the app afresh with openApp and acts through
 * what the user sees. The outcome is then read from the screen, from the fake device or from the
 * suite, which keeps the requests and the declarations of a company. Trouble with the reply that
 * the page asks for on opening has to be set in `prepare`; later requests can be troubled once the
 * app is open.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { user } from '#base/user'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { isSettled } from '#frame/pages'
import { declarationsOf } from '#suite/company/codeOfConduct'
import { openApp } from '#tests/openApp'
import { sees } from '#tests/taps'

/**
 * A locator is looked up anew at each use, so one constant serves every test, whatever page was
 * rendered since.
 */
const accept = page.getByRole('button', { name: 'Accept' })

test('opens after the login of whoever has not declared yet, with the documents to read', async () => {
  // The device is shared by the tests of this file, and the list of opened files is compared as a
  // whole at the end.
  fakeDevice.reset()
  await openApp({ as: 'E1012' })
  await sees('accept no gifts from suppliers')
  // Without the menu button there is no way from here to the other pages.
  await expect.element(page.getByRole('button', { name: /Menu/ })).not.toBeInTheDocument()
  await page.getByRole('button', { name: 'View Gifts and invitations' }).click()
  await page.getByRole('dialog', { name: 'Gifts.pdf' }).getByRole('button', { name: 'Close' }).click()
  await page.getByRole('button', { name: 'Download Code of conduct' }).click()
  await page.getByRole('button', { name: 'Open' }).click()
  expect(fakeDevice.opened).toEqual(['file:///Code of conduct.pdf'])
})

test('neither "back" nor another address leads past it', async () => {
  await openApp({ as: 'E1012' })
  await page.getByLabelText('No').click()
  expect(backButtonHandler()).toBe(true)
  location.hash = 'holiday_list'
  // The hash changes at once, but the app answers it later. Read before the pages have settled, it
  // would still be the address just set.
  await expect.poll(isSettled).toBe(true)
  expect(location.hash).toBe('#codeOfConduct')
  // The answer chosen before is still there, so the page was kept and not built anew.
  await expect.element(page.getByLabelText('No')).toBeChecked()
})

test('"yes" names the family', async () => {
  const { suite } = await openApp({ as: 'E1012' })
  // Accept needs an answer first; after "Yes" it stays disabled until somebody is named as well.
  await expect.element(accept).toBeDisabled()
  await page.getByLabelText('Yes').click()
  await expect.element(accept).toBeDisabled()
  await page.getByRole('button', { name: 'Select family members' }).click()
  const popup = page.getByRole('dialog', { name: 'Select family members' })
  // Part of a code is enough, and its case doesn't matter: "kt-" finds KT-0044.
  await popup.getByRole('combobox', { name: 'Name or code' }).fill('kt-')
  // The designation comes from the directory, as the list of employees holds just codes and names.
  await popup.getByRole('option', { name: 'Joseph Dsouza Security Supervisor, KT-0044' }).click()
  await popup.getByRole('button', { name: 'Done' }).click()
  // Done was pressed with no relationship chosen, so the popup tells what is missing and stays
  // open.
  await page.getByRole('alertdialog', { name: 'Relationship' }).getByRole('button').click()
  await popup.getByLabelText('Relationship').selectOptions('Brother')
  // A text that was typed but not picked also holds Done back, even though the member above is
  // complete by now. Emptying the box lets it pass.
  await popup.getByRole('combobox', { name: 'Name or code' }).fill('arjun')
  await popup.getByRole('button', { name: 'Done' }).click()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('Please pick from the results')
  await page.getByRole('alertdialog').getByRole('button').click()
  await popup.getByRole('combobox', { name: 'Name or code' }).fill('')
  await popup.getByRole('button', { name: 'Done' }).click()
  await sees('Joseph Dsouza - Brother')
  await sees('Security Supervisor, KT-0044')

  await accept.click()
  await page.getByRole('button', { name: 'Okay' }).click()
  await expect.element(page.getByText(/Good \w+, Neha/)).toBeVisible()
  // The designation was on the screen a moment ago, yet it must not be in what the server took;
  // toEqual would fail on it.
  expect(declarationsOf(suite.company('DEMO')).get('E1012')).toEqual({
    Answer: 'yes',
    FamilyMembers: [{ empCode: 'KT-0044', empName: 'Joseph Dsouza', empRelation: 'Brother' }],
  })
})

test('a relative whom the list does not hold is named as typed', async () => {
  const { suite } = await openApp({ as: 'E1012' })
  await page.getByLabelText('Yes').click()
  await page.getByRole('button', { name: 'Select family members' }).click()
  const popup = page.getByRole('dialog', { name: 'Select family members' })
  await popup.getByRole('combobox', { name: 'Name or code' }).click()
  await userEvent.keyboard('Ravi Joshi')
  // No employee fits the text, so the search offers the text itself, with "Add this name" where a
  // designation would stand.
  await popup.getByRole('option', { name: 'Ravi Joshi Add this name' }).click()
  await popup.getByLabelText('Relationship').selectOptions('Father')
  await popup.getByRole('button', { name: 'Done' }).click()
  await accept.click()
  await page.getByRole('button', { name: 'Okay' }).click()
  // A typed name has no code, so it is sent in both fields. The declaration reaches the store some
  // time after the click, hence the poll.
  await expect
    .poll(() => declarationsOf(suite.company('DEMO')).get('E1012')?.FamilyMembers)
    .toEqual([{ empCode: 'Ravi Joshi', empName: 'Ravi Joshi', empRelation: 'Father' }])
})

test('while the list of employees is refused nobody is named as typed', async () => {
  const { suite } = await openApp({ as: 'E1012' })
  // This is early enough after openApp, because the list of employees is first asked for by a
  // search in the picker.
  suite.trouble('getCocEmpList', { refuse: 'The records are being moved.' })
  await page.getByLabelText('Yes').click()
  await page.getByRole('button', { name: 'Select family members' }).click()
  const popup = page.getByRole('dialog', { name: 'Select family members' })
  await popup.getByRole('combobox', { name: 'Name or code' }).fill('Rahul Desai')
  await sees('The records are being moved.')
  // An empty result would offer the typed name, but a refused list is no result: it must not pass
  // for "nobody found".
  await expect.element(popup.getByText('Add this name')).not.toBeInTheDocument()
  // The second request succeeds, which also shows that the failed one was not kept for the rest of
  // the login.
  await popup.getByRole('button', { name: 'Retry' }).click()
  await expect.element(popup.getByRole('option', { name: /^Rahul Desai .*E1002$/ })).toBeVisible()
})

test('closing the picker keeps those who have a relationship', async () => {
  await openApp({ as: 'E1012' })
  await page.getByLabelText('Yes').click()
  await page.getByRole('button', { name: 'Select family members' }).click()
  const popup = page.getByRole('dialog', { name: 'Select family members' })
  for (const name of ['Imran', 'Arjun']) {
    await popup.getByRole('combobox', { name: 'Name or code' }).fill(name)
    await popup.getByRole('option', { name: new RegExp(`^${name} `) }).click()
  }
  // Members stand in the order they were picked, so the first box is Imran's. Arjun is left
  // without a relationship and is dropped on closing.
  await popup.getByLabelText('Relationship').first().selectOptions('Brother')
  await popup.getByRole('button', { name: 'Close' }).click()
  await expect.element(page.getByText('Imran Sheikh - Brother')).toBeVisible()
  await expect.element(page.getByText('Arjun Rao', { exact: false })).not.toBeInTheDocument()
})

test('"no" sends nobody, and a declaration that was not taken is told', async () => {
  const { suite } = await openApp({
    as: 'E1012',
    prepare: suite => suite.trouble('acceptCodeOfConduct', { refuse: '' }),
  })
  await page.getByLabelText('No').click()
  await accept.click()
  await page.getByRole('button', { name: 'Okay' }).click()
  await expect.element(page.getByText(/Your declaration was not recorded/)).toBeVisible()
  // A refusal does not hold the user back: the message is shown and the home page opens all the
  // same.
  await expect.element(page.getByText(/Good \w+, Neha/)).toBeVisible()
  // The request carries the login fields too, so only the part about the declaration is matched.
  expect(suite.last('acceptCodeOfConduct')).toMatchObject({ Answer: 'no', FamilyMembers: [] })
})

test('a declaration whose answer got lost leads home', async () => {
  const { suite } = await openApp({
    as: 'E1012',
    prepare: suite => suite.trouble('acceptCodeOfConduct', { isLost: true }),
  })
  await page.getByLabelText('No').click()
  await accept.click()
  await page.getByRole('button', { name: 'Okay' }).click()
  await expect.element(page.getByText(/Good \w+, Neha/)).toBeVisible()
  // The request was sent once more after its answer got lost. When the second answer is lost as
  // well, the user goes home without being told that nothing was recorded.
  expect(suite.asked('acceptCodeOfConduct')).toHaveLength(2)
  await expect.element(page.getByText(/was not recorded/)).not.toBeInTheDocument()
})

test('leads home at once where the code can not be had', async () => {
  // A failed server leads home, whereas a refusal with a message, as in a later test, still leaves
  // the question to be answered.
  await openApp({ as: 'E1012', prepare: suite => suite.trouble('getDafaultData', { status: 500 }) })
  await expect
    .element(page.getByText('The details are not available right now. Please try again later.'))
    .toBeVisible()
  await expect.element(page.getByText(/Good \w+, Neha/)).toBeVisible()
})

test('asks for no document without leave to save it, or without a login token', async () => {
  const { suite } = await openApp({ as: 'E1012' })
  fakeDevice.become('android')
  // Without leave to save, Download ends at the alert, before the address of the document is asked
  // for.
  Object.assign(fakeDevice, { version: '12', maySaveFiles: false })
  await page.getByRole('button', { name: 'Download Code of conduct' }).click()
  await page
    .getByRole('alertdialog', { name: 'Please provide external storage access to download file.' })
    .getByRole('button', { name: 'Ok' })
    .click()

  // Viewing needs no leave to save, so here it is the lack of a token that stops the request and
  // leads to the login.
  user!.authToken = undefined
  await page.getByRole('button', { name: 'View Code of conduct' }).click()
  await expect.poll(() => location.hash).toBe('#user_login')
  expect(suite.asked('getCodeOfConductDownload')).toEqual([])
})

test('is asked for also where the server has nothing to read', async () => {
  await openApp({
    as: 'E1012',
    prepare: suite => suite.trouble('getDafaultData', { refuse: 'No data found' }),
  })
  await page.getByRole('radio', { name: 'No' }).click()
  await expect.element(page.getByRole('button', { name: 'Accept' })).toBeEnabled()
})

test('can be declared where there are no documents', async () => {
  await openApp({
    as: 'E1012',
    prepare: suite =>
      suite.trouble('getDafaultData', {
        reply: { Code: 1, configAndDesc: { Question: null }, downloadFiles: null },
      }),
  })
  await page
    .getByRole('radiogroup', { name: 'Do you follow the code of conduct?' })
    .getByLabelText('Yes')
    .click()
  // The reply has no FamilyMember, so "Yes" asks for no names and Accept is enabled at once. The
  // null question was replaced by a standard one.
  await expect.element(accept).toBeEnabled()
})
