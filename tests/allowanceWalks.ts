/*
 * Steps shared by tests that claim allowances in the AMBRA demo company through the app's pages. A
 * test opens an allowance, ticks its disclaimers, uploads files and saves, and sentClaim then
 * shows what the suite was sent. Files pass through fakeDevice, which stands for the phone in both
 * directions.
 */
import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { decryptText } from '#server/crypto'
import { readDataSet } from '#suite/claims/dataSet'
import type { Suite } from '#suite/suite'
import { told } from './claimWalks'
import { openApp } from './openApp'
import { scrollTo } from './scrollTo'

export const part = (name: string | RegExp) => page.getByRole('region', { name })
export const box = (name: string | RegExp) => page.getByRole('checkbox', { name })

export async function openType(name: string) {
  await page.getByRole('tab', { name: 'Entitlements' }).click()
  // The name goes into the pattern unescaped, so brackets or dots in it would act as pattern
  // signs.
  await page.getByRole('button', { name: new RegExp(`^${name} Balance`) }).click()
}

/** Opens an allowance's page from the bank's summary. */
export async function startAllowance(name: string, opened: Parameters<typeof openApp>[0] = {}) {
  const app = await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims', ...opened })
  await openType(name)
  return app
}

export async function onClaim(name: string | RegExp, action: string) {
  await page.getByRole('tab', { name: 'My Claims' }).click()
  const card = page.getByRole('article', { name })
  await scrollTo(card)
  await card.getByRole('button', { name: action }).click()
}

export async function acceptDisclaimers() {
  const boxes = part('Disclaimer').getByRole('checkbox')
  await expect.element(boxes.first()).toBeVisible()
  // A click would clear a box that is ticked already, so those are passed over. all() doesn't
  // wait, hence the check above for the first box.
  for (const one of boxes.all()) if (!(one.element() as HTMLInputElement).checked) await one.click()
}

export async function upload(label: string, name: string) {
  // Set before the click, so that the fake device has it when the app asks for a file.
  fakeDevice.file = new File([name], name, { type: 'application/pdf' })
  const add = page.getByRole('button', { name: new RegExp(`^${label}`) })
  await add.click()
  await expect.element(add).not.toBeInTheDocument()
}

/** Taps a stored file, and gives what was saved on the phone. */
export async function download(name: RegExp) {
  await page.getByRole('button', { name }).click()
  await page
    .getByRole('dialog', { name: 'File downloaded successfully' })
    .getByRole('button', { name: 'Close' })
    .click()
  return fakeDevice.saved.at(-1)!
}

export async function savedAs(message: string | RegExp) {
  await told(message)
  await expect.element(page.getByRole('heading', { name: 'Expense Summary' })).toBeVisible()
}

/** The last save of a key, decrypted, with its rows. */
export function sentClaim(suite: Suite, key: string) {
  const { input, syncVal } = suite.last(key)
  const claim = JSON.parse(decryptText(input, syncVal))
  // Without XMLVariable1 nothing is parsed, and rows holds no list.
  return { ...claim, rows: claim.XMLVariable1 && readDataSet(claim.XMLVariable1) }
}
