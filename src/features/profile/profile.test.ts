/*
 * Drives the employee profile through the browser against a suite of prepared server answers:
 * cards and tabs, privacy settings, consents, homes, undertakings, and what a viewer or a newcomer
 * sees. A test opens the app as some employee, acts on it by role and label, and then checks the
 * page and, in places, the requests the suite recorded. The suite can also alter, hold back or
 * spoil an answer, which has to be set up before the step that asks for it.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { sessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { launch } from '#features/home/menu/launch'
import { navigate } from '#frame/pages'
import { openApp } from '#tests/openApp'
import { choose, edit, fill, openSection, region } from '#tests/profile'
import { button, told } from '#tests/taps'

const link = (name: string) => page.getByRole('navigation', { name: 'Profile' }).getByRole('link', { name })

test('shows the card and the tabs that lead somewhere, and saves the bio-data', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  // The tab must be in the answer before the profile opens. The profile is expected to have no
  // page for this code, so no link may appear.
  suite.alter('getEDFieldConfig', ({ tabdetails }) => {
    tabdetails.push({ tabId: 99, tabName: 'Hobbies', tabCode: 'hobbies' })
  })
  await expect.poll(() => sessionVars.combinationId).toBe(12)
  await launch('openMyProfile')
  await expect.element(region('Profile card')).toHaveTextContent(/Priya Nair.*E1001.*priya.nair@demo.example/)
  await expect.element(link('About me')).toBeVisible()
  await expect.element(link('Hobbies')).not.toBeInTheDocument()
  // The profile's own combination id, 31, lands in myProfileData. The session's id has to stay 12,
  // since opening the profile may not replace it.
  await expect.poll(() => sessionVars.myProfileData?.combinationId).toBe(31)
  expect(sessionVars.combinationId).toBe(12)

  await button('Download bio-data').click()
  await button('Open').click()
  expect(await fakeDevice.saved[0]!.file.text()).toContain('Bio-data of Priya Nair')

  await link('Employment history').click()
  await expect.element(page.getByText('Sahyadri Mills')).toBeVisible()
})

test('privacy has a form, rows that can be deleted, and rows to read', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'privacy_setting' })
  await edit('Who sees what')
  await button('Submit').click()
  await told('No Changes were made!')
  await edit('Who sees what')
  await choose('Who sees my contact details', 'Only HR')
  await page.getByLabelText('Show my birthday').click()
  await button('Submit').click()
  await told('Details successfully updated')
  await expect.element(region('Who sees what')).toHaveTextContent(/Only HR.*birthday\s*No/)
  // An array must match in length too, so this also proves that the first Submit, with nothing
  // changed, sent no request.
  expect(suite.asked('saveAboutMeDetails').map(({ body }) => body)).toMatchObject([
    { tabId: 13, id: null, approverTypeID: null, keyValue: 'ProfileVisibility=3|ShowBirthday=false' },
  ])
  expect(suite.last('getDropDownMaster')).toEqual({ MasterType: 'ProfileVisibility' })

  await openSection('Consents')
  await edit('Consents 1')
  await expect.element(page.getByText('Note of HR', { exact: false })).not.toBeInTheDocument()
  await button('Delete').click()
  // Even with this trouble on the save, the page has to end with the success message and without
  // the deleted row.
  suite.trouble('saveAboutMeDetails', { isLost: true })
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await told('Details successfully updated')
  await expect.element(region('Consents 1')).toHaveTextContent('Staff magazine')
  // A deletion sends the row's id and a single space for each field, not an empty text.
  expect(suite.last('saveAboutMeDetails')).toMatchObject({
    id: 1,
    transType: 'DeleteBankDetails',
    combinationID: null,
    keyValue: 'Purpose= |ContactChannel= |ValidUntil= |UploadedDocument= |UploadedDocumentbtn= ',
  })

  await openSection('How we keep your data')
  await expect.element(page.getByText('8 years')).toBeVisible()
  await expect.element(button(/^Edit/)).not.toBeInTheDocument()
})

test('a bar in a value is refused, and a refused save keeps the form', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'privacy_setting' })
  await openSection('Consents')
  await edit('Consents 2')
  // The bar parts the pairs in keyValue. Sent as typed, this text would read as the pair Purpose=x
  // and a second one, InternalNote=1.
  await fill('Purpose', 'x|InternalNote=1')
  await button('Save').click()
  await expect.element(page.getByText('These characters cannot be used here: |')).toBeVisible()
  expect(suite.asked('saveAboutMeDetails')).toEqual([])

  // The refusal sits in the inner code: the outer 1 alone may not be taken for a saved change.
  suite.trouble('saveAboutMeDetails', { reply: { code: 1, data: { code: 0 } } })
  await fill('Purpose', 'Sports club')
  await button('Save').click()
  await told('Something went wrong while updating data')
  await expect.element(page.getByLabelText('Purpose')).toHaveValue('Sports club')
})

test("shows this financial year's homes, and takes an undertaking", async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'residential' })
  await expect.element(region('Financial year 2026-2027')).toHaveTextContent(/₹18,500.*Company quarters/)

  navigate('undertaking')
  await expect.element(region('Confidentiality')).toHaveTextContent('Agreed on 3 Jun 2019')
  const open = region('Conflict of interest')
  await expect.element(open.getByRole('button', { name: 'Agree' })).toBeDisabled()
  await open.getByRole('checkbox').click()
  // Holds back the reloaded list, so that the old one with its Agree button stays on the page
  // until showList is called.
  const showList = suite.hold('getUndertakingDetails')
  await open.getByRole('button', { name: 'Agree' }).click()
  // The second request is the reload after agreeing. Once it is under way, the next click hits the
  // moment in which a double request could arise.
  await expect.poll(() => suite.asked('getUndertakingDetails')).toHaveLength(2)
  await open.getByRole('button', { name: 'Agree' }).click()
  showList()
  await expect.element(open).toHaveTextContent('Agreed on 26 Dec 2026')
  expect(suite.asked('agreeUndertaking')).toHaveLength(1)
})

test('the profile says where something is left to agree to', async () => {
  await openApp({ as: 'E1001', company: 'AMBRA' })
  await launch('openMyProfile')
  // The name is matched at its start only, because the link's text also holds the count, which
  // changes.
  const undertaking = page.getByRole('link', { name: /^Undertaking/ })
  await expect.element(undertaking).toHaveTextContent('1 to agree')
  await undertaking.click()
  const open = region('Conflict of interest')
  await open.getByRole('checkbox').click()
  await open.getByRole('button', { name: 'Agree' }).click()
  await expect.element(open).toHaveTextContent('Agreed on')
  await button('Back').click()
  await expect.element(undertaking).not.toHaveTextContent('to agree')
  await expect.element(page.getByRole('link', { name: /^Furniture/ })).toHaveTextContent('1 to agree')
})

test('who may only view reads every page and finds nothing to change', async () => {
  await openApp({ as: 'E1009' })
  for (const [route, shown, section] of [
    ['myProfile', 'Privacy settings'],
    ['aboutMe', 'Kochi'],
    ['aboutMe', 'Konkan Coast Bank', 'Bank details'],
    ['aboutMe', 'Up to 1 MB', 'Profile picture'],
    ['co_ordinates', 'Radha Rao'],
    ['privacy_setting', 'Everybody'],
    ['undertaking', 'Conflict of interest'],
  ] as const) {
    navigate(route)
    if (section) await openSection(section)
    // This wait has to come first: elements() below reads the page at once and would find no
    // buttons on a page still loading.
    await expect.element(page.getByRole('main').getByText(shown)).toBeVisible()
    // Radha is among the names because the contact has to be plain text here and not a button.
    const changing = page
      .getByRole('main')
      .getByRole('button', { name: /Edit|Add|Upload|Agree|Change|Radha/ })
    expect(changing.elements(), route).toEqual([])
  }
})

test.each(['employmentHistory', 'residential', 'undertaking', 'ePms'] as const)(
  'a newcomer finds %s empty',
  async route => {
    await openApp({ as: 'E1010', route })
    await expect.element(page.getByText('No data found')).toBeVisible()
  },
)
