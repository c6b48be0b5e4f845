import { expect, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { isSettled, navigate } from '#frame/pages'

const question = page.getByRole('dialog', { name: 'Leave without saving?' })

/** The first text field of a form that can be typed into. A search is no loss. */
const textField = (within: ParentNode) =>
  [...within.querySelectorAll<HTMLInputElement>('input, textarea')].find(
    box =>
      /^form\d+-/.test(box.id) &&
      box.matches('textarea, :not([type]), [type=text], [type=tel], [type=email]') &&
      !box.matches('[role=combobox], :disabled, :read-only') &&
      box.checkVisibility(),
  )

export const hasTextField = (within: ParentNode) => !!textField(within)

async function type(box: HTMLInputElement) {
  const before = box.value
  box.focus()
  await userEvent.keyboard('{End}1a2b')
  return box.value === before ? undefined : box.value
}

const isAsked = () => question.elements().length > 0
const leave = () => page.getByRole('button', { name: 'Leave', exact: true }).click()

/** Types into the page's form and goes away: the app asks, or the text stands there on the return. */
export async function expectPageKeepsText() {
  const box = textField(document.getElementById('bodyRegion')!)
  const typed = box && (await type(box))
  if (!typed) return
  const home = location.hash
  navigate(home === '#settings' ? 'home' : 'settings')
  await vi.waitUntil(() => isAsked() || (isSettled() && !box.isConnected))
  if (isAsked()) return leave()
  history.back()
  await expect.poll(() => textField(document.getElementById('bodyRegion')!)?.value).toBe(typed)
}

/** Types into the popup's form and closes it: the app asks. Gives whether there was something to type into. */
export async function expectPopupAsks(popup: HTMLElement, name: string) {
  const box = textField(popup)
  if (!box || !(await type(box))) return false
  popup.querySelector<HTMLElement>('[aria-label=Close]')!.click()
  await expect.poll(isAsked, { message: `${name} closes unasked` }).toBe(true)
  await leave()
  return true
}
