import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { personOf } from '#suite/company'
import { openApp } from '#tests/openApp'
import { faceOf } from './person'

const picture = (code: string) => {
  const row = page.getByRole('main').getByRole('button').filter({ hasText: code })
  return { row, src: () => row.element().querySelector('img')?.src }
}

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
