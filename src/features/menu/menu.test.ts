/*
 * Takes one user through the menu in a browser: opening it, searching, following a link and then
 * looking at what was counted as used.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '../../../tests/openApp'
import { usedLast } from './entries'

const menu = page.getByRole('dialog', { name: 'Menu' })
/**
 * Without exact the name would match as a part and in either case, so "Close menu" would fit too.
 */
const openMenu = () => page.getByRole('button', { name: 'Menu', exact: true }).click()
const entriesShown = () =>
  [...document.querySelectorAll('.menu > :is(a, button), .menu .tile')].map(entry =>
    entry.textContent!.trim(),
  )

test('finds an entry, opens it and counts it as used', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list', now: '2026-03-17T06:00Z' })
  await openMenu()
  await expect.element(menu).toHaveFocus()
  await expect.element(menu).toHaveTextContent('Priya Nair')
  await expect.element(menu).toHaveTextContent('Last login 16 March')

  await menu.getByRole('searchbox').fill(' HOLI ')
  expect(entriesShown()).toEqual(['Holiday List'])
  // As a regular expression x*y would match the y in "Holiday", so an empty result is right only
  // if the text is searched for literally.
  await menu.getByRole('searchbox').fill('x*y')
  await expect.element(menu).toHaveTextContent('Nothing found')
  await menu.getByRole('searchbox').fill('')
  await menu.getByRole('link', { name: 'Holiday List' }).click()

  await expect.element(menu).not.toBeInTheDocument()
  expect(usedLast().map(({ trigger }) => trigger)).toEqual(['showHolidayList'])
})
