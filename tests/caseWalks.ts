import { expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import type { Suite } from '#suite/suite'
import { barriers } from './barriers'
import { openApp } from './openApp'
import { button, card, field } from './taps'

// Steps that the tests of the staff-relations cases share.

export const group = (name: string) => page.getByRole('group', { name })

/** The popup of a case, below any question. */
export const popup = page.getByRole('dialog').first()

export const isFreeOfBarriers = async () => expect(await barriers()).toEqual([])

/** Opens a kind of case from the dashboard. */
export async function openItem(as: string, item: string, suite?: Suite, prepare?: (suite: Suite) => void) {
  const app = await openApp({ as, company: 'AMBRA', route: 'sundriesDashboardRoute', suite, prepare })
  await button(new RegExp(`^${item}`)).click()
  return app.suite
}

export async function openCase(name: string) {
  await card(name).first().getByRole('button').click()
  await expect.element(popup).toBeVisible()
}

export async function choose(name: string, choice: string | RegExp, within?: Locator) {
  await expect.element(field(name, within)).toHaveTextContent(choice)
  await field(name, within).selectOptions(field(name, within).getByRole('option', { name: choice }))
}

export async function attach(name: string, content: BlobPart = name) {
  fakeDevice.file = new File([content], name)
  await button(/^Attach a file/).click()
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
