/*
 * Holds the requests that staff make about life certificates: the waiting ones, a decision, a
 * pensioner's details and a certificate from a branch visit. Field lists describe each reply once,
 * and both the reading and the exported types come from them.
 */
import {
  inside,
  list,
  map,
  messageOf,
  optional,
  outcome,
  type Read,
  record,
  reply,
  text,
  whole,
} from '#server/read'
import { day } from '#server/readDates'
import { harmless, microService, orNone } from '#server/servers'
import { certificateFields } from '../lifeCertificate.server'

/** Each kind of certificate has a list and a way of deciding of its own. */
const paths = {
  videoLifeCert: { pending: 'pendingVlcTransaction', decision: 'approveRejectVlc' },
  branchVisit: { pending: 'pendingBranchVisitLC', decision: 'approveRejectBranchVisitLC' },
} as const
/**
 * Taken from the keys of `paths`, so a kind added there is accepted by the list and the decision
 * alike.
 */
export type CertificateType = keyof typeof paths

const pensionerFields = {
  employeeCode: text,
  employeeName: text,
  employeePicture: text,
  dateOfBirth: day('YYYY-MM-DD'),
  mobileNumber: text,
  email: text,
  branchName: text,
}

/**
 * Here the pensioner's fields lie beside those of the certificate; `pensionerDetail` has them
 * apart, under `personalDetail`.
 */
const certificateReqItem = record({ ...certificateFields, ...pensionerFields })
export type CertificateRequest = Read<typeof certificateReqItem>

/**
 * The page that shows the list uses this too, so both sides count in the same page size.
 */
export const certificatesPageSize = 10

export const getPendingCertificates = (type: CertificateType, pageIndex: number) =>
  microService.get(
    paths[type].pending,
    { pageIndex, pageSize: certificatesPageSize },
    inside('transactions', list(certificateReqItem)),
    orNone,
  )

/**
 * `type` must be that of the list which the request came from, because it picks the path: a branch
 * visit goes to `approveRejectBranchVisitLC`.
 */
export const approvalTransaction = (
  type: CertificateType,
  decision: { registrationId?: number; isApproved: boolean; comment: string },
) => microService.post(paths[type].decision, decision, outcome, { anyCode: true })

const pensionerDetail = record({
  personalDetail: record(pensionerFields),
  transactions: list(record(certificateFields)),
})
export type PensionerDetail = Read<typeof pensionerDetail>

/** Nothing where no pensioner has this code. */
export const getPensionerDetail = (employeeCode: string) =>
  microService.get(
    'lifeCertificate/getPensionerDetail',
    { employeeCode, showAllTransactions: false },
    map(reply(optional(pensionerDetail)), ({ code, data }) => (code === 1 ? data : undefined)),
    { anyCode: true },
  )

/** Gives what the server has to say. */
export const submitBranchVisitLC = (visit: { employeeCode: string; beneficiary: string; remark: string }) =>
  microService.post('submitBranchVisitLC', visit, whole(messageOf), harmless)
