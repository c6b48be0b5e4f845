import { expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import type { Address } from '#frame/pages'
import type { Suite } from '#suite/suite'
import { openApp } from './openApp'
import { choose } from './profile'
import { scrollTo } from './scrollTo'
import { button, card, tab } from './taps'

// Steps that the tests of the role appraisal share.

export const lastYear = () => choose('Year', '2025-2026')

/** Opens a page of the role appraisal, and one of its sub-tabs. */
export async function openAppraisal(as: string, route: Address, subTab?: string, suite?: Suite) {
  const app = await openApp({ as, company: 'AMBRA', route, suite })
  if (subTab) await tab(subTab).click()
  return app.suite
}

export const sheet = (name: string) => page.getByRole('dialog', { name })

export const buttonIn = (scope: Locator, name: string) => button(name, scope)

export const tap = (scope: Locator, name: string) => buttonIn(scope, name).click()

/** Taps a button of a role's card, wherever that stands in the list. */
export const onCard = async (name: string, action: string) => tap(await scrollTo(card(name)), action)

/** Answers the question with this title, and waits until what lay below it can be used. */
export async function answer(title: string, button: string) {
  await tap(sheet(title), button)
  await expect.element(sheet(title)).not.toBeInTheDocument()
}

/** Matches texts in this order, whatever stands between them. */
export const inOrder = (...texts: string[]) => new RegExp(texts.join('.*'), 's')
