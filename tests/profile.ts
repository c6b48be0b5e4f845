import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { reloadPage } from '#frame/pages'
import { type Decision, decide, requestsOf, waitsFor } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { pressInCard } from './scrollTo'
import { button, told } from './taps'

// Steps that the tests of the profile share.

export const region = (name: string) => page.getByRole('region', { name })

export const openSection = (name: string) => page.getByRole('tab', { name }).click()

export const edit = (name: string) => region(name).getByRole('button', { name: /^Edit/ }).click()

/** Waits for the entry, which may still be on its way. */
export async function choose(label: string, entry: string) {
  const list = page.getByRole('combobox', { name: label })
  await expect.element(list.getByRole('option', { name: entry })).toBeInTheDocument()
  await list.selectOptions(list.getByRole('option', { name: entry }))
}

export const fill = (label: string, text: string) => page.getByLabelText(label).fill(text)

/** Answers the question that a proof of identity without a copy brings. */
export const sendWithoutCopy = () =>
  page.getByRole('dialog', { name: 'Send it without a copy?' }).getByRole('button', { name: 'Send' }).click()

/** Decides on the latest request for whoever is in turn, and shows the page anew. */
export async function decideLatest(
  suite: Suite,
  status: Decision['status'] = 'Approved',
  code = 'DEMO',
  remark?: string,
) {
  const company = suite.company(code)
  const request = requestsOf(company).at(-1)!
  decide(company, request.id, { status, remark, by: waitsFor(request)! })
  await reloadPage()
}

/** Takes back the change that waits, from the page where it does. `name` tells it from others there. */
export async function takeBack(name = '') {
  const waiting = button(new RegExp(`^See or cancel the change.*${name}`))
  await waiting.click()
  await button('Cancel request').click()
  await button('Yes').click()
  await fill('Remarks', 'Sent by mistake')
  await button('Cancel it').click()
  await told('The request has been cancelled.')
  await expect.element(waiting).not.toBeInTheDocument()
}

export async function openInInbox(request: string) {
  await button(/^Employee Dossier \d/).click()
  await pressInCard(request, 'Details')
  return page.getByRole('dialog', { name: 'Employee Details' })
}
