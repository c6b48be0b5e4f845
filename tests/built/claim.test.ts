/*
 * Follows one claim through two browsers: the employee attaches a bill and applies, the manager
 * downloads the bill, lowers the amount and approves, and the employee reads the outcome. The
 * balance on the Meals card ties the steps together. It has to start at ₹12,000, so the test
 * relies on the demo company of its own that `serveBuilt` gives it.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { serveBuilt } from './built'

const built = serveBuilt()

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

/**
 * A day is taken off in milliseconds, and the first ten characters of the ISO text are the
 * year-month-day form that a date field takes. The day is that of UTC.
 */
const yesterday = () => new Date(Date.now() - 86_400_000).toISOString().slice(0, 10)

test('a claim goes from its voucher to the approver, and the claimant sees the amount that he lowered it to', async () => {
  const [employee, manager] = await Promise.all([built.logIn('E1001'), built.logIn('M1001')])
  const meals = employee.getByRole('article', { name: 'Meals' })

  await employee.goto(`${built.address}#claims`)
  await meals.getByText('₹12,000').first().waitFor()
  await button(employee, 'Apply Now: Meals').click()
  await employee.getByLabel('Bill date').fill(yesterday())
  await employee.getByLabel('Bill amount', { exact: true }).fill('460')
  await employee.getByLabel('Claim amount').fill('460')
  const bill = Buffer.from('%PDF-1.4 dinner')
  // The wait for the chooser starts before the click, or the event could pass unheard.
  const [chooser] = await Promise.all([
    employee.waitForEvent('filechooser'),
    button(employee, /^Attach the bill/).click(),
  ])
  await chooser.setFiles({ name: 'Dinner.pdf', mimeType: 'application/pdf', buffer: bill })
  await button(employee, /^Remove /).waitFor()
  await button(employee, 'Add').click()
  await employee.getByRole('checkbox', { name: /^I hereby declare/ }).click()
  await button(employee, 'Apply now').click()
  await employee.getByText(/has been sent for approval/).waitFor()
  await button(employee, 'Ok').click()
  await expect.poll(() => meals.innerText()).toContain('₹11,540')

  await manager.goto(`${built.address}#approvals`)
  const card = button(manager, /^Priya Nair E1001 Meals claim, ₹460/)
  await card.click()
  await button(manager, 'Details').click()
  const dialog = manager.getByRole('dialog', { name: 'Claim Details' })
  const [download] = await Promise.all([
    manager.waitForResponse(/stored\/.*\.pdf/i),
    dialog.getByRole('button', { name: /\.pdf, Download$/i }).click(),
  ])
  // The 15 bytes that went up have to come down again.
  expect(download.headers()['content-length']).toBe(String(bill.length))
  await manager
    .getByRole('dialog', { name: 'File downloaded' })
    .getByRole('button', { name: 'Close' })
    .click()
  await dialog.getByLabel('Approved Amount').fill('385.5')
  await dialog.getByLabel('Remark').fill('Without the tip')
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await manager.getByRole('dialog', { name: 'Are you sure' }).getByRole('button', { name: 'Approve' }).click()
  await manager.getByText('Successfully approved').waitFor()
  await card.waitFor({ state: 'detached' })

  // Another page in between takes the card away, and waiting for that makes sure that the next
  // look isn't at the old card. The balance is then 12,000 − 385.50 = 11,614.50, no longer 12,000
  // − 460 = 11,540.
  await employee.goto(`${built.address}#holiday_list`)
  await meals.waitFor({ state: 'detached' })
  await employee.goto(`${built.address}#claims`)
  await expect.poll(() => meals.innerText()).toContain('₹11,614.50')
  await button(employee, 'View Transaction History').click()
  await button(employee, /^Meals, ₹460 Approved/).click()
  await expect
    .poll(() => employee.getByRole('article', { name: 'Voucher 1' }).innerText())
    .toMatch(/₹460.*Approved Amount\s*₹385.50.*Without the tip/s)
})
