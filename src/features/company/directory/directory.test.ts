/*
 * Runs the employee directory in the browser against the suite's companies. DEMO and NEXT have a
 * list that is there from the start and a box with suggestions; AMBRA has the page with filters
 * that waits for a search. The tests check the rows on the screen together with the requests the
 * suite has recorded, since much of the behaviour lies in what is not asked for again.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { launch } from '#features/home/menu/launch'
import { positionHeldBy } from '#suite/career/positions/store'
import { personOf } from '#suite/company'
import type { Suite } from '#suite/suite'
import { barriers } from '#tests/barriers'
import { openApp } from '#tests/openApp'
import { pick } from '#tests/positionWalks'
import { scrollTo } from '#tests/scrollTo'
import { button } from '#tests/taps'
import { isSearchable } from './searchable'

const key = 'GetEmployeeDirectory_Mservice'
/**
 * The accessible name of a row starts with the person's name and goes on with code and department,
 * hence the blank after it.
 */
const row = (name: string) => page.getByRole('button', { name: new RegExp(`^${name} `) })
const box = page.getByRole('main').getByRole('combobox', { name: 'Name, code, blood group' })
const bankBox = page.getByRole('textbox', { name: 'Name or code' })

async function open(company: string, prepare?: (suite: Suite) => void) {
  // Starts on another page and goes through the menu's launch, which finds the right directory for
  // the company.
  const app = await openApp({ as: 'E1001', company, route: 'holiday_list', prepare })
  await launch('showEmployeeSearch')
  return app
}

async function searchFor(text: string, field = box) {
  await field.fill(text)
  // fill() leaves the focus in the field, so Enter is pressed there.
  await userEvent.keyboard('{Enter}')
}

async function expectOnly(name: string, other = 'Anita Joseph') {
  // The wanted row may have been in the former list already. Waiting for another one to go makes
  // sure that the new result is on the screen.
  await expect.element(row(other)).not.toBeInTheDocument()
  await expect.element(row(name)).toBeVisible()
}

// An empty text stands for everybody. Otherwise three characters are needed, leading blanks
// included, but not blanks alone. A blood group may be shorter and in small letters: "o+" passes,
// "C+" is none.
test.each([
  ['', true],
  ['ab', false],
  ['   ', false],
  [' ab', true],
  ['abc', true],
  ['o+', true],
  ['C+', false],
])('"%s" can be searched: %s', (text, expected) => expect(isSearchable(text)).toBe(expected))

test('a person without a code does not end the list', async () => {
  await open('DEMO', suite =>
    suite.alter(key, ({ employeeDirectory: [first] }) => {
      // Both fields have to go, or the person would still have a code.
      if (first) first.empCode = first.employeeCode = null
    }),
  )
  await scrollTo(row('Vikram Shetty'))
})

test.each(['DEMO', 'NEXT'])(
  '%s: pages on, finds people, and comes back to the pages it had',
  async company => {
    const { suite } = await open(company)
    await scrollTo(row('Vikram Shetty'))
    // Requests without a text are those for the full list; their number is compared again at the
    // end.
    const unfiltered = () => suite.asked(key).filter(({ query }) => !query.searchTerm)
    const pages = unfiltered().length

    await searchFor(' sh')
    await expectOnly('Imran Sheikh')
    // The leading blank is sent along, and numbers in a query are text.
    expect(suite.last(key)).toMatchObject({ searchTerm: ' sh', pageIndex: '1', pageSize: '10' })
    await searchFor('e1008')
    await expectOnly('Meera Pillai', 'Imran Sheikh')

    // Typed without emptying the box: after a search the old text is replaced by the next key. The
    // blood group is found despite the blank before the plus.
    await userEvent.keyboard('AB +{Enter}')
    await expectOnly('Joseph Dsouza', 'Meera Pillai')
    await expect.element(box).toHaveValue('AB +')

    await button('Cancel').click()
    await expect.element(row('Vikram Shetty')).toBeInTheDocument()
    await expect.element(box).toHaveValue('')
    // Cancel brings the full list back from what was loaded before, without a new request.
    expect(unfiltered()).toHaveLength(pages)
  },
)

test('who searches for the same once more finds what has changed since', async () => {
  const { suite } = await open('DEMO')
  await searchFor('e1008')
  await expectOnly('Meera Pillai')
  // Changed in the suite behind the app's back, so an answer kept from the first search would
  // still show the old name.
  personOf(suite.company('DEMO'), 'E1008').firstName = 'Mira'
  await userEvent.keyboard('{Enter}')
  await expectOnly('Mira Pillai', 'Meera Pillai')
})

test('a short text is not sent, and an emptied box brings everybody back', async () => {
  const { suite } = await open('DEMO')
  await searchFor('Imran')
  await expectOnly('Imran Sheikh')
  await searchFor('Im')
  await expect.element(page.getByText('Type at least 3 characters')).toBeVisible()
  // The refused text leaves the result of the search before it in place.
  await expectOnly('Imran Sheikh')
  expect(suite.asked(key).map(({ query }) => query.searchTerm)).not.toContain('Im')
  await box.fill('')
  await button('Find').click()
  await expect.element(row('Anita Joseph')).toBeVisible()
})

test('a text that was too short is typed on', async () => {
  await open('DEMO')
  await box.click()
  // Enter is refused for "a", and the text stays open for typing: "n" makes "an", which Find
  // refuses too, and "i" makes "ani". That one is searched, so "Mee" then replaces it instead of
  // being added.
  await userEvent.keyboard('a{Enter}n')
  await button('Find').click()
  await box.click()
  await userEvent.keyboard('i')
  await expect.element(box).toHaveValue('ani')
  await userEvent.keyboard('{Enter}Mee')
  await expect.element(box).toHaveValue('Mee')
})

test('a chosen suggestion opens, can be called or written to, and stands alone in the list', async () => {
  const { suite } = await open('DEMO')
  // No Enter here: the suggestions come from typing alone.
  await box.fill('Jos')
  await page.getByRole('option', { name: /^Neha Joshi/ }).click()
  const sheet = page.getByRole('dialog', { name: 'Neha Joshi' })
  await expect.element(sheet).toHaveTextContent(/Plant 2, Pune.*A\+/)
  await expect.element(sheet.getByRole('link', { name: 'Call' })).toHaveAttribute('href', 'tel:9800001012')
  await expect
    .element(sheet.getByRole('link', { name: 'E-mail' }))
    .toHaveAttribute('href', 'mailto:neha.joshi@demo.example')
  expect(await barriers()).toEqual([])
  await button('Close').click()
  await expectOnly('Neha Joshi')
  await page.getByText('Neha Joshi').click()
  // From here on the directory fails. The chat opens with the right name nevertheless, as the
  // sheet hands over both code and name.
  suite.trouble(key, { status: 500 })
  await sheet.getByRole('link', { name: 'Chat' }).click()
  await expect.element(page.getByLabelText('Type a message')).toBeVisible()
  await expect.element(page.getByRole('banner')).toHaveTextContent('Neha Joshi')
})

test("the bank's list waits for a search; filters and text narrow it, and are cleared one by one or all", async () => {
  const { suite } = await open('AMBRA')
  await pick('Department', 'Maintenance')
  // The list opens before anything is typed.
  await page.getByLabelText('Circle').click()
  await page.getByRole('option', { name: 'Mumbai' }).click()
  // Choosing filters alone sends nothing.
  expect(suite.asked(key)).toEqual([])
  await button('Search', page.getByRole('region', { name: 'Filters' })).click()
  await expectOnly('Arjun Rao', 'Vikram Shetty')
  await expect.element(page.getByText('Employees found: 1')).toBeVisible()

  await button('Clear Circle').click()
  // Clearing one filter leaves the other, so the searches below are still within Maintenance: none
  // for "nobody", one for "v", and two once the text is cancelled.
  await expect.element(page.getByLabelText('Department')).toHaveValue('Maintenance')
  await searchFor('nobody', bankBox)
  await expect.element(page.getByText('Employees found: 0')).toBeVisible()
  // One letter is enough here, unlike in the other directory.
  await searchFor('v', bankBox)
  await expectOnly('Vikram Shetty', 'Arjun Rao')
  await button('Cancel').click()
  await expect.element(page.getByText('Employees found: 2')).toBeVisible()
  expect(await barriers()).toEqual([])

  await button('Clear all').click()
  await expect.element(page.getByText('Find a colleague')).toBeVisible()
  await expect.element(page.getByLabelText('Department')).toHaveValue('')
})

test('further pages go on with the search that made the list; a closed panel keeps its filters', async () => {
  const { suite } = await open('AMBRA', suite => {
    const company = suite.company('AMBRA')
    for (const { code } of company.people) {
      const position = positionHeldBy(company, code)
      // Everybody who holds a position is put in Pune except E1011, so the filter has somebody to
      // leave out on whichever page they would appear.
      if (position) position.own = { Circle: code === 'E1011' ? 'Mumbai' : 'Pune' }
    }
  })
  // The second page fails, and is asked for again after the box was emptied.
  suite.alter(key, () => void (suite.asked(key).length === 1 && suite.trouble(key, { status: 500 })))
  await pick('Circle', 'Pune')
  await searchFor('E10', bankBox)
  await expect.element(page.getByText('Employees found: 11')).toBeVisible()
  await scrollTo(button('Retry'))
  // Closes the panel, which decides what "Clear all" does next: the text and the count go, but the
  // filter and the list stay.
  await button('Filters: 1').click()
  await button('Clear all').click()
  await expect.element(page.getByText('Employees found', { exact: false })).not.toBeInTheDocument()
  await expect.element(bankBox).toHaveValue('')
  await expect.element(button('Filters: 1')).toBeInTheDocument()

  await button('Retry').click()
  await expect.element(row('Vikram Shetty')).toBeInTheDocument()
  // The box is empty by now, yet the second page is asked for with the text and the filter of the
  // search that made the list.
  expect(suite.last(key)).toMatchObject({ searchTerm: 'E10', pageIndex: '2', attributeTypeIds: '4' })
  await expect.element(row('Farhan Qureshi')).not.toBeInTheDocument()
})
