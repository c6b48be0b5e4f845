import { expect } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { button, field, sees } from './taps'

// The steps that the tests of signing in share.

export const press = (name: string) => button(name).click()
export const opens = (route: string) => expect.poll(() => location.hash).toBe(`#${route}`)

/** Reads a message and closes it. */
export async function reads(message: string) {
  await sees(message)
  await page.getByRole('alertdialog').getByRole('button').first().click()
}

export async function type(fields: Record<string, string>) {
  for (const [label, text] of Object.entries(fields)) await field(label).fill(text)
}

/** The first digit by touch, the others on the keyboard. */
export async function typePin(pin: string) {
  await press(pin[0]!)
  await userEvent.keyboard(pin.slice(1))
}
