/*
 * Checks rule lookups and approver requests by what the suite was last asked and what came back,
 * and the flag, grade and day-part checks by values put straight into sessionVars or passed in.
 */
import { expect, test } from 'vitest'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { openApp } from '#tests/openApp'
import {
  checkLeavePartCombination,
  checkRovanAttributeTypeUnitCode,
  getApproverListMs,
  getAttributeBasedOnConfiguration,
  getAttributeViaModule,
  isRnRActivated,
} from './ruleSets'

test('finds the rules that hold for the user in two steps', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  expect(await getAttributeBasedOnConfiguration()).toBe(17)
  const { authToken } = user!
  // Comparing the text also fixes the order of the fields, which toEqual would ignore. The 4 is
  // the first reply's AttributeBasedOn, handed on to this second request.
  expect(JSON.stringify(suite.last('getAttributeViaModule'))).toBe(
    `{"ModuleCode":"Widget","SubModuleCode":"HD","ActionCode":"","ReasonCode":"","SubscriptionName":"DEMO","Token":"${authToken}","TokenValue":"DEMO","AttributeUnitConfig":4}`,
  )
  expect(await getAttributeViaModule(0, { ModuleCode: 'LMS', SubModuleCode: 'OPTIONALHOLIDAY' })).toBe(0)
})

test('asks for the approvers of one kind of request, whatever its name holds', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  expect(await getApproverListMs('TNA')).toEqual([{ code: 'M1001', name: 'Sanjay Kulkarni' }])
  expect(suite.last('msGetApproverListCommon')).toEqual({ ModuleCode: 'TNA' })
  await getApproverListMs('TNA', 'On duty & travel')
  expect(suite.last('msGetApproverListCommon').Parameter1).toBe('On duty & travel')
})

test('knows what is allowed by flags, grades and day parts', () => {
  sessionVars.pageNavigationObject = { RNR: 'N', RnR: 'Y' }
  expect(isRnRActivated()).toBe(true)
  // Only a capital Y counts: RnR sufficed above although RNR said N, while a small y does not.
  sessionVars.pageNavigationObject = { rewards: 'y' }
  expect(isRnRActivated()).toBe(false)
  const grades = ['OP2', 'NO1', 'X', ''].map(AttributeTypeUnitCode => {
    sessionVars.attributeGrades = { AttributeTypeUnitCode }
    return checkRovanAttributeTypeUnitCode()
  })
  expect(grades).toEqual([1, 2, 0, 0])
  // The start loses its spaces before the lookup, so 'Second Half' finds Second_Half; the listed
  // ends keep theirs.
  const excluded = { Second_Half: ['First Half'] }
  expect(checkLeavePartCombination(excluded, 'Second Half', 'First Half')).toBe(false)
  expect(checkLeavePartCombination(excluded, 'Second Half', 'Full Day')).toBe(true)
})
