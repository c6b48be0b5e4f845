import { expect } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { header } from '#frame/header'
import { claimsOf, statusOf, totalOf } from '#suite/claims/store'
import type { Suite } from '#suite/suite'
import { fill } from './claimWalks'
import { openApp } from './openApp'
import { pressInCard } from './scrollTo'
import { button, field, requestCard } from './taps'

export const popup = () => page.getByRole('dialog', { name: /^(Claim Details|View Claim|View Expense)$/ })
export const voucher = (number: number) => page.getByRole('article', { name: `Voucher ${number}` })
export const textBox = (name: string | RegExp, within = popup()) => field(name, within)
export const tap = (name: string) => popup().getByRole('button', { name }).click()

const claimsTab = () => button(/^Claim Reimbursement \d+$/)

/** `card` is the claimant's name, a comma, and how the claim's description begins. */
export async function openCard(card: string) {
  await pressInCard(card, 'Details')
  await expect.element(popup()).toBeVisible()
}

/** Opens a claim from the inbox, in the bank as M1001 unless told otherwise. */
export async function openClaim(card: string, opened: Parameters<typeof openApp>[0] = {}) {
  const app = await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals', ...opened })
  await claimsTab().click()
  await openCard(card)
  const counts = () => [header.value.pendingActions, Number(claimsTab().element().textContent.match(/\d+/))]
  await expect.poll(() => header.value.pendingActions).toBeGreaterThan(0)
  const before = counts()
  return {
    ...app,
    /** The dialog and the card are gone, and the counts are one lower. */
    async settled() {
      await expect.element(popup()).not.toBeInTheDocument()
      await expect.element(requestCard(card)).not.toBeInTheDocument()
      await expect.poll(counts).toEqual(before.map(count => count - 1))
    },
  }
}

export async function showRejected() {
  await button('Filter').click()
  await fill({ Status: 'Rejected' })
  await button('Show requests').click()
}

/** Types, and leaves the box. */
export async function enter(box: ReturnType<typeof textBox>, text: string) {
  await box.fill(text)
  await userEvent.tab()
}

/** Taps a decision's button, and says yes to its question. */
export async function confirmed(name: string) {
  await tap(name)
  await page
    .getByRole('dialog', { name: /^Are you sure/ })
    .getByRole('button', { name: name.split(' ')[0] })
    .click()
}

/** What the demo company has booked of a claim. */
export function booked(suite: Suite, id: string, code = 'AMBRA') {
  const company = suite.company(code)
  const claim = claimsOf(company).find(claim => claim.id === id)!
  return { ...claim, status: statusOf(company, claim), total: totalOf(claim).toFixed(2) }
}
