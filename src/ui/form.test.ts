import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { html, View } from '#frame/view'
import { showView } from '#tests/showView'
import { field, select, tick } from './field'
import { Form, submitting } from './form'
import { capitals, digits, inTurn, numeric, only, without } from './typing'

const trip = (options?: ConstructorParameters<typeof Form>[3]) =>
  class extends View {
    hasProof = true
    sent: unknown[] = []
    form = new Form(
      this,
      { country: '', city: '', fare: '', isTrue: false },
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
          ${field({ label: 'Fare', typing: numeric({ max: 300 }), ...form.bind('fare') })}
          ${tick({ label: 'All true', ...form.bind('isTrue') })}
          <button>Send</button>
        </form>`
    }
  }

const city = page.getByLabelText('City')
const fare = page.getByLabelText('Fare')
const send = () => page.getByRole('button', { name: 'Send' }).click()

test('a check leads to the first fault, and from then on the faults follow the values', async () => {
  const { view } = await showView(trip())
  await fare.fill('200')
  await expect.element(city).not.toHaveAttribute('aria-invalid')
  await send()
  await expect.element(city).toHaveFocus()
  await expect.element(city).toHaveAccessibleDescription('Name the city.')
  await expect.element(page.getByLabelText('All true')).toHaveAccessibleDescription('Declare it.')

  await city.fill('Pune')
  await expect.element(fare).toHaveAccessibleDescription('Too much for Pune.')
  await page.getByLabelText('Country').selectOptions('Nepal')
  await expect.element(city).toHaveValue('')
  await city.fill('Pokhara')
  await page.getByLabelText('All true').click()
  await send()
  expect(view.sent).toEqual([{ country: 'Nepal', city: 'Pokhara', fare: '200', isTrue: true }])

  expect(view.form.isChanged).toBe(true)
  view.form.reset({ fare: '5' })
  await expect.element(fare).toHaveValue('5')
  await expect.element(city).not.toHaveAttribute('aria-invalid')
  expect(view.form.isChanged).toBe(false)
})

test('a fault that has no place on the screen is told as an alert', async () => {
  const { view } = await showView(trip())
  view.form.set({ city: 'Pune', isTrue: true })
  view.hasProof = false
  await send()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('Attach a proof.')
  expect(view.sent).toEqual([])
})

test('can tell the first fault alone as an alert, and then goes to its field', async () => {
  await showView(trip({ tell: 'alert' }))
  await send()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('Name the city.')
  await page.getByRole('button', { name: 'Ok' }).click()
  await expect.element(city).toHaveFocus()
  await expect.element(page.getByText('Declare it.')).not.toBeInTheDocument()
})

test('an eager form shows the faults of edited fields while one types', async () => {
  await showView(trip({ isEager: true }))
  await city.fill('Pune')
  await fare.fill('101')
  await expect.element(fare).toHaveAccessibleDescription('Too much for Pune.')
  await expect.element(page.getByText('Declare it.')).not.toBeInTheDocument()
})

test('typing rules hold for pasted text, and leave the caret in place', async () => {
  const { view } = await showView(trip())
  await city.fill('<Pe>')
  await userEvent.keyboard('{ArrowLeft}u<n')
  await fare.fill('300')
  await fare.fill('300.99')
  await expect.element(fare).toHaveValue('300')
  expect(view.form.values).toMatchObject({ city: 'Pune', fare: '300' })
})

test.each([
  [numeric(), '1.', '1', '1.'],
  [numeric(), '.', '', '.'],
  [numeric(), '1.234', '1.23', '1.23'],
  [numeric(), '-1', '', ''],
  [numeric(), ' 12 ', '', '12'],
  [numeric({ whole: 2 }), '123', '12', '12'],
  [numeric({ decimals: 0, max: 88 }), '89', '8', '8'],
  [numeric({ decimals: 0 }), '12.5', '', ''],
  [numeric({ max: 88 }), '900', '9000', '900'],
  [digits, '+91 98-76', '', '919876'],
  [inTurn(capitals, only(/^[A-Z]{1,3}$/)), 'ABc', 'AB', 'ABC'],
  [only(/^[A-Z]{3}$/), '', 'ABC', ''],
])('typing rule %# gives the text that stands', (rule, text, before, stands) => {
  expect(rule(text, before)).toBe(stands)
})
