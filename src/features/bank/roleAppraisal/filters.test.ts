/*
 * Checks the session-based filter helpers: the request built from the chosen year and group, the
 * flag for an open year and the list of chosen statuses. The tests share the session variables,
 * and the second one sets no year before its first check, so it needs the 7 left by the first.
 */
import { expect, test } from 'vitest'
import { sessionVars } from '#session/vars'
import { openApp } from '#tests/openApp'
import {
  callForExpFilterOptions,
  checkEmpCDSActionView,
  getAllCDSFilter,
  getSelectedSundriesFilters,
} from './filters'

test('asks for the filters of the chosen year and group', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA' })
  sessionVars.cdsAssessmentYearId = 7
  sessionVars.selectedFilter = { empGrpID: 3 }
  await getAllCDSFilter()
  // The numbers 7 and 3 are expected as text, and the sub-group that was not chosen does not
  // appear.
  expect(suite.last('getAllFilterList')).toEqual({ AssessmentYearId: '7', EmployeeGroupUnitId: '3' })
  expect(sessionVars.filterOptions).toHaveProperty('cifStatusList')
})

test('knows whether the chosen year is open, and which statuses are chosen', () => {
  sessionVars.finYearList = [{ id: 7, isactive: true }] as typeof sessionVars.finYearList
  checkEmpCDSActionView()
  expect(sessionVars.showEmpCDSActionsItems).toBe(true)
  sessionVars.cdsAssessmentYearId = 8
  checkEmpCDSActionView()
  expect(sessionVars.showEmpCDSActionsItems).toBe(false)

  const [, approved] = callForExpFilterOptions
  approved!.selected = true
  expect(getSelectedSundriesFilters()).toEqual([])
  // A ticked option is reported only while this count is not zero.
  sessionVars.filterCount = 2
  expect(getSelectedSundriesFilters()).toEqual(['Approved'])
  approved!.selected = false
  expect(getSelectedSundriesFilters()).toEqual([])
})
