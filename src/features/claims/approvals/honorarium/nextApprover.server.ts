import { first, map, record, text } from '#server/read'
import { microService, orNone } from '#server/servers'

/** Null where nobody has that PF index. */
export const getEmployeeByPfIndex = (pfIndex: string) =>
  microService.get(
    'getEmployeeByPfIndex',
    { pfIndex },
    map(first(record({ EmployeeCode: text, EmployeeName: text })), found =>
      found?.EmployeeCode ? found : null,
    ),
    orNone,
  )
