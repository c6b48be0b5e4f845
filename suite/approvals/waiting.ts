import { dayOf } from '#base/days'
import type { Company } from '#suite/company'
import type { NewRequest } from '#suite/requests'
import type { Answer } from '#suite/suite'
import { requestOf } from './approvals'

/** Answers an approver with what the request keeps under a name. */
export const detail =
  (name: string): Answer =>
  ({ company, person, query }) =>
    requestOf({ company, person, body: { ID: query.id } }).details[name]

/** A sample that waits for its approver. */
export function waiting(
  company: Company,
  employee: string,
  [module, subModule]: [module: string, subModule: string],
  description: string,
  hoursAgo: number,
  details: Record<string, unknown>,
  more: Partial<NewRequest> = {},
): NewRequest {
  const applied = company.now() - hoursAgo * 3_600_000
  return {
    employee,
    module,
    subModule,
    applied,
    from: dayOf(applied),
    to: dayOf(applied),
    details: { description, ...details },
    ...more,
  }
}
