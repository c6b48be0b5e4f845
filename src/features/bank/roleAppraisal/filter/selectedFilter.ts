export type FilterSource = 'assign' | 'cif' | 'feedBack'

/** An id is empty where nothing is chosen. */
export interface SelectedFilter {
  empGrpID: string
  empSubGrpID: string
  roleCategoryID: string
  statusSelectedList: string[]
}

export const noRoleFilter: SelectedFilter = {
  empGrpID: '',
  empSubGrpID: '',
  roleCategoryID: '',
  statusSelectedList: [],
}

export const filterCount = ({ empGrpID, empSubGrpID, roleCategoryID, statusSelectedList }: SelectedFilter) =>
  [empGrpID, empSubGrpID, roleCategoryID, ...statusSelectedList].filter(Boolean).length

/** What a page has narrowed its list to. */
export interface AppraisalNarrowing {
  searchText: string
  filter: SelectedFilter
}

export const statusQuery = (ids: string[]) => ({ StatusId: ids.join() || undefined })

export const searchQuery = (searchText: string) => ({ SearchText: searchText || undefined })

export const roleQuery = (filter: SelectedFilter) => ({
  EmployeeGroupUnitId: filter.empGrpID || undefined,
  EmployeeSubGroupUnitId: filter.empSubGrpID || undefined,
  RoleCategoryId: filter.roleCategoryID || undefined,
  ...statusQuery(filter.statusSelectedList),
})
