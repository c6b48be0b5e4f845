import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { microService } from '#server/servers'
import { openApp } from '#tests/openApp'
import { layer } from './layers'
import { alert, confirm, popupsClose, showPopup } from './popups'
import { toastAlert } from './toast'

const dialog = (name: string) =>
  page.getByRole('dialog', { name }).or(page.getByRole('alertdialog', { name }))

test('only the topmost level can be used, and the focus comes back level by level', async () => {
  await openApp({ as: 'E1001' })
  const menu = page.getByRole('button', { name: 'Menu' }).first()
  await expect.element(menu).toBeVisible()
  menu.element().focus()

  const first = showPopup('confirm', { title: 'First', remark: true })
  await page.getByLabelText('Remark').fill('kept')
  const second = alert({ title: 'Second' })
  await expect.element(dialog('Second')).toBeVisible()
  expect(layer('popupRegion').inert).toBe(true)
  expect(layer('bodyHeightRegion').inert).toBe(true)

  await page.getByRole('button', { name: 'Ok' }).last().click()
  expect(await second).toBe('main')
  expect(document.activeElement).toBe(page.getByLabelText('Remark').element())

  // A first-level popup that opens later stays under the second level.
  const third = alert({ title: 'Third' })
  const replaced = showPopup('confirm', { title: 'Replaced' })
  expect(await first).toBeUndefined()
  expect(layer('popupRegion').inert).toBe(true)
  await page.getByRole('button', { name: 'Ok' }).last().click()
  await third
  popupsClose()
  expect(await replaced).toBeUndefined()
  expect(document.activeElement).toBe(menu.element())
})

test('a request covers the page and takes away only its own cover', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  suite.trouble('get_leave_years', { delay: 50 })
  const request = microService.get('get_leave_years')
  expect(layer('loaderRegion').hidden).toBe(false)
  const message = alert({ title: 'Read me' })
  await request
  expect(layer('loaderRegion').hidden).toBe(true)
  await expect.element(dialog('Read me')).toBeVisible()
  await page.getByRole('button', { name: 'Ok', exact: true }).click()
  await message
})

test('a question gives what was filled in, and insists on what it needs', async () => {
  await openApp({ as: 'E1001' })
  const answer = confirm({ title: 'Reject?', btnText: 'Reject', remark: 'required', remarkLimit: 5 })
  await page.getByRole('button', { name: 'Reject' }).click()
  await expect.element(page.getByText('Please enter a remark')).toBeVisible()
  await page.getByLabelText('Remark').fill('too long')
  await page.getByRole('button', { name: 'Reject' }).click()
  await page.getByLabelText('Remark').fill('short')
  await page.getByRole('button', { name: 'Reject' }).click()
  expect(await answer).toMatchObject({ remark: 'short' })

  const declined = confirm({ title: 'Sure?' })
  await userEvent.keyboard('{Escape}')
  expect(await declined).toBeUndefined()
})

test('server texts are shown as text; only line breaks count', async () => {
  await openApp()
  const message = alert({ message: 'one<br>two <b>three</b>' })
  await expect.element(page.getByText('<b>three</b>')).toBeVisible()
  await page.getByRole('button', { name: 'Ok' }).click()
  await message
})

test('a notice outlives the page that gave it', async () => {
  await openApp({ as: 'E1001' })
  toastAlert('Session Timeout, please login again', 4000)
  location.hash = 'holiday_list'
  await expect.element(page.getByText('Republic Day')).toBeVisible()
  await expect.element(page.getByText('Session Timeout, please login again')).toBeVisible()
})
