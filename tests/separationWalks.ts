/*
 * Steps for resignations and their letters: moving through the menu and tabs, filling the form,
 * attaching and reading files, and deciding on a request. Files pass through `fakeDevice`, which
 * hands over the file to attach and records what was saved and opened. That record is shared, so
 * `read` compares it with its own earlier count.
 */
import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { openApp } from './openApp'
import { control } from './positionWalks'
import { pressInCard } from './scrollTo'
import { button, told } from './taps'

export { button, control, told }

type Opened = NonNullable<Parameters<typeof openApp>[0]>

export const region = (name: string) => page.getByRole('region', { name })

/**
 * Polls, since the address may change only some time after the tap.
 */
export const at = (address: string) => expect.poll(() => location.hash).toBe(`#${address}`)

export const separationTab = (name: string) =>
  page.getByRole('navigation', { name: 'Separation' }).getByRole('button', { name })

export async function fromMenu(entry: string) {
  await button(/menu$/i).first().click()
  await page.getByRole('dialog').getByRole('link', { name: entry }).last().click()
}

export async function choose(label: string, name: string) {
  // The entries may come later than the field.
  await expect.element(control(label).getByRole('option', { name })).toBeInTheDocument()
  await control(label).selectOptions(name)
}

export const holds = (label: string, value: string) => expect.element(control(label)).toHaveValue(value)

export async function attach(label: string, name: string) {
  fakeDevice.file = new File([name], name, { type: 'application/pdf' })
  const group = page.getByRole('group', { name: label })
  // Fits a first file as well as one that takes another's place.
  await button(/^(Attach a|Replace the) file/, group).click()
  await expect.element(button(`Remove ${name}`, group)).toBeVisible()
}

/** Downloads a letter, opens it, and gives the text of the file that opened. */
export async function read(letter: string, index = 0) {
  // The pattern takes both endings, so `own` still finds the button when its name turns from
  // Download to View.
  const own = button(new RegExp(`^${letter}.*(Download|View)$`)).nth(index)
  await own.click()
  await expect.element(own).toHaveAccessibleName(/View$/)
  // Counted after the download and before the second tap, so that the wait below is for one more
  // opened file.
  const before = fakeDevice.opened.length
  await own.click()
  await expect.poll(() => fakeDevice.opened.length).toBe(before + 1)
  return fakeDevice.saved.findLast(({ name }) => `file:///${name}` === fakeDevice.opened.at(-1))!.file.text()
}

/** Opens a card of the inbox, or of the list on show. */
export async function view(title: string, opened?: Opened) {
  // Without `opened` the page on show is used, and there is no app to give back.
  const app = opened && (await openApp({ route: 'approvals', ...opened }))
  await pressInCard(title, 'View')
  return app!
}

export async function decide(choice: 'Accept' | 'Reject') {
  await button(choice).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Ok' }).click()
}

/** E1001 of DEMO resigns on Monday 28 December, which gives 25 February. */
export async function fillResignation() {
  await choose('Separation type', 'Resignation')
  await choose('Reason', 'Higher studies')
  await control('Date of resignation').fill('2026-12-28')
  // 25 February is 59 days after 28 December: 3 in December, 31 in January and 25 more.
  await holds('Last working day', '2027-02-25')
  await page.getByRole('checkbox', { name: /^I resign/ }).click()
}
