/*
 * Checks through the service calls that a person's privacy settings reach the directory and the
 * birthday wishes. The steps build on each other, as each save changes the state that the next
 * reads see.
 */
import { expect, test } from 'vitest'
import { askSuite } from '#tests/askSuite'

test('colleagues read of a person what that person shows them', async () => {
  const { ask } = askSuite('DEMO')
  const set = (keyValue: string) =>
    ask('E1002', 'microService', 'saveAboutMeDetails', { sectionId: 401, approverTypeID: null, keyValue })
  const readBy = async (reader: string) => {
    const question = { searchTerm: 'E1002', pageIndex: '1', pageSize: '10' }
    const found = await ask(reader, 'microService', 'GetEmployeeDirectory_Mservice', question)
    const { mobileNo, email } = found.data.employeeDirectory[0]
    return [mobileNo, email]
  }
  const celebrates = async (reader: string) => {
    const question = { Date: '2026-12-26', PageIndex: '1', PageSize: '50' }
    const wishes = await ask(reader, 'microService', 'getWishesData', question)
    return wishes.some(
      (one: { EmployeeCode: string; Type: string }) =>
        one.EmployeeCode === 'E1002' && one.Type === 'Birthday',
    )
  }
  const all = ['9800001002', 'rahul.desai@demo.example']
  expect(await readBy('E1003')).toEqual(all)
  expect(await celebrates('E1003')).toBe(true)

  // 2 is the id of 'My department'. One colleague now loses both contact details and the birthday,
  // while the other two readers still get everything.
  await set('ProfileVisibility=2|ShowBirthday=false')
  expect(await readBy('E1003')).toEqual([null, null])
  expect(await readBy('E1001')).toEqual(all)
  expect(await readBy('H1001')).toEqual(all)
  expect(await celebrates('E1003')).toBe(false)

  // 1 is 'Everybody', so the e-mail address comes back while the number stays hidden by its own
  // setting.
  await set('ProfileVisibility=1|ShowMobileNo=false')
  expect(await readBy('E1003')).toEqual([null, all[1]])
})
