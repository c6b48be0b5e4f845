import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'

test("shows today's state at home and leads to the calendar", async () => {
  const { suite } = await openApp({ as: 'E1001', now: '2026-03-15T06:00Z' })
  const widget = page.getByRole('region', { name: 'Attendance' })
  await expect.element(widget.getByText('Weekly off')).toBeVisible()
  expect(suite.last('GetEmployeeAttendance')).toMatchObject({
    AttendanceDate: '2026-03-15',
    Dashboard: 'true',
  })
  await widget.getByRole('button', { name: 'Regularize' }).click()
  await expect.element(page.getByRole('heading', { name: 'March 2026' })).toBeVisible()
  expect(suite.asked('GetEmployeeAttendance')).toHaveLength(1)
})

test('has neither state nor legend in the second generation', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', now: '2026-03-15T06:00Z' })
  const widget = page.getByRole('region', { name: 'Attendance' })
  await expect.element(widget.getByRole('button', { name: 'Regularize' })).toBeVisible()
  expect(widget.getByRole('button', { name: /Legend/ }).elements()).toHaveLength(0)
  expect(suite.asked('attendanceFieldConfig')).toHaveLength(0)
})

test('says so when the company’s fields are refused', async () => {
  await openApp({ as: 'E1001', prepare: suite => suite.trouble('attendanceFieldConfig', { refuse: '' }) })
  await expect.element(page.getByText('Unable to fetch details, please try again')).toBeVisible()
})
