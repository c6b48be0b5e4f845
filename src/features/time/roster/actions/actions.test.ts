/*
 * Drives the roster's actions in a real browser against a simulated company, from choosing people
 * to the message that ends each action. The helpers open the page at a fixed time, tick people,
 * fill in the days and read the closing message. Most expectations look at the screen; `suite`
 * shows what was asked of the servers and can make a call fail, wait or answer differently. What
 * was really planned is read from the employee's own month, so a success message alone doesn't
 * pass for a change.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { takeBackEntries, unsentEntries } from '#frame/unsent'
import { personOf } from '#suite/company'
import type { Suite } from '#suite/suite'
import { monthOf } from '#suite/time/attendance'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'
import { refreshRoster } from '../store'

/**
 * A locator searches anew at each use, so this one serves whichever popup is open at the time.
 */
const dialog = page.getByRole('dialog')

/**
 * The fixed time makes 17 March 2026, a Tuesday, today; the dates in the tests are chosen around
 * it.
 */
const open = (company = 'DEMO', as = 'M1001', now = '2026-03-17T06:00Z') =>
  openApp({ as, company, route: 'mark_attendance', now })

async function choose(...names: string[]) {
  await button('Multi Select').click()
  for (const name of names) await page.getByRole('checkbox', { name }).click()
}

async function apply(from: string, to: string) {
  await dialog.getByLabelText('From').fill(from)
  await dialog.getByLabelText('To').fill(to)
  await button('Apply').click()
}

/**
 * Messages have the role alertdialog, which keeps them apart from the popup in `dialog`. Ok must
 * be pressed before the test can go on with the page.
 */
async function told(title: string, message: string) {
  await expect.element(page.getByRole('alertdialog', { name: title })).toHaveTextContent(message)
  await button('Ok').click()
}

/** As her own calendar gets them. */
function priyasDays(suite: Suite, first: number, last: number) {
  // Both days count from 1 and are included: 17 and 25 cut out slice(16, 25), nine days. Only
  // March is read, so later days can't be checked with this. "Second shift" is shortened to
  // "Second".
  const company = suite.company('DEMO')
  const days = monthOf(company, personOf(company, 'E1001'), '2026-03-01').attendance.slice(first - 1, last)
  return days.map(({ result, shiftName }) => (result === 'WO' ? 'off' : shiftName.split(' ')[0]))
}

test('a chip gives its shift at once: to some, to nobody, and never in the past', async () => {
  const { suite } = await open()
  const night = button(/^Night shift \d+$/)
  await choose('Priya Nair', 'Kavya Reddy')
  // Takes the count off the chip's label: "Night shift 3" loses its text and leaves 3.
  const before = Number.parseInt(night.element().textContent!.replace(/\D+/, ''), 10)
  await night.click()
  await expect.element(dialog).toHaveTextContent('2 Employees, 17 Mar 2026')
  await button('Apply').click()
  // Two people were sent but one is refused, so the count grows by one and not by two.
  await expect.element(page.getByText(`Night shift ${before + 1}`)).toBeInTheDocument()
  const reason = 'Kavya Reddy is a trainee and may not work nights.'
  await told('Error', `${reason} All others have the new shift.`)
  await expect.element(button('Teams')).toBeVisible()

  // With the trainee alone nobody gets the shift, so the whole action ends in an error.
  await choose('Kavya Reddy')
  await night.click()
  await button('Apply').click()
  await told('Error', 'Kavya Reddy is a trainee')

  await button('Previous day').click()
  await choose('Priya Nair')
  await night.click()
  await told('Notice', 'Days before today cannot be changed.')
  // The page still stands on the day before, which is past, so the form opens without a date and
  // doesn't move to today unasked.
  await button('Apply Shift').click()
  await expect.element(dialog.getByLabelText('From')).toHaveValue('')
  // The two night shifts applied above; the tap on the past day was stopped before any request.
  expect(suite.asked('applyRosterShift')).toHaveLength(2)
})

test('a shift, a pattern and weekly offs reach the employee’s own days', async () => {
  const { suite } = await open()
  await choose('Priya Nair')
  await button('Apply Shift').click()
  // The last day lies before the first and no shift is chosen, so both faults must show at once.
  await apply('2026-03-18', '2026-03-17')
  await expect.element(dialog).toHaveTextContent(/Please select a shift.*start date cannot be after/)
  await button('Second shift').click()
  // The refusal holds for one call. The form stays open with its entries, so a second Apply is
  // enough.
  suite.trouble('applyRosterShift', { refuse: 'No' })
  await apply('2026-03-17', '2026-03-18')
  await told('Notice', 'Something went wrong in assigning shift')
  await button('Apply').click()
  await told('Success', 'Shift assign successfully to 1 employees.')

  await choose('Priya Nair')
  await button('Apply Shift Pattern').click()
  await dialog.getByLabelText('Pattern').selectOptions('Three shifts')
  // Starts the cycle at its third shift. The 19th to the 22nd therefore become Night, off, First,
  // Second.
  await button('3. Night shift').click()
  await apply('2026-03-19', '2026-03-22')
  await told('Success', 'Pattern applied successfully.')

  await choose('Priya Nair')
  await button('Weekly Off').click()
  // 26 March is a Thursday and the pattern offered first frees Saturday and Sunday, so there is
  // nothing to change.
  await apply('2026-03-26', '2026-03-26')
  await told('Error', 'Nothing was changed: none of these days is a day off (Saturday and Sunday).')

  await choose('Priya Nair')
  await button('Weekly Off').click()
  await dialog.getByLabelText('Pattern').selectOptions('Midweek')
  await apply('2026-03-24', '2026-05-01')
  await told('Success', 'Weekly off pattern applied successfully.')
  // From the 17th: two days of the plain shift, four of the pattern, then her usual General days,
  // with Wednesday the 25th off through the Midweek pattern.
  expect(priyasDays(suite, 17, 25).join(' ')).toBe('Second Second Night off First Second General General off')
  // The roster is fetched again up to the last planned day, 1 May, written day first. That request
  // follows the message, hence the poll.
  await expect.poll(() => suite.last('fetchRosterDetails').ToDate).toBe('01/05/2026')
})

test('whoever plans weeks for one person leaves the days off', async () => {
  const { suite } = await open()
  await button(/^Priya Nair /).click()
  await button('Apply Shift').click()
  await button('Second shift').click()
  await apply('2026-03-17', '2026-04-16')
  await told('Success', 'Shift assign successfully')
  // Sunday the 22nd lies within the planned weeks and stays off, while the days around it get the
  // new shift.
  expect(priyasDays(suite, 21, 23)).toEqual(['Second', 'off', 'Second'])
})

test('the chosen shift stays chosen when the shifts come anew in another order', async () => {
  const { suite } = await open()
  await choose('Priya Nair')
  await button('Apply Shift').click()
  await button('Second shift').click()
  // Reversing the list moves every shift to another position, so a choice kept by position would
  // now mean a different one.
  suite.alter('fetchShiftWiseResourceCount', reply => {
    reply.Table2.Shifts.reverse()
  })
  // Runs while the form is open, which is when a new order could disturb the choice.
  await refreshRoster()
  await apply('2026-03-17', '2026-03-17')
  await told('Success', 'Shift assign successfully')
  expect(priyasDays(suite, 17, 17)).toEqual(['Second'])
})

test('what was entered for a shift waits for that alone, however many people it is for', async () => {
  await open('DEMO', 'H1001')
  await choose('Select all')
  const to = dialog.getByLabelText('To')
  await button('Apply Shift').click()
  await to.fill('2026-03-20')
  // Taken before Discard, so that the entries can be put back afterwards as if they had never been
  // sent or dropped.
  const left = unsentEntries()
  await button('Close').click()
  await button('Discard').click()

  takeBackEntries(left)
  await button(/^Apply (Shift )?Pattern$/).click()
  // The pattern's form starts with today's date: the 20th was entered for a shift and must not
  // turn up here.
  await expect.element(to).toHaveValue('2026-03-17')
  await button('Close').click()
  await button('Apply Shift').click()
  await expect.element(to).toHaveValue('2026-03-20')
})

test('several people get a rate card that none has, and then a pattern that may fail', async () => {
  const { suite } = await open()
  await choose('Rahul Desai', 'Kavya Reddy')
  // The first try is refused and ends in a notice; the same button then works, so a failed fetch
  // doesn't block the action.
  suite.trouble('getRateCards', { refuse: 'No' })
  await button('Rate Card').click()
  await told('Notice', 'Unable to fetch rate cards')
  await button('Rate Card').click()
  await expect.element(dialog).toHaveTextContent('Kavya Reddy Skilled rate')
  await button('Change rate card').click()
  await page.getByRole('radio', { name: 'Pattern' }).click()
  await page.getByRole('combobox', { name: 'Pattern' }).selectOptions('Three shifts')
  await button('Apply').click()
  await told('Notice', 'Please select a rate card.')
  // Kavya Reddy already has this card. The choice is turned down before anything is sent, as the
  // empty list of requests below shows.
  await dialog.getByLabelText('New rate card').selectOptions('Skilled rate')
  await button('Apply').click()
  await told('Notice', 'Selected rate card already assigned for selected user.')
  expect(suite.asked('changeRateCard')).toEqual([])

  await dialog.getByLabelText('New rate card').selectOptions('Night rate')
  await button('Apply').click()
  // The card goes through and the pattern fails for the trainee, so one message has to tell both.
  // The popup closes all the same, since the card is already changed.
  await told('Error', 'Rate Card applied successfully but Kavya Reddy is a trainee')
  await expect.element(dialog).not.toBeInTheDocument()
})

test('cards that the servers give without their holders are not denied, and the days go on to the next form', async () => {
  const { suite } = await open()
  // Without the employee codes nobody can tell whose card is whose. The cards must still be shown,
  // and nobody may be said to have none.
  suite.alter('getRateCards', cards => {
    for (const card of cards.employeePayGroup) delete card.employeeCode
  })
  await choose('Rahul Desai', 'Kavya Reddy')
  await button('Rate Card').click()
  await expect.element(dialog).toHaveTextContent('Skilled rate')
  await expect.element(dialog).not.toHaveTextContent('No rate card')
  await dialog.getByLabelText('To').fill('2026-04-30')
  await button('Change rate card').click()
  await expect.element(dialog.getByLabelText('New rate card')).toBeVisible()
  // The day was typed in the first popup and has to reach the one that follows it.
  await expect.element(dialog.getByLabelText('To')).toHaveValue('2026-04-30')
})

test('one person is not offered her own card, and a changed card is never sent again', async () => {
  const { suite } = await open()
  await button(/^Priya Nair /).click()
  await button('Rate Card').click()
  // Skilled rate is missing from the choices because it is her present card. The pattern is
  // anchored at both ends, so an extra choice would fail the test.
  await expect
    .element(dialog.getByLabelText('New rate card'))
    .toHaveTextContent(/^Select\s*Standard rate\s*Night rate$/)
  await dialog.getByLabelText('New rate card').selectOptions('Standard rate')
  await button('First shift').click()
  // The card is changed first and the shift request then fails. Were the form left open, another
  // Apply would send the card a second time.
  suite.trouble('applyRosterShift', { status: 500 })
  await button('Apply').click()
  await told('Please note', 'Rate Card applied successfully but Something went wrong to apply shifts')
  await expect.element(dialog).not.toBeInTheDocument()
  expect(suite.asked('changeRateCard')).toHaveLength(1)

  await button('Rate Card').click()
  // Standard rate is now her own card and has left the list, while Skilled rate is back: the
  // choices follow the change just made.
  await expect
    .element(dialog.getByLabelText('New rate card'))
    .toHaveTextContent(/^Select\s*Skilled rate\s*Night rate$/)
  await dialog.getByLabelText('New rate card').selectOptions('Night rate')
  await button('First shift').click()
  await button('Apply').click()
  await told('Success', 'Rate Card applied successfully and Shift assign successfully to 1 employees.')
})

test('whoever wants only another rate changes no shift, also on a day off', async () => {
  // 22 March is a Sunday and her day off, so today has no shift that could be kept.
  const { suite } = await open('DEMO', 'M1001', '2026-03-22T06:00Z')
  const before = priyasDays(suite, 22, 24)
  expect(before[0]).toBe('off')
  await button(/^Priya Nair /).click()
  await button('Rate Card').click()
  await dialog.getByLabelText('New rate card').selectOptions('Night rate')
  await expect.element(dialog).toHaveTextContent('stays as it is')
  // Leaving the shift alone still needs a day to apply it to, and the first one that has a shift
  // is Monday the 23rd.
  await expect.element(dialog.getByLabelText('From')).toHaveValue('2026-03-23')
  await button('Apply').click()
  await told('Success', 'Rate Card applied successfully and Shift assign successfully to 1 employees.')
  expect(priyasDays(suite, 22, 24)).toEqual(before)

  // A shift for no day in particular would be today's.
  await button('Apply Shift').click()
  await button('Second shift').click()
  await button('Apply').click()
  await expect.element(dialog).toHaveTextContent('Please choose a date.')
})

test('patterns that come once the page is left open nothing', async () => {
  const { suite } = await open()
  await choose('Priya Nair')
  await button('Apply Shift Pattern').click()
  await button('Close').click()
  // The first opening proved that the popup does come; now the reply is held back until the page
  // has been left.
  const release = suite.hold('getRosterPatterns')
  await button('Apply Shift Pattern').click()
  navigate('holiday_list')
  await untilCalm(suite)
  release()
  // Waits again after the release, since a popup opened by the late reply would otherwise appear
  // only after the check.
  await untilCalm(suite)
  await expect.element(dialog).not.toBeInTheDocument()
})

// This company has no patterns, so a notice comes in place of the form.
test('says so where there is no pattern yet', async () => {
  await open('AMBRA')
  await choose('Priya Nair')
  await button('Apply Shift Pattern').click()
  await told('Notice', 'There is no pattern available, please create pattern')
})
