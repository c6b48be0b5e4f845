/*
 * Takes one change of an employee's profile through its whole course with two signed-in pages, the
 * employee's and the manager's, which both belong to the one `built` server. The employee submits,
 * the manager approves, and the employee's page is read before and after that and once more after
 * a reload. The order matters, since each side waits for what the other has left on the server.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { serveBuilt } from './built'

const built = serveBuilt()

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

const region = (page: Page, name: string) => page.getByRole('region', { name, exact: true })

async function openFromMenu(page: Page, entry: string) {
  // Several buttons can bear this name, and a click on a locator with several matches fails, hence
  // `last()`.
  await button(page, 'Menu').last().click()
  await page.getByRole('dialog', { name: 'Menu' }).getByRole('link', { name: entry }).click()
}

test('a change of the profile waits for the manager, and then holds all over the app', async () => {
  const [employee, manager] = await Promise.all([built.logIn('E1001'), built.logIn('M1001')])
  const personal = region(employee, 'Personal details')
  const edit = personal.getByRole('button', { name: 'Edit' })

  await openFromMenu(employee, 'My profile')
  await employee.getByRole('link', { name: 'About me' }).click()
  await edit.click()
  await employee.getByLabel('Last name').fill('Varma')
  await employee.getByLabel('Blood group').selectOption('O+')
  await button(employee, 'Submit').click()
  await employee.getByText('Details sent for approval').waitFor()
  await button(employee, 'Ok').click()
  await personal.getByText('Pending for approval').waitFor()
  // While the request is pending the old values still stand. The `s` flag lets `.*` run across the
  // line breaks of `innerText`.
  expect(await personal.innerText()).toMatch(/Nair.*B\+/s)
  expect(await edit.count()).toBe(0)

  await openFromMenu(manager, 'Pending Actions')
  await button(manager, /^Employee Dossier \d/).click()
  const card = button(manager, /^Priya Nair E1001 Personal details: changed/)
  await card.click()
  await button(manager, 'Details').click()
  const dialog = manager.getByRole('dialog', { name: 'Employee Details' })
  expect(await region(manager, 'Last name').innerText()).toMatch(/Nair.*Varma/s)
  expect(await region(manager, 'Blood group').innerText()).toMatch(/B\+.*O\+/s)
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await dialog.waitFor({ state: 'detached' })
  // The employee may read again only after this, or the old name could still be there.
  await card.waitFor({ state: 'detached' })

  await employee.goBack()
  await employee.getByRole('link', { name: 'About me' }).click()
  await edit.waitFor()
  expect(await personal.innerText()).toMatch(/Varma.*O\+/s)

  await employee.reload()
  await built.signIn(employee, 'E1001')
  await button(employee, 'Menu').last().click()
  await employee.getByRole('dialog', { name: 'Menu' }).getByText('Priya Varma').waitFor()
})
