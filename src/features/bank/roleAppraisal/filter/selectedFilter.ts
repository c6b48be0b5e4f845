/**
 * Holds what the user has chosen to narrow a list by, counts it and turns it into query fields. An
 * unset choice becomes undefined rather than an empty string. The count and the query each name
 * the fields themselves, so a new field has to be added to both.
 */
export type FilterSource = 'assign' | 'cif' | 'feedBack'

/** An id is empty where nothing is chosen. */
export const noRoleFilter = {
  empGrpID: '',
  empSubGrpID: '',
  roleCategoryID: '',
  statusSelectedList: [] as string[],
}

export type SelectedFilter = typeof noRoleFilter

/**
 * Every chosen status counts by itself: a group, a sub-group and two statuses give 4.
 */
export const filterCount = ({ empGrpID, empSubGrpID, roleCategoryID, statusSelectedList }: SelectedFilter) =>
  [empGrpID, empSubGrpID, roleCategoryID, ...statusSelectedList].filter(Boolean).length

/** What a page has narrowed its list to. */
export interface AppraisalNarrowing {
  searchText: string
  filter: SelectedFilter
}

/**
 * Ids are joined by commas, so 1 and 2 give "1,2"; an empty list joins to an empty string and
 * becomes undefined.
 */
export const statusQuery = (ids: string[]) => ({ StatusId: ids.join() || undefined })

export const searchQuery = (searchText: string) => ({ SearchText: searchText || undefined })

export const roleQuery = (filter: SelectedFilter) => ({
  EmployeeGroupUnitId: filter.empGrpID || undefined,
  EmployeeSubGroupUnitId: filter.empSubGrpID || undefined,
  RoleCategoryId: filter.roleCategoryID || undefined,
  ...statusQuery(filter.statusSelectedList),
})
