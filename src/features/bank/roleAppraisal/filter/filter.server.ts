/*
 * Fetches the choices for the filter popups, through a function wrapped in onceALogin.
 */
import { onceALogin } from '#base/once'
import { named, type Read, record, rowsWith, text } from '#server/read'
import { readOfYear } from '../appraisalService'
import { chosenYear } from '../years'

/**
 * The server names the id and description differently in each list; here they all become value and
 * label, as the selects need them.
 */
const choices = (id: string, description: string) =>
  rowsWith('value', record({ value: named(id, text), label: named(description, text) }))

const filterOptions = record({
  employeeGroupList: choices('empGrpID', 'empGrpDescription'),
  employeeSubGroupList: choices('empSubGrpID', 'empSubGrpDescription'),
  roleCategoryList: choices('roleCategoryID', 'roleCategoryDescription'),
  roleStatusList: choices('roleStatusID', 'roleStatusDescription'),
  cifStatusList: choices('cifStatusID', 'cifStatusDescription'),
})
export type FilterOptions = Read<typeof filterOptions>

/**
 * The year is an argument and not read inside, so that calls for different years differ in their
 * arguments. An empty group or sub-group is sent as undefined, which asks without that limit.
 */
const getAllFilterList = onceALogin((AssessmentYearId: number, group: string, subGroup: string) =>
  readOfYear(
    'getAllFilterList',
    {
      AssessmentYearId,
      EmployeeGroupUnitId: group || undefined,
      EmployeeSubGroupUnitId: subGroup || undefined,
    },
    filterOptions,
    { zeroIsNone: false },
  ),
)

/** What the filters offer in the chosen year, within a group and sub-group of employees where these are given. */
export const getAllCDSFilter = (empGrpID = '', empSubGrpID = '') =>
  getAllFilterList(chosenYear(), empGrpID, empSubGrpID)
