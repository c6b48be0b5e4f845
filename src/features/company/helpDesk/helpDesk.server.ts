/*
 * Holds the help desk's server calls: listing tickets, reading a conversation, finding who answers
 * for a sub-category, and sending requests and replies with their pictures. Sending depends on
 * reading: each post names a list and the fields by which the new row can be recognised, so that a
 * lost answer can be told from a request that never arrived. The caller looks up the owner and
 * uploads the picture first, since both results are part of what is posted.
 */
import { getCompanyCode, getEmployeeCode, loginFields } from '#base/identity'
import {
  count,
  first,
  type Id,
  id,
  isSameId,
  known,
  list,
  map,
  named,
  optional,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  unread,
} from '#server/read'
import { moment } from '#server/readDates'
import { type Asked, addsTo, coreService, microService, orNone, quiet } from '#server/servers'
import { uploadImgPdfFile } from '#server/storedFiles'

const ticket = record({
  helpDeskId: id,
  /** The number that people know it by. */
  requestId: text,
  subject: text,
  priorityId: text,
  statusCode: known('Open', 'InProgress', 'Closed'),
  statusName: text,
  subcategoryId: id,
  subcategoryName: text,
  postedDateTime: moment('YYYY-MM-DD'),
})
export type HelpTicket = Read<typeof ticket>

/**
 * Shared with the page's pager, so that both agree on what a full page is.
 */
export const helpDeskPageSize = 10

export const getHelpDeskTickets = (question: { statusCode: string; searchText: string }, pageIndex: number) =>
  microService.get(
    'getHelpDeskTickets',
    { ...question, pageIndex, pageSize: helpDeskPageSize },
    rowsWith('helpDeskId', ticket),
    orNone,
  )

/**
 * The first ten tickets of any status, without a search. Both a ticket missing from its
 * conversation and a request just sent are looked for here, whatever tab the user has open.
 */
const newestTickets = () => getHelpDeskTickets({ statusCode: 'All', searchText: '' }, 1)

const message = record({
  helpDeskId: id,
  employeeCode: text,
  salutation: text,
  firstName: text,
  middleName: text,
  lastName: text,
  message: text,
  createdOn: moment('YYYY-MM-DD'),
  postedDateTime: moment('YYYY-MM-DD'),
  relatedDocName: text,
})
export type HelpMessage = Read<typeof message>

/**
 * The ticket is optional because a conversation may come without it; `openConversation` then tries
 * to find it.
 */
const thread = record({ ticket: optional(ticket), messages: list(message) })

export const getHelpDeskConversation = (helpDeskId: string) =>
  microService.get('getHelpDeskConversation', { helpDeskId }, thread, orNone)

/** The messages come oldest first. There is no `ticket` where the user has none with this id. */
export async function openConversation(helpDeskId: string) {
  const found = await getHelpDeskConversation(helpDeskId)
  // Without messages there is nothing to complete, so an unknown id costs no second request.
  if (found.ticket || !found.messages.length) return found
  const newest = await newestTickets()
  // Finds the ticket only if it is among the newest ten; otherwise it stays undefined, which
  // callers must expect.
  return { ...found, ticket: newest.find(one => isSameId(one.helpDeskId, helpDeskId)) }
}

/**
 * Ids and names are renamed to `value` and `label` at both levels, so categories and
 * sub-categories can be used alike as choices.
 */
const category = record({
  value: named('categoryId', id),
  label: named('categoryName', text),
  subcategories: list(record({ value: named('subcategoryId', id), label: named('subcategoryName', text) })),
})
export type HelpCategory = Read<typeof category>

export const getHelpDeskCategories = () =>
  microService.get('getHelpDeskCategories', undefined, list(category), orNone)

/** The rules that name who answers for a sub-category; "0" where nobody does. */
export const getCallOwner = (ActionCode: Id, asked?: Asked) =>
  microService.get(
    'attributeCombination',
    { ModuleCode: 'HD', SubModuleCode: 'CallOwner', ActionCode, ReasonCode: '' },
    map(reply(record({ combinationId: count })), ({ code, data }) => String(code && data.combinationId)),
    { anyCode: true, ...asked },
  )

/** The second generation narrows those rules down at the core web service. */
export const getCombinationIDForCallowner = (ActionCode: Id, AttributeUnitConfig: string) =>
  coreService.post(
    'getCombinationIDForHelpDesk',
    {
      ActionCode,
      AttributeUnitConfig,
      ModuleCode: 'Widget',
      ReasonCode: '',
      SubModuleCode: 'HD',
      SubscriptionName: getCompanyCode(),
      ...loginFields(),
    },
    map(record({ Table1: first(record({ CombinationID: count })) }), ({ Table1 }) =>
      String(Table1?.CombinationID ?? 0),
    ),
    quiet,
  )

/**
 * What a new request and a reply have in common. Pictures are uploaded beforehand; only the stored
 * name travels with the message.
 */
interface Written {
  priorityId: string
  message: string
  /** The stored picture; empty where there is none. */
  relatedDocName: string
  /**
   * The id found by the owner look-up, as text; "0" where nobody is named.
   */
  CallOwnerComboID: string
}

export interface NewRequest extends Written {
  categoryId: Id
  subcategoryId: Id
  subject: string
  AttributeComboID: string
}

export interface Reply extends Written {
  helpDeskId: Id
}

/**
 * If the answer gets lost, the newest tickets are searched for this subject and sub-category.
 * Leaving one of them out would make it easier to take another ticket for this one.
 */
export const raiseHelpDeskRequest = (request: NewRequest) =>
  microService.post(
    'raiseHelpDeskRequest',
    request,
    unread,
    addsTo(newestTickets, { subject: request.subject, subcategoryId: request.subcategoryId }),
  )

/**
 * The whole conversation is read again for the check. The employee code is needed beside the text,
 * because somebody else may have written the same words.
 */
export const replyToHelpDesk = (answer: Reply) =>
  microService.post(
    'replyToHelpDesk',
    answer,
    unread,
    addsTo(async () => (await getHelpDeskConversation(String(answer.helpDeskId))).messages, {
      message: answer.message,
      employeeCode: getEmployeeCode(),
    }),
  )

/**
 * Gives only the stored name, which goes into `relatedDocName`. `fileQuestion` names the same
 * folder with backslashes, so the two must change together.
 */
export const uploadImage = async (file: File) =>
  (await uploadImgPdfFile(file, { folder: 'HelpDeskManagementSystem/HelpDeskTransactionFiles' })).name

/** Where the servers look for a message's file. */
export const fileQuestion = (HelpDeskID: Id) => ({
  TransType: 'GetHelpDeskSingleTransactionData',
  AttributeComboID: '0',
  HelpDeskID,
  DocumentOf: 'HelpDeskManagementSystem\\HelpDeskTransactionFiles',
})
