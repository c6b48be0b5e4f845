/*
 * Drives the greetings and new colleagues at home in a real browser, against a simulated server
 * whose company data and replies each test can change. The tests follow a wish from the list
 * through the popup to the request that is sent. They also cover paging, replies that fail or lack
 * values, and the width of the cards. Each test opens the app anew at a fixed time, because the
 * lists depend on the current day.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { greetingsOf } from '#suite/home/wishes'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'

beforeEach(longScreen)

const now = '2026-03-17T06:00Z'
/**
 * A locator searches anew at each use, so it can be made here, before any test has opened the app.
 */
const wishes = page.getByRole('region', { name: 'Greetings' })

test('shows who celebrates on the chosen day, and asks for each day once', async () => {
  const { suite } = await openApp({ as: 'M1001', now })
  await expect
    .element(wishes.getByRole('button', { name: 'Priya Nair Birthday' }))
    .toHaveTextContent('Birthday')
  // The day is written without leading zeros, and the switch for the whole month arrives as text,
  // not as a boolean.
  expect(suite.last('getWishesData')).toMatchObject({ Date: '2026-3-17', FullMonthRecords: 'false' })

  await wishes.getByRole('button', { name: 'Tomorrow' }).click()
  await expect.element(wishes.getByText('No celebrations')).toBeVisible()
  await wishes.getByRole('button', { name: 'This month' }).click()
  // Only the month's list adds the day to the reason, as its rows belong to different days.
  await expect.element(wishes.getByText('11 years here, 9 Mar')).toBeVisible()
  expect(suite.last('getWishesData')).toMatchObject({ FullMonthRecords: 'true' })

  await wishes.getByRole('button', { name: 'Today' }).click()
  await expect.element(wishes.getByText('Priya Nair')).toBeVisible()
  // Four tabs were shown but three requests made: today, tomorrow and the month. The second visit
  // to today is answered from the reply kept for this login.
  expect(suite.asked('getWishesData')).toHaveLength(3)
})

test('brings the next page when the end of the first one is in view', async () => {
  await openApp({
    as: 'M1001',
    now,
    prepare(suite) {
      const { people } = suite.company('DEMO')
      for (let n = 0; n < 12; n++)
        people.push({ ...people[0]!, code: `E20${n}`, firstName: 'Guest', lastName: `No. ${n}` })
    },
  })
  await expect.element(wishes.getByText('Guest No. 8')).toBeInTheDocument()
  // A page holds ten rows. Guests 0 to 8 take nine of them and somebody who was there before takes
  // one, so guest 9 has to wait for the second page.
  expect(wishes.getByText('Guest No. 9', { exact: false }).elements()).toHaveLength(0)
  // What else arrives at home may move the strip out of sight again.
  await expect
    .poll(() => {
      // The status row at the end of the list may be gone by the time of a later poll, hence the
      // optional call.
      wishes.getByRole('status').query()?.scrollIntoView()
      return wishes.getByText('Guest No. 11').elements()
    })
    .toHaveLength(1)
  await expect.element(wishes.getByRole('status')).not.toBeInTheDocument()
})

// The long text is a department among the new colleagues and a last name among the greetings, so
// both kinds of card are measured.
test('a card with a long text is no wider than the screen', async () => {
  const department = 'Department of Hydraulic Engineering, Harbours and Inland Waterways'
  await openApp({
    as: 'M1001',
    now,
    prepare(suite) {
      const { people } = suite.company('DEMO')
      people.push(
        { ...people[0]!, code: 'E2001', firstName: 'Guest', department, joined: '2026-03-16' },
        { ...people[0]!, code: 'E2002', firstName: 'Maria do Carmo Antonia', lastName: department },
      )
    },
  })
  for (const region of ['New colleagues', 'Greetings']) {
    const card = page
      .getByRole('region', { name: region })
      .getByRole('button', { name: new RegExp(department) })
    await expect.element(card.first()).toBeVisible()
    const { left, right } = card.first().element().getBoundingClientRect()
    // On a screen 390 pixels wide, the card may take up to 358.
    expect(right - left).toBeLessThanOrEqual(innerWidth - 32)
  }
})

// Nothing lifts the trouble before the retry, so it spoils a single request. The retry also shows
// that a failed reply isn't kept for the login as a good one is.
test('a failure can be tried again', async () => {
  await openApp({ as: 'M1001', now, prepare: suite => suite.trouble('getWishesData', { status: 500 }) })
  await wishes.getByRole('button', { name: 'Retry' }).click()
  await expect.element(wishes.getByText('Priya Nair')).toBeVisible()
})

test('sends a wish once, with the text as the user left it', async () => {
  const { suite } = await openApp({
    as: 'M1001',
    now,
    // Refuses the first attempt only; the same popup sends successfully further down.
    prepare: suite => suite.trouble('sendWishEmail', { refuse: 'The mail server rests.' }),
  })
  await wishes.getByRole('button', { name: 'Priya Nair Birthday' }).click()
  const popup = page.getByRole('dialog', { name: 'Send a wish' })
  await expect.element(popup.getByLabelText('To')).toHaveValue('priya.nair@demo.example')
  await popup.getByLabelText('Message').fill('Many <happy> returns\nSanjay')
  await popup.getByRole('button', { name: 'Send' }).click()
  await expect.element(page.getByText('The mail server rests.')).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button').click()
  // Closing a changed form asks first, and keeping it must leave the text as it was typed.
  await popup.getByRole('button', { name: 'Close' }).click()
  await page.getByRole('button', { name: 'Keep' }).click()
  await expect.element(popup.getByLabelText('Message')).toHaveValue('Many <happy> returns\nSanjay')

  await popup.getByRole('button', { name: 'Send' }).click()
  await expect.element(page.getByText('Message sent successfully.')).toBeVisible()
  // The list has exactly one greeting, so the refused attempt left none behind. Its HTML shows the
  // angle brackets escaped and the line break turned into a tag.
  expect(greetingsOf(suite.company('DEMO'))).toMatchObject([
    {
      from: 'M1001',
      receiverEmployeeCode: 'E1001',
      wishType: 'Birthday',
      emailHTMLBody: 'Many &lt;happy&gt; returns<br/>Sanjay',
    },
  ])

  // The second tap opens no form, because the server is asked first whether this wish was already
  // made.
  await wishes.getByRole('button', { name: 'Priya Nair Birthday' }).click()
  await expect.element(page.getByText('You already wished Priya Nair')).toBeVisible()
})

test('passes over a row without a name, and wishes for any occasion, also without an address', async () => {
  const { suite } = await openApp({
    as: 'M1001',
    now,
    prepare: suite =>
      suite.trouble('getWishesData', {
        reply: {
          code: 1,
          data: [
            { EmployeeCode: 'E1', EmpName: null, Type: 'Birthday' },
            {
              EmployeeCode: 'E1002',
              EmpName: 'Rahul Desai',
              Email: null,
              Type: 'Wedding Anniversary',
              Years: null,
            },
          ],
        },
      }),
  })
  const card = wishes.getByRole('button', { name: 'Rahul Desai Wedding Anniversary' })
  // The pattern ends with the occasion, so neither a number of years nor a day may follow it when
  // the years are null.
  await expect.element(card).toHaveTextContent(/Wedding Anniversary$/)
  expect(wishes.getByText('Birthday', { exact: false }).elements()).toEqual([])
  await card.click()
  const popup = page.getByRole('dialog', { name: 'Send a wish' })
  // The app has no words of its own for this occasion and takes the general greeting.
  await expect.element(popup.getByLabelText('Subject')).toHaveValue('Congratulations!')
  // A null address is read as an empty text, which hides the field but doesn't prevent sending.
  expect(popup.getByLabelText('To').elements()).toEqual([])
  await popup.getByLabelText('Subject').fill('Congratulations to you both!')
  // A reply without a code counts as sent.
  suite.trouble('sendWishEmail', { reply: { data: null } })
  await popup.getByRole('button', { name: 'Send' }).click()
  await expect.element(popup).not.toBeInTheDocument()
  await expect
    .poll(() => suite.last('sendWishEmail'))
    .toMatchObject({ receiverEmployeeCode: 'E1002', toEmail: '', wishType: 'Wedding Anniversary' })
})

test('welcomes those who joined in the last days', async () => {
  // The clock is set to another date than in the other tests, so that Kavya Reddy counts as newly
  // joined.
  await openApp({ as: 'M1001', now: '2026-12-26T06:00Z' })
  await page
    .getByRole('region', { name: 'New colleagues' })
    .getByRole('button', { name: 'Kavya Reddy Trainee Engineer, Production' })
    .click()
  await expect.element(page.getByLabelText('Subject')).toHaveValue('Welcome!')
})
