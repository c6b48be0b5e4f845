import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { header } from '#frame/header'
import type { Suite } from '#suite/suite'
import {
  agreeTo,
  box,
  card,
  choose,
  finish,
  group,
  isFreeOfBarriers,
  openCase,
  openItem,
  popup,
  sees,
  tab,
} from '#tests/caseWalks'
import { button } from '#tests/taps'

const openReferences = (as: string, suite?: Suite, prepare?: (suite: Suite) => void) =>
  openItem(as, 'Reference and representation', suite, prepare)

async function fetchEmployee(number: string) {
  await box('PF index').fill(number)
  await button('Fetch').click()
}

test('HR raises a reference, the employee answers it, and HR takes the final action', {
  timeout: 60_000,
}, async () => {
  const suite = await openReferences('H1001')
  await box('PF index').fill('12')
  await expect.element(button('Fetch')).toBeDisabled()
  await fetchEmployee('9999')
  await sees('No employee has this PF index')
  await fetchEmployee('1002')
  await box('Description').fill('About somebody else')
  await tab('Responses').click()
  await expect.element(box('Description')).not.toBeInTheDocument()
  await tab('Initiate Request').click()
  await expect.element(box('Description')).toHaveValue('About somebody else')
  await expect.element(box('PF index')).toHaveValue('1002')
  await fetchEmployee('1001')
  await sees('Priya Nair (E1001)')
  await expect.element(box('Description')).toHaveValue('')
  await box('Reference date').fill('2026-12-20')
  await choose('Purpose', 'Others')
  await box('Your own purpose').fill('Letter of a court')
  await box('Description').fill('Pay 100%')
  await sees('Please enter valid description')
  await box('Description').fill('A summons was not passed on.')
  await isFreeOfBarriers()
  await agreeTo('Submit')
  await expect
    .element(card('Priya Nair'))
    .toHaveTextContent(/Pending Response.*20-12-2026.*Letter of a court/)
  await openCase('Priya Nair')
  await sees('The employee has not responded yet.')
  await expect.element(button('Submit', popup)).not.toBeInTheDocument()

  await openReferences('E1001', suite)
  await openCase('Priya Nair')
  expect(header.value.title).toBe('Submissions')
  expect(page.getByRole('tab', { includeHidden: true }).elements()).toEqual([])
  await box('Your response').fill('It never reached me.')
  await finish('Submit')
  await sees('No data found.')

  await openReferences('H1001', suite)
  await tab('Responses').click()
  await openCase('Priya Nair')
  await sees('It never reached me.')
  await choose('Action', 'Warning letter')
  await box('Date of the warning letter').fill('2026-12-26')
  await choose('Action', 'Drop')
  await expect.element(box('Date of the drop')).toHaveValue('')
  await box('Date of the drop').fill('2026-12-25')
  await box('Remark').fill('No fault of hers.')
  await button('Submit').click()
  await sees('The date cannot be before the request was made.')
  await box('Date of the drop').fill('2026-12-26')
  await isFreeOfBarriers()
  await finish('Submit')
  await sees('Data submitted successfully')
  await expect.element(card('Priya Nair')).toHaveTextContent('Closed')
  await openCase('Priya Nair')
  await expect.element(group('Final action')).toHaveTextContent(/Drop.*26-12-2026.*No fault of hers/)
})

test("HR's tabs appear only once a record allows them", async () => {
  const suite = await openReferences('H1001', undefined, suite =>
    suite.trouble('getReferenceMasterData', { refuse: 'No Record found' }),
  )
  await sees('No data found.')
  expect(page.getByRole('tab').elements()).toEqual([])
  expect(page.getByRole('alert').elements()).toEqual([])

  suite.trouble('getReferenceMasterData', { status: 500 })
  await openReferences('H1001', suite)
  await sees('No data found.')
  await button('Retry').click()
  await expect.element(tab('Initiate Request')).toBeVisible()
})
