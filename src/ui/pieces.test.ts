/*
 * Tests the small pieces of the interface in a real browser, by pointer, touch and keyboard, and
 * by what a screen reader would be told. Many tests draw `Pieces`, one view with a form, steps,
 * charts and a calendar, and read the outcome from its form or from its `did` mock. The others
 * define a small view for a single case. They share one document and window, so what a test
 * changes there, such as the width, the theme or the emulated colours, is put back by
 * `onTestFinished`.
 */
import axe from 'axe-core'
import { expect, onTestFinished, test, vi } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { pause } from '#base/scope'
import { backButtonHandler } from '#frame/back'
import { html, View } from '#frame/view'
import { showView } from '#tests/showView'
import { touch } from '#tests/touch'
import { chart, pieChart } from './chart'
import { radios, select } from './choices'
import { dayStepper } from './dayStepper'
import { facts } from './facts'
import { field, tick } from './field'
import { Form } from './form'
import { longPress } from './longPress'
import { money } from './money'
import { monthCalendar } from './monthCalendar'
import { avatar } from './person'
import { progress } from './progress'
import { searchSelect, searchSeveral } from './searchList'
import { starRating, stars } from './stars'
import { Steps } from './steps'
import { table } from './table'
import { tabs } from './tabs'

const months = ['April', 'May', 'June', 'July', 'August', 'September']
const choices = months.map(label => ({ label, value: label }))

/** Every piece on one page. */
class Pieces extends View {
  /**
   * Taps and holds of the row and of the calendar end in this one mock, so its calls show both
   * their order and whether a gesture has counted twice.
   */
  did = vi.fn()
  /**
   * A function, as the steps depend on an answer: three with a cab, two without one or as long as
   * the question is open.
   */
  steps = new Steps(this, () => (this.form.values.hasCab ? ['Trip', 'Cabs', 'Summary'] : ['Trip', 'Summary']))
  /**
   * The last argument gives each field's fault, or false where it has none. A rating of 0 means
   * not rated yet, while `hasCab` is compared with undefined because false is a proper answer.
   */
  form = new Form(
    this,
    { month: 'April', rating: 0, hasCab: undefined as boolean | undefined, off: choices.slice(0, 2) },
    ({ rating, hasCab }) => ({ rating: !rating && 'Rate it.', hasCab: hasCab === undefined && 'Say it.' }),
  )

  override render() {
    const { form, did } = this
    const answers = [
      { value: true, label: 'Yes' },
      { value: false, label: 'No' },
    ]
    return html`<main class="app-main stack">
      ${this.steps.show()}
      ${tabs({ label: 'Month', choices, value: form.values.month, onChange: month => form.set({ month }) })}
      <div class="card card-body form">
        ${starRating({ label: 'The trip', ...form.bind('rating') })}
        ${radios({ label: 'A cab?', choices: answers, isInline: true, ...form.bind('hasCab') })}
        ${searchSeveral({ label: 'Months off', choices, ...form.bind('off') })}
        ${progress({ label: 'Goal', value: 120 })} ${progress({ label: 'Tasks', value: 1, max: 4, text: '1 of 4', tone: 'warning' })}
        ${facts({ Days: 0, Place: null, Rating: stars(3.4), Reason: 'A visit to the customer, and then to the works' })}
        ${table({
          label: 'Pay',
          rows: ['Basic', 'House rent'],
          columns: [
            { label: 'Head', cell: head => head, foot: 'Total' },
            ...months.map(label => ({
              label,
              cell: () => money(25_000),
              isNumber: true,
              foot: money(50_000),
            })),
          ],
        })}
        <button class="btn btn-light" @click=${() => did('tap')} ${longPress(() => did('hold'))}>Row</button>
      </div>
      <div class="card card-body">
        ${pieChart({
          label: 'Team',
          slices: [
            { label: 'Present', value: 2, colour: 'success' },
            { label: 'Absent', value: 1, colour: 'danger' },
          ],
        })}
        ${chart({
          label: 'Growth',
          labels: ['2023', '2024', '2025'],
          series: [
            { name: 'Salary', values: [600_000, 720_000, 900_000], colour: 'success', format: money },
            { name: 'Rating', values: [3, 4.5, undefined], kind: 'line', isOnSecondAxis: true },
          ],
        })}
      </div>
      ${monthCalendar({ month: '2026-03', days: undefined, onMonth() {}, onTap: did, onHold: day => did(`hold ${day}`) })}
    </main>`
  }
}

/**
 * The label may be just a part of the accessible name, so it has to be enough to tell the element
 * from others of its role.
 */
const role = (name: Parameters<typeof page.getByRole>[0], label: string) =>
  page.getByRole(name, { name: label })

test('tabs are one stop for the keyboard, and the chosen one comes into view', async () => {
  const { view } = await showView(Pieces)
  await role('tab', 'April').click()
  // Two steps from April lead by May to June. The single Tab below must then leave the row of tabs
  // for the first star; were each tab a stop of its own, it would reach July.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}{Enter}')
  await expect.element(role('tab', 'June')).toHaveAttribute('aria-selected', 'true')
  await userEvent.tab()
  await expect.element(role('radio', '1 out of 5 stars')).toHaveFocus()

  // Set by code, with neither a click nor the focus to bring the tab into view: the tabs have to
  // scroll to it themselves.
  view.form.set({ month: 'September' })
  await expect.element(role('tab', 'September')).toBeInViewport({ ratio: 0.99 })
})

test('what came without a name is not offered, unless it is chosen already', async () => {
  const units = [{ value: '1', label: '' }, ...choices.slice(0, 2)]
  const { view } = await showView(
    class extends View {
      unit = '1'
      override render() {
        const options = { label: 'Unit', choices: units, value: this.unit, onChange() {} }
        return html`${tabs(options)} ${select({ id: 'unit', ...options })} ${searchSelect({ id: 'typed', ...options })}`
      }
    },
  )
  const count = (name: 'tab' | 'option') => page.getByRole(name).elements().length
  // The nameless unit is the chosen one, so it counts among the three. The options are those of
  // the plain `select`, as the search box is still closed.
  expect([count('tab'), count('option')]).toEqual([3, 3])
  view.unit = 'May'
  view.requestUpdate()
  await expect.poll(() => [count('tab'), count('option')]).toEqual([2, 2])
  // Both lists are comboboxes named Unit; the last one is the search box. Opened, it adds its own
  // two options to the two of the `select`.
  await page.getByRole('combobox', { name: 'Unit' }).last().click()
  await expect.poll(() => count('option')).toBe(4)
  // The same array is changed in place, and now no choice has a name. To leave them all out would
  // make an empty list, so the value 1 serves as the tab's name.
  units.splice(0, 3, { value: '1', label: '' }, { value: '2', label: '' })
  view.requestUpdate()
  await expect.element(page.getByRole('tab', { name: '1' })).toBeVisible()
})

// The choices have the number 4 and the value is the text '4'. A strict comparison would find no
// choice, and each of the three pieces would show nothing as chosen.
test('an id is found among the choices, written as a number or as a text', async () => {
  const units = [3, 4].map(value => ({ value, label: `Unit ${value}` }))
  await showView(
    class extends View {
      override render() {
        const options = {
          id: 'unit',
          label: 'Unit',
          choices: units,
          value: '4' as string | number,
          onChange() {},
        }
        return html`${tabs(options)} ${select(options)} ${radios(options)}`
      }
    },
  )
  await expect.element(role('tab', 'Unit 4')).toHaveAttribute('aria-selected', 'true')
  await expect.element(role('combobox', 'Unit')).toHaveValue('4')
  await expect.element(role('radio', 'Unit 4')).toBeChecked()
})

test('the note of a list stands under it, also where the list is so long that it is searched', async () => {
  await showView(
    class extends View {
      override render() {
        // The same call for two choices and for 400: the long list becomes one to search, which
        // has to place the note itself.
        return [2, 400].map(count => {
          const units = Array.from({ length: count }, (_, value) => ({ value, label: `Unit ${value}` }))
          const id = `of${count}`
          return select({ id, label: id, note: `One of ${count}`, choices: units, value: 1, onChange() {} })
        })
      }
    },
  )
  await expect.element(page.getByText('One of 2', { exact: true })).toBeVisible()
  await expect.element(page.getByText('One of 400', { exact: true })).toBeVisible()
})

test('steps follow the answers, and Back goes one step', async () => {
  const { view } = await showView(Pieces)
  // Yes puts Cabs between Trip and Summary, so two steps forward end at the third of three. There
  // `next` returns false and stays.
  await role('radio', 'Yes').click()
  view.steps.next()
  view.steps.next()
  await expect.element(role('heading', 'Step 3 of 3 Summary')).toHaveFocus()
  expect(view.steps.next()).toBe(false)
  backButtonHandler()
  await expect.element(role('heading', 'Step 2 of 3 Cabs')).toHaveFocus()
  backButtonHandler()
  // Back at the first step, No takes Cabs out again: the heading counts two steps, and `back`
  // returns false as there is none before.
  await role('radio', 'No').click()
  await expect.element(role('heading', 'Step 1 of 2 Trip')).toBeVisible()
  expect(view.steps.back()).toBe(false)
})

test('stars and answers are given by keyboard, once the check has led to them', async () => {
  const { view } = await showView(Pieces)
  view.form.check()
  await expect.element(role('radiogroup', 'The trip')).toHaveAccessibleDescription('Rate it.')
  await expect.element(role('radiogroup', 'A cab?')).toHaveAccessibleDescription('Say it.')
  // There is no click before these keys: `check` has moved the focus to the first fault, the
  // stars. Two arrows go from the first star to the third, Tab goes on to the cab question, and
  // the arrow down passes from Yes to No.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}{Tab}{ArrowDown}')
  expect(view.form.values).toMatchObject({ rating: 3, hasCab: false })
})

test('a long press, a right click and a tap each do one thing, and scrolling none', async () => {
  const { view } = await showView(Pieces)
  const row = role('button', 'Row')
  // The browser also sends a click when a long press ends. It must not count as a tap, so this
  // gives a single 'hold'.
  await row.click({ delay: 700 })
  await row.click()
  await row.click({ button: 'right' })
  row.element().dispatchEvent(new PointerEvent('pointerdown'))
  row.element().dispatchEvent(new PointerEvent('pointermove', { clientY: 30 }))
  // Long enough for a hold. Had the move by 30 px not ended the press, a further 'hold' would be
  // among the calls.
  await new Promise(resolve => setTimeout(resolve, 600))
  expect(view.did.mock.calls.flat()).toEqual(['hold', 'tap', 'hold'])
})

/**
 * Keeps the thread busy, so that timers and events have to wait, as on a slow phone. `pause` would
 * let them through.
 */
const work = (time: number) => {
  const until = performance.now() + time
  while (performance.now() < until);
}

test('a long press is one also where a busy phone hears of its end too late', async () => {
  const { view } = await showView(Pieces)
  // The second 400 is handed to `work`: the page is blocked from about 400 to 800 ms after the
  // press. The finger goes up at 650 ms, within that time, so the page hears of it late, yet there
  // must be one 'hold' and no tap.
  addEventListener('pointerdown', () => setTimeout(work, 400, 400), { once: true })
  await role('button', 'Row').click({ delay: 650 })
  expect(view.did.mock.calls.flat()).toEqual(['hold'])
})

test('a tap is no long press where a busy phone hears late of its end', async () => {
  const { view } = await showView(Pieces)
  const row = role('button', 'Row').element()
  // Made before the wait though sent after it, as an event's `timeStamp` is the time it was made.
  // By that the press was over at once, however late the news comes.
  const end = new PointerEvent('pointerup')
  row.dispatchEvent(new PointerEvent('pointerdown'))
  work(520)
  // Gives way for a moment, so that a timer that fell due during `work` runs before the end of the
  // press arrives. That is the order in which a tap could be taken for a hold.
  await pause(1)
  row.dispatchEvent(end)
  await pause(100)
  // Not even a tap is recorded, as a `pointerup` sent by a script brings no click.
  expect(view.did).not.toHaveBeenCalled()
})

test('letting go after a long press presses nothing that has opened under the finger', async () => {
  const { view } = await showView(Pieces)
  const opened = document.createElement('button')
  // It covers the whole window, so the finger that is still down after the hold is let go over
  // this button.
  opened.style.cssText = 'position: fixed; inset: 0; z-index: 9999'
  opened.onclick = () => view.did('opened')
  onTestFinished(() => opened.remove())
  // For the first call alone, which is the hold. Later calls are just recorded.
  view.did.mockImplementationOnce(() => document.body.append(opened))
  await touch(role('button', 'Row'), 560)
  await pause(100)
  expect(view.did.mock.calls.flat()).toEqual(['hold'])
  // A new touch has to work: what is ignored is the end of the long press, not the button.
  await touch(page.elementLocator(opened))
  await expect.poll(() => view.did.mock.calls.flat()).toEqual(['hold', 'opened'])
})

test('the keyboard chooses days after a long press too', async () => {
  const { view } = await showView(Pieces)
  // The long press must leave the focus on the 10th, since the arrow goes on from there to the
  // 11th, which Enter taps. The calendar's holds are written with 'hold ' before the day, its taps
  // as the day alone.
  await role('button', '10 March').click({ delay: 700 })
  await userEvent.keyboard('{ArrowRight}{Enter}')
  expect(view.did.mock.calls.flat()).toEqual(['hold 2026-03-10', '2026-03-11'])
})

test('facts keep a 0 and leave out what is missing; a bar says more than it can show', async () => {
  const { view } = await showView(Pieces)
  // Place is null and has no term, while Days is 0 and keeps its own: a test for mere falsiness
  // would lose both.
  expect([...view.querySelectorAll('dt')].map(term => term.textContent)).toEqual(['Days', 'Rating', 'Reason'])
  await expect.element(role('img', '3.4 out of 5 stars')).toBeVisible()
  // A value above the greatest one is not valid for a progress bar, so 120 is given as 100, and
  // the text says 120%. For the tasks 1 of 4 makes 25.
  await expect.element(role('progressbar', 'Goal')).toHaveAttribute('aria-valuenow', '100')
  await expect.element(role('progressbar', 'Goal')).toHaveAttribute('aria-valuetext', '120%')
  await expect.element(role('progressbar', 'Tasks')).toHaveAttribute('aria-valuenow', '25')
})

test('an account number keeps to one line among the columns of a wide window', async () => {
  // Wide enough for the layout of a large window; the others run at 390 px, which is restored
  // afterwards.
  await page.viewport(800, 844)
  onTestFinished(() => page.viewport(390, 844))
  const account = {
    Mode: 'Transfer',
    Bank: 'Coast Bank',
    Branch: 'Dadar',
    Account: '550012077210',
    IFSC: '1',
  }
  class Account extends View {
    override render = () => html`<div style="width: 33rem">${facts(account)}</div>`
  }
  const { view } = await showView(Account)
  const range = document.createRange()
  range.selectNodeContents(view.querySelectorAll('dd')[3]!)
  // The range has a rectangle for each piece of a line. Pieces on the same line share their top,
  // so one distinct top means that the number, the fourth fact, was not broken.
  expect(new Set([...range.getClientRects()].map(({ top }) => top)).size).toBe(1)
})

/**
 * Bootstrap reads the theme from `data-bs-theme` on the root element, which outlives the view, so
 * light is put back for the next test.
 */
function useTheme(theme: string) {
  const { dataset } = document.documentElement
  dataset.bsTheme = theme
  onTestFinished(() => {
    dataset.bsTheme = 'light'
  })
}

test('a photo is round whatever its shape', async () => {
  const photo = (width: number, height: number) =>
    `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`)}`
  const photos = [photo(600, 1300), photo(1300, 600), photo(20, 20)]
  await showView(
    class extends View {
      override render = () => html`${photos.map(one => avatar('Priya Nair', one))}`
    },
  )
  const pictures = [...document.querySelectorAll<HTMLImageElement>('.avatar > img')]
  // The photos load lazily and have no size of their own before that. For an `img` in the page
  // `width` and `height` are the size it is drawn at, so a tall, a wide and a tiny photo must each
  // give 44 by 44.
  await Promise.all(pictures.map(picture => picture.decode()))
  expect(pictures.map(({ width, height }) => [width, height])).toEqual(photos.map(() => [44, 44]))
})

test("in the system's own colours one sees what is on and what is chosen", async () => {
  const media = async (value: string) => {
    await cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'forced-colors', value }] })
  }
  await media('active')
  onTestFinished(() => media('none'))
  // The same four controls, on and off. Their words are equal in both states, so the look alone
  // can tell them apart.
  const pairs = (isOn: boolean) => [
    tick({ label: '', isOn, onChange() {} }),
    tick({ label: '', isOn, isSwitch: true, onChange() {} }),
    html`<button class="chip ${isOn ? 'active' : ''}">Leave</button>`,
    html`<button class="tab ${isOn ? 'active' : ''}">Leave</button>`,
  ]
  await showView(
    class extends View {
      override render = () =>
        [true, false].map(isOn =>
          pairs(isOn).map(one => html`<div class="sample d-inline-flex">${one}</div>`),
        )
    },
  )
  const samples = await Promise.all(
    [...document.querySelectorAll('.sample')].map(element => page.screenshot({ element, save: false })),
  )
  // Four controls in two states give eight pictures. If two were the same, the set would be
  // smaller.
  expect(new Set(samples).size).toBe(samples.length)
})

test("in the system's own colours one sees which field the keyboard is in", async () => {
  await cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'forced-colors', value: 'active' }] })
  onTestFinished(async () => {
    await cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'forced-colors', value: 'none' }] })
  })
  await showView(
    class extends View {
      override render = () => [
        tick({ label: 'Sure', isOn: false, onChange() {} }),
        tick({ label: 'On', isOn: true, isSwitch: true, onChange() {} }),
        field({ id: 'city', label: 'City', value: '', onInput() {} }),
        select({ id: 'country', label: 'Country', value: '', choices: [], empty: '', onChange() {} }),
      ]
    },
  )
  // Just the first field gets the focus by script; Tab leads to the others in the order they are
  // drawn, which is also the order of the labels.
  page.getByLabelText('Sure').element().focus()
  for (const label of ['Sure', 'On', 'City', 'Country']) {
    const box = page.getByLabelText(label)
    await expect.element(box).toHaveFocus()
    // Forced colours take shadows away, so a ring made of a shadow would vanish; the outline has
    // to be there. The label tells which field failed.
    expect(getComputedStyle(box.element()).outline, label).toMatch(/3px/)
    await userEvent.tab()
  }
})

test('charts say their figures, and are drawn in the colours of the theme in force', async () => {
  const { view } = await showView(Pieces)
  // Two present and one absent make 67% and 33%. In the table below, the missing rating of 2025 is
  // a dash, not a 0.
  await expect.element(role('figure', 'Team')).toHaveTextContent('Present 67%Absent 33%')
  await page.getByText('Figures').click()
  await expect.element(role('row', '2025 ₹9,00,000 –')).toHaveTextContent('2025₹9,00,000–')

  // Returns a function, for `poll` to read the canvas again at each try. Each pixel has four
  // numbers, red, green, blue and opacity, joined to a text such as '17,102,59,255'; only an exact
  // match counts, so the softened edges of a shape do not.
  const hasDrawn = (colour: string) => () => {
    const canvas = view.querySelector('canvas')!
    const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height)
    return Array.from({ length: data.length / 4 }, (_, at) => data.slice(4 * at, 4 * at + 4).join()).includes(
      colour,
    )
  }
  await expect.poll(hasDrawn('17,102,59,255')).toBe(true)
  // Nothing in the view changes here, so the chart itself has to notice the theme and draw its
  // canvas again.
  useTheme('dark')
  await expect.poll(hasDrawn('131,216,165,255')).toBe(true)
})

test.each(['light', 'dark'])('all fit 320 px and pass the checks of accessibility, %s', async theme => {
  const { view } = await showView(Pieces)
  await page.viewport(320, 844)
  onTestFinished(() => page.viewport(390, 844))
  useTheme(theme)
  // Brings up the messages of the form, so that they are checked for contrast and width as well,
  // like the list that is opened below.
  view.form.check()
  await expect.poll(() => view.querySelectorAll('canvas').length).toBe(1)
  await role('combobox', 'Months off').click()
  // Colours are judged once they have stopped changing.
  for (const animation of document.getAnimations()) animation.cancel()
  const { violations } = await axe.run(view, { runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'] })
  // Compared as pairs of rule and first element, so that a failure names the place in the page.
  expect(violations.map(({ id, nodes }) => [id, nodes[0]?.html])).toEqual([])
  // The page itself must not scroll sideways. The pay table with its seven columns is wider than
  // the screen, and scrolls within its own group.
  expect(document.documentElement.scrollWidth).toBe(320)
  const pay = role('group', 'Pay').element()
  expect(pay.scrollWidth).toBeGreaterThan(pay.clientWidth)
})

test('a tap on the day between the arrows meets a date field, and a typed date counts once it is whole', async () => {
  class Days extends View {
    /**
     * Both the record and the state: the last day in it is the one shown, and the first was there
     * before anything was typed.
     */
    shown: string[] = ['2026-03-17']

    override render() {
      const limits = { first: '2026-01-01', last: '2026-12-31' }
      const onDate = (day: string) => {
        this.shown.push(day)
        this.requestUpdate()
      }
      return dayStepper({ date: this.shown.at(-1)!, limits, latest: limits.last, onDate })
    }
  }
  const { view: days } = await showView(Days)
  const date = page.getByLabelText('Date')
  const { left, top, width, height } = page
    .getByRole('heading', { name: 'Tue 17 March 2026' })
    .element()
    .getBoundingClientRect()
  // The date field has to lie over the heading, so that a tap in the middle of the written day
  // meets the field itself.
  expect(document.elementFromPoint(left + width / 2, top + height / 2)).toBe(date.element())

  date.element().focus()
  // Month, day and year. While the year is typed the field already holds whole dates, such as one
  // in the year 2 or 20, so the day must wait for Enter; the length of 1 is the day from the
  // start.
  await userEvent.keyboard('01152026')
  expect(days.shown).toHaveLength(1)
  await userEvent.keyboard('{Enter}')
  expect(days.shown).toEqual(['2026-03-17', '2026-01-15'])
  await expect.element(date).toHaveValue('2026-01-15')
})

test('a box grows with its text, also where the browser leaves that to the app', async () => {
  class Remarks extends View {
    form = new Form(this, { remark: 'one\ntwo\nthree\nfour' })

    override render() {
      // Switches off the browser's own sizing of the box by its text, so that the app's code has
      // to do it.
      return html`<style>textarea { field-sizing: fixed !important; }</style>
        ${field({ label: 'Remark', type: 'textarea', ...this.form.bind('remark') })}`
    }
  }
  const { view } = await showView(Remarks)
  const box = view.querySelector('textarea')!
  const holdsAll = () => box.scrollHeight <= box.clientHeight
  await expect.poll(holdsAll).toBe(true)
  await userEvent.type(box, '{Enter}five{Enter}six{Enter}seven')
  // Read at once, without `poll`: the box has to keep up with the typing.
  expect(holdsAll()).toBe(true)
  const { clientHeight } = box
  // Text that changes by code sends no input event, yet the box must shrink from seven lines to
  // the height of an empty one.
  view.form.reset()
  view.form.set({ remark: '' })
  await expect.poll(() => box.clientHeight).toBeLessThan(clientHeight)
})
