/*
 * Reads and changes silver jubilee awards on the bank's server. Readers turn each reply into one
 * shape, so that lists and popup needn't know that pending and closed rows name their fields
 * differently. The three changes go through sendStaffChange, each with a way to read the award
 * again and what should be found there afterwards. Money is worked out with gstOf, as on the
 * screen.
 */
import { type Id, id, known, list, named, type Read, record, rowsWith, text } from '#server/read'
import { serverDay } from '#server/readDates'
import { addsTo } from '#server/servers'
import { amount } from '#ui/money'
import type { AskedExtension } from '../answering'
import { callForExpFilterOptions } from '../calls/statusFilter'
import { type SentFile, storedFile } from '../caseFile'
import { extensionRequests } from '../extension'
import { person, shownRecord } from '../shownRecord'
import { master, read, sendStaffChange, serverMoment, staffPageSize, telling } from '../staffService'
import { type CaseQuestion, searched } from '../subItem'
import { gstOf } from './gst'

/**
 * A list that has come with entries is kept for the login, while an empty one is asked for again.
 */
export const getSJItemList = master(
  'getItemListForSJAM',
  undefined,
  rowsWith('itemId', record({ itemId: id, itemName: text })),
)

export const getStateWithGSTInList = master(
  'getStateAndGSTINList',
  undefined,
  rowsWith('gstin', record({ stateName: text, gstin: text })),
)

export const getGSTSlabList = master(
  'getGSTSlabListForSJAM',
  undefined,
  rowsWith('gstSlab', record({ gstSlab: amount })),
)

/**
 * Common to pending and closed rows. The extended date may come under either of two names.
 */
const rowFields = {
  photo: text,
  requestNo: id,
  status: known(...callForExpFilterOptions),
  awardDate: serverDay,
  extendedDate: named(['extendedDate', 'extendedReqDate'], serverMoment),
}

const pendingRow = record({ ...rowFields, fullName: text, employeeCode: text })
/**
 * The person's name and number come under other names here and are read into the same fields, so
 * both kinds fit AwardRow.
 */
const closedRow = record({
  ...rowFields,
  fullName: named('initiatorName', text),
  employeeCode: named('empId', text),
})

export type AwardRow = Read<typeof pendingRow>

export async function getSJRequestList(
  month: string,
  { choice, page, text }: CaseQuestion,
): Promise<AwardRow[]> {
  const isClosed = choice === 'closedReq'
  const { response } = await read(
    'getRequestListForSJAM',
    { Month: month, Type: choice, PageNumber: page, PageSize: staffPageSize, SearchFilter: searched(text) },
    record({ response: isClosed ? list(closedRow) : list(pendingRow) }),
  )
  // A closed row without a status gets 'Closed'; a pending one stays empty and then has no badge.
  return response.map(row => ({ ...row, status: row.status || (isClosed ? 'Closed' : '') }))
}

/**
 * One reply carries both people, each under the name of a service.
 */
const people = record({
  employee: named(
    'getEmployeeDetailsByEmpCodeForSJAM',
    shownRecord({
      ...person,
      awardDate: serverDay,
      eD_DOJ: serverDay,
    }),
  ),
  approver: named(
    'getApproverDetailsForSJAM',
    record({ fullName: text, empCode: text, photo: text, designation: text }),
  ),
})

export type AwardPeople = Read<typeof people>

export const getEmployeeDetails = (employeeCode: string) =>
  read('getEmployeeDetailsByEmpCodeForSJAM', { EmpCode: employeeCode || 0 }, people)

const awardFields = record({
  status: known(...callForExpFilterOptions),
  createdDate: serverMoment,
  expiryDate: serverMoment,
  items: list(record({ itemName: text, stateName: text, gstin: text, gstSlab: amount, price: amount })),
  reply: text,
  attachment: storedFile,
})

/**
 * The reply is read twice: once for its known fields, and once as a whole to find the extension
 * requests, whose list is recognised by a field of its rows and not by its name.
 */
const award = (reply: unknown) => ({ ...awardFields(reply), extensionRequests: extensionRequests(reply) })
export type JubileeAward = Read<typeof award>

/**
 * Gives the server's own status without the list's as a fallback, so the changes below can't take
 * an old status for a new one.
 */
const detailsOf = (requestNo: Id) => read('getRequestDetailsForSJAM', { RequestNo: requestNo || 0 }, award)

/** The list's status serves where the details have none. */
export async function getAwardDetails({ requestNo, status }: AwardRow): Promise<JubileeAward> {
  const details = await detailsOf(requestNo)
  return { ...details, status: details.status || status }
}

export const updateAcknowledgeRequest = (requestNo: Id) =>
  sendStaffChange(
    'updateAcknowledgeRequest',
    { requestNo: requestNo || 0 },
    {
      done: 'message',
      refused: ['message'],
      ...addsTo(() => telling(detailsOf(requestNo), details => details.status), { status: 'Acknowledged' }),
    },
  )

/**
 * The request is recognised by its reason among those the award has afterwards.
 */
export const submitAwardExtension = (requestNo: Id, extension: AskedExtension) =>
  sendStaffChange(
    'submitExtensionRequestForSJAM',
    { requestNo, ...extension },
    addsTo(async () => (await detailsOf(requestNo)).extensionRequests, {
      extentionReason: extension.extentionReason,
    }),
  )

/**
 * All but the id are strings, as the form holds them; the price is parsed only when it is reckoned
 * with or sent.
 */
export interface AwardLine {
  itemId: Id
  gstin: string
  gstSlab: string
  price: string
}

/**
 * Price and GST go as strings with two decimals: '4999.75' at '18' gives 899.955, sent as
 * '899.96'.
 */
export const submitAwardReply = (requestNo: Id, lines: AwardLine[], reply: string, file: SentFile) =>
  sendStaffChange(
    'submitReplyForSJAM',
    {
      requestNo,
      items: lines.map(({ itemId, gstin, gstSlab, price }) => ({
        itemId,
        gstin,
        gstSlab,
        price: amount(price)?.toFixed(2),
        gstAmount: gstOf({ price, gstSlab })?.toFixed(2),
      })),
      reply,
      ...file,
    },
    addsTo(() => detailsOf(requestNo), { status: 'Closed', reply }),
  )
