/*
 * Runs the app in a real browser to check where a page stands after a link and after "back". The
 * first test leaves a list far down, notes where one card is on the screen, and goes back to it by
 * three ways, the last of them cut short by a key. The second holds an answer back and looks at
 * the page meanwhile.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { addRequest, requestsOf } from '#suite/requests'
import { openApp } from '#tests/openApp'
import { navigate } from './pages'

const heading = page.getByRole('banner').getByRole('heading')

async function readHolidays() {
  navigate('holiday_list')
  await expect.element(heading).toHaveTextContent('Holiday List')
  // Once this reads 0, `changePlace` has already noted the place of the page before, which it does
  // ahead of scrolling up.
  await expect.poll(() => scrollY).toBe(0)
}

test('"back" leads to where one was, also in a list that comes page by page; a link leads to the top', async () => {
  const { suite } = await openApp({
    as: 'M1001',
    route: 'approvals',
    prepare: suite => {
      const company = suite.company('DEMO')
      requestsOf(company).length = 0
      for (let day = 1; day <= 30; day++)
        addRequest(company, {
          employee: 'E1001',
          module: 'LMS',
          subModule: '11',
          applied: Date.UTC(2026, 2, 1, 0, day),
          from: `2026-04-${String(day).padStart(2, '0')}`,
          to: `2026-04-${String(day).padStart(2, '0')}`,
          days: 1,
          // Cards of several heights: none can be guessed.
          details: { name: `Leave ${'for a wedding '.repeat(day % 7)}`, dayPart: 'Full Day' },
        })
    },
  })
  const row = page.getByRole('article').filter({ hasText: ' 26 April' })
  // Infinity while the card isn't drawn, so that `moveOn` goes on scrolling until its rows have
  // come.
  const placeOf = () => Math.round(row.query()?.getBoundingClientRect().top ?? Infinity)
  // A finger moves a list bit by bit.
  const moveOn = () => {
    if (placeOf() > 500) scrollBy(0, 150)
    return placeOf()
  }
  await expect.poll(moveOn, { interval: 20 }).toBeLessThan(500)
  const place = placeOf()
  const inbox = () => expect.element(heading).toHaveTextContent('Pending Actions')
  const isBack = async () => {
    await inbox()
    // The place can be right for a moment while rows still come, so it is measured again once
    // `is-returning` has gone.
    await expect.poll(placeOf).toBe(place)
    // Nothing moves it any more.
    await expect.poll(() => document.documentElement.className).toBe('')
    expect(placeOf()).toBe(place)
  }
  await readHolidays()
  history.back()
  await isBack()

  await readHolidays()
  // A link makes a new step of the history, for which no place is kept, though the page is the
  // same.
  navigate('approvals')
  await inbox()
  await expect.element(page.getByRole('article').first()).toBeVisible()
  expect(scrollY).toBe(0)
  history.back()
  await expect.element(heading).toHaveTextContent('Holiday List')
  history.back()
  await isBack()

  await readHolidays()
  const answer = suite.hold('getApprovalList')
  history.back()
  await inbox()
  // A key ends the return, so the answer that comes afterwards must not pull the page down to the
  // old place.
  await userEvent.keyboard('{PageDown}')
  answer()
  await expect.element(page.getByRole('article').first()).toBeVisible()
  expect(scrollY).toBeLessThan(900)
})

test('a page to which "back" leads is in sight while its answers are on their way', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  await expect.element(page.getByText('Christmas')).toBeInTheDocument()
  scrollTo(0, 100)
  // A page left at 0 would start no return, and the test would show nothing.
  await expect.poll(() => scrollY).toBe(100)
  navigate('settings')
  await expect.element(heading).toHaveTextContent('Settings')
  suite.hold('getHolidayList')
  history.back()
  await expect.element(heading).toHaveTextContent('Holiday List')
  await expect.element(page.getByRole('main').getByRole('status')).toBeInTheDocument()
  // Without this option a page made transparent by its opacity would still count as visible.
  expect(page.getByRole('main').element().checkVisibility({ opacityProperty: true })).toBe(true)
})
