/*
 * Steps that bring an employee's transfer from the search to the sent request, and that open a
 * request from the inbox. They keep no state: each acts on the page as the step before left it, so
 * `findHolder` comes before `act`, and the form's steps follow `startTransfer`. Several end by
 * waiting for what the next step needs.
 */
import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from './openApp'
import { pressInCard } from './scrollTo'
import { button, told } from './taps'

type Opened = Parameters<typeof openApp>[0]

export const dialog = (name: string) => page.getByRole('dialog', { name })
/**
 * Known by its Actions button and not by a name, so it fits whoever's position is on show.
 */
export const shownPosition = () => page.getByRole('region').filter({ has: button('Actions') })

/** A field of any kind. */
export const control = (label: string) => page.getByLabelText(label).first()

/**
 * `opened` is spread last, so a test can replace the user or the route.
 */
export const openTree = (opened?: Opened) => openApp({ as: 'H1001', route: 'transfer', ...opened })

export async function findHolder(code: string) {
  await button('Search employees').click()
  await page.getByLabelText('Name or code').fill(code)
  await button(new RegExp(code)).click()
  await expect.element(shownPosition()).toBeVisible()
}

export async function act(action: string) {
  await button('Actions').click()
  await button(action).click()
}

/** Chooses from a search field. */
export async function pick(label: string, name: string, typed = name) {
  await control(label).click()
  await control(label).fill(typed)
  // The options of a plain select have the same role, but its own role is combobox: asking for a
  // listbox around them keeps them out.
  await page
    .getByRole('option', { name: new RegExp(`^${name}`) })
    .and(page.getByRole('listbox').getByRole('option'))
    .first()
    .click()
}

/** H1001 opens the form for somebody, and chooses the action type. */
export async function startTransfer(code: string, actionType: string, opened?: Opened) {
  const app = await openTree(opened)
  await findHolder(code)
  await act('Transfer or promotion')
  await control('Action Type').selectOptions(actionType)
  await expect.element(control('Effective date')).toBeVisible()
  return app
}

/** The place of the 23 vacant positions. */
export async function choosePlace(assignment = 'Regular') {
  await control('Assigned position type').selectOptions(assignment)
  await pick('Circle', 'Pune')
  await pick('Branch', 'Hinjewadi')
  await pick('Department', 'Quality')
}

export async function chooseTarget(code: string, list = 'Vacant positions') {
  await button(list).click()
  // The space after the code keeps a longer code with the same beginning from matching.
  await page.getByRole('radio', { name: new RegExp(`^${code} `) }).click()
  await button(`Select ${code}`).click()
  // `list` names both the button and the dialog that it opens, which has to be gone before the
  // form is used again.
  await expect.element(dialog(list)).not.toBeInTheDocument()
}

export async function reviseSalary(ctc: string) {
  await control('Salary change').click()
  await button('Revise salary').click()
  await control('Annual CTC').fill(ctc)
  await button('Generate').click()
  await button('Save').click()
  await told('Successfully updated')
}

export async function submit() {
  await page.getByRole('checkbox', { name: /I confirm/ }).click()
  await button('Submit').click()
  await expect.element(page.getByText('The transfer request has been sent for approval.')).toBeVisible()
}

/** Opens a request's popup from the inbox, by one of its card's buttons. */
export async function openTransfer(request: string, opened: Opened, by = 'View') {
  const app = await openApp({ as: 'M1001', route: 'approvals', ...opened })
  // The name goes on with a number, and any number will do.
  await button(/^Transfer \d/).click()
  await pressInCard(request, by)
  await expect.element(dialog('Transfer')).toBeVisible()
  return app
}
