/*
 * Opens requests of the module 'ec': the record goes into `sessionVars` before `navigate`, because
 * the page reads it from there when it is created.
 */
import { sessionVars } from '#base/vars'
import type { RequestDetails } from '#features/approvals/details'
import type { ApprovalRecord } from '#features/approvals/record'
import { navigate } from '#frame/pages'

declare global {
  interface SessionVars {
    /** The request whose new employee is under review. */
    empCreation: ApprovalRecord
  }
}

const rows: RequestDetails[] = [
  {
    module: 'ec',
    open(record) {
      sessionVars.empCreation = record
      navigate('employeeCreation')
    },
  },
]

export default rows
