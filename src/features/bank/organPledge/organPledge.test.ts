import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { getOrganDonationStatus } from './organPledge.server'

test('asks once whether the user has pledged, and again after a failure', async () => {
  const { suite, online } = await openApp({ as: 'P1001', company: 'AMBRA' })
  const before = suite.asked('isEmployeeDonor').length
  online(false)
  const offline = getOrganDonationStatus().catch(error => error.name)
  await page.getByRole('alertdialog').getByRole('button', { name: 'Ok', exact: true }).click()
  expect(await offline).toBe('AbortError')
  online(true)
  expect(await getOrganDonationStatus()).toBe(true)
  expect(await getOrganDonationStatus()).toBe(true)
  expect(suite.asked('isEmployeeDonor')).toHaveLength(before + 1)
})
