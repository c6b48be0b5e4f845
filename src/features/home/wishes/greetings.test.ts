/*
 * Checks that the greetings at home and on their own page share the chosen tab and know of each
 * other's wishes, and that the month loads past its first page.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { button, sees } from '#tests/taps'

beforeEach(longScreen)

const atHome = page.getByRole('region', { name: 'Greetings' })

// Each company has its own request for the wishes, named by key, but both must send the same
// query.
test.each([
  ['DEMO', 'getWishesData'],
  ['AMBRA', 'getWishesDataForAmbra'],
])("in %s the page starts on home's tab, and the month pages on past ten", async (company, key) => {
  const { suite } = await openApp({ as: 'M1001', company })
  await atHome.getByRole('button', { name: 'This month' }).click()
  await atHome.getByRole('link', { name: 'See all' }).click()
  await expect.element(page.getByRole('heading', { name: 'Greetings' })).toBeVisible()
  await expect.element(button('This month')).toHaveAttribute('aria-pressed', 'true')
  // This colleague is not among the first ten, so reaching the row needs page 2.
  await scrollTo(button('Lakshmi Iyer Birthday, 27 Dec'))
  expect(suite.asked(key).map(({ query }) => query)).toContainEqual({
    Date: '2026-12-26',
    PageIndex: '2',
    PageSize: '10',
    FullMonthRecords: 'true',
  })
})

test('who was wished on the page cannot be wished again there or at home, which keeps the tab', async () => {
  await openApp({ as: 'M1001', route: 'wishes' })
  await button('Tomorrow').click()
  await button('Lakshmi Iyer Birthday').click()
  // The birthday is tomorrow, and the dialog has to say that the mail does not wait for it.
  await sees('It is mailed at once, not on 27 Dec.')
  await page.getByRole('dialog').getByRole('button', { name: 'Send' }).click()
  await expect.element(page.getByText('Message sent successfully.')).toBeVisible()
  await button('Lakshmi Iyer Birthday Sent').click()
  await expect.element(page.getByText('You already wished Lakshmi Iyer')).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button').click()

  navigate('home')
  // Tomorrow is not tapped again here: finding the birthday shows that home kept the tab.
  await atHome.getByRole('button', { name: 'Lakshmi Iyer Birthday' }).click()
  await expect.element(page.getByText('You already wished Lakshmi Iyer')).toBeVisible()
})
