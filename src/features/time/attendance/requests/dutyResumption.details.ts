import { isOwnCode } from '#base/identity'
import type { RequestDetails } from '#features/approvals/details'
import { navigate } from '#frame/pages'

/** Forms that wait for the employee who returns; those that were sent open for their approvers. */
const rows: RequestDetails[] = [
  {
    module: 'tna',
    subModule: 'dutyresumption',
    fits: ({ employeeCode }) => isOwnCode(employeeCode),
    open: ({ requestId }) => navigate(`dutyResumption/${requestId}`),
  },
]

export default rows
