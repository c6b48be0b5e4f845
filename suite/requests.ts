import type { Company } from './company'
import { kept } from './suite'

/** What somebody asked for and somebody else decides on; every feature's requests stand in one list. */
export interface Request {
  id: string
  /** The code of the person it is for. */
  employee: string
  /** "LMS" leave, "TNA" other attendance, or another feature's. */
  module: string
  subModule: string
  status: 'Pending' | 'Approved' | 'Rejected' | 'Cancelled'
  /** When it was applied for, in ms. */
  applied: number
  /** YYYY-MM-DD */
  from: string
  to: string
  days?: number
  remark?: string
  /** The codes of those who decide, in order. */
  approvers: string[]
  decidedBy?: string
  decisionRemark?: string
  /** All else that the feature's own screens show. */
  details: Record<string, unknown>
}

export const requestsOf = kept(() => [] as Request[])

export function addRequest(
  company: Company,
  request: Omit<Request, 'id' | 'status' | 'approvers'> &
    Partial<Pick<Request, 'id' | 'status' | 'approvers'>>,
) {
  const requests = requestsOf(company)
  const manager = company.people.find(({ code }) => code === request.employee)?.manager
  const added: Request = {
    id: String(1001 + requests.length),
    status: 'Pending',
    approvers: manager ? [manager] : [],
    ...request,
  }
  requests.push(added)
  return added
}
