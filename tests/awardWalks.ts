import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { declarationsOf } from '#suite/company/codeOfConduct'
import type { Suite } from '#suite/suite'
import { openApp } from './openApp'
import { button, card, field } from './taps'

/** The accountant is a juror, and would first be held at the code of conduct. */
const prepare = (suite: Suite) =>
  declarationsOf(suite.company('DEMO')).set('E1012', { Answer: 'no', FamilyMembers: [] })

export const openDashboard = async (as: string, suite?: Suite) =>
  (await openApp({ as, suite, prepare, route: 'rnrAwardDashboard' })).suite

export const openAward = (name: string) => button(new RegExp(`^${name}`)).click()

export const openNomination = (name: string) => card(name).getByRole('button').first().click()

/** Types into a search, and takes what it finds. */
export async function pick(label: string, name: string) {
  await page.getByRole('combobox', { name: label }).fill(name)
  await page.getByRole('option', { name: new RegExp(`^${name}`) }).click()
}

/** Answers the open question by the button of this name. */
export async function answer(name: string, comment?: string) {
  const question = page.getByRole('dialog')
  if (comment) await field('Comment', question).fill(comment)
  await button(name, question).click()
  await expect.element(question).not.toBeInTheDocument()
}
