import { dataOf, recordId } from '#features/bank/schemeReplies'
import {
  count,
  first,
  type Id,
  list,
  messageOf,
  type Read,
  record,
  reply,
  text,
  unread,
  whole,
  yes,
} from '#server/read'
import { needed } from '#server/reason'
import { addsTo, harmless } from '#server/servers'
import { uploadImgPdfFile } from '#server/storedFiles'
import { amount, type Money } from '#ui/money'
import { getTransactionDetail } from '../requests/requests.server'
import { anyData, scholarshipService } from '../scholarship.server'

const typeFields = { tranTypeId: count, tranTypeCode: text, tranTypeDescription: text }
const types = list(record(typeFields))
export type TransactionType = Read<typeof types>[number]

const transactionType = { grades: 'GRADE', payElement: 'PAYELEMENT' }

export const getTransactionTypes = (kind: keyof typeof transactionType) =>
  scholarshipService.get(`transactionTypes/${transactionType[kind]}`, undefined, types, needed)

const courses = list(record({ ...typeFields, duration: count, previousYearCourse: types }))
export type ScholarshipCourse = Read<typeof courses>[number]

/** Of the current year, or of the previous one. */
export const getCourses = (Year: 'CY' | 'PY') =>
  scholarshipService.get('CoursesList', { Year }, courses, needed)

const limits = list(record({ tranTypeId: count, isEligible: yes, maxAmt: amount }))
export type Limit = Read<typeof limits>[number]

export const getAmountEligibility = (query: { FamilyId: Id; CourseId: number }) =>
  scholarshipService.get('getAmountEligibility', query, limits, needed)

/** Asked as a field is left: a cover would swallow the tap that left it. */
export const chkEligibility = (query: {
  PreviousYearGrade: string
  PreviousYearPercentage: string
  FamilyId: Id
  RequestType: string
}) => scholarshipService.get('checkEligibility', query, anyData, { anyCode: true, loader: false })

export const getAccountDetails = (AccountNumber: string) =>
  scholarshipService.get(
    'scholarship/getAccountDetail',
    { AccountNumber },
    reply(first(record({ branchCode: text }))),
    { anyCode: true },
  )

export interface ScholarshipApplication {
  familyId: Id
  /** Of the year that runs, where there is one. */
  calendarId?: Id
  requestType: number
  nameOfChild: string
  accountNumber: string
  branchCode: string
  instituteName: string
  courseId: number
  courseDuration: number
  previousYearCourseId: number
  /** One of these two is 0. */
  previousYearGrade: number
  previousYearPercentage: number
  payElements: { tranTypeId: number; amount: Money }[]
  totalAmt: Money
}

/** Makes a draft, or changes the one that is named; gives its id. */
export async function saveTransaction(application: ScholarshipApplication, transactionId: Id | undefined) {
  const key = transactionId ? 'updateTransaction' : 'submitTransaction'
  const { data, message } = await scholarshipService.post(
    key,
    { ...application, transactionId },
    reply(recordId),
    // A second draft for a child is refused: the user finds the first one in the list.
    transactionId ? harmless : {},
  )
  return dataOf({ data: data ?? transactionId, message })
}

const documentTypes = list(
  record({ ...typeFields, isMandatory: yes, fileActualname: text, blobFileName: text }),
)
export type DocumentType = Read<typeof documentTypes>[number]

export const getDocuments = (TransactionId: Id) =>
  scholarshipService.get('getTransactionDocuments', { TransactionId }, documentTypes, needed)

export type StoredDocument = Pick<DocumentType, 'fileActualname' | 'blobFileName'>

/** Ties a file that the server has to the draft, in place of an earlier one. */
export async function tieDocument(
  transactionId: Id,
  transactionDocumentId: number,
  { fileActualname, blobFileName }: StoredDocument,
  fileName = blobFileName.replace(/\?.*/, '').split('/').pop(),
) {
  const tie = { transactionId, transactionDocumentId, fileName, fileActualname, blobFileName }
  await scholarshipService.post('saveTransactionDocument', tie, unread, harmless)
  return { fileActualname, blobFileName }
}

/** Stores the file, and ties it. */
export async function storeDocument(transactionId: Id, transactionDocumentId: number, file: File) {
  const { name, address } = await uploadImgPdfFile(file, { folder: 'Scholarship' })
  const stored = { fileActualname: file.name, blobFileName: address }
  return tieDocument(transactionId, transactionDocumentId, stored, name)
}

export const deleteDocument = (transactionId: Id, transactionDocumentId: number) =>
  scholarshipService.post(
    'deleteTransactionDocument',
    { transactionDocumentId, transactionId },
    whole(messageOf),
    harmless,
  )

export const finalizeTransaction = (transactionId: Id) =>
  scholarshipService.post(
    'finalizeTransaction',
    { transactionId },
    whole(messageOf),
    addsTo(async () => (await getTransactionDetail(transactionId)).detail, { approvalStatusId: 1 }),
  )
