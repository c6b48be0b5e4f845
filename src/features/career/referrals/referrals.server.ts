import { coreService } from '#server/servers'
import { getCompanyCode, getEmployeeCode } from '#session/identity'

/** Somebody whom the employee recommended. */
export interface Candidate {
  CandidateID: string
  FirstName: string
  LastName: string
  EmailID?: string
  MobileNumber?: string
  Status?: string
  ReferredOn?: string
}

export const getReferredCandidates = (PageIndex = 1) =>
  coreService.post<{ Candidatelist?: Candidate[] }>('getReferredCandidates', {
    SubscriptionName: getCompanyCode(),
    EmployeeCode: getEmployeeCode(),
    PageIndex: String(PageIndex),
    PageSize: '10',
    FirstName: '',
    LastName: '',
    MobileNumber: '',
    EmailID: '',
    ReferredByName: '',
  })
