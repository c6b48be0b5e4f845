/*
 * Walks the social wall as a user would, by roles and labels: finds a card, writes a post, or
 * narrows the wall. `startPost` stops before sending and gives back the open dialog for the caller
 * to finish.
 */
import { expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { openApp } from './openApp'
import { button, field } from './taps'

export const openWall = (as: string, more: Parameters<typeof openApp>[0] = {}) =>
  openApp({ as, route: 'socialWallLayout', ...more })

export const dialog = (name: string) => page.getByRole('dialog', { name })

export const postCard = (text: string) => page.getByRole('article').filter({ hasText: text })

/** 400 by 200 pixels. */
export async function picture(name: string) {
  const canvas = new OffscreenCanvas(400, 200)
  canvas.getContext('2d')!.fillRect(0, 0, 400, 200)
  return new File([await canvas.convertToBlob()], name, { type: 'image/png' })
}

export async function choose(control: string | RegExp, ...files: File[]) {
  // Laid ready before the tap, so that the files are there when the tap asks for them.
  fakeDevice.file = files
  await button(control).click()
}

/**
 * `typed` becomes a pattern unescaped: "Rav" picks an option that begins so, while a text with
 * brackets needs an `option` of its own.
 */
export async function pick(label: string, typed: string, option: string | RegExp = new RegExp(`^${typed}`)) {
  const box = page.getByRole('combobox', { name: label })
  await box.click()
  await box.fill(typed)
  await page.getByRole('option', { name: option }).click()
}

export async function startPost(text: string, category = 'Ideas') {
  await button(/^Write a post/).click()
  const editor = page.getByRole('dialog')
  await field('What would you like to share?', editor).fill(text)
  // The choice below needs this category in the list, which may fill after the dialog opens.
  await expect.element(editor.getByRole('option', { name: category })).toBeInTheDocument()
  await field('Category', editor).selectOptions(category)
  return editor
}

export async function fromMenu(post: Locator, action: string) {
  await button(/^More/, post).click()
  // With several dialogs open, the menu is the last one.
  await button(action, page.getByRole('dialog').last()).click()
}

/** Narrows the wall by its filter. */
export async function narrowTo(choices: { Category?: string; Group?: string }) {
  await button(/^Filters/).click()
  for (const [name, choice] of Object.entries(choices)) await page.getByLabelText(name).selectOptions(choice)
  await button('Show posts').click()
}
