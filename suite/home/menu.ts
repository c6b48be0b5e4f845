import type {
  AssessmentYear,
  EmployeeMenuItem,
  MenuSorting,
  TalentProfile,
} from '#features/home/menu/menu.server'
import { findPerson } from '#suite/company'
import type { Sent } from '#suite/sent'
import { type Answers, kept } from '#suite/suite'

/** Each person's pinned entries, by the person's code. */
export const sortingsOf = kept(() => new Map<string, MenuSorting>())

const menu: EmployeeMenuItem[] = [
  { screenCode: 'Attendance', screenDescription: 'Attendance' },
  { screenCode: 'HRHandbook', screenDescription: 'HR handbook' },
  { screenCode: 'SocialWall', screenDescription: 'Social wall' },
  { screenCode: 'Elvora', screenDescription: 'Elvora' },
]

export const microService: Answers['microService'] = {
  employeeMenu: () => ({ menu }),
  getMenuSorting: ({ company, person }) =>
    sortingsOf(company).get(person.code) ?? { source: 'mobile', menuUdt: [] },
  updateMenuSorting({ company, person, body }) {
    sortingsOf(company).set(person.code, body)
  },

  getYearMasterApi({ suite }): AssessmentYear[] {
    const year = new Date(suite.now()).getUTCFullYear()
    return [year, year - 1].map(id => ({ id, isactive: id === year }))
  },
  getTalentProfileData({ company, person, query }): Sent<TalentProfile> {
    const { code, designation, department } = findPerson(company, query.EmployeeCode) ?? person
    return {
      employeeCode: code,
      positionCode: null,
      attributetypeUnitdescription: [
        { attributeType: 'Designation', attributeTypeUnitDescription: designation },
        { attributeType: 'Department', attributeTypeUnitDescription: department },
      ],
      team: { directReportees: company.people.filter(({ manager }) => manager === code).length },
    }
  },
  getTalentCardConfiguration: () => ({ selfRatingVisible: '1' }),
}
