import { expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import type { Suite } from '#suite/suite'
import { barriers } from './barriers'
import { openApp } from './openApp'
import { button } from './taps'

// Steps that the tests of the staff-relations cases share.

export const card = (name: string) => page.getByRole('article', { name })
export const group = (name: string) => page.getByRole('group', { name, exact: true })
export const tab = (name: string) => page.getByRole('tab', { name })
export const box = (name: string, within: Locator | typeof page = page) =>
  within.getByLabelText(name, { exact: true })
export const sees = (text: string) => expect.element(page.getByText(text).first()).toBeVisible()

/** The popup of a case, below any question. */
export const popup = page.getByRole('dialog').first()

export const isFreeOfBarriers = async () => expect(await barriers()).toEqual([])

/** Opens a kind of case from the dashboard. */
export async function openItem(as: string, item: string, suite?: Suite, prepare?: (suite: Suite) => void) {
  const app = await openApp({ as, company: 'AMBRA', route: 'sundriesDashboardRoute', suite, prepare })
  await page.getByRole('button', { name: item }).click()
  return app.suite
}

export async function openCase(name: string) {
  await card(name).first().getByRole('button').click()
  await expect.element(popup).toBeVisible()
}

export async function choose(name: string, choice: string, within?: Locator) {
  await expect.element(box(name, within)).toHaveTextContent(choice)
  await box(name, within).selectOptions(box(name, within).getByRole('option', { name: choice }))
}

export async function attach(name: string, content: BlobPart = name) {
  fakeDevice.file = new File([content], name)
  await page.getByRole('button', { name: 'Attach a file' }).click()
}

/** Taps a button, and agrees to the question that it brings. */
export async function agreeTo(name: string, question = 'Are you sure') {
  await button(name).click()
  const asked = page.getByRole('dialog', { name: 'Confirmation' })
  await expect.element(asked).toHaveTextContent(question)
  await button('Ok', asked).click()
}

/** The same for what ends the popup. */
export async function finish(name: string, question?: string) {
  await agreeTo(name, question)
  await expect.element(popup).not.toBeInTheDocument()
}

export const lastSaved = () => fakeDevice.saved.at(-1)?.file.text()
