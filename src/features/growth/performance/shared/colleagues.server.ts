import { onceALogin } from '#base/once'
import { id, map, record, rowsWith, text } from '#server/read'
import { quiet } from '#server/servers'
import { withCode } from './people'
import { pms } from './request'

const colleague = withCode(
  record({ EmployeeId: id, EmployeeCode: text, EmployeeName: text }),
  ({ EmployeeId, EmployeeCode }) => [EmployeeId, EmployeeCode],
)

const asChoices = map(rowsWith('EmployeeCode', colleague), all =>
  all.map(({ EmployeeId: employeeId, EmployeeCode: value, EmployeeName }) => ({
    employeeId,
    value,
    label: EmployeeName || value,
    detail: value,
  })),
)

/** Those whom the user may give a task or ask for feedback, to choose from by their codes. */
export const getMyUniverseEmployees = onceALogin(() =>
  pms.get('getMyUniverseEmployees', ({ EmployeeId }) => ({ EmployeeId }), asChoices, quiet),
)
