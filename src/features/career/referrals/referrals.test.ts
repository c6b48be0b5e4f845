/*
 * Tests the referrals on two levels: referralFaults and submissionOf are called directly, while
 * the list and the form are walked through in a browser with a fake device and server. The walks
 * check the screen and also the requests, because a page that was asked for twice or a value sent
 * in the wrong form wouldn't show on it.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { launch } from '#features/home/menu/launch'
import { reloadPage } from '#frame/pages'
import { openApp } from '#tests/openApp'
import { control, pick } from '#tests/positionWalks'
import { scrollTo } from '#tests/scrollTo'
import { button, sees, told } from '#tests/taps'
import { emptyReferral, type Referral, referralFaults, submissionOf } from './referral'
import type { FormField } from './referrals.server'

const cards = page.getByRole('article')
/**
 * The tests spread their own values over this. The empty lists have to be there, since
 * referralFaults reads their length and submissionOf joins them.
 */
const nothingEntered: Referral = {
  ...emptyReferral,
  personphoto_path: [],
  personvideo_path: [],
  personresume_path: [],
}

/**
 * Lays the files ready on the fake device, the first of them also as the photo, and taps the
 * button whose name begins with the action. Waiting for the last file's View button keeps the test
 * from going on before the files are attached.
 */
async function attach(action: string, ...names: string[]) {
  const files = names.map(name => new File([name], name))
  Object.assign(fakeDevice, { file: files, photo: files[0] })
  await page.getByRole('button', { name: new RegExp(`^${action}`) }).click()
  await expect.element(button(`View ${names.at(-1)}`)).toBeVisible()
}

/**
 * The first name ends in a space and the number has one inside, as people type them; the card is
 * later expected to show 9822011111.
 */
async function fillRequired(email: string) {
  await control('First name').fill('Tara ')
  await control('Last name').fill('Menon')
  // The code is awaited and not typed: it is preset once the fields have come.
  await expect.element(control('Country code')).toHaveValue('+91')
  await control('Mobile number').fill('98220 11111')
  await control('E-mail').fill(email)
  await attach('Add a resume', 'short.pdf', 'long.docx')
}

// An empty value is at fault only where it is required, and a filled one only if its own check
// fails. The space counts as empty, and 2027-01-01 lies after the day that the test passes as
// today.
test.each([
  ['firstname', true, ' ', 'This field is required.'],
  ['personresume_path', true, [], 'This field is required.'],
  ['email', false, '', false],
  ['email', false, 'a@b', 'Please enter a valid e-mail address.'],
  ['mobilenumber', true, '12345', 'Please enter a valid mobile number.'],
  ['age', false, '2027-01-01', 'Please enter a day in the past.'],
  ['age', false, '1995-03-04', false],
])('%s (required: %s) of %o has the fault %o', (key, isRequired, value, fault) => {
  const faults = referralFaults(
    [{ key, isRequired } as FormField],
    { ...nothingEntered, [key]: value },
    '2026-12-26',
  )
  // No fault comes out as false: from isRequired for the empty e-mail, from the check of the day
  // for 1995-03-04.
  expect(faults).toEqual({ [key]: fault })
})

test('a submission keeps its order, and the forms of its values', () => {
  const entered = { age: '1995-03-04', countrycode: '91', personresume_path: ['/a', '/b'] }
  const sent = submissionOf({ ...nothingEntered, ...entered }, { name: 'Priya Nair', code: 'e1001' })
  expect(sent).toMatchObject({ age: '1995/03/04 00:00:00', countrycode: '+91', personresume_path: '/a,/b' })
  // toMatchObject doesn't look at the order of keys, so they are compared as one text.
  expect(Object.keys(sent).join(' ')).toBe(
    'firstname lastname age gender countrycode mobilenumber personphoto_path tags email personvideo_path ' +
      'personresume_path currentctc expectedctc remarks referredbyname referredbyempcode',
  )
})

test('the list pages on, and remembers the grid', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  // No layout has this name, so the page has to fall back to the list and store that instead, as
  // is checked below.
  localStorage.setItem('referral_view', 'tiles')
  await launch('getReferredCandidates')
  await scrollTo(page.getByText('Harish Gowda'))
  // A second '1' would mean that the page asked again in spite of the rows fetched ahead.
  expect(suite.asked('getReferredCandidates').map(({ body }) => body.PageIndex)).toEqual(['1', '2'])
  expect(localStorage.getItem('referral_view')).toBe('list')

  // Cards that stand side by side have the same top edge. With fewer than two cards the answer is
  // false.
  const areSideBySide = () => {
    const [one, other] = cards.elements().map(card => card.getBoundingClientRect().top)
    return other !== undefined && one === other
  }
  expect(areSideBySide()).toBe(false)
  await button('Show as a grid').click()
  // After the reload the grid can come only from localStorage.
  await reloadPage()
  await expect.element(button('Show as a list')).toBeVisible()
  await expect.poll(areSideBySide).toBe(true)
})

test('she refers a candidate with photo, video, resumes and tags, and finds her first', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  await launch('getReferredCandidates')
  await scrollTo(page.getByText('Harish Gowda'))
  await page.getByRole('link', { name: 'Refer a candidate' }).click()
  // Sent empty first, to see that a missing upload is marked within its own group.
  await button('Submit').click()
  await expect
    .element(page.getByRole('group', { name: 'Resumes' }))
    .toHaveTextContent('This field is required.')

  await control('E-mail').fill('Ritu.Bansal@mail.example')
  // Takes the focus away from the e-mail field; the search starts only when that is left.
  await control('Mobile number').click()
  await sees(/You have referred this person already · 12\s*Dec/)
  await fillRequired('tara@mail.example')
  // The address now differs from the one that the note was about.
  await expect.element(page.getByText(/referred this person already/)).not.toBeInTheDocument()
  await control('Date of birth').fill('1995-03-04')
  await control('Gender').selectOptions('Female')
  await pick('Tags', 'Quality')
  await pick('Tags', 'Fresher')
  await attach('Take a photo', 'tara.jpg')
  expect(fakeDevice.photoChoice).toMatchObject({ width: 720, height: 1280, quality: 100, keepsCopy: true })
  expect(fakeDevice.kept).toEqual([fakeDevice.photo])
  await attach('Add a video', 'hello.mp4')
  await button('Submit').click()

  await sees('Your candidate has been referred.')
  await expect.element(cards.first()).toHaveTextContent(/Tara Menon.*\+91 9822011111.*Quality, Fresher/)
  // The list had been scrolled down before the form opened. If that place weren't forgotten, the
  // new card could be out of view.
  await expect.element(cards.first()).toBeInViewport()
  // The gender goes as the value of its choice and not as 'Female', and the two resumes as one
  // text with a comma between.
  expect(suite.asked('uploadCandidate').map(({ body }) => body)).toMatchObject([
    {
      gender: '2',
      personphoto_path: expect.stringMatching(/\.jpg$/),
      personvideo_path: expect.stringMatching(/\.mp4$/),
      personresume_path: expect.stringMatching(/^[^,]+\.pdf,[^,]+\.docx$/),
      referredbyname: 'Priya Nair',
    },
  ])
})

test('a refusal keeps the form and its uploads; Cancel leads to the list, empty for her', async () => {
  await openApp({ as: 'E1003', route: 'referCandidate' })
  await fillRequired('Ritu.Bansal@mail.example')
  await button('Submit').click()
  await told('has been referred already')
  await expect.element(control('Last name')).toHaveValue('Menon')
  await expect.element(button('View short.pdf')).toBeVisible()
  // The form still holds what was entered, so Cancel asks before it is thrown away.
  await button('Cancel').click()
  await button('Discard').click()
  await expect.element(page.getByText('No referrals yet')).toBeVisible()
})

test('a company whose fields come in an unknown form still refers its candidates', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'referCandidate',
    // The entry has no FieldKey, so the setup isn't empty but holds nothing known, which brings in
    // the usual fields.
    prepare: suite =>
      suite.alter('getReferCandidateFiledConfiguration', () => ({ FieldConfig: [{ Caption: 'Name' }] })),
  })
  // Of the usual fields only this one is required, so the form can be sent without a resume.
  await control('First name').fill('Tara')
  await control('E-mail').fill('tara@mail.example')
  suite.trouble('uploadCandidate', { reply: { Code: 1, Message: 'Thank you.' } })
  await button('Submit').click()
  await expect.element(page.getByText('Thank you.')).toBeVisible()
  expect(suite.last('uploadCandidate')).toMatchObject({ firstname: 'Tara', email: 'tara@mail.example' })
})
