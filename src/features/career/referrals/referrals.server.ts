import { day, json, list, type Read, record, text } from '#server/read'
import { coreService } from '#server/servers'
import { getCompanyCode, getEmployeeCode } from '#session/identity'

/** Somebody whom the employee recommended. */
const candidate = record({
  CandidateID: text,
  FirstName: text,
  LastName: text,
  EmailID: text,
  MobileNumber: text,
  Status: text,
  ReferredOn: day('DD/MM/YYYY'),
})
export type Candidate = Read<typeof candidate>

export const getReferredCandidates = (PageIndex = 1) =>
  coreService.post(
    'getReferredCandidates',
    {
      SubscriptionName: getCompanyCode(),
      EmployeeCode: getEmployeeCode(),
      PageIndex: String(PageIndex),
      PageSize: '10',
      FirstName: '',
      LastName: '',
      MobileNumber: '',
      EmailID: '',
      ReferredByName: '',
    },
    record({ Candidatelist: json(list(candidate)) }),
    { zeroIsNone: true },
  )
