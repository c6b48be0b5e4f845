import { getEmployeeCode, loginFields } from '#base/identity'
import {
  asIs,
  dictionary,
  first,
  isRecord,
  list,
  messageOf,
  number,
  optional,
  type Read,
  type Reader,
  record,
  text,
} from '#server/read'
import { coreService, microService, quiet } from '#server/servers'
import { askAboutTravel } from '#server/travel'
import { amount } from '#ui/money'
import { type ApprovalRecord, date } from '../record'

const askAbout =
  <T>(key: string, reader: Reader<T>) =>
  ({ id, requestId }: ApprovalRecord) =>
    microService.get(key, { id, requestId }, reader, quiet)

/** Each kind of an employee's records has fields of its own. */
const fields = dictionary(asIs)

/** An employee's record before the change, or the one that is added; then the changed one, and the fields' labels. */
function dossierChange(value: unknown) {
  const [before, after, labels] = Array.isArray(value) ? value : []
  return isRecord(before) ? { before, after: fields(after), labels: dictionary(text)(labels) } : undefined
}
export type DossierChange = NonNullable<Read<typeof dossierChange>>

export const getEmpDossData = askAbout('getEmpDossData', dossierChange)

/** Whom an employee names to receive their dues, one row a person. */
export const getEmpDossNominationsData = askAbout('getEmpDossNominationsData', optional(list(fields)))

/** Which letter a request leads to. */
const letter = record({ StagingId: text, TypeOfCertificate: text, FamilyID: text })
export type Letter = Read<typeof letter>

export const getPassportCertificateRequestID = ({ id, requestId }: ApprovalRecord) =>
  microService.get('getPassportCertificateRequestID', { id, requestId }, letter)

/** A letter as a PDF in Base64. */
export const getLetter = (key: string, { StagingId, FamilyID }: Letter) =>
  microService.get(
    key,
    {
      EmployeeCode: getEmployeeCode(),
      RequestNumber: StagingId,
      ...(key === 'getEmployeeIdentityCertificatePdf' && { FamilyId: FamilyID }),
    },
    text,
  )

/** What a candidate is offered. */
const salaryFitment = record({
  /** A year's amounts. */
  salaryInfo: record({
    CandidateName: text,
    CurrentCTC: amount,
    PercentageHike: number,
    CTC: amount,
    GrossSalary: amount,
    VariableAmount: amount,
    SalaryDeviationRemarks: text,
    Remarks: text,
  }),
  salaryBreakup: list(record({ component: text, monthly: amount, yearly: amount })),
  /** The document as a data address. */
  document: text,
})
export type SalaryFitment = Read<typeof salaryFitment>

export const getSalaryFitmentDetails = askAbout('getSalaryFitmentDetails', first(salaryFitment))

/** An empty salary keeps its row; only a missing one has none. */
const shownSalary: Reader<string> = value => (value === '' ? '-' : text(value))

/** A position to be filled, with the pay that it offers. */
const jobRequisition = record({
  positionProperties: optional(
    record({
      requisitionTitle: text,
      referenceCode: text,
      employmentType: text,
      positionType: text,
      interviewProcess: text,
      averageBudget: text,
      intendedDOJ: date,
      createdDate: date,
      requisitionNumber: text,
      videoResume: text,
    }),
  ),
  attibutesDetails: optional(list(record({ attributeTypeDescription: text, attributeValue: text }))),
  positionDescription: optional(
    record({
      functionalArea: text,
      gender: text,
      jobReferenceTitle: text,
      jobTitle: text,
      minExperience: number,
      maxExperience: number,
      minAge: number,
      maxAge: number,
      minRelativeExp: number,
      maxRelativeExp: number,
      qualifications: list(text),
    }),
  ),
  compensationAndBenefits: optional(
    record({
      /** "annually" or "monthly". */
      salaryType: text,
      minSalary: shownSalary,
      maxSalary: shownSalary,
    }),
  ),
})
export type JobRequisition = Read<typeof jobRequisition>

export const getJobRequisition = askAbout('getJobRequisition', first(jobRequisition))

/** A position that a department plans. */
const plannedPosition = record({
  position: text,
  department: text,
  location: text,
  positions: number,
  budget: amount,
  neededFrom: date,
  reason: text,
  assets: list(record({ AssetName: text })),
})
export type PlannedPosition = Read<typeof plannedPosition>

export const getPlannedPosition = askAbout('getPlannedPosition', first(plannedPosition))

const transfer = record({
  action: text,
  initiator: text,
  effectiveDate: date,
  reason: text,
  attachments: list(record({ FileName: text, StoredName: text })),
  applicableLetterId: text,
  attributes: list(
    record({
      EmployeeName: text,
      InitiatedBy: text,
      Attribute: text,
      CurrentAttribute: text,
      RecommendedAttribute: text,
    }),
  ),
  letters: list(record({ LetterId: text, LetterName: text, LetterPath: text })),
  history: list(record({ EmployeeName: text, CreatedDate: text, InitiatedBy: text, Remark: text })),
})
export type Transfer = Read<typeof transfer>

export const getTransferRequest = askAbout('getTransferRequest', first(transfer))

/** The address at which a transfer's letter can be read for a while. */
export const getTransferSasUrl = ({ id, requestId }: ApprovalRecord, FileName: string) =>
  coreService.post(
    'getTransferSasUrl',
    { FileName, Recordid: id, ReqId: requestId, ...loginFields() },
    messageOf,
  )

const leg = record({ from: text, to: text, date, mode: text })
export type Leg = Read<typeof leg>

export const getItineraryDataForTravelDesk = ({ id }: ApprovalRecord) =>
  askAboutTravel('getItineraryDataForTravelDesk', id, list(leg), quiet)

const travelInfo = record({ purpose: text, project: text, advance: amount, stay: text })
export type TravelInfo = Read<typeof travelInfo>

export const getGeneralTravelInfo = ({ id }: ApprovalRecord) =>
  askAboutTravel('getGeneralTravelInfo', id, travelInfo, quiet)
