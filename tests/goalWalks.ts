import { expect } from 'vitest'
import { page } from 'vitest/browser'
import type { Suite } from '#suite/suite'
import { openApp } from './openApp'
import { button, card, field } from './taps'

// The steps that the tests of the goal pages share.

export const thisYear = 'Appraisal 2026-2027'
export const priya = 'Priya Nair'

export const tap = (name: string) => button(name).click()
/** The page's own button, not the header's. */
export const back = () => page.getByText('Back').click()

/** Taps a button of the question or message on top. */
export const answer = (name: string) =>
  page.getByRole('dialog').or(page.getByRole('alertdialog')).getByRole('button', { name }).click()

export const container = (kind: string, name: string, cycle = thisYear) => card(`${kind}, ${name}, ${cycle}`)

export const goalRow = (name: string) => page.getByRole('listitem', { name })
export const openGoal = (name: string) => goalRow(name).getByRole('button').first().click()

/** Logs in at the panels and opens a container there. */
export async function fromPanels(as: string, kind: string, name: string, suite?: Suite) {
  const app = await openApp({ as, suite, route: 'newGoalPanel' })
  await container(kind, name).getByRole('button').click()
  return app
}

/** Logs in at the board and opens a container for work. */
export async function fromBoard(as: string, kind: string, name: string, suite?: Suite) {
  const app = await openApp({ as, suite, route: 'pmsMainGoalsList' })
  await container(kind, name).getByRole('button').last().click()
  return app
}

export async function fillGoal(name: string, weightage: string, unit: string, target: string) {
  await field('Goal name').fill(name)
  if (weightage) await field('Weightage (%)').fill(weightage)
  await field('Unit of measurement').selectOptions(unit)
  await page.getByLabelText(/^Target/).fill(target)
}

export async function rate(competency: string, stars: number) {
  const star = page
    .getByRole('group', { name: competency })
    .getByRole('radio', { name: `${stars} out of 5 stars` })
  await star.click()
  await expect.element(star).toBeChecked()
}

export async function rateAll(stars: number) {
  for (const value of ['Accountability', 'Innovation', 'Teamwork']) await rate(value, stars)
}
