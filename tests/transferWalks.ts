/*
 * Steps for transfers at the company AMBRA: opening a dashboard's list and a row of it, or a
 * request from the inbox, and then answering in the popup. The openers log in through `inBank`;
 * the others go on with the page as it stands.
 */
import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from './openApp'
import { control, dialog } from './positionWalks'
import { pressInCard } from './scrollTo'
import { button, field, told } from './taps'

type Opened = Parameters<typeof openApp>[0]

export const inBank = (as: string, opened: Opened) => openApp({ as, company: 'AMBRA', ...opened })

/** A list's row, by what it says. */
export const row = (text: string) => button(new RegExp(text))

export const dashboardCard = (title: string) => row(`^${title}`)

/** H1001 presses a card of a dashboard. */
export async function openList(card: string, opened?: Opened) {
  const app = await inBank('H1001', { route: 'pmLifeCycle', ...opened })
  await dashboardCard(card).click()
  await expect.element(dialog(card)).toBeVisible()
  return app
}

export async function openRow(code: string, text = code) {
  // The check on the next line doesn't wait, so some employee's row has to be there first.
  // Otherwise a list still on its way would look like one without the row.
  await expect.element(row('[EM]1\\d{3}').first()).toBeVisible()
  if (!row(text).elements().length) await field('Search by name or code').fill(code)
  await row(text).first().click()
}

export async function openCard(as: string, request: string, opened?: Opened) {
  const app = await inBank(as, { route: 'approvals', ...opened })
  await button(/^Transfer \d/).click()
  await pressInCard(request, 'View')
  return app
}

export const press = (name: string) => page.getByRole('dialog').getByRole('button', { name }).click()

/** Writes a remark, presses a button of the popup, and reads that it went well. */
export async function send(action: string, message: string | RegExp) {
  await control('Remark').fill('Agreed')
  await press(action)
  // Checked before `told`, whose tap answers the alert.
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('Success')
  await told(message)
}
