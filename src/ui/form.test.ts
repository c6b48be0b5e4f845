/*
 * Drives forms in a real browser and compares three things: what the fields show, what the form
 * holds in `values` and `faults`, and what a submit lets through. Most tests mount the view that
 * `trip` builds, type or tap as a user would, and then look at `sent`, which grows only when
 * `check()` passes. The others mount small views of their own for fields that come and go, wait
 * for each other or are drawn anew. The table near the end, and the test of pasted cells, call the
 * typing rules directly, without a view.
 */
import { expect, test } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { showPopup } from '#frame/popups'
import { html, View } from '#frame/view'
import { showView } from '#tests/showView'
import { marks } from '#tests/taps'
import { touch } from '#tests/touch'
import { select } from './choices'
import { field, tick } from './field'
import { Form, submitting } from './form'
import { numeric } from './numeric'
import { allowing, capitals, digits, inTurn, without } from './typing'

/**
 * Each call gives a class of its own, so a test can hand options such as `isEager` to the form
 * without touching the other tests.
 */
const trip = (options?: ConstructorParameters<typeof Form>[3]) =>
  class extends View {
    /**
     * Stands outside the form's values, so its fault has no field to appear under.
     */
    hasProof = true
    sent: unknown[] = []
    /**
     * Each day that the field's `changed` callback was told. A half-typed date must not turn up
     * here.
     */
    days: string[] = []
    /**
     * While true, a new day counts as one that takes other entries away, and the user is asked
     * first.
     */
    dayEmpties = false
    firstDay = ''
    /**
     * A rule gives a text for a fault and something falsy for none. The limit for Pune lies above
     * 100: a fare of 100 passes, 101 doesn't, and an empty one counts as 0.
     */
    form = new Form(
      this,
      { country: '', city: '', fare: '', day: '', isTrue: false },
      ({ city, fare, isTrue }) => ({
        city: !city && 'Name the city.',
        fare: city === 'Pune' && Number(fare) > 100 && 'Too much for Pune.',
        isTrue: !isTrue && 'Declare it.',
        proof: !this.hasProof && 'Attach a proof.',
      }),
      options,
    )

    override render() {
      const { form } = this
      const choices = ['India', 'Nepal'].map(label => ({ label, value: label }))
      return html`
        <form novalidate @submit=${submitting(() => form.check() && this.sent.push(form.values))}>
          ${select({ label: 'Country', choices, empty: '', ...form.bind('country', () => form.set({ city: '' })) })}
          ${field({ label: 'City', typing: without(/[<>]/), ...form.bind('city') })}
          ${field({ label: 'Day', type: 'date', min: this.firstDay, ...form.bind('day', { changed: day => this.days.push(day), loses: () => this.dayEmpties }) })}
          ${field({ label: 'Fare', inputMode: 'decimal', typing: numeric({ max: 300 }), ...form.bind('fare') })}
          ${tick({ label: 'All true', ...form.bind('isTrue') })}
          <button>Send</button>
          <button disabled>Locked</button>
        </form>`
    }
  }

/**
 * Locators look their element up at each use, so these two serve all tests and outlast a redraw.
 */
const city = page.getByLabelText('City')
const fare = page.getByLabelText('Fare')
const send = () => page.getByRole('button', { name: 'Send' }).click()

test('a check leads to the first fault, and from then on the faults follow the values', async () => {
  const { view } = await showView(trip())
  // 200 is too much for Pune only, and no city is named yet: the fare has no fault until the city
  // changes.
  await fare.fill('200')
  await expect.element(city).toHaveAttribute('aria-invalid', 'false')
  await expect.element(city).toBeRequired()
  await expect.element(fare).not.toBeRequired()
  await send()
  await expect.element(city).toHaveFocus()
  await expect.element(city).toHaveAccessibleDescription('Name the city.')
  await expect.element(page.getByLabelText('All true')).toHaveAccessibleDescription('Declare it.')

  // Nothing is sent here: the new city alone brings out the fault of the fare, which was typed
  // long before.
  await city.fill('Pune')
  await expect.element(city).toBeRequired()
  await expect.element(fare).toHaveAccessibleDescription('Too much for Pune.')
  // The callback bound to the country empties the city, so a city of the former country can't be
  // sent with the new one.
  await page.getByLabelText('Country').selectOptions('Nepal')
  await expect.element(city).toHaveValue('')
  await city.fill('Pokhara')
  await page.getByLabelText('All true').click()
  await send()
  expect(view.sent).toEqual([{ country: 'Nepal', city: 'Pokhara', fare: '200', day: '', isTrue: true }])

  // Passing the check doesn't make the form unchanged; `reset` does. It also stops marking the
  // empty city, which the rules would still refuse.
  expect(view.form.isChanged).toBe(true)
  view.form.reset({ fare: '5' })
  await expect.element(fare).toHaveValue('5')
  await expect.element(city).toHaveAttribute('aria-invalid', 'false')
  expect(view.form.isChanged).toBe(false)
})

test('a fault that has no place on the screen is told as an alert', async () => {
  const { view } = await showView(trip())
  view.form.set({ city: 'Pune', isTrue: true })
  // No redraw is asked for: the rules read `hasProof` when the check runs.
  view.hasProof = false
  await send()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('Attach a proof.')
  expect(view.sent).toEqual([])
})

test('a field that comes after a check is marked by the next one', async () => {
  await showView(
    class extends View {
      form = new Form(this, { isAbroad: false, visa: '', name: '' }, ({ isAbroad, visa, name }) => ({
        name: !name && 'Name somebody.',
        visa: isAbroad && !visa && 'Name the visa.',
      }))
      override render() {
        const { form } = this
        return html`<form novalidate @submit=${submitting(() => form.check())}>
          ${field({ label: 'Name', ...form.bind('name') })} ${tick({ label: 'Abroad', ...form.bind('isAbroad') })}
          ${form.values.isAbroad ? field({ label: 'Visa', ...form.bind('visa') }) : ''}
          <button>Send</button>
        </form>`
      }
    },
  )
  await send()
  // Ticking the box draws the visa field with its rule already broken. The earlier check never
  // showed this field, so it stays unmarked until the next one.
  await page.getByLabelText('Abroad').click()
  const visa = page.getByLabelText('Visa')
  await expect.element(visa).toHaveAttribute('aria-invalid', 'false')
  await expect.element(page.getByLabelText('Name')).toHaveAccessibleDescription('Name somebody.')
  await send()
  await expect.element(visa).toHaveAccessibleDescription('Name the visa.')
})

test('an eager form shows the faults of edited fields while one types', async () => {
  await showView(trip({ isEager: true }))
  await city.fill('Pune')
  await fare.fill('101')
  await expect.element(fare).toHaveAccessibleDescription('Too much for Pune.')
  // The declaration is missing all along, but nobody has touched its box, so even an eager form
  // keeps quiet about it.
  await expect.element(page.getByText('Declare it.', { exact: false })).not.toBeInTheDocument()
})

test('digits of any script are a number', async () => {
  const { view } = await showView(trip())
  // Arabic digits, an Arabic decimal sign and a Devanagari five in one number. The box is
  // rewritten before its value is read, so text and value agree.
  await userEvent.type(fare, '٢٥٠٫५')
  await expect.element(fare).toHaveValue('250.5')
  expect(view.form.values.fare).toBe('250.5')
})

test('typing rules leave the caret in place, and what they let in is named by the check', async () => {
  const { view } = await showView(trip())
  await city.fill('<Pe>')
  // The caret stands before the "e". "u" gives "Pue"; "<" makes it "Pu<e" for a moment, with one
  // character after the caret. The sign is dropped, the caret is put back one from the end, and
  // "n" gives "Pune".
  await userEvent.keyboard('{ArrowLeft}u<n')
  // The "x" is dropped but the commas stay: the box keeps the user's way of writing while the form
  // holds the plain number.
  await userEvent.type(fare, '1,50,00x0.505')
  await expect.element(fare).toHaveValue('1,50,000.505')
  expect(view.form.values).toMatchObject({ city: 'Pune', fare: '150000.505' })
  // Goa keeps the limit for Pune out of it, so that 301 breaks only the maximum of the typing
  // rule.
  view.form.set({ city: 'Goa', isTrue: true })
  await fare.fill('301')
  await send()
  await expect.element(fare).toHaveAccessibleDescription('Please enter a number from 0 to 300.')
  expect(view.sent).toEqual([])
  // The fault has put the focus there: the first tap is yet to come.
  await fare.click({ position: { x: 14, y: 35 } })
  await userEvent.keyboard('250')
  await expect.element(fare).toHaveValue('250')
  await send()
  expect(view.sent).toHaveLength(1)
})

test('a number gives way to the next digit after the first tap, and takes it in after the second', async () => {
  await showView(trip())
  for (const number of ['0', '800.00']) {
    await fare.fill(number)
    // Leaving the fare makes the next tap on it a first one again, which selects the whole number.
    await city.click()
    await fare.click({ position: { x: 14, y: 35 } })
    await userEvent.keyboard('7')
    await expect.element(fare).toHaveValue('7')
  }
  await city.click()
  // The first tap selects the 7. The second finds all of it selected under a finger and sets the
  // caret behind it, so that 1 makes 71.
  for (const _ of [1, 2]) await touch(fare)
  await userEvent.keyboard('1')
  await expect.element(fare).toHaveValue('71')
})

test('a slip is one still when its field is drawn anew, but not once the app has filled the field, nor on record', async () => {
  let stored = ''
  class Fare extends View {
    isShown = true
    sent: unknown[] = []
    /**
     * The name under which the values are kept includes the record: another `stored` means another
     * name, and what was typed before isn't brought back.
     */
    form = new Form(this, { fare: stored }, () => ({}), { keepAs: () => `trip ${stored}` })

    override render() {
      const input = field({ label: 'Fare', typing: numeric(), ...this.form.bind('fare') })
      return html`<form novalidate @submit=${submitting(() => this.form.check() && this.sent.push(this.form.values))}>
        ${this.isShown ? input : ''} <button>Send</button>
      </form>`
    }
  }
  const isNamed = () => expect.element(fare).toHaveAccessibleDescription(/^Please enter a number/)
  const { view } = await showView(Fare, { as: 'E1001' })
  await userEvent.type(fare, '12..5')
  // Hiding and showing the field makes a new box. It knows of the fault only because the session
  // remembers "12..5" as a slip.
  for (const isShown of [false, true]) {
    view.isShown = isShown
    view.requestUpdate()
    await view.updateComplete
  }
  await send()
  await isNamed()
  const reopen = () => {
    const next = new Fare()
    document.getElementById('bodyRegion')!.replaceChildren(next)
    return next
  }
  const returned = reopen()
  await send()
  await isNamed()
  expect([...view.sent, ...returned.sent]).toEqual([])
  // 95.4135 has more decimals than `numeric()` lets anybody type, yet it passes, since the app has
  // filled it in.
  for (const fare of ['', '95.4135']) {
    returned.form.set({ fare })
    await send()
  }
  expect(returned.sent).toEqual([{ fare: '' }, { fare: '95.4135' }])
  // The session still remembers this text as a slip; it passes now because it is the value on
  // record.
  stored = '12..5'
  const { sent } = reopen()
  await send()
  expect(sent).toEqual([{ fare: '12..5' }])
})

test('a date counts once it is whole, however it is entered', async () => {
  const { view } = await showView(trip())
  const day = page.getByLabelText('Day')
  view.form.set({ city: 'Pune', isTrue: true, day: '2026-12-23' })
  await day.click({ position: { x: 20, y: 30 } })
  for (const key of '01152027') {
    await userEvent.keyboard(key)
    // Whatever else is drawn meanwhile leaves the field alone, also a new limit.
    view.firstDay = `2026-01-0${Number(key) + 1}`
    view.requestUpdate()
    await view.updateComplete
  }
  // The field held a whole date from the start, so the browser may report a valid date after
  // single keys. None of them may count.
  expect(view.days).toEqual([])
  await userEvent.keyboard('{Enter}')
  expect(view.sent).toMatchObject([{ day: '2027-01-15' }])
  expect(view.days).toEqual(['2027-01-15'])
  // The last key was 7, which asked for the eighth. The limit was held back while the date was
  // being typed.
  await expect.element(day).toHaveAttribute('min', '2026-01-08')

  await userEvent.keyboard('{Delete}')
  await send()
  await expect.element(day).toHaveAccessibleDescription('Please enter the whole date.')
  expect(view.sent).toHaveLength(1)
  await expect.element(day).toHaveFocus()
  // One digit too many.
  await userEvent.keyboard('020320270')
  // The ninth digit makes the year 20270. A browser can take that for a date, so the year's length
  // is looked at as well.
  await send()
  await expect.element(day).toHaveAccessibleDescription('Please enter the whole date.')
  await userEvent.keyboard('02032027')
  await send()
  expect(view.sent[1]).toMatchObject({ day: '2027-02-03' })

  const input = day.element() as HTMLInputElement
  input.focus()
  // Escape may close the screen: what was typed is known by then.
  await userEvent.keyboard('04052027{Escape}')
  expect(view.form.values.day).toBe('2027-04-05')

  // A picker tells its choice without a key.
  input.value = '2027-03-04'
  input.dispatchEvent(new Event('input', { bubbles: true }))
  expect(view.form.values.day).toBe('2027-03-04')

  input.focus()
  await userEvent.keyboard('{Delete}')
  // No press is under way, so leaving the field settles it at once, and the half date is a fault
  // without any check.
  input.blur()
  expect(view.form.faults).toHaveProperty('day')
  view.form.reset()
  expect(view.form.faults).not.toHaveProperty('day')
})

test('a typed date frees a field that waits for it, also by the tap on that field', async () => {
  await showView(
    class extends View {
      form = new Form(this, { day: '', fare: '' })

      override render() {
        const { day } = this.form.values
        return html`${field({ label: 'Day', type: 'date', ...this.form.bind('day') })}
        ${field({ label: 'Fare', ...this.form.bind('fare'), isDisabled: !day })}`
      }
    },
  )
  await page.getByLabelText('Day').click({ position: { x: 20, y: 30 } })
  await userEvent.keyboard('01152027')
  await expect.element(fare).toBeDisabled()
  // `force` is needed because a click otherwise waits for the field to be enabled, which only this
  // click brings about.
  await fare.click({ force: true })
  await expect.element(fare).toBeEnabled()
})

test('what is typed counts, however a press ends', async () => {
  const { view } = await showView(trip())
  const typeDay = async (keys: string) => {
    await page.getByLabelText('Day').click({ position: { x: 20, y: 30 } })
    await userEvent.keyboard(keys)
  }
  showPopup('attendancelegend')
  const close = page.getByRole('button', { name: 'Close' })
  await touch(close)
  await expect.element(close).not.toBeInTheDocument()
  await typeDay('01152027')
  await userEvent.keyboard('{Tab}{Tab}{Tab}')
  expect(view.form.values.day).toBe('2027-01-15')

  // A locked button doesn't tell that the mouse was let go over it.
  await typeDay('01162027')
  const sendButton = page.getByRole('button', { name: 'Send' })
  await userEvent.dragAndDrop(sendButton, page.getByRole('button', { name: 'Locked' }), { force: true })
  // The press on the button has put off settling the date, and no click followed. The Tab key's
  // own keydown ends that wait.
  await userEvent.keyboard('{Tab}')
  expect(view.form.values.day).toBe('2027-01-16')
})

test('a text that is too long is not cut, but named, and Backspace mends it', async () => {
  const { view } = await showView(
    class extends View {
      form = new Form(this, { code: '' })
      override render = () => field({ label: 'Code', maxLength: 4, ...this.form.bind('code') })
    },
  )
  const code = page.getByLabelText('Code')
  await code.click()
  await userEvent.keyboard('12345')
  expect(view.form.check()).toBe(false)
  await marks('Please enter at most 4 characters.')
  await expect.element(code).toHaveValue('12345')
  await userEvent.keyboard('{Backspace}')
  expect(view.form.check()).toBe(true)
})

test('what the app fills into the field that one is in gives way to what is typed', async () => {
  const { view } = await showView(trip())
  await fare.click()
  view.form.set({ fare: '250.00' })
  await expect.element(fare).toHaveValue('250.00')
  // The box was empty when it was filled, which counts as all selected: 90 replaces the amount.
  // The next time the caret stands behind 90, nothing is selected, and the 1 is added at the end.
  await userEvent.keyboard('90')
  await expect.element(fare).toHaveValue('90')
  view.form.set({ fare: '250.00' })
  await expect.element(fare).toHaveValue('250.00')
  await userEvent.keyboard('1')
  await expect.element(fare).toHaveValue('250.001')
})

test('a change that would take away other entries is asked about, and nothing is sent meanwhile', async () => {
  const { view } = await showView(trip())
  const day = page.getByLabelText('Day')
  view.form.set({ city: 'Pune', isTrue: true, day: '2026-12-23' })
  view.dayEmpties = true
  for (const [answer, then] of [
    ['Keep', '2026-12-23'],
    ['Discard', '2027-01-15'],
  ] as const) {
    await day.click({ position: { x: 20, y: 30 } })
    await userEvent.keyboard('01152027')
    // This press ends the typing and so raises the question. The answer doesn't send the form
    // afterwards: that takes another press.
    await send()
    await page.getByRole('button', { name: answer }).click()
    await expect.element(day).toHaveValue(then)
    expect(view.sent).toEqual([])
  }
  expect(view.days).toEqual(['2027-01-15'])
  await send()
  expect(view.sent).toMatchObject([{ day: '2027-01-15' }])
})

// Each row has the text, the rule, the value it is read as, and the fault. A lone comma depends on
// the rule: "1,500" is 1500, but with at most three whole digits "12,345" can only be 12.345.
test.each([
  ['8500.50', numeric(), '8500.50', ''],
  ['8500,5', numeric(), '8500.5', ''],
  ['1,50,000', numeric(), '150000', ''],
  ['1,500', numeric({ decimals: 3 }), '1500', ''],
  ['12,345', numeric({ whole: 3, decimals: 3 }), '12.345', ''],
  [
    '45,123',
    numeric({ hasThousands: false }),
    '45,123',
    '“45,123” can be read in two ways. Please enter it without a comma.',
  ],
  ['1,500.75', numeric(), '1500.75', ''],
  ['1.500,75', numeric(), '1500.75', ''],
  ['Rs. 12,500 /-', numeric(), '12500', ''],
  ['5/2', numeric(), '5/2', 'Please enter a number with at most 15 digits and 2 decimals.'],
  [
    '250.755',
    numeric({ max: 9999 }),
    '250.755',
    'Please enter a number with at most 15 digits and 2 decimals.',
  ],
  ['12k', numeric(), '12', ''],
  ['12.345', numeric({ decimals: () => 3 }), '12.345', ''],
  ['5.', numeric({ decimals: 0 }), '5', ''],
  ['8.5', numeric({ decimals: 0, max: 88 }), '8.5', 'Please enter a whole number from 0 to 88.'],
  ['-5', numeric(), '-5', 'Please enter a number that is not negative.'],
  ['-5,5', numeric({ min: -81, max: 100 }), '-5.5', ''],
  ['123', numeric({ whole: 2 }), '123', 'Please enter a number with at most 2 digits and 2 decimals.'],
  ['+91 98-76', digits, '919876', ''],
  ['SW1A 1AA', digits, 'SW1A1AA', 'Please enter digits only.'],
  ['D"Souza', allowing(/[a-z' ]/i), 'D"Souza', 'These characters cannot be used here: "'],
  ['AB 12', allowing(/[a-z\d]/i), 'AB 12', 'These characters cannot be used here: a space'],
  ['a b', inTurn(capitals, without(/\s/)), 'AB', ''],
])('%s is taken for what it means', (text, rule, value, fault) => {
  // Types the text key by key, each time with what stood before. The next line gives the rule the
  // whole text at once, as a paste would, and expects the same result.
  const stands = [...text].reduce((before, key) => rule(before + key, before), '')
  expect(rule(text, stands)).toBe(stands)
  const read = rule.read?.(stands) ?? stands
  expect([read, read && (rule.fault?.(read) ?? '')]).toEqual([value, fault])
})

test('a word that a keyboard composes is changed once it is whole', async () => {
  const { view } = await showView(trip())
  await city.click()
  for (const text of ['P', 'P<', 'P<u'])
    await cdp().send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    })
  // The "<" stands while the word is being composed, as rewriting the box then would disturb the
  // keyboard. The rule is applied when the composition ends.
  await expect.element(city).toHaveValue('P<u')
  await cdp().send('Input.insertText', { text: 'P<une' })
  await expect.element(city).toHaveValue('Pune')
  expect(view.form.values.city).toBe('Pune')
})

test('two cells of a spreadsheet, pasted at once, are no amount', () => {
  const { read, fault } = numeric()
  // Were the tab simply dropped, the two amounts would run together as 15002000.
  const stands = numeric()('1500\t2000', '')
  expect(fault!(read!(stands))).toBe('These characters cannot be used here: a space')
})
