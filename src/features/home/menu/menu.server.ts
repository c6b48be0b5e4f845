import { type Asked, microService } from '#server/servers'

const quiet = { quiet: true } as const
/** The caller tells of a refusal in its own words. */
const anyCode = { anyCode: true } as const

export interface EmployeeMenuItem {
  screenCode: string
  screenDescription?: string
}

export const employeeMenu = () => microService.get<{ menu?: EmployeeMenuItem[] }>('employeeMenu', {}, quiet)

/** The user's pinned entries: the whole list goes out at each change. */
export interface MenuSorting {
  source: 'mobile'
  menuUdt: { screenCode: string; sortingOrder: number }[]
}

export const getMenuSorting = () =>
  microService.get<MenuSorting>('getMenuSorting', { source: 'mobile' }, quiet)

export const updateMenuSorting = (sorting: MenuSorting) =>
  microService.post('updateMenuSorting', sorting, quiet)

/** What decides which parts of the rewards pages the company has. */
export const GetDashboardConfiguration = () =>
  microService.get<object>('GetDashboardConfiguration', undefined, anyCode)

export interface AwardRoles {
  isNominator?: boolean
  isApprover?: boolean
  isHR?: boolean
}

export const rnrGetUserRoles = (asked: Asked = anyCode) =>
  microService.get<AwardRoles>('rnrGetUserRoles', undefined, asked)

/** An appraisal year of the bank. */
export interface AssessmentYear {
  id: number
  isactive: boolean
}

export const getYearMasterApi = () =>
  microService.get<AssessmentYear[]>('getYearMasterApi', undefined, anyCode)

/** An employee's growth: what the talent card starts from. */
export interface TalentProfile {
  employeeCode: string
  positionCode?: string
  team?: { directReportees: number }
  attributetypeUnitdescription?: { attributeType: string; attributeTypeUnitDescription: string }[]
}

/** Without a code: the user's own. */
export const getTalentProfileData = (EmployeeCode: string) =>
  microService.get<TalentProfile>('getTalentProfileData', { EmployeeCode }, anyCode)

export const getTalentCardConfiguration = () =>
  microService.get<{ selfRatingVisible: string }>('getTalentCardConfiguration')
