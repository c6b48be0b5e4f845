/*
 * Answers the questions about assessment years: which exist, when roles can be assigned, when
 * feedback is given and which filters a list offers. The periods are worked out from the year's
 * number alone, apart from the assignment rule, which also looks at the company's first day. Roles
 * come from rolesOf and names from the catalogue; nothing here changes either of them.
 */
import { financialYear } from '#base/days'
import type { AssessmentYear } from '#features/home/menu/menu.server'
import { firstDayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import type { Answers } from '#suite/suite'
import { categories, cifStatuses, groups, roleStatuses, subGroups } from './catalogue'
import { midnight, rolesOf, thisYear } from './roles'

/** Roles can be assigned all year; until a year ago they could for three months. */
export const assignmentOf = (company: Company, year: number) =>
  year >= financialYear(firstDayOf(company)).year
    ? { from: `${year}-04-01`, to: `${year + 1}-03-31`, coolingDays: 5 }
    : { from: `${year}-04-01`, to: `${year}-06-30`, coolingDays: 3 }

/**
 * Two halves of the year, with ids made from the year and a digit: 2025 gives 20251 from April and
 * 20252 from October, the latter ending in March 2026.
 */
export const cyclesOf = (year: number) => [
  { id: year * 10 + 1, from: `${year}-04-01`, to: `${year}-09-30` },
  { id: year * 10 + 2, from: `${year}-10-01`, to: `${year + 1}-03-31` },
]

export const microService: Answers['microService'] = {
  getYearMasterApi({ company }): AssessmentYear[] {
    const year = thisYear(company)
    // The current year comes first and is the one marked active; the year before stays on offer
    // for reading.
    return [year, year - 1].map(id => ({ id, finYear: `${id}-${id + 1}`, isactive: id === year }))
  },

  getKRAConfiguration({ company, query }) {
    const { from, to, coolingDays } = assignmentOf(company, Number(query.AssessmentYearId))
    return [
      {
        kraAssignmentStartDate: midnight(from),
        kraAssignmentEndDate: midnight(to),
        minimumCoolingPeriod: coolingDays,
      },
    ]
  },

  getFeedbackConfiguration: ({ query }) =>
    cyclesOf(Number(query.AssessmentYearId)).map(({ id, from, to }) => ({
      id,
      startDate: midnight(from),
      endDate: midnight(to),
    })),

  getUserRoleDataApi({ company, person }) {
    // A person can hold one kind several times, over both years too. The set removes the repeats
    // by identity, which works because roles share the catalogue's objects.
    const held = new Set(
      rolesOf(company).flatMap(({ holder, kind }) => (holder.code === person.code ? [kind] : [])),
    )
    return {
      roleBaseAttribute: [...held].map(({ id, name }) => ({ attrUnitId: id, attrUnitDescription: name })),
    }
  },

  getAllFilterList({ company, query }) {
    // A missing sub-group id becomes NaN, which equals nothing, so the category list is then
    // empty. Categories are offered only if some role in the sub-group has them, in either year.
    const inSubGroup = rolesOf(company).filter(
      ({ subGroup }) => subGroup.empSubGrpID === Number(query.EmployeeSubGroupUnitId),
    )
    return {
      employeeGroupList: groups,
      employeeSubGroupList: subGroups.filter(
        ({ empGrpID }) => empGrpID === Number(query.EmployeeGroupUnitId),
      ),
      roleCategoryList: categories.filter(({ roleCategoryID }) =>
        inSubGroup.some(({ kind }) => kind.category === roleCategoryID),
      ),
      roleStatusList: Object.entries(roleStatuses).map(([id, text]) => ({
        roleStatusID: Number(id),
        roleStatusDescription: text,
      })),
      cifStatusList: Object.entries(cifStatuses).map(([id, text]) => ({
        cifStatusID: Number(id),
        cifStatusDescription: text,
      })),
    }
  },
}
