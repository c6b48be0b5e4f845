import { asIs, dictionary } from '#server/read'
import { microService } from '#server/servers'

/** The lists that the appraisal's filters offer, by their names. */
export const getAllFilterList = (query: {
  AssessmentYearId?: number
  EmployeeGroupUnitId?: number | string
  EmployeeSubGroupUnitId?: number | string
}) =>
  microService.get('getAllFilterList', query, dictionary(asIs), {
    loader: false,
    fallback: 'Error while fetching data',
  })
