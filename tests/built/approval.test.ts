/*
 * Follows a leave request through the built app, with employee and manager logged in side by side.
 * The employee asks for leave with a file, the manager finds it by the bell, downloads the file
 * and approves, and the employee then sees the leave among the days of the next month.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { serveBuilt } from './built'

const built = serveBuilt()

const nextMonth = (day: number) => {
  const today = new Date()
  // The month may be 12, which Date.UTC carries into January of the next year. Building and
  // writing the date in UTC keeps the day from shifting with the time zone.
  return new Date(Date.UTC(today.getFullYear(), today.getMonth() + 1, day)).toISOString().slice(0, 10)
}

const bell = (page: Page) => page.getByRole('banner').getByRole('button', { name: /^Pending Actions, / })

/**
 * "Pending Actions, 3" splits into two parts, and the second gives 3.
 */
const count = async (page: Page) => Number((await bell(page).getAttribute('aria-label'))!.split(', ')[1])

const open = (page: Page, route: string) => page.goto(`${built.address}#${route}`)

test('what one person asks for the next one approves, and the first one sees it', async () => {
  const [employee, manager] = await Promise.all([built.logIn('E1001'), built.logIn('M1001')])
  // Taken before the request, as other actions may be waiting already.
  const before = await count(manager)

  await open(employee, 'leaveNavigation')
  await employee.getByLabel('Leave type').selectOption('12')
  await employee.getByLabel('Remark').fill('A trek in the Sahyadris')
  // Of four days in a row at least one is a working day.
  await employee.getByLabel('From', { exact: true }).fill(nextMonth(10))
  await employee.getByLabel('To', { exact: true }).fill(nextMonth(13))
  const file = Buffer.from('%PDF-1.4 trek')
  // The wait starts before the click, or the event could be missed.
  const [chooser] = await Promise.all([
    employee.waitForEvent('filechooser'),
    employee.getByRole('button', { name: 'Attach a file' }).click(),
  ])
  await chooser.setFiles({
    name: 'Ticket.pdf',
    mimeType: 'application/pdf',
    buffer: file,
  })
  await employee.getByRole('button', { name: /^View .*ticket\.pdf/i }).waitFor()
  await employee.getByRole('button', { name: 'Submit request' }).click()
  await employee.getByText('Your leave request has been sent.').waitFor()

  await open(manager, 'holiday_list')
  await manager.getByRole('heading', { name: 'Holiday List' }).waitFor()
  await open(manager, 'home')
  // Polled, because the bell may show the old number for a moment.
  await expect.poll(() => count(manager)).toBe(before + 1)
  await bell(manager).click()
  await manager.getByRole('button', { name: /^Priya Nair E1001 Earned Leave/ }).click()
  await manager.getByRole('button', { name: 'Details' }).click()
  const dialog = manager.getByRole('dialog', { name: 'Leave Application' })
  await dialog.getByText('A trek in the Sahyadris').waitFor()
  const [ticket] = await Promise.all([
    manager.waitForResponse(/ticket\.pdf/i),
    dialog.getByRole('button', { name: /ticket\.pdf, Download$/i }).click(),
  ])
  // The 13 bytes that were attached must come back as 13.
  expect(ticket.headers()['content-length']).toBe(String(file.length))
  await manager
    .getByRole('dialog', { name: 'File downloaded' })
    .getByRole('button', { name: 'Close' })
    .click()
  await dialog.getByRole('button', { name: 'Approve' }).click()
  const question = manager.getByRole('dialog', { name: 'Are you sure' })
  await question.getByRole('textbox').fill('Enjoy it')
  await question.getByRole('button', { name: 'Approve' }).click()
  // The employee looks only after this, when the approval has gone through.
  await dialog.waitFor({ state: 'detached' })

  await open(employee, 'my_swipes')
  // The leave lies in the next month, as nextMonth set its dates.
  await employee.getByRole('button', { name: 'Next month' }).click()
  await employee
    .getByRole('button', { name: /, Earned Leave$/ })
    .first()
    .waitFor()
})
