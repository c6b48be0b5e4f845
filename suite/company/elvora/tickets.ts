/*
 * Lists, shows, raises, comments on and changes help desk tickets. A request that names a ticket
 * finds it through `ticketOf`, which searches just what `visible` lets the asker see; changes by
 * the desk go through `workedOn` as well. Handlers check everything first and write last, so a
 * refused request leaves the ticket as it was. A change is made on the stored ticket itself, then
 * noted among its comments and told to the people concerned.
 */
import type {
  ElvoraFile,
  NewComment,
  NewTicket,
  Reassignment,
  Update,
} from '#features/company/elvora/elvora.server'
import type { Id } from '#server/read'
import { idsIn } from '#suite/attributes'
import { type Company, nameOf, personOf } from '#suite/company'
import { addressOf } from '#suite/files'
import { notify } from '#suite/home/notifications'
import { localTime } from '#suite/sent'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { attributes, categories, causes, hasHrRole, isAtDesk, priorities, statuses, units } from './masters'
import { type Ticket, ticketsOf } from './store'

/**
 * These lookups compare strictly, so an id given as text finds nothing. Ticket ids from a query
 * are turned into numbers for the same reason.
 */
const categoryOf = (id: unknown) => categories.find(({ categoryId }) => categoryId === id)
const priorityOf = (id: unknown) => priorities.find(({ priorityId }) => priorityId === id)
const statusOf = (id: unknown) => statuses.find(({ statusid }) => statusid === id)
const causeOf = (id: unknown) => causes.find(({ rcaId }) => rcaId === id)
const unitOf = (unitId: unknown) => units.find(({ id }) => id === unitId)

/** Refuses a sub-category that isn't the category's, and none where the category has some. */
function subCategoryOf({ categoryId, subCategoryId }: Pick<Ticket, 'categoryId' | 'subCategoryId'>) {
  const { subCategories } = categoryOf(categoryId) ?? refuse('There is no such category.')
  // Category 4 without a sub-category is right and gives undefined; category 1 without one goes on
  // to the search and is refused. Callers decide what undefined means: the details show null, a
  // reassignment is refused.
  if (!subCategories.length && !subCategoryId) return
  return (
    subCategories.find(one => one.subcategoryId === subCategoryId) ?? refuse('There is no such sub-category.')
  )
}

/**
 * Desk staff see all tickets, others those that are about them or raised by them. The result is a
 * new array holding the stored tickets themselves: reordering it is harmless, while changing a
 * ticket changes the store.
 */
function visible({ company, person }: Asking, userType?: string) {
  const seesAll = isAtDesk(person, userType)
  return ticketsOf(company).filter(
    ({ employee, raisedBy }) => seesAll || [employee, raisedBy].includes(person.code),
  )
}

/**
 * A ticket that the asker may not see is refused in the same words as one that doesn't exist.
 */
const ticketOf = (asking: Asking, helpDeskId: unknown, userType?: string) =>
  visible(asking, userType).find(({ id }) => id === helpDeskId) ?? refuse('No such ticket')

/** The ticket that desk staff want to change. */
function workedOn(asking: Asking) {
  const { helpdeskId, userType } = asking.body
  // A user type that the person doesn't hold is already refused inside `isAtDesk`; this catches
  // Employee and none at all.
  if (!isAtDesk(asking.person, userType)) refuse('Only the desk may change a ticket.')
  const ticket = ticketOf(asking, helpdeskId, userType)
  // Closing is final for updates and reassignments. Comments don't pass through here, so they
  // remain possible on a closed ticket.
  return statusOf(ticket.statusid)?.isfinalclose ? refuse('This ticket is closed.') : ticket
}

/**
 * `void` drops the new length that `push` returns, so callers get nothing back.
 */
const note = ({ company, person }: Asking, ticket: Ticket, text: string, files: ElvoraFile[] = []) =>
  void ticket.comments.push({ author: person.code, text, time: company.now(), files })

/** Who looks after the tickets. */
const deskStaff = ['E1012', 'M1001']

/**
 * Ticket 112 is shown as TK-5112. Requests name a ticket by the plain id, not by this number.
 */
const numberOf = ({ id }: Ticket) => `TK-${5000 + id}`

/** Tells others about a ticket; nobody hears of what they did themselves. */
function tell({ company, person }: Asking, codes: string[], title: string, message: string) {
  // The set keeps somebody who is both desk staff and the ticket's employee from being told twice.
  for (const code of new Set(codes))
    if (code !== person.code) notify(personOf(company, code), title, message, company.now())
}

/**
 * Expects the ticket to have been changed already; it just records the move and tells the
 * employee.
 */
function moved(asking: Asking, ticket: Ticket, where: string) {
  note(asking, ticket, `Re-assigned to ${where}.`)
  tell(
    asking,
    [ticket.employee],
    `Ticket ${numberOf(ticket)} is now with ${where}`,
    'Read more under Elvora.',
  )
}

const nameBy = (company: Company, code: string) => nameOf(personOf(company, code))

const documentsOf = (files: ElvoraFile[]) =>
  files.map(({ fileName, storedName }) => ({ docname: fileName, docurl: addressOf(storedName) }))

/**
 * The row of the list, which the details extend. The spread adds statusid, statusname and
 * isfinalclose.
 */
const listed = (company: Company, ticket: Ticket) => ({
  helpDeskId: ticket.id,
  requestId: numberOf(ticket),
  subject: ticket.subject,
  employeeName: nameBy(company, ticket.employee),
  categoryName: categoryOf(ticket.categoryId)?.categoryName,
  priorityDesc: priorityOf(ticket.priorityId)?.priorityDesc ?? null,
  ...statusOf(ticket.statusid)!,
  createdOn: localTime(ticket.time),
})

function list(asking: Asking) {
  const { CategoryId, SubCategoryId, Priority, Status, FromDate, ToDate, userType, PageIndex, Pagesize } =
    asking.query
  // A filter without any id other than 0 lets every ticket through. A missing priority or
  // sub-category counts as 0, so such a ticket drops out when priorities 2 and 3 are asked for.
  const isAmong = (ids: string | undefined, id: Id | null) =>
    !idsIn(ids).some(Boolean) || idsIn(ids).includes(Number(id))
  const fits = ({ categoryId, subCategoryId, priorityId, statusid, time }: Ticket) => {
    // Days are compared as text, so both bounds must be written as `localTime` writes a day. An
    // empty bound is replaced by the day itself, which passes; both bounds are inclusive.
    const day = localTime(time).slice(0, 10)
    return (
      isAmong(CategoryId, categoryId) &&
      isAmong(SubCategoryId, subCategoryId) &&
      isAmong(Priority, priorityId) &&
      isAmong(Status, statusid) &&
      day >= (FromDate || day) &&
      day <= (ToDate || day)
    )
  }
  // Tickets are stored oldest first, and this shows the newest first. Pages count from 1: page 2
  // of 20 skips 20 and takes the next 20. `reverse` and `splice` alter their array, which here is
  // the copy made by `filter`.
  const page = visible(asking, userType)
    .filter(fits)
    .reverse()
    .splice((Number(PageIndex) - 1) * Number(Pagesize), Number(Pagesize))
  return page.length ? page.map(ticket => listed(asking.company, ticket)) : refuse('No data found')
}

export const microService: Answers['microService'] = {
  'elvora/transactionList': list,
  'elvora/searchTransaction': list,

  'elvora/transactionDetails'(asking) {
    const { company, query } = asking
    const ticket = ticketOf(asking, Number(query.HelpDeskId), query.UserType)
    const { mobile, email } = personOf(company, ticket.employee)
    return {
      ...listed(company, ticket),
      detailedComplaint: ticket.details,
      raisedBy: nameBy(company, ticket.raisedBy),
      mobileNo: mobile,
      email,
      subCategoryID: ticket.subCategoryId,
      subCategoryName: subCategoryOf(ticket)?.subCategoryName ?? null,
      priorityId: ticket.priorityId,
      rcaName: causeOf(ticket.rcaId)?.rcaName ?? null,
      assignment: attributes.map((one, at) => [
        one.attributeTypeDescription,
        unitOf(ticket.unitIds[at])?.name,
      ]),
      documents: documentsOf(ticket.files),
    }
  },

  'elvora/heldeskapprover'(asking) {
    // Looked up just to refuse those who may not see the ticket; the answer is the same for all
    // tickets.
    ticketOf(asking, Number(asking.query.HelpDeskId), asking.query.userType)
    return deskStaff.map((employeeCode, index) => ({
      employeeCode,
      employeeName: nameBy(asking.company, employeeCode),
      level: index + 1,
    }))
  },

  'elvora/commentsection'(asking) {
    const { comments } = ticketOf(asking, Number(asking.query.HelpDeskId), asking.query.UserType)
    // No comments is a refusal, not an empty list.
    if (!comments.length) refuse('No data found')
    return comments.map(({ author, text, time, files }) => ({
      employeeCode: author,
      employeeName: nameBy(asking.company, author),
      comment: text,
      createdOn: localTime(time),
      documents: files.length ? documentsOf(files) : null,
    }))
  },

  'elvora/createTicket'(asking) {
    const { company, person, body } = asking
    const {
      userType,
      ticketFor,
      empCode,
      categoryId,
      subCategoryId,
      priorityId,
      subject,
      detailedComplaint,
      attachments,
    }: NewTicket = body
    // Both conditions are needed: H1001 asking as hrDesk passes, E1002 as hrDesk doesn't.
    // `isAtDesk` runs for one's own tickets too, so a user type not held is refused there as well.
    const mayRaiseForOthers = isAtDesk(person, userType) && hasHrRole(person)
    if (ticketFor === 'others' && !mayRaiseForOthers)
      refuse('Only the HR desk may raise a ticket for others.')
    if (!subject || !detailedComplaint || !priorityOf(priorityId)) refuse('The ticket is not complete.')
    // Called for its refusals; the result isn't needed.
    subCategoryOf({ categoryId, subCategoryId })
    // The new id is the length plus one: after the 112 past tickets comes 113, shown as TK-5113.
    // This stays unique as long as no ticket is taken out of the array.
    const tickets = ticketsOf(company)
    const ticket: Ticket = {
      id: tickets.length + 1,
      employee: ticketFor === 'others' ? personOf(company, empCode).code : person.code,
      raisedBy: person.code,
      subject,
      details: detailedComplaint,
      categoryId,
      subCategoryId,
      priorityId,
      statusid: 1,
      unitIds: [1, 11],
      time: company.now(),
      files: attachments,
      comments: [],
    }
    tickets.push(ticket)
    const message = `${detailedComplaint}\n\nRead what becomes of it under Elvora.`
    // The employee is included for tickets raised by HR; whoever raised it is skipped by `tell`.
    tell(asking, [...deskStaff, ticket.employee], `New ticket ${numberOf(ticket)}: ${subject}`, message)
  },

  'elvora/addComment'(asking) {
    const { helpdeskId, userType, comment, notifyEmp, attachments }: NewComment = asking.body
    // Blank comments and those with angle brackets are refused before the ticket is looked up.
    if (!comment.trim() || /[<>]/.test(comment)) refuse('This comment cannot be stored.')
    const ticket = ticketOf(asking, helpdeskId, userType)
    note(asking, ticket, comment, attachments)
    // The desk hears of each comment, the employee just when the writer asks for it.
    const readers = notifyEmp ? [...deskStaff, ticket.employee] : deskStaff
    tell(asking, readers, `New comment on ticket ${numberOf(ticket)}`, comment)
  },

  'elvora/updateticket'(asking) {
    const ticket = workedOn(asking)
    const { status, priorityId, rca, comment, userType, CheckerConsent }: Update = asking.body
    const { statusid, statusname, isfinalclose } = statusOf(status) ?? refuse('Please select a status.')
    const { priorityDesc } = priorityOf(priorityId) ?? refuse('Please select a priority.')
    // Closing needs both a known cause and remarks, and from a Checker also the consent below.
    // Other statuses need neither.
    if (isfinalclose && !(causeOf(rca) && comment))
      refuse('A ticket is closed with its root cause and remarks.')
    if (isfinalclose && userType === 'Checker' && !CheckerConsent) refuse("The checker's consent is missing.")
    // Without a new cause the earlier one stays.
    Object.assign(ticket, { statusid, priorityId, rcaId: rca ?? ticket.rcaId })
    // The same text serves as note and message. `trim` removes the space left at the end by an
    // empty comment.
    const change = `Status: ${statusname}. Priority: ${priorityDesc}. ${comment}`.trim()
    note(asking, ticket, change)
    tell(asking, [ticket.employee], `Ticket ${numberOf(ticket)}: ${statusname}`, change)
  },

  'elvora/reassignTicket'(asking) {
    const ticket = workedOn(asking)
    const target: Reassignment = asking.body
    // A reassignment comes in two shapes: to a branch and org unit, or else to a category and
    // sub-category.
    if ('assignment' in target) {
      const [branch, orgUnit] = target.assignment.map(({ attributeTypeUnitID }) =>
        unitOf(attributeTypeUnitID),
      )
      // The branch must come first. Units 2 and 21 pass, since Head office HR has parent 2; 1 and
      // 21 are refused, and so is a missing org unit.
      if (!branch || orgUnit?.parent !== branch.id) return refuse('This org unit is not in that branch.')
      ticket.unitIds = [branch.id, orgUnit.id]
      return moved(asking, ticket, `${branch.name}, ${orgUnit.name}`)
    }
    const { categoryId, subCategoryId } = target
    // A category without sub-categories gives undefined here, so a ticket can't be moved to
    // General, though it can be raised there.
    const { subCategoryName } = subCategoryOf(target) ?? refuse('Please select a sub-category.')
    Object.assign(ticket, { categoryId, subCategoryId })
    moved(asking, ticket, `${categoryOf(categoryId)?.categoryName}, ${subCategoryName}`)
  },
}
