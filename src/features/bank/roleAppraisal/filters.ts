import { sessionVars } from '#session/vars'
import { getAllFilterList } from './roleAppraisal.server'

declare global {
  interface SessionVars {
    /** The chosen group and sub-group of employees. */
    selectedFilter: { empGrpID?: number | string; empSubGrpID?: number | string }
    /** The lists that the appraisal's filters offer. */
    filterOptions: Record<string, unknown>
    /** The employee may act on the chosen year's appraisal. */
    showEmpCDSActionsItems: boolean
    /** How many filters narrow the list of sundries. */
    filterCount: number
  }
}

export function checkEmpCDSActionView() {
  const { finYearList = [], cdsAssessmentYearId } = sessionVars
  const year = finYearList.find(({ id }) => String(id) === String(cdsAssessmentYearId))
  sessionVars.showEmpCDSActionsItems = !!year?.isactive
}

/** The statuses by which the list of sundries can be narrowed. */
export const callForExpFilterOptions = ['Pending', 'Approved', 'Rejected', 'Draft'].map(label => ({
  label,
  selected: false,
}))

/** The chosen statuses; empty where nothing narrows the list. */
export const getSelectedSundriesFilters = () =>
  sessionVars.filterCount
    ? callForExpFilterOptions.filter(({ selected }) => selected).map(({ label }) => label)
    : []

export async function getAllCDSFilter() {
  const { cdsAssessmentYearId, selectedFilter } = sessionVars
  sessionVars.filterOptions = await getAllFilterList({
    AssessmentYearId: cdsAssessmentYearId,
    EmployeeGroupUnitId: selectedFilter?.empGrpID || undefined,
    EmployeeSubGroupUnitId: selectedFilter?.empSubGrpID || undefined,
  })
}
