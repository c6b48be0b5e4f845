/*
 * Steps for filling in and sending the bank's claims through the app. openWith passes the form's
 * options in the route; from there a test adds vouchers and ends with submitClaim, which ticks the
 * disclaimers first.
 */
import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { type Code, codeIds } from '#suite/claims/bank/codeTypes'
import { attach, fill, told } from './claimWalks'
import { openApp } from './openApp'
import { button } from './taps'

type Opened = Omit<NonNullable<Parameters<typeof openApp>[0]>, 'route'>

/**
 * JSON is full of braces and quotes, so it is encoded to pass as one part of the route.
 */
const openWith = (options: object, opened?: Opened) =>
  openApp({
    as: 'E1001',
    company: 'AMBRA',
    route: `applyClaims/${encodeURIComponent(JSON.stringify(options))}`,
    ...opened,
  })

/** Opens the form of a new claim of the bank. */
export const startClaim = (claimcode: Code, opened?: Opened) =>
  openWith({ claimtypeid: codeIds[claimcode], claimcode }, opened)

export const reopenClaim = (claimRequestId: string, opened?: Opened) => openWith({ claimRequestId }, opened)

export async function addVoucher(values: Record<string, string>, bill?: string) {
  await fill(values)
  if (bill) await attach(bill)
  await button(/^(Add|Update) Voucher$/).click()
  await expect.element(button(/^(Add|Update) Voucher$/)).not.toBeInTheDocument()
}

export async function tickDisclaimers() {
  await expect.element(page.getByRole('checkbox').first()).toBeVisible()
  // elements() gives the boxes as they are now, so ticking one, which takes it out of the
  // unchecked, doesn't shift the rest.
  for (const box of page.getByRole('checkbox', { checked: false }).elements())
    await page.elementLocator(box).click()
}

export async function submitClaim() {
  await tickDisclaimers()
  await button('Submit').click()
  await told(/has been submitted/)
}
