/*
 * Runs the fixed forms in a real browser against a test suite's server, signed in as three
 * different employees. The cases cover the gender that follows the salutation, a list that arrives
 * late, a refused save with its retry, and a form locked by a waiting change. They check what the
 * user sees and, for the personal form, the exact text that is sent.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { hasUnsent } from '#frame/popups'
import { openApp } from '#tests/openApp'
import { choose, decideLatest, edit, fill, openSection, region } from '#tests/profile'
import { button, told } from '#tests/taps'

const open = (as: string) => openApp({ as, company: 'NEXT', route: 'aboutMe' })

test('the salutation sets the gender, and the personal form goes for approval', async () => {
  const { suite } = await open('E1003')
  const personal = region('Personal details')
  await expect.element(personal).toHaveTextContent(/Ms\..*Female.*Kerala/)
  await edit('Personal details')
  await expect.element(page.getByLabelText('Date of birth on record')).toBeDisabled()
  await choose('Salutation', 'Doctorate (Mr.)')
  await expect.element(page.getByLabelText('Gender')).toHaveDisplayValue(/Male/)
  // 'Prof.' fits no single gender, so the field is emptied rather than left at Male.
  await choose('Salutation', 'Prof.')
  await expect.element(page.getByLabelText('Gender')).toHaveValue('')
  await choose('Salutation', 'Ms.')
  await expect.element(page.getByLabelText('Gender')).toHaveDisplayValue(/Female/)
  // Salutation and gender are back at their stored values, so nothing counts as unsent despite
  // three choices.
  expect(hasUnsent()).toBe(false)
  await choose('Salutation', 'Mrs.')
  await choose('Marital status', 'Widow')
  await button('Submit').click()
  // 'Widow' brings the marriage date into view, and as a mandatory field it stops the submit.
  await expect.element(page.getByText('Enter a Valid Date of marriage')).toBeVisible()
  await fill('Date of marriage', '2015-11-20')
  await button('Submit').click()
  await told('Record sent for approval')
  // Gender is absent because 'Mrs.' leaves it at the stored Female. The salutation goes as its id,
  // the marital status as its label.
  expect(suite.last('saveAboutMe').KeyValue).toBe(
    'Salutation=3|MaritalStatusDesc=Widow|DateofMarriage=20 November 2015',
  )
  // The stored 'Single' stays on the card until the change is approved.
  await expect.element(personal).toHaveTextContent(/Pending for approval.*Single/)
  await decideLatest(suite, 'Approved', 'NEXT')
  await expect.element(personal).toHaveTextContent(/Mrs\..*Widow.*20 Nov 2015/)
})

test('a late list of genders empties nothing, and the form waits for the gender that follows', async () => {
  let release = () => {}
  await openApp({
    as: 'E1003',
    company: 'NEXT',
    route: 'aboutMe',
    prepare: suite => {
      // Holds back the list of genders alone, so the salutation can be chosen while the gender it
      // implies can't be looked up yet.
      release = suite.hold('getDropDownMaster', { when: ({ query }) => query.MasterType === 'Gender' })
    },
  })
  await edit('Personal details')
  await choose('Salutation', 'Doctorate (Mr.)')
  await button('Submit').click()
  await expect.element(page.getByText('This choice needs a list that has not loaded yet.')).toBeVisible()
  // The gender is filled in once the list arrives, without a second choice of salutation.
  release()
  await expect.element(page.getByLabelText('Gender')).toHaveDisplayValue(/Male/)
  await expect.element(page.getByText('This choice needs a list', { exact: false })).not.toBeInTheDocument()
})

test('the contact form applies at once, also at the second try, and Cancel puts the saved values back', async () => {
  const { suite } = await open('E1001')
  await openSection('Contact details')
  await edit('Contact details')
  await fill('Mobile number', '9000012345')
  suite.trouble('saveAboutMe', { refuse: '' })
  await button('Submit').click()
  await expect.element(page.getByText('Please Provide proper details')).toBeVisible()
  // Retry sends the same changes again, with no new typing.
  await button('Retry').click()
  await told('Saved Successfully')
  await expect.element(region('Profile card')).toHaveTextContent('9000012345')

  await edit('Contact details')
  await fill('Mobile number', '1')
  await button('Cancel').click()
  await page.getByRole('button', { name: 'Discard' }).click()
  await edit('Contact details')
  // The discarded '1' is gone, and the number saved earlier in this test is back.
  await expect.element(page.getByLabelText('Mobile number')).toHaveValue('9000012345')
})

// The waiting change takes the Edit button away altogether, not just the single fields.
test('a contact form whose change waits is locked', async () => {
  await open('E1002')
  await openSection('Contact details')
  await expect.element(region('Contact details')).toHaveTextContent('Pending for approval')
  await expect.element(button(/^Edit/)).not.toBeInTheDocument()
})
