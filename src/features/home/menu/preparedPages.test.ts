import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { sessionVars } from '#session/vars'
import { openApp } from '#tests/openApp'
import { launch } from './launch'

test('the referrals open with their first page, and empty for those who have none', async () => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare: suite => suite.trouble('getReferredCandidates', { refuse: 'No data found' }),
  })
  await launch('getReferredCandidates')
  expect(location.hash).toBe('#referralEmployees')
  expect(sessionVars.referralsData!.candidateList).toEqual([])
  await launch('getReferredCandidates')
  expect(sessionVars.referralsData!.candidateList).toContainEqual(
    expect.objectContaining({ FirstName: 'Karthik', ReferredOn: '2026-11-30' }),
  )
})

test('the profile opens once the employee is known', async () => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare: suite => suite.trouble('getEmployeeProfileData', { status: 500, times: 2 }),
  })
  const launched = launch('openMyProfile')
  await expect.element(page.getByText('Unable to fetch user profile data, please try again.')).toBeVisible()
  await page.getByRole('button', { name: 'Retry' }).click()
  await launched
  expect(location.hash).toBe('#myProfile')
})
