/*
 * Tests the fault on `passingDate` with an exam on 20 November and a pass on 15 October: type 1 is
 * refused, type 1 on the exam day itself is accepted, and types 2 and 3 are accepted as they
 * stand.
 */
import { expect, test } from 'vitest'
import { emptyHonorarium, honorariumFaults } from './claimRules'
import type { HonorariumCourse } from './courses.server'

test('nobody passes before the exam, but a renewal may come long after', () => {
  const dates = { examDate: '2026-11-20', passingDate: '2026-10-15' }
  const faultOf = (Type: string, values = {}) =>
    honorariumFaults(
      { Type } as HonorariumCourse,
      { ...emptyHonorarium, ...dates, ...values },
      { proof: '', bond: '' },
      '2026-12-26',
    ).passingDate
  expect(faultOf('1')).toMatch(/before the exam/)
  expect(faultOf('1', { passingDate: dates.examDate })).toBeFalsy()
  expect([faultOf('2'), faultOf('3')]).toEqual([false, false])
})
