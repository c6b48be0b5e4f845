/*
 * Holds the steps that tests of the objectives' dashboard share. Most of them end by waiting for
 * what they caused, or wait before they act, so a test can chain them without pauses of its own.
 */
import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from './openApp'
import { button, card, field } from './taps'

/**
 * `more` is spread last, so a caller can replace the route or even the person.
 */
export const openOkrs = (as: string, more: Parameters<typeof openApp>[0] = {}) =>
  openApp({ as, route: 'okrDashboard', ...more })

/**
 * A locator looks its element up at each use, so it can be made before a page is open.
 */
export const shownObjective = page.getByRole('region', { name: 'Objective' })

export const isOn = (title: string) =>
  expect.element(shownObjective.getByRole('heading')).toHaveTextContent(title)

export const isAt = (address: string) => expect.poll(() => location.hash).toBe(`#${address}`)

/** Opens each from the one before. */
export async function walkDown(...titles: string[]) {
  // Titles go from the top down, as each card is looked for on the page that the one before has
  // opened. A title becomes part of a pattern, so signs such as brackets would need escaping.
  for (const title of titles) {
    await button(new RegExp(`^${title}`), card(title)).click()
    await isOn(title)
  }
}

export async function quickAction(name: string) {
  await button('Quick Actions').click()
  await page.getByRole('dialog').getByRole('button', { name }).click()
}

export async function choose(label: string, option: string) {
  // The options may arrive after the field, and one can be selected only once it is there.
  await expect.element(field(label)).toHaveTextContent(option)
  await field(label).selectOptions(option)
}

export async function fillOkr(title: string, start: string, end: string) {
  await field('Title').fill(title)
  await field('Start date').fill(start)
  await field('End date').fill(end)
}

/** Reads an alert and closes it. */
export async function isTold(text: string | RegExp) {
  const alert = page.getByRole('alertdialog')
  await expect.element(alert).toHaveTextContent(text)
  await alert.getByRole('button').click()
}
