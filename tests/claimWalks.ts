/*
 * Steps for tests that fill in a claim, attach a bill, add vouchers and apply. They work the page
 * as a user would; add returns once the form has given way to the "Add Voucher" button, while
 * apply returns right after its tap, so the test has to await the outcome.
 */
import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { readDataSet } from '#suite/claims/dataSet'
import type { Suite } from '#suite/suite'
import { button, field } from './taps'

/** Reads an alert, and closes it. */
export async function told(message: string | RegExp) {
  await expect.element(page.getByRole('alertdialog').getByText(message)).toBeVisible()
  await button('Ok').click()
}

/**
 * Reads the latest claim_save only, so check one before the next is sent.
 */
export const sentRows = (suite: Suite) => readDataSet(suite.last('claim_save').XMLVariable1)

/** Types and chooses, in this order; a choice is named by its words. */
export async function fill(values: Record<string, string>) {
  for (const [name, value] of Object.entries(values)) {
    await expect.element(field(name)).toBeEnabled()
    if (field(name).element() instanceof HTMLSelectElement) {
      // Options may come after the field is enabled, and choosing a missing one would fail.
      await expect.element(field(name).getByRole('option', { name: value })).toBeInTheDocument()
      await field(name).selectOptions(value)
    } else await field(name).fill(value)
  }
}

export async function attach(name: string) {
  // The content is just the name, and the file must lie ready before the tap.
  fakeDevice.file = new File([name], name, { type: 'application/pdf' })
  await page.getByRole('button', { name: /^Attach the bill/ }).click()
  await expect.element(page.getByRole('button', { name: /^Remove / })).toBeVisible()
}

export async function add(values: Record<string, string>, bill?: string) {
  await fill(values)
  if (bill) await attach(bill)
  await button('Add').click()
  await expect.element(button('Add Voucher')).toBeVisible()
}

export async function apply() {
  await page.getByRole('checkbox', { name: /^I hereby declare/ }).click()
  await button('Apply now').click()
}

export async function openFromHistory(name: RegExp) {
  await page.getByRole('button', { name: 'View Transaction History' }).click()
  await page.getByRole('button', { name }).click()
}
