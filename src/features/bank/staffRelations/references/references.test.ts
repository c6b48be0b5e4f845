/*
 * Walks through references in the browser as HR and as the employee. The first test carries one
 * reference from its draft to its closing, so each sign-in works on what the one before has left
 * in the shared suite, and its steps can't be reordered. The second checks how the page behaves
 * when HR's master data is refused or fails.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { header } from '#frame/header'
import type { Suite } from '#suite/suite'
import { agreeTo, choose, finish, group, isFreeOfBarriers, openCase, openItem, popup } from '#tests/caseWalks'
import { button, card, field, sees, tab } from '#tests/taps'

/**
 * Passing the suite of an earlier call signs somebody else in to the same data; without it the
 * reference just raised wouldn't be there for the employee.
 */
const openReferences = (as: string, suite?: Suite, prepare?: (suite: Suite) => void) =>
  openItem(as, 'Reference and representation', suite, prepare)

async function fetchEmployee(number: string) {
  await field('PF index').fill(number)
  await button('Fetch').click()
}

test('HR raises a reference, the employee answers it, and HR takes the final action', async () => {
  const suite = await openReferences('H1001')
  // Two digits are too few, so the number can't be fetched yet.
  await field('PF index').fill('12')
  await expect.element(button('Fetch')).toBeDisabled()
  await fetchEmployee('9999')
  await sees('No employee has this PF index')
  await fetchEmployee('1002')
  // What is written belongs to the employee's number. It outlasts a change of tab, disappears
  // while another number stands in the field, and returns with 1002 without a new fetch, because
  // 1002 is still the number last asked for.
  await field('Description').fill('About somebody else')
  await tab('Responses').click()
  await expect.element(field('Description')).not.toBeInTheDocument()
  await tab('Initiate Request').click()
  await expect.element(field('Description')).toHaveValue('About somebody else')
  await expect.element(field('PF index')).toHaveValue('1002')
  await field('PF index').fill('1001')
  await expect.element(field('Description')).not.toBeInTheDocument()
  await field('PF index').fill('1002')
  await expect.element(field('Description')).toHaveValue('About somebody else')
  // The field drops the letter, so this fetches 1001. The empty description shows that the draft
  // for 1002 hasn't moved to her.
  await fetchEmployee('E1001')
  await sees('Priya Nair (E1001)')
  await expect.element(field('Description')).toHaveValue('')
  await field('Reference date').fill('2026-12-20')
  await choose('Purpose', 'Others')
  await field('Your own purpose').fill('Letter of a court')
  await field('Description').fill('Pay 100%')
  await sees('Please enter valid description')
  await field('Description').fill('A summons was not passed on.')
  await isFreeOfBarriers()
  await agreeTo('Submit')
  await expect
    .element(card('Priya Nair'))
    .toHaveTextContent(/Pending Response.*20-12-2026.*Letter of a court/)
  await openCase('Priya Nair')
  await sees('The employee has not responded yet.')
  // HR has nothing to send while the response is empty, so the popup has no Submit button.
  await expect.element(button('Submit', popup)).not.toBeInTheDocument()

  await openReferences('E1001', suite)
  await openCase('Priya Nair')
  expect(header.value.title).toBe('Submissions')
  expect(page.getByRole('tab', { includeHidden: true }).elements()).toEqual([])
  await field('Your response').fill('It never reached me.')
  // The popup has to finish even with this trouble set, and the empty list afterwards shows that
  // the response was taken.
  suite.trouble('submitReferenceResponse', { isLost: true })
  await finish('Submit')
  await sees('No data found.')

  await openReferences('H1001', suite)
  await tab('Responses').click()
  await openCase('Priya Nair')
  await sees('It never reached me.')
  await choose('Action', 'Warning letter')
  // This date is valid, so the empty field after the switch to "Drop" comes from the change of
  // action and not from a fault.
  await field('Date of the warning letter').fill('2026-12-26')
  await choose('Action', 'Drop')
  await expect.element(field('Date of the drop')).toHaveValue('')
  // One day before the request was made, which is refused; the 26th, the day of the request
  // itself, is accepted below. Together they pin the lower bound as inclusive.
  await field('Date of the drop').fill('2026-12-25')
  await field('Remark').fill('No fault of hers.')
  await button('Submit').click()
  await sees('The date cannot be before the request was made.')
  await field('Date of the drop').fill('2026-12-26')
  await isFreeOfBarriers()
  suite.trouble('submitReferenceFinalAction', { isLost: true })
  await finish('Submit')
  await sees('Data submitted successfully')
  await expect.element(card('Priya Nair')).toHaveTextContent('Closed')
  await openCase('Priya Nair')
  await expect.element(group('Final action')).toHaveTextContent(/Drop.*26-12-2026.*No fault of hers/)
})

test("HR's tabs appear only once a record allows them", async () => {
  // The refusal says that there is no record, which counts as an empty result: the tabs are
  // missing, but no alert appears.
  const suite = await openReferences('H1001', undefined, suite =>
    suite.trouble('getReferenceMasterData', { refuse: 'No Record found' }),
  )
  await sees('No data found.')
  // `elements()` looks once and doesn't wait, so the text awaited before it is what makes sure
  // that the page has settled.
  expect(page.getByRole('tab').elements()).toEqual([])
  expect(page.getByRole('alert').elements()).toEqual([])

  // A status of 500 is a real failure, unlike the refusal above, so the page offers a retry, and
  // that brings the tabs.
  suite.trouble('getReferenceMasterData', { status: 500 })
  await openReferences('H1001', suite)
  await sees('No data found.')
  await button('Retry').click()
  await expect.element(tab('Initiate Request')).toBeVisible()
})
