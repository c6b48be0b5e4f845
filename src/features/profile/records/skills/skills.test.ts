/*
 * Works the skills, qualifications and languages of the employee's page in a browser, and checks
 * the helpers that fill their lists. Most tests open the page, fill a form and save, then look at
 * the message, the request or the card. A saved change waits for approval, so a test that wants to
 * see it on record has it decided first.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { personOf } from '#suite/company'
import { requestChange } from '#suite/profile/dossier'
import { sectionOf } from '#suite/profile/sections'
import { openApp } from '#tests/openApp'
import { choose, decideLatest, edit, fill, openSection, region } from '#tests/profile'
import { button, marks, told } from '#tests/taps'
import { getYearsInRange, masterTypeOf } from './masters'

test.each([
  ['EduQualification', 'Qualification'],
  ['EduCourseType', 'Course'],
  ['Technology', 'Technology'],
  ['LanguageID', 'Language'],
])('the list %s is filled from %s', (code, type) => {
  // The second word of the code names the list: 'EduCourseType' splits into Edu, Course, Type and
  // gives 'Course'. A single word stands for itself, and 'LanguageID' is an exception, since its
  // second word would be 'ID'.
  expect(masterTypeOf(code)).toBe(type)
})

test.each([
  [2019, 2022, ['2022', '2021', '2020', '2019']],
  [2022, 2022, ['2022']],
  [2022, 2019, []],
])('the years from %i to %i', (start, end, years) => {
  // The latest year comes first and both ends count. A start after the end gives a negative
  // length, and so an empty list and no error.
  expect(getYearsInRange(start, end).map(({ id }) => id)).toEqual(years)
})

const open = () => openApp({ as: 'E1001', route: 'skills_qua' })

/**
 * Waits for the message, so the next step starts once the request has been answered.
 */
async function save() {
  await button('Save').click()
  await told('Your change was sent for approval.')
}

test('a skill set follows its technology, and a refused skill keeps its form', async () => {
  const { suite } = await open()
  await button('Add').click()
  await choose('Technology', 'Spinning')
  await choose('Skill set', 'Carding')
  // Another technology must drop the chosen skill set, as it belongs to the former one. Save then
  // finds the field blank.
  await choose('Technology', 'Dyeing')
  await button('Save').click()
  await marks('Skill set is mandatory field, please provide Skill set')
  await choose('Skill set', 'Colour matching')
  await expect.element(page.getByRole('option', { name: /Carding/ })).not.toBeInTheDocument()
  await choose('Level', 'Beginner')
  await fill('Months of experience', '1.5')
  await button('Save').click()
  await marks('These characters cannot be used here: .')
  await fill('Months of experience', '15')
  // After the refusal the form must still hold everything, for the next Save sends it without a
  // field being filled again.
  suite.trouble('saveAboutMeDetails', { refuse: 'Not now.' })
  await button('Save').click()
  await told('Not now.')
  // This time the answer gets lost, yet the change is told as sent.
  suite.trouble('saveAboutMeDetails', { isLost: true })
  await button('Save').click()
  await told('Details sent for approval')
  // The lists are sent as ids and the months as typed, joined by '|'. The id is null because the
  // skill is new.
  expect(suite.last('saveAboutMeDetails')).toMatchObject({
    id: null,
    sectionId: 811,
    keyValue: 'Technology=2|SkillSet=21|SkillLevel=1|Experience=15',
  })
  await expect.element(region('Skills 3')).toHaveTextContent(/Pending for approval.*Dyeing.*Colour matching/)
})

// Two near misses: another skill set, and the same one with another level. Neither may pass for
// the skill that was sent.
test.each([
  ['Ring frames', {}],
  ['Carding', { SkillLevel: 'Expert' }],
])('a skill that got lost on its way is not taken for %s, %o', async (SkillSet, more) => {
  const { suite } = await open()
  await button('Add').click()
  await choose('Technology', 'Spinning')
  await choose('Skill set', 'Carding')
  const release = suite.hold('saveAboutMeDetails', { status: 504 })
  await button('Save').click()
  // The similar change is put on record only after the request has left, so it looks like
  // something that arrived in the meantime.
  await expect.poll(() => suite.asked('saveAboutMeDetails')).toHaveLength(1)
  const company = suite.company('DEMO')
  requestChange(company, personOf(company, 'E1001'), sectionOf(company, 811), {
    values: { Technology: 'Spinning', SkillSet, ...more },
  })
  release()
  // Without a matching change the user is told that the outcome is unknown, neither saved nor
  // failed.
  await told('know yet whether it has arrived')
})

test('a row opens with its stored choices, is changed, and another is deleted', async () => {
  const { suite } = await open()
  await edit('Skills 1')
  // The stored set must be shown as chosen before it is changed, which needs the list for the
  // stored technology.
  await expect.element(page.getByLabelText('Skill set')).toHaveDisplayValue(/Ring frames/)
  await choose('Skill set', 'Carding')
  await save()
  await decideLatest(suite)
  await expect.element(region('Skills 1')).toHaveTextContent(/Spinning.*Carding.*Expert/)
  await edit('Skills 2')
  await button('Delete').click()
  await page.getByRole('dialog', { name: 'Confirm?' }).getByRole('button', { name: 'Delete' }).click()
  await told('sent for approval')
  await decideLatest(suite)
  // Waiting for the first row proves that the section has loaded; the absence of the second would
  // otherwise hold on an empty page too.
  await expect.element(region('Skills 1')).toBeVisible()
  await expect.element(region('Skills 2')).not.toBeInTheDocument()
})

test('each change that waits can be seen and taken back', async () => {
  await open()
  await edit('Skills 1')
  await button('Delete').click()
  await page.getByRole('dialog', { name: 'Confirm?' }).getByRole('button', { name: 'Delete' }).click()
  await told('sent for approval')
  await edit('Skills 2')
  await fill('Months of experience', '6')
  await save()
  await expect.element(button(/^See or cancel the change.*changed/)).toBeVisible()
  // Two changes wait at once, and their buttons are told apart by the kind of change. The dialog
  // must show the deleted row's skill, not the edited one's.
  await button(/^See or cancel the change.*deleted/).click()
  await expect
    .element(page.getByRole('dialog', { name: 'Employee Details' }))
    .toHaveTextContent('Ring frames')
})

test('a qualification takes one of the last sixty years, and a language its ticks', async () => {
  await open()
  await openSection('Qualifications')
  await button('Add').click()
  await choose('Qualification', 'Diploma')
  await choose('Year of joining', '2018')
  // 2016 lies before the chosen 2018, so the fault names 2018 as the earliest year.
  await choose('Year of passing', '2016')
  await marks('Year of passing cannot be before 2018.')
  // The two ends of the list: 2026 less 60 is 1966. The years just outside, 1965 and 2027, must
  // not be offered.
  await choose('Year of joining', '1966')
  await choose('Year of passing', '2026')
  await expect.element(page.getByRole('option', { name: /1965|2027/ })).not.toBeInTheDocument()
  // '|' divides the fields of a request, so this text would read as a second field with a year of
  // its own if it were let through.
  await fill('Institute', 'A|PassingYear=1950')
  await button('Save').click()
  await marks('These characters cannot be used here: |')
  await fill('Institute', "St Mary's")
  await save()
  await expect.element(region('Qualifications 2')).toHaveTextContent(/Diploma.*St Mary's.*1966.*2026/)

  await openSection('Languages')
  await expect.element(region('Additional language details')).toHaveTextContent('Working knowledge')
  await button('Add').click()
  await choose('Language', 'Tamil')
  await page.getByRole('checkbox', { name: 'Speak' }).click()
  await save()
  // An unticked box is shown as No, not left blank.
  await expect.element(region('Languages 2')).toHaveTextContent(/Tamil.*Write\s*No.*Speak\s*Yes/)
})

test('who may only view changes no skill', async () => {
  await openApp({ as: 'E1009', route: 'skills_qua' })
  await openSection('Languages')
  // The language must be on show first, or the missing buttons would prove nothing.
  await expect.element(region('Languages 1')).toHaveTextContent('English')
  await expect.element(button(/^\s*(Edit|Add)\s*$/)).not.toBeInTheDocument()
})

test('a stored skill set is never told as missing while its technology is unknown', async () => {
  await openApp({
    as: 'E1001',
    route: 'skills_qua',
    // The lists behind the choices fail, so the stored ids cannot be turned into words.
    prepare: suite => suite.trouble('getDropDownMaster', { status: 500, times: 9 }),
  })
  // An ellipsis stands for each value that cannot be named yet, so a stored choice is not mistaken
  // for a blank.
  await expect.element(region('Skills 1')).toHaveTextContent(/Technology\s*….*Skill set\s*…/)
})
