import { first, map, record, text } from '#server/read'
import { microService } from '#server/servers'
import { orNone } from '../../core/request'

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
