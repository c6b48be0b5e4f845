import { getEmployeeCode } from '#base/identity'
import { microDetails } from '#features/approvals/approvals.server'
import type { ApprovalRecord } from '#features/approvals/record'
import { asIs, dictionary, isRecord, list, optional, type Read, record, text } from '#server/read'
import { needed } from '#server/reason'
import { microService } from '#server/servers'

/** Each kind of an employee's records has fields of its own. */
const fields = dictionary(asIs)

/** An employee's record before the change, or the one that is added; then the changed one, and the fields' labels. */
function dossierChange(value: unknown) {
  const [before, after, labels] = Array.isArray(value) ? value : []
  return isRecord(before) ? { before, after: fields(after), labels: dictionary(text)(labels) } : undefined
}
export type DossierChange = NonNullable<Read<typeof dossierChange>>

export const getEmpDossData = microDetails('getEmpDossData', dossierChange)

/** Whom an employee names to receive their dues, one row a person. */
export const getEmpDossNominationsData = microDetails('getEmpDossNominationsData', optional(list(fields)))

/** Which letter a request leads to. */
const letter = record({ StagingId: text, TypeOfCertificate: text, FamilyID: text })
type DossierLetter = Read<typeof letter>

export const getPassportCertificateRequestID = ({ id, requestId }: ApprovalRecord) =>
  microService.get('getPassportCertificateRequestID', { id, requestId }, letter, needed)

/** A letter as a PDF in Base64. */
export const getLetter = (key: string, { StagingId, FamilyID }: DossierLetter) =>
  microService.get(
    key,
    {
      EmployeeCode: getEmployeeCode(),
      RequestNumber: StagingId,
      ...(key === 'getEmployeeIdentityCertificatePdf' && { FamilyId: FamilyID }),
    },
    text,
    needed,
  )
