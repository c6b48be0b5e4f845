import { type Asked, coreService, microService } from '#server/servers'
import { getEmployeeCode } from '#session/identity'
import type { Fields } from '#ui/comparison'
import { asker } from '../approvals.server'
import type { ApprovalRecord } from '../record'

const quiet: Asked = { quiet: true }

const read =
  <Details>(key: string) =>
  async ({ id, requestId }: ApprovalRecord) =>
    (await microService.get<Details | null>(key, { id, requestId }, quiet)).data ?? undefined

/** An employee's record before the change, or the one that is added; then the changed one, and the fields' labels. */
export type DossierChange = [before: Fields, after?: Fields, labels?: Record<string, string>]

export const getEmpDossData = read<DossierChange>('getEmpDossData')

/** Whom an employee names to receive their dues, one row a person. */
export const getEmpDossNominationsData = read<Fields[]>('getEmpDossNominationsData')

/** Which letter a request leads to. */
export interface Letter {
  StagingId: string | number
  TypeOfCertificate: string
  FamilyID?: string | number
}

export const getPassportCertificateRequestID = ({ id, requestId }: ApprovalRecord) =>
  microService.get<Letter | null>('getPassportCertificateRequestID', { id, requestId })

/** A letter as a PDF in Base64. */
export const getLetter = (key: string, { StagingId, FamilyID }: Letter) =>
  microService.get<string | null>(key, {
    EmployeeCode: getEmployeeCode(),
    RequestNumber: StagingId,
    ...(key === 'getEmployeeIdentityCertificatePdf' && { FamilyId: FamilyID }),
  })

/** The bank's customer behind a number. */
export interface Customer {
  customerName: string
  branch: string
  accountStatus: string
}

export const verifyCIFNumber = (cifNumber: string) =>
  microService.post<Customer | null>('verifyCIFNumber', { employeeCode: getEmployeeCode(), cifNumber })

/** What a candidate is offered; amounts are a year's, in rupees. */
export interface SalaryInfo {
  CandidateName: string
  CurrentCTC?: number
  PercentageHike?: number
  CTC: number
  GrossSalary?: number
  VariableAmount?: number
  SalaryDeviationRemarks?: string
  Remarks?: string
}

export interface SalaryPart {
  component: string
  monthly: number
  yearly: number
}

export interface SalaryFitment {
  salaryInfo: SalaryInfo
  salaryBreakup: SalaryPart[]
  /** The document as a data address. */
  document?: string
}

export const getSalaryFitmentDetails = read<SalaryFitment>('getSalaryFitmentDetails')

/** A position to be filled, with the pay that it offers. A part that the requisition doesn't have is absent. */
export interface JobRequisition {
  positionProperties?: {
    requisitionTitle?: string
    referenceCode?: string
    employmentType?: string
    positionType?: string
    interviewProcess?: string
    averageBudget?: string | number
    intendedDOJ?: string
    createdDate?: string
    requisitionNumber?: string
    videoResume?: string
  }
  attibutesDetails?: { attributeTypeDescription: string; attributeValue: string }[]
  positionDescription?: {
    functionalArea?: string
    gender?: string
    jobReferenceTitle?: string
    jobTitle?: string
    minExperience?: number
    maxExperience?: number
    minAge?: number
    maxAge?: number
    minRelativeExp?: number
    maxRelativeExp?: number
    qualifications?: string[]
  }
  compensationAndBenefits?: {
    /** "annually" or "monthly". */
    salaryType?: string
    minSalary?: string | number
    maxSalary?: string | number
  }
}

export const getJobRequisition = read<JobRequisition>('getJobRequisition')

/** A position that a department plans. */
export interface PlannedPosition {
  position: string
  department: string
  location: string
  positions: number
  budget: number
  neededFrom: string
  reason?: string
  assets?: { AssetName: string }[]
}

export const getPlannedPosition = read<PlannedPosition>('getPlannedPosition')

export interface Transfer {
  applicableLetterId?: string | number
  attributes: {
    EmployeeName?: string
    InitiatedBy?: string
    Attribute: string
    CurrentAttribute?: string
    RecommendedAttribute?: string
  }[]
  letters: { LetterId: string | number; LetterName: string; LetterPath?: string }[]
  history: { EmployeeName?: string; CreatedDate?: string; InitiatedBy?: string; Remark?: string }[]
}

export const getTransferRequest = read<Transfer>('getTransferRequest')

/** The address at which a transfer's letter can be read for a while. */
export const getTransferSasUrl = ({ id, requestId }: ApprovalRecord, FileName: string) =>
  coreService.post('getTransferSasUrl', { FileName, Recordid: id, ReqId: requestId, ...asker() })

export interface Itinerary {
  from: string
  to: string
  /** YYYY-MM-DD */
  date: string
  mode: string
}

export interface TravelInfo {
  purpose: string
  project?: string
  advance?: number
  stay?: string
}
