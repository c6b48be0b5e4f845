import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { serveBuilt } from './built'

const built = serveBuilt()

const inDays = (days: number) => new Date(Date.now() + days * 86_400_000)
const iso = (date: Date) => date.toISOString().slice(0, 10)

const bell = (page: Page) => page.getByRole('banner').getByRole('button', { name: /^Pending Actions, / })

const count = async (page: Page) => Number((await bell(page).getAttribute('aria-label'))!.split(', ')[1])

const open = (page: Page, route: string) => page.goto(`${built.address}#${route}`)

test('what one person asks for the next one approves, and the first one sees it', async () => {
  const [employee, manager] = await Promise.all([built.logIn('E1001'), built.logIn('M1001')])
  const before = await count(manager)

  // Of four days in a row at least one is a working day.
  const [from, to] = [inDays(20), inDays(23)]
  await open(employee, 'leaveNavigation')
  await employee.getByLabel('Leave type').selectOption('12')
  await employee.getByLabel('Remark').fill('A trek in the Sahyadris')
  await employee.getByLabel('From', { exact: true }).fill(iso(from))
  await employee.getByLabel('To', { exact: true }).fill(iso(to))
  await employee.getByRole('button', { name: 'Submit request' }).click()
  await employee.getByText('Your leave request has been sent.').waitFor()

  await open(manager, 'holiday_list')
  await open(manager, 'home')
  await expect.poll(() => count(manager)).toBe(before + 1)
  await bell(manager).click()
  await manager.getByRole('button', { name: /^Open: Priya Nair, Earned Leave/ }).click()
  await manager.getByRole('button', { name: 'Details' }).click()
  const dialog = manager.getByRole('dialog', { name: 'Leave Application' })
  await dialog.getByText('A trek in the Sahyadris').waitFor()
  await dialog.getByRole('button', { name: 'Approve' }).click()
  const question = manager.getByRole('dialog', { name: 'Are you sure' })
  await question.getByRole('textbox').fill('Enjoy it')
  await question.getByRole('button', { name: 'Approve' }).click()
  await dialog.waitFor({ state: 'detached' })

  const again = await built.logIn('E1001')
  await open(again, 'my_swipes')
  if (to.getMonth() !== new Date().getMonth()) await again.getByRole('button', { name: 'Next month' }).click()
  await again
    .getByRole('button', { name: /, Earned Leave$/ })
    .first()
    .waitFor()
})
