/*
 * Takes a self-appraisal from a first draft to its submission, then checks that last year's is
 * locked and how long file names are shortened. The first test is one continuous story: the saved
 * answer and file are resumed, the file is replaced, and the submission rests on both, so its
 * steps cannot be reordered. The popup and its boxes are looked up at each use, which lets the
 * same helpers work after it is reopened.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { answer, inOrder, lastYear, onCard, openAppraisal, sheet, tap } from '#tests/appraisalWalks'
import { barriers } from '#tests/barriers'
import { button, told } from '#tests/taps'
import { formatLongFileName } from './rules'

const role = 'Relationship Manager'
const popup = () => sheet('Self-appraisal')
/**
 * The question is matched as a pattern, so a distinctive part of its text is enough.
 */
const box = (question: string) => page.getByRole('group', { name: new RegExp(question) }).getByRole('textbox')

async function attach(name: string) {
  // The file must be in place before the click, which is when the device is asked for one.
  fakeDevice.file = new File(['%PDF'], name)
  await button(/Attach a file/).click()
}

test('a self-appraisal is saved with a file, resumed and submitted, and is then plain text', async () => {
  const suite = await openAppraisal('E1001', 'cdsCommonLayout/myroles', 'Self-appraisal')
  await onCard(role, 'Write appraisal')
  await expect
    .element(popup())
    .toHaveTextContent(inOrder('01 Apr 2026 to 31 Mar 2027', 'achieve', 'held you back', 'training'))
  await expect.element(popup()).not.toHaveTextContent('overseas')
  // The '#' marks the box as invalid, yet the save below still succeeds: a character that is not
  // allowed does not hold up a draft.
  await box('achieve').fill('120 #')
  await expect.element(box('achieve')).toBeInvalid()
  await attach('draft.pdf')
  await button('Save').click()
  await expect.element(page.getByText('Data saved successfully')).toBeVisible()
  await tap(popup(), 'Close')

  await onCard(role, 'Write appraisal')
  // '120 #' has five characters, so the counter shows that the draft came back whole.
  await expect.element(popup()).toHaveTextContent('5 / 500')
  await box('achieve').fill('120')
  await expect.element(box('achieve')).toBeValid()
  // The first deletion is answered with code 0 and fails. The file must then still be listed, or
  // the second round would find no button to press.
  suite.trouble('deleteSelfAppraisalFile', { reply: { code: 0 } })
  for (const isRefused of [true, false]) {
    await button('Remove draft.pdf').click()
    await answer('Are you sure you want to remove attachment?', 'Remove')
    if (isRefused) await told('Error while deleting file')
  }
  await attach('quarterly_performance_review_2024.pdf')
  // One mandatory answer is still empty, so this attempt ends at the form's check and no
  // confirmation opens.
  await button('Submit').click()
  await expect.element(page.getByText('Please answer this question.')).toBeVisible()
  expect(await barriers()).toEqual([])
  await box('held you back').fill('Nothing')
  await button('Submit').click()
  // Set up before the confirmation is answered, because the request leaves only after it. Though
  // its reply is lost, the card must afterwards offer the appraisal for viewing.
  suite.trouble('saveSelfAppraisal', { isLost: true })
  await answer('Submit your self-appraisal?', 'Submit')

  await onCard(role, 'View appraisal')
  await expect.element(popup()).toHaveTextContent(inOrder('achieve', '120', 'held you back', 'Nothing'))
  expect([...popup().getByRole('textbox').elements(), ...button(/Submit|Remove/).elements()]).toEqual([])
  // The label has the first and last ten characters of the stem, while the address that opens
  // keeps the full name.
  await button('View quarterly_...eview_2024.pdf').click()
  expect(fakeDevice.opened).toEqual([expect.stringContaining('quarterly_performance_review_2024.pdf')])
})

test("last year's open self-appraisal can't be changed", async () => {
  await openAppraisal('E1001', 'cdsCommonLayout/myroles', 'Self-appraisal')
  await lastYear()
  await onCard(role, 'View appraisal')
  // Not submitted but in a closed year: the box is still there and disabled, unlike the plain text
  // of a submitted appraisal.
  await expect.element(box('achieve')).toBeDisabled()
  expect(button(/Save|Submit|Attach/).elements()).toEqual([])
})

// The first name has exactly 30 characters and stays whole. In the second only the last dot
// counts, so the stem's end is 'arch.final'. The third has 33 characters and no dot, so nothing
// follows its last ten.
test.each([
  ['exactly_thirty_characters_.pdf', 'exactly_thirty_characters_.pdf'],
  ['branch.visit.report.march.final.docx', 'branch.vis...arch.final.docx'],
  ['a_long_name_that_has_no_extension', 'a_long_nam..._extension'],
])('the file %s is shown as %s', (name, shown) => {
  expect(formatLongFileName(name)).toBe(shown)
})
