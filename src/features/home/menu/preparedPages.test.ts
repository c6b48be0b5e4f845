import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { sessionVars } from '#session/vars'
import { openApp } from '#tests/openApp'
import { launch } from './launch'

test('the roster opens with its shifts and photos, from a month ago to a month ahead', async () => {
  const { suite } = await openApp({
    as: 'M1001',
    route: 'holiday_list',
    now: '2026-03-17T06:00Z',
    prepare(suite) {
      suite.company('DEMO').people.find(({ code }) => code === 'E1003')!.photo = 'anita.jpg'
      suite.trouble('fetchShiftWiseResourceCount', { status: 500 })
    },
  })
  const launched = launch('fetchRosterDetails')
  await expect.element(page.getByText('Error in fetching roster shift details')).toBeVisible()
  expect(location.hash).toBe('#holiday_list')
  await page.getByRole('button', { name: 'Retry' }).click()
  await launched
  expect(location.hash).toBe('#mark_attendance')
  expect(suite.last('fetchRosterDetails')).toMatchObject({
    FromDate: '15/02/2026',
    ToDate: '16/04/2026',
    PageSize: 30,
    PageIndex: '1',
  })
  expect(sessionVars.rosterObj).toMatchObject({
    rosterDetails: { rosterRecordsCounts: expect.stringMatching(/^\d+ employees$/) },
    shiftDetails: { shiftList: [{ ShiftName: 'General' }, {}, {}, {}] },
    ApplyWOPatternAccess: '1',
  })
  const { imageRosterPaths } = sessionVars.imagesObj!
  expect(imageRosterPaths).toEqual(['/suite/files/stored/', 'sig=demo'])
})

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
