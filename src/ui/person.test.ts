/*
 * Checks in a browser whose picture stands beside a person's name, and where it comes from. One
 * test calls `faceOf` by itself; the others draw screens or small views and read the `img`
 * address, or the initials, from the page. The test suite's demo company supplies the people,
 * their photos and the replies, which a test can alter, and it counts what the directory was
 * asked.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { html, View } from '#frame/view'
import { personOf } from '#suite/company'
import { openApp } from '#tests/openApp'
import { showView } from '#tests/showView'
import { avatar, faceOf } from './person'

/**
 * `src` is a function because the row may be drawn again: it looks for the `img` at each call, and
 * gives undefined where there are initials instead.
 */
const picture = (code: string) => {
  const row = page.getByRole('main').getByRole('button').filter({ hasText: code })
  return { row, src: () => row.element().querySelector('img')?.src }
}

// These codes stand for nobody, the empty one too, since `[0-]*` also matches no characters. The
// photo comes back as given, and without one there is no `{ code }` to look up.
test('nobody in particular has no face to keep', () => {
  for (const code of ['', 'NA', '0']) expect(faceOf(code, 'somebody.jpg')).toBe('somebody.jpg')
  for (const code of ['', 'NA', '0']) expect(faceOf(code)).toBeUndefined()
})

test('a colleague keeps the face where a reply brings none; a namesake gets no face of theirs, nor does the next user see one', async () => {
  const route = 'team_attendance'
  const { suite } = await openApp({
    as: 'M1001',
    route,
    prepare(suite) {
      const namesake = personOf(suite.company('DEMO'), 'KT-0044')
      Object.assign(namesake, { firstName: 'Rahul', lastName: 'Desai', manager: 'M1001', photo: '' })
      // Null and not undefined: for null `faceOf` takes the face it has kept, while undefined
      // would make it ask the directory.
      suite.alter('getMyTeamData', (team: { employeePhoto: unknown }[]) => {
        for (const member of team) member.employeePhoto = null
      })
    },
  })
  const rahul = picture('E1002')
  await expect.element(rahul.row).toBeVisible()
  expect(rahul.src()).toBeUndefined()

  navigate('employee_search')
  await page.getByRole('textbox').or(page.getByRole('combobox')).first().fill('Rahul')
  await page.getByRole('button', { name: 'Find' }).click()
  await expect.element(rahul.row).toBeVisible()
  // The search reply brings the photo, which `faceOf` keeps under the code. Back on the team's
  // screen, whose reply still has none, it must be the same one.
  const known = rahul.src()
  expect(known).toMatch(/^(data|http)/)
  navigate(route)
  await expect.element(page.getByRole('figure')).toBeVisible()
  await expect.element(rahul.row).toBeVisible()
  expect(rahul.src()).toBe(known)
  expect(picture('KT-0044').src()).toBeUndefined()

  await openApp({ as: 'M1001', route, suite })
  await expect.element(rahul.row).toBeVisible()
  expect(rahul.src()).toBeUndefined()
})

test('whom a reply only names has the face that the directory knows, asked for once and by whoever is in sight', async () => {
  const people = ['E1002', 'E1003', 'E1002', 'nobody']
  const { suite, view } = await showView(
    class extends View {
      override render = () => html`
        ${people.map(code => html`<p>${avatar(code, faceOf(code))}</p>`)}
        <p style="margin-top: 9000px">${avatar('M1001', faceOf('M1001'))}</p>`
    },
    { as: 'E1001' },
  )
  const faces = () =>
    [...view.querySelectorAll('.avatar')].map(one => one.querySelector('img')?.src ?? one.textContent!.trim())
  const known = (code: string) => personOf(suite.company('DEMO'), code).photo
  const shown = [known('E1002'), known('E1003'), known('E1002'), 'NO']
  // The last avatar is 9000 px down, so it still has the initials of its code: M1001 is one word,
  // hence M1.
  await expect.poll(faces).toEqual([...shown, 'M1'])
  view.querySelector('p:last-child')!.scrollIntoView()
  await expect.poll(faces).toEqual([...shown, known('M1001')])
  const asked = suite.asked('GetEmployeeDirectory_Mservice')
  // Four questions for five avatars: E1002 is drawn twice but asked once. They are in lower case,
  // as `faceOf` makes its keys.
  expect(asked.map(({ query }) => query.searchTerm)).toEqual(['e1002', 'e1003', 'nobody', 'm1001'])
})

test('whose photo is missing has the initials of the name that has come since', async () => {
  const { view } = await showView(
    class extends View {
      person = 'E1006'
      override render = () => avatar(this.person, '/nobody.jpg')
    },
  )
  // The address fails, so the `img` gives way to E1. A new name changes the key in `avatar`, which
  // makes a new `img`; that fails too and leaves IS.
  await expect.poll(() => view.textContent.trim()).toBe('E1')
  view.person = 'Imran Sheikh'
  view.requestUpdate()
  await expect.poll(() => view.textContent.trim()).toBe('IS')
})
