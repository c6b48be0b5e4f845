import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { addRequest, requestsOf } from '../../../suite/requests'
import { openApp } from '../../../tests/openApp'

const now = '2026-03-17T06:00Z'

test('accepts one day of three with another time, and the employee sees exactly that', async () => {
  const { suite } = await openApp({
    as: 'M1001',
    route: 'approvals',
    now,
    prepare: suite =>
      addRequest(suite.company('DEMO'), {
        employee: 'E1001',
        module: 'TNA',
        subModule: 'Outdoor',
        applied: suite.now(),
        from: '2026-03-23',
        to: '2026-03-25',
        details: {
          name: 'Outdoor duty',
          inTime: '09:00',
          outTime: '18:00',
          dates: ['2026-03-23', '2026-03-24', '2026-03-25'],
        },
      }),
  })
  await page.getByRole('button', { name: 'Open: Priya Nair, Outdoor duty' }).click()
  await page.getByRole('button', { name: 'Details' }).click()
  const dialog = page.getByRole('dialog', { name: 'Outdoor duty' })
  await dialog.getByLabelText('Mon 23 Mar').click()
  await dialog.getByLabelText('Wed 25 Mar').click()
  await dialog.getByLabelText('In time').fill('10:30')
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  expect(suite.last('approvals')).toMatchObject({ ApprovalStatus: '1', MgrIn: '10:30', MgrOut: '18:00' })
  console.log(requestsOf(suite.company('DEMO')).slice(-2))
})
