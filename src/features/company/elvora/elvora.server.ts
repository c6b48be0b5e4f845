/*
 * Describes the requests of the ticket desk: what each one sends and how its answer is read.
 * Queries go through readElvora with a reader, and the exported types are derived from these
 * readers, so changing a reader changes the type with it. Changes are posted through microService
 * and their answers left unread. For a new ticket or comment, addsTo also names the query and the
 * fields by which the added entry can be told.
 */
import { getEmployeeCode } from '#base/identity'
import {
  type Id,
  id,
  list,
  map,
  named,
  optional,
  type Read,
  record,
  rowsWith,
  text,
  unread,
} from '#server/read'
import { moment } from '#server/readDates'
import { addsTo, microService } from '#server/servers'
import { uploadImgPdfFile } from '#server/storedFiles'
import { readElvora } from './masters.server'

/**
 * Spread into the details as well, so a field added here is read for both the list and an opened
 * ticket.
 */
const listed = {
  helpDeskId: id,
  requestId: text,
  subject: text,
  employeeName: text,
  categoryName: text,
  priorityDesc: text,
  statusname: text,
  createdOn: moment('YYYY-MM-DD'),
}
const tickets = rowsWith('helpDeskId', record(listed))
export type ListedTicket = Read<typeof tickets>[number]

/**
 * Both sizes are sent with the request and also given to the page's lists. The two uses must
 * agree, or a list would misjudge whether a page was full.
 */
export const listSize = 100
export const searchSize = 10

export const transactionList = (userType: string, PageIndex: number) =>
  readElvora(
    'transactionList',
    { PageIndex, Pagesize: listSize, CategoryId: 0, SubCategoryId: 0, userType, SearchText: '' },
    tickets,
  )

/** Several ids are joined by commas; what isn't chosen is empty. */
export type ElvoraSearch = Record<
  'CategoryId' | 'SubCategoryId' | 'Priority' | 'Status' | 'FromDate' | 'ToDate',
  string
>

/**
 * The keys of the search are the request's own parameter names, so it is spread in as it is. Two
 * chosen categories 1 and 2 go out as CategoryId "1,2".
 */
export const searchTransaction = (search: ElvoraSearch, userType: string, PageIndex: number) =>
  readElvora(
    'searchTransaction',
    { PageIndex, Pagesize: searchSize, ...search, userType, SearchText: '' },
    tickets,
  )

const documents = rowsWith('docurl', record({ docname: text, docurl: text }))
export type ElvoraDocuments = Read<typeof documents>

const details = record({
  ...listed,
  detailedComplaint: text,
  raisedBy: text,
  mobileNo: text,
  email: text,
  subCategoryID: id,
  subCategoryName: text,
  priorityId: id,
  statusid: id,
  rcaName: text,
  /** For each of the module's attributes: its name, and the ticket's value. */
  assignment: list(list(text)),
  documents,
})
export type ElvoraTicket = Read<typeof details>

/** A ticket, and the user type through which the user looks at it. */
export interface Opened {
  /**
   * This id also replaces the one in the details' answer, so later requests about the ticket work
   * even where that answer has none.
   */
  helpid: Id
  usertype: string
}

/** The ticket goes by the id that the list gave. */
export const transactionDetails = ({ helpid, usertype }: Opened) =>
  readElvora(
    'transactionDetails',
    { HelpDeskId: helpid, UserType: usertype },
    map(optional(details), ticket => ticket && { ...ticket, helpDeskId: helpid }),
  )

/**
 * The answer's employeeCode and employeeName are read into the shorter code and name.
 */
const approver = record({ code: named('employeeCode', text), name: named('employeeName', text), level: text })

export const heldeskapprover = ({ helpid, usertype }: Opened) =>
  readElvora('heldeskapprover', { HelpDeskId: helpid, userType: usertype }, list(approver))

const comment = record({
  employeeCode: text,
  employeeName: text,
  comment: text,
  createdOn: moment('YYYY-MM-DD'),
  documents,
})
export type ElvoraComment = Read<typeof comment>

/**
 * The key is UserType here and for the details but userType for the approvers, so one shared
 * parameter object would change what is sent.
 */
export const commentsection = ({ helpid, usertype }: Opened) =>
  readElvora('commentsection', { HelpDeskId: helpid, UserType: usertype }, list(comment))

export interface ElvoraFile {
  fileName: string
  storedName: string
}

/**
 * The file is stored before the ticket or comment exists; those carry only the two names. fileName
 * is what the user called it, storedName what the upload returned.
 */
export async function uploadFile(file: File): Promise<ElvoraFile> {
  const { name } = await uploadImgPdfFile(file, { folder: 'Elvora/tempfiles' })
  return { fileName: file.name, storedName: name }
}

export interface NewTicket {
  userType: string
  ticketFor: 'self' | 'others'
  /** Empty for a ticket of one's own. */
  empCode: string
  categoryId: Id
  /**
   * Null where the category has no sub-categories.
   */
  subCategoryId: Id | null
  priorityId: Id
  subject: string
  detailedComplaint: string
  mobileNo: string
  email: string
  attachments: ElvoraFile[]
}

export const createTicket = (ticket: NewTicket) =>
  microService.post(
    'elvora/createTicket',
    ticket,
    unread,
    addsTo(() => transactionList(ticket.userType, 1), { subject: ticket.subject }),
  )

interface OfTicket {
  helpdeskId: Id
  userType: string
}

export interface NewComment extends OfTicket {
  comment: string
  notifyEmp: boolean
  attachments: ElvoraFile[]
}

/**
 * The same words may come from a colleague too, so the sender's own code is named beside the text.
 */
export const addComment = (sent: NewComment) =>
  microService.post(
    'elvora/addComment',
    sent,
    unread,
    addsTo(() => commentsection({ helpid: sent.helpdeskId, usertype: sent.userType }), {
      comment: sent.comment,
      employeeCode: getEmployeeCode(),
    }),
  )

/**
 * These four keys must be present even when a value is unknown, and are null then. The optional
 * ones may be missing: rca is left out unless the ticket is being closed with a cause.
 */
export interface Update
  extends OfTicket,
    Record<'category' | 'subCategoryId' | 'priorityId' | 'status', number | null> {
  subject?: string
  detailedComplaint?: string
  CheckerConsent: boolean
  rca?: number
  comment: string
}

/** Each change of a ticket also leaves a comment, so it is sent once. */
export const updateticket = (update: Update) => microService.post('elvora/updateticket', update, unread)

/**
 * Either a category with its sub-category, or units given by attribute type.
 */
export type ElvoraTarget =
  { categoryId: Id; subCategoryId: Id } | { assignment: { attributeTypeId: Id; attributeTypeUnitID: Id }[] }

export type Reassignment = OfTicket & ElvoraTarget

export const reassignTicket = (reassignment: Reassignment) =>
  microService.post('elvora/reassignTicket', reassignment, unread)
