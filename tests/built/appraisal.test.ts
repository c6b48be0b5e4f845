/*
 * Walks a goal sheet through the built app with two people logged in at once. The employee adds
 * goals and sends them, the manager approves them, both rate them, and the employee then reads
 * both ratings. Each stage works on what the one before it left in the demo company, so they can't
 * be reordered. The waits between them make sure that one person's step is done before the other
 * goes on.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { serveBuilt } from './built'

const built = serveBuilt()

/**
 * Exact, since "Add" would otherwise match "Add to Customer" as well.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Taps a button, and then its namesake or the one given in the question that follows. */
async function confirm(page: Page, name: string, answer = name) {
  await button(page, name).click()
  // The button is sought inside the question, because its namesake may still stand on the page
  // behind. Playwright tells the roles dialog and alertdialog apart, so both are asked for.
  await page
    .getByRole('dialog')
    .or(page.getByRole('alertdialog'))
    .getByRole('button', { name: answer, exact: true })
    .click()
}

/** Goes by the menu to one of the steps of Priya's sheet. */
async function openStep(page: Page, step: string, list = 'Pending') {
  await page.goto(`${built.address}#home`)
  await page.getByRole('button', { name: 'Menu' }).last().click()
  await page.getByRole('dialog').getByText('PMS', { exact: true }).click()
  // A number may follow the name, or be missing.
  await page.getByRole('button', { name: /^Actions( \d+)?$/ }).click()
  await page.getByRole('tab', { name: list }).click()
  await page
    .getByRole('article', { name: `${step}, Priya Nair, Annual appraisal` })
    .getByRole('button')
    .click()
}

type Goal = [perspective: string, name: string, weightage: string, unit: string, target: string]

async function addGoal(page: Page, [perspective, name, weightage, unit, target]: Goal) {
  await button(page, `Add to ${perspective}`).click()
  await page.getByLabel('Objective').fill(name)
  await page.getByLabel('Weight (%)').fill(weightage)
  await page.getByLabel('Unit of measurement').selectOption(unit)
  await page.getByLabel(/^Target/).fill(target)
  await button(page, 'Add').click()
  await page.getByText('Back', { exact: true }).click()
}

/** Each row is a goal, its actual, its rating, and the sheet's score once it is saved. */
async function evaluate(page: Page, rows: [goal: string, actual: string, rating: string, score: string][]) {
  await openStep(page, 'Goal evaluation')
  for (const [goal, actual, rating, score] of rows) {
    await page.getByRole('button', { name: goal }).click()
    await page.getByLabel(/^Actual result/).fill(actual)
    await page.getByLabel('Rating', { exact: true }).selectOption(rating)
    await button(page, 'Save').click()
    // Waiting for the new score makes sure the save has arrived before the page is left.
    await page.getByText(`Goal Score: ${score}`, { exact: true }).waitFor()
    await page.goBack()
  }
  await confirm(page, 'Submit')
  await page.getByLabel('Performance cycle').waitFor()
}

test('goals are set, approved and rated by both, and the employee sees the ratings', async () => {
  const [employee, manager] = await Promise.all([built.logIn('E1001', 'NEXT'), built.logIn('M1001', 'NEXT')])

  await openStep(employee, 'Goal setting')
  await addGoal(employee, ['Customer', 'Visit the buyers', '30', 'Number', '12'])
  await addGoal(employee, ['Learning', 'Write a guide', '20', 'Text', 'In use'])
  await confirm(employee, 'Send for approval', 'Send')
  await employee.getByText('Nothing is waiting for you').waitFor()

  await openStep(manager, 'Goal approval')
  await manager.getByRole('listitem', { name: 'Visit the buyers' }).waitFor()
  await confirm(manager, 'Approve all', 'Approve')
  await manager.getByLabel('Performance cycle').waitFor()

  const [close, onTarget] = ['3 - Close to target', '4 - On target']
  // The score grows by weight times rating as goals are saved: 30% of 4 adds 1.2 to 2, and 20% of
  // 4 adds 0.8, which makes 4. The first goal's 2 fits a weight of 50%.
  await evaluate(employee, [
    ['Raise line yield', '96', onTarget, '2'],
    ['Visit the buyers', '13', onTarget, '3.2'],
    ['Write a guide', 'In use', onTarget, '4'],
  ])
  // A rating of 3 for the second goal adds 0.9 instead of 1.2, so the score ends 0.3 lower, at
  // 3.7.
  await evaluate(manager, [
    ['Raise line yield', '96', onTarget, '2'],
    ['Visit the buyers', '11', close, '2.9'],
    ['Write a guide', 'In use', onTarget, '3.7'],
  ])

  await openStep(employee, 'Goal evaluation', 'Completed')
  await employee.getByRole('tab', { name: 'Objectives' }).click()
  await employee.getByRole('button', { name: 'Visit the buyers' }).click()
  const ratings = await employee.getByRole('table', { name: 'Feedback' }).innerText()
  expect(ratings).toMatch(/Self\s*13\s*4\s*Manager\s*11\s*3/)

  await openStep(employee, 'Goal setting', 'Completed')
  await employee.getByRole('listitem', { name: 'Write a guide' }).getByText('Approved').waitFor()
  // count() doesn't wait, so the line above first makes sure that the sheet is shown.
  expect(await button(employee, 'Revise goals').count()).toBe(0)
})
