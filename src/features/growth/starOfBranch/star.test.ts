/*
 * Walks through the star of the branch in the browser as different employees: nominating, giving
 * opinions, nominating again, and leafing through the months. `tapTile` opens the app as somebody
 * and presses "Nominate"; handing the same `suite` to the next call lets that person meet what the
 * one before has done. `suite.trouble` makes a chosen request fail, and `suite.last` and
 * `suite.asked` show what was sent. A table of cases for `calendarMonth` closes the file.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import type { Suite } from '#suite/suite'
import { answer, pick } from '#tests/awardWalks'
import { openApp } from '#tests/openApp'
import { picture } from '#tests/pictures'
import { button, card, sees, tab } from '#tests/taps'
import { calendarMonth } from './rules'

const remark = page.getByRole('textbox', { name: 'Remark' })
const ownOpinion = page.getByRole('region', { name: 'Your opinion' })
const category = (name: string) => page.getByRole('checkbox', { name })

/**
 * Returns the whole app, for the test that also needs `online`. The others use `tapTile`, which
 * keeps the suite alone.
 */
async function tapTileOf(as: string, suite?: Suite) {
  const app = await openApp({ as, company: 'AMBRA', route: 'rnrEomList', suite })
  await page.getByRole('navigation', { name: 'Rewards' }).getByRole('button', { name: 'Nominate' }).click()
  return app
}

const tapTile = async (as: string, suite?: Suite) => (await tapTileOf(as, suite)).suite

/**
 * The navigation has a button of the same name, so the last one on the page is the form's.
 */
const send = () => page.getByRole('button', { name: 'Nominate' }).last().click()

/**
 * Fills in everything the form insists on. The picture is left out, as a nomination may go without
 * one.
 */
async function fill(name: string) {
  await pick('Name or code', name)
  await category('Recovery').click()
  await category('Compliance').click()
  await remark.fill('Closed the oldest cases.')
}

async function addPicture() {
  // Has to be set before the press, which takes whatever photo the fake device holds.
  fakeDevice.photo = picture('photo.jpg')
  await button('Take a photo').click()
  await sees('photo.jpg')
}

test('a panel chooses its star, and nominating again starts the opinions afresh', async () => {
  const suite = await tapTile('M1001')
  await button('Fort Branch Code: 4101').click()
  await sees('Employee Name')
  // Sent while empty, the form must name all three missing things at once.
  await send()
  for (const fault of ['an employee', 'at least one category', 'a remark']) await sees(`${fault}.`)
  await fill('Priya Nair')
  await addPicture()
  expect(fakeDevice.photoChoice).toMatchObject({ quality: 90, width: 1024, height: 1024 })
  // The trouble marked `isLost` must not keep the page from ending on the finished nomination.
  suite.trouble('nominateEoM', { isLost: true })
  await send()
  await answer('Nominate')
  await expect.element(button('Nominate again')).toBeVisible()
  await button('Star of the branch').click()
  // A nomination alone makes no star: the month stays empty until the panel's opinions are in.
  await sees('No star for this month')

  // The same suite goes on, so this member finds the nomination just made and is asked for an
  // opinion instead of getting the form.
  await tapTile('E1003', suite)
  await sees('Give your opinion for star of the branch for the month of December 2026')
  await expect.element(category('Recovery')).toBeChecked()
  // The categories not chosen are shown too, but can't be changed here.
  await expect.element(category('Business growth')).toBeDisabled()
  await button(/Download$/).click()
  await answer('Close')
  // The download is compared by size with the picture that the nominator attached.
  expect(fakeDevice.saved[0]!.file.size).toBe(picture('photo.jpg').size)
  // Disagreeing without a remark is stopped by the form, before any request.
  await button('Disagree').click()
  await sees('Please say why you disagree.')
  // Leaving straight after the stopped press must bring no question about discarding, because a
  // press alone doesn't count as an entry.
  await button('Star of the branch').click()
  await sees('No star for this month')
  history.back()
  // Tags in the remark have to come out as the typed characters; the next member's popup is
  // checked for exactly this text.
  await remark.fill('<b>Too</b> early.')
  suite.trouble('giveEoMOpinion', { isLost: true })
  await button('Disagree').click()
  await expect.element(ownOpinion).toHaveTextContent('Disagreed')

  await tapTile('E1002', suite)
  await tab('Anita Joseph').click()
  await button('Read the remark').click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('<b>Too</b> early.')
  await answer('Close')
  await button('Agree').click()
  await expect.element(ownOpinion).toHaveTextContent('Agreed')
  await button('Star of the branch').click()
  // The star appears after this last opinion, although one member has disagreed.
  await expect.element(card('Priya Nair')).toHaveTextContent(/Fort.*Recovery.*Compliance/)

  await tapTile('M1001', suite)
  await button(/^Fort/).click()
  // Checked before nominating again, so that "Pending" further down proves the opinion was reset
  // and not merely never given.
  await expect.element(page.getByRole('tabpanel', { name: 'Rahul Desai' })).toHaveTextContent('Agreed')
  await button('Nominate again').click()
  await fill('Imran Sheikh')
  // This failure brings the fixed text of `postNomination` and a Retry, which sends the same
  // nomination again.
  suite.trouble('nominateEoM', { status: 500 })
  await send()
  await answer('Nominate')
  await sees('Unable to fetch employee list, please try again.')
  await button('Retry').click()
  await expect.element(page.getByRole('tabpanel', { name: 'Rahul Desai' })).toHaveTextContent('Pending')
  // No picture was added this time, and the first nomination's must not come along.
  expect(suite.last('nominateEoM')).toMatchObject({ employeeCode: 'E1006', attachmentName: '' })
})

test('a nomination that meets no network is sent by Retry', async () => {
  const { suite, online } = await tapTileOf('M1001')
  await button(/^Fort/).click()
  await fill('Imran Sheikh')
  // Removing the choice gives back the search field with the focus in it. The categories and the
  // remark are not filled in again, so they must outlast the change of employee.
  await button('Remove Imran Sheikh').click()
  await expect.element(page.getByRole('combobox')).toHaveFocus()
  await pick('Name or code', 'Priya Nair')
  online(false)
  await send()
  await answer('Nominate')
  await sees('Check your network connection and try again.')
  online(true)
  await button('Retry').click()
  await expect.element(button('Nominate again')).toBeVisible()
  // Only the send after coming back online reached the server, and it carries the second choice,
  // Priya Nair, not the removed one.
  expect(suite.asked('nominateEoM')).toHaveLength(1)
  expect(suite.last('nominateEoM').employeeCode).toBe('E1001')
})

test('a picture stays with its branch’s form, and the remark has its limit', async () => {
  const suite = await tapTile('M1001')
  await button(/^Fort/).click()
  // Added to the form for Fort and then given up with "Discard". The opinion for branch 4102 at
  // the end must go out without it.
  await addPicture()
  await page.getByRole('navigation', { name: 'Rewards' }).getByRole('button', { name: 'Nominate' }).click()
  await button(/^Kothrud/).click()
  await answer('Discard')
  await sees('Arjun Rao')
  // The limit is 500: 499 characters leave one, 501 are refused, and exactly 500 are accepted even
  // though the counter already shows its warning at 0.
  await remark.fill('a'.repeat(499))
  await sees('1 characters remaining')
  await remark.fill('a'.repeat(501))
  await button('Agree').click()
  await sees('The remark is too long.')
  await remark.fill('a'.repeat(500))
  await sees('0 (character limit exceeded)')
  await button('Agree').click()
  await expect.element(ownOpinion).toHaveTextContent('Agreed')
  expect(suite.last('giveEoMOpinion')).toMatchObject({ branchId: 4102, attachmentName: '' })
})

test('the month page starts on the rewards calendar’s month, and names the month on show', async () => {
  // Changes the rewards calendar in the configuration reply. It is used before the app opens and
  // again while it runs.
  const calendarAt = (suite: Suite, calenderMonth: string) =>
    suite.alter('GetDashboardConfiguration', data => {
      data.badgeCalender = [{ calenderMonth, calenderYear: '2026' }]
    })
  const { suite } = await openApp({
    as: 'E1001',
    company: 'AMBRA',
    route: 'rnrEomList',
    prepare: suite => calendarAt(suite, 'JANUARY'),
  })
  await sees('January 2026')
  await sees('Kothrud')
  suite.trouble('getEOMList', { status: 500 })
  // Going back from January has to change the year as well: the request that follows asks for
  // month 12 of 2025.
  await button('Previous month').click()
  await button('Retry').click()
  await sees('Kothrud')
  await sees('December 2025')
  expect(suite.last('getEOMList')).toEqual({ monthNumber: '12', year: '2025' })

  // The app stays open, and the calendar goes on.
  calendarAt(suite, 'FEBRUARY')
  // Leaving the page and coming back makes it start afresh, which is when the changed calendar has
  // to be noticed.
  navigate('rnrLiveFeed')
  await button('Star of the branch').click()
  await sees('February 2026')
})

test.each([
  [undefined, '2026-12'],
  [{ calenderMonth: 'March', calenderYear: '' }, '2026-03'],
  [{ calenderMonth: 'Chaitra', calenderYear: '2025' }, '2025-12'],
])('the calendar %j means the month %s', (cycle, month) => {
  // Month and year fall back separately. With today at 2026-12-26, no calendar gives 2026-12,
  // March without a year gives 2026-03, and a month name that isn't recognised keeps its year 2025
  // and takes today's month 12.
  expect(calendarMonth(cycle, '2026-12-26')).toBe(month)
})
