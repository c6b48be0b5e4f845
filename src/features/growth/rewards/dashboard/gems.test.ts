/*
 * Walks through the gems' dashboard in a real browser, with a suite that answers in place of the
 * servers. The tests open the dashboard as some employee, act through labels and roles as a user
 * would, and then check both what is on the screen and what the suite was asked. On the way they
 * make the suite fail, change its rows, add gems or move its clock. Most waits are polls, because
 * lists and popups fill in after the tap that caused them.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { launch } from '#features/home/menu/launch'
import { giftsOf } from '#suite/growth/rewards/badges'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { comeBack } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { cards, confirmWith, expectAlert, pickColleague } from '#tests/rewardWalks'
import { scrollTo } from '#tests/scrollTo'
import { button } from '#tests/taps'

const choose = (label: string, option: string) => page.getByLabelText(label).selectOptions(option)
const giving = page.getByRole('dialog', { name: 'Give a gem' })
/**
 * Runs of white space become one space, so that a pattern can span the line breaks of the
 * templates.
 */
const texts = () =>
  cards()
    .elements()
    .map(card => card.textContent.replace(/\s+/g, ' '))

/**
 * A suite from an earlier call keeps its data, so a second employee can see what the first one
 * gave. The wait for a first card means that a test starts with a filled list.
 */
async function openGems(as: string, suite?: Suite) {
  const app = await openApp({ as, company: 'AMBRA', route: 'changePassword', suite })
  await launch('showRnrNewDashboard')
  await expect.element(cards().first()).toBeVisible()
  return app
}

/** Waits until the list shows entries, all of which fit. */
const expectOnly = (fitting: RegExp) =>
  expect.poll(() => texts().length > 0 && texts().every(text => fitting.test(text))).toBe(true)

test('a gem for a colleague found by filters lowers the allowance, and the receiver saves its certificate', async () => {
  const { suite } = await openGems('E1001')
  await button('Gifted').click()
  await button('Give a gem').click()
  await expect.element(giving).toHaveTextContent(/In hand Pearl.*Unlimited/)
  await choose('Gem', 'Ruby')
  // One Ruby is left to give. The same status reads 0 at the end of this walk, after the gem has
  // been given.
  await expect.element(giving.getByRole('status').first()).toHaveTextContent('1')

  await giving.getByRole('button', { name: 'Filters' }).click()
  await expect.element(button(/Rahul Desai E1002/)).toBeVisible()
  await choose('Cadre', 'Officers')
  await button('Apply').click()
  await expect.element(button(/Rahul Desai E1002/)).not.toBeInTheDocument()
  await expect.element(button(/Anita Joseph E1003/)).toBeVisible()
  await choose('Circle', 'Mumbai')
  await choose('Scale', 'Scale I')
  await page.getByRole('combobox', { name: 'Designation' }).fill('Quality')
  await page.getByRole('option', { name: 'Quality Analyst' }).click()
  await button('Apply').click()
  await expect.element(page.getByRole('dialog', { name: 'Filters (3)' })).toBeVisible()
  // The pattern finds colleagues by the code in their label, such as E1003. The filters together
  // must leave a single one.
  await expect.poll(() => button(/ [EMH]10\d\d/).elements()).toHaveLength(1)
  await button(/Anita Joseph E1003/).click()

  await expect.element(giving).toHaveTextContent(/Branch\s*Fort/)
  await expect.element(button('Submit')).toBeDisabled()
  await page.getByLabelText('Reason').fill('a spotless audit')
  await choose('Gem', 'Pearl')
  // Another gem would drop the reason that was typed, so the form asks first. Keep leaves Ruby in
  // hand, while Discard further down empties the reason along with the colleague.
  await button('Keep').click()
  await expect.element(giving).toHaveTextContent(/In hand Ruby/)
  await button('Remove Anita Joseph').click()
  await button('Discard').click()
  await pickColleague('Anita')
  await expect.element(page.getByLabelText('Reason')).toHaveValue('')
  await page.getByLabelText('Reason').fill('a spotless audit')
  // Drawing the certificate fails here, and the gem must count as given all the same.
  suite.trouble('downloadCertificate', { status: 500 })
  await button('Submit').click()
  await expect.element(page.getByText('Anita has received your Ruby.')).toBeVisible()
  await expect.element(giving).not.toBeInTheDocument()
  await expect.element(cards('a spotless audit')).toBeVisible()
  // 'true' tells the request that draws the picture from the one for the PDF's address, which goes
  // to the same service.
  expect(suite.last('downloadCertificate')).toMatchObject({ IsImage: 'true' })
  await button('Give a gem').click()
  await choose('Gem', 'Ruby')
  await expect.element(giving.getByRole('status').first()).toHaveTextContent('0')

  // Without the receiver's code an entry can't be recognised as the user's own. It must still open
  // for Anita, because her list holds what she received.
  suite.alter('rnrGetMyBadgesWithReaction', rows => {
    for (const { receiver } of rows) delete receiver.employeeCode
  })
  await openGems('E1003', suite)
  await expect.element(page.getByRole('heading', { name: 'December 2026' })).toBeVisible()
  await button(/Priya Nair awarded Ruby gem to Anita Joseph for a spotless audit/).click()
  await confirmWith(/^Download Certificate/)
  // The file is saved some time after the tap, hence the poll. Its text shows that it is the
  // certificate of this very gem.
  await expect
    .poll(() => fakeDevice.saved[0]?.file.text())
    .toContain('Priya Nair awarded Ruby to Anita Joseph')
})

test('the first gem of a financial year shows at once', async () => {
  const { suite } = await openGems('M1001')
  await button('Gifted').click()
  // An older year is chosen on purpose: the new gem would stay out of sight if that choice
  // outlived the giving.
  await choose('Financial year', '2025-2026')
  // 3 April 2027 lies in the financial year 2027-2028, which the dashboard didn't list when it
  // opened. The years have to be fetched again for the last check to hold.
  suite.setTime(Date.parse('2027-04-03T11:00+05:30'))
  await button('Give a gem').click()
  await choose('Gem', 'Pearl')
  await pickColleague('Anita')
  await page.getByLabelText('Reason').fill('a new beginning')
  await button('Submit').click()
  await expect.element(cards('a new beginning')).toBeVisible()
  await expect.element(page.getByLabelText('Financial year')).toHaveValue('2027-2028')
})

test('an answer without a request id is a refusal, and the form stays', async () => {
  const { suite } = await openGems('E1001')
  await button('Give a gem').click()
  await pickColleague('Rahul')
  // One character more than the 120 that the form counts to. The form still sends it, and the
  // count of 121 / 120 at the end proves that the text outlived the refusal.
  await page.getByLabelText('Reason').fill('x'.repeat(121))
  // The reply has a message but no request id, and the message must reach the user as an alert.
  suite.trouble('rnrAllocateBadge', { reply: { code: 1, data: { outputMessage: 'The cycle is closed.' } } })
  await button('Submit').click()
  await expectAlert('The cycle is closed.')
  await button('Close').click()
  await button('Keep').click()
  await expect.element(giving).toHaveTextContent('121 / 120')
  // A refused gem has no certificate to draw.
  expect(suite.asked('downloadCertificate')).toEqual([])
})

test('year, direction, dates, gem, role, time frame and search narrow the gems together', async () => {
  const { suite } = await openGems('E1001')
  await expect.element(page.getByLabelText('Financial year')).toHaveValue('2026-2027')
  await expectOnly(/to Priya Nair/)
  await button('Gifted').click()
  await choose('Financial year', '2025-2026')
  // A financial year runs from April to March, so 2025-2026 holds days of 2025 and of the first
  // three months of 2026.
  await expectOnly(/Priya Nair awarded.*(2025|(Jan|Feb|Mar) 2026)/)

  await choose('Financial year', 'All')
  await button('Date range').click()
  await page.getByLabelText('From').fill('2026-12-01')
  // The suite's today. A range with just a first day is filled up to it.
  await expect.element(page.getByLabelText('To')).toHaveValue('2026-12-26')
  await expectOnly(/Dec 2026/)
  // Counted before the dates are turned round, to prove that a reversed range sends no request.
  const asked = suite.asked('rnrGetMyBadgesWithReaction').length
  await page.getByLabelText('To').fill('2026-11-01')
  await expect.element(page.getByText('From date cannot be after to date.')).toBeVisible()
  expect(suite.asked('rnrGetMyBadgesWithReaction')).toHaveLength(asked)
  // The second tap hides the dates and clears them, so the steps below start without a range.
  await button('Date range').click()

  await button('Earned').click()
  // The tapped tile counts as one filter, which is why the button then reads 1.
  await button(/^Emerald ×/).click()
  await expectOnly(/Emerald/)
  await button('Filters: 1').click()
  // Pearl takes the place of the tapped Emerald, and 6 months that of 3 months. With the role that
  // makes three filters, not five.
  for (const chip of ['Pearl', 'Last 3 months', 'Last 6 months', 'Plant Manager', 'Apply'])
    await confirmWith(chip)
  await expect.element(button('Filters: 3')).toBeVisible()
  await expectOnly(/Sanjay Kulkarni awarded Pearl/)
  await page.getByLabelText('Search activities').fill('nowhere')
  await expect.element(page.getByText('No gems found')).toBeVisible()
  expect(suite.last('rnrGetMyBadgesWithReaction')).toMatchObject({
    badgeIds: '1',
    timeStampIds: '6',
    givenOrReceived: '2',
  })
})

test('the month stays in sight, and another view keeps every row that has come', async () => {
  const { suite } = await openGems('E1001')
  await choose('Financial year', 'All')
  await button('All').click()
  await scrollTo(cards().nth(23))
  const months = page.getByRole('heading', { level: 2, name: /20\d\d$/ })
  const tops = () => months.elements().map(month => month.getBoundingClientRect().top)
  const readOn = () => {
    // Scrolls until the entry under the first month begins 56 pixels below the window's top. The
    // heading's own top must then be 56 too, which shows that it sticks there instead of scrolling
    // away. Once settled, a further call scrolls by 0.
    const [month] = months.elements()
    window.scrollBy(0, month!.nextElementSibling!.getBoundingClientRect().top - 56)
    return tops()[0]
  }
  await expect.poll(readOn).toBe(56)

  // Rows still on their way would change the counts that are compared below.
  await untilCalm(suite)
  // Cards and requests together: a change of view may neither lose rows nor ask for them again.
  const come = () => [cards().elements().length, suite.asked('rnrGetMyBadgesWithReaction').length]
  const before = come()
  for (const view of ['List', 'Certificate']) {
    await button(view).click()
    await expect.element(button(view)).toHaveAttribute('aria-pressed', 'true')
    // Just the headings inside the window count here.
    await expect.poll(() => tops().filter(top => top > 0 && top < innerHeight)).toEqual([])
    await expect.poll(come).toEqual(before)
    await button('Timeline').click()
    await expect.element(months.first()).toBeInTheDocument()
  }
})

test('a gem that opens a month leaves what is read below it in its place', async () => {
  const { suite } = await openGems('E1001')
  await choose('Financial year', 'All')
  await button('All').click()
  await expect.element(cards().nth(9)).toBeInTheDocument()
  const read = cards().nth(5).element()
  read.scrollIntoView({ block: 'center' })
  await untilCalm(suite)
  // Measured once nothing is loading any more, since later rows or pictures could move the card by
  // themselves.
  const { top } = read.getBoundingClientRect()
  const gems = giftsOf(suite.company('AMBRA'))
  const own = gems.find(({ receiver }) => receiver.code === 'E1001')!
  // A copy of a gem that Priya received, with its own id and a date in a new month. It brings both
  // a card and a heading above the one being read.
  gems.push({ ...own, id: 900, time: Date.parse('2027-01-02') })
  await comeBack(suite)
  await expect.element(page.getByRole('heading', { name: 'January 2027' })).toBeInTheDocument()
  // With -1 digits the two may differ by less than 5 pixels.
  expect(read.getBoundingClientRect().top).toBeCloseTo(top, -1)
})

test('a gem whose answer got lost is given once', async () => {
  const { suite } = await openGems('E1001')
  await button('Give a gem').click()
  await choose('Gem', 'Ruby')
  await pickColleague('Anita')
  await page.getByLabelText('Reason').fill('a spotless audit')
  // The request arrives but its answer doesn't. The form must close as after a success, and a
  // second request would give the gem twice.
  suite.trouble('rnrAllocateBadge', { isLost: true })
  await button('Submit').click()
  await expect.element(giving).not.toBeInTheDocument()
  expect(suite.asked('rnrAllocateBadge')).toHaveLength(1)
})
