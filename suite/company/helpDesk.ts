/*
 * Keeps a list of help desk tickets for each company and answers the calls that list, open, raise
 * and continue them. A ticket starts without messages and gets its first pair from write, which
 * adds the person's text and the desk's reply together. Reading goes through ownTickets, so people
 * reach only tickets they own, and sentTicket turns a stored ticket into the row the app receives.
 * New requests and replies pass checkWritten before anything is stored.
 */
import type { NewRequest, Reply } from '#features/company/helpDesk/helpDesk.server'
import { type Company, type Person, personOf } from '#suite/company'
import { samples } from '#suite/files'
import { localTime } from '#suite/sent'
import { type Answers, kept, refuse } from '#suite/suite'

/**
 * The keys are what a ticket stores and the list filters by; the values are the names sent for
 * display.
 */
const statuses = { Open: 'Open', InProgress: 'In Progress', Closed: 'Closed' }

interface Ticket {
  id: number
  owner: string
  subject: string | null
  subcategoryId: number
  priorityId: number | null
  status: keyof typeof statuses
  /**
   * Since write adds pairs, the owner's texts stand at even positions and the desk's at odd ones.
   * The first entry also dates the ticket, so a ticket must go through write before it is listed.
   */
  messages: { author: string; text: string; time: number; file: string | null }[]
}

/**
 * A sub-category id is ten times its category's id plus its place: 'Laptop' is 21, 'Something
 * else' is 32. An eleventh name under one category would collide with the first of the next.
 */
const categories = [
  ['Payroll', 'Payslip', 'Tax deduction'],
  ['IT', 'Laptop', 'E-mail'],
  ['Facilities', 'Canteen', 'Something else'],
].map(([categoryName, ...names], index) => ({
  categoryId: index + 1,
  categoryName,
  subcategories: names.map((subcategoryName, at) => ({
    subcategoryId: (index + 1) * 10 + at + 1,
    subcategoryName,
  })),
}))

/**
 * Passing a shorter list as among restricts the search to those categories. The id may be text or
 * a number, and an unknown one gives undefined, which the callers handle themselves.
 */
const subcategoryOf = (id: unknown, among = categories) =>
  among
    .flatMap(({ subcategories }) => subcategories)
    .find(({ subcategoryId }) => subcategoryId === Number(id))

/** Nobody answers for "Something else". */
export function callOwnerOf(subcategoryId: unknown) {
  // 'Payslip' with id 11 gives 411. An unknown id and 32 end in the same refusal.
  const found = subcategoryOf(subcategoryId)
  return found && found.subcategoryId !== 32 ? 400 + found.subcategoryId : refuse('No data found')
}

const guide = 'Help desk guide.pdf'
export const files = samples(guide)

/** No person of the company: who signs in as one has nothing to answer. */
const desk = { code: 'HELPDESK', salutation: null, firstName: 'Help desk', lastName: null }

/** The help desk answers every message at once, the first one with its guide. */
function write(ticket: Ticket, text: string, time: number, file = '', answeredAfter = 0) {
  // Has to be read before the push, because afterwards the ticket has messages and the guide would
  // never be attached.
  const isFirst = !ticket.messages.length
  ticket.messages.push(
    { author: ticket.owner, text, time, file: file || null },
    {
      author: desk.code,
      text: isFirst
        ? 'Thank you, we are looking into it. Our guide may help meanwhile.'
        : 'Thank you, we have noted that.',
      time: time + answeredAfter,
      file: isFirst ? guide : null,
    },
  )
}

const day = 24 * 3_600_000

/**
 * Oldest first. The position decides both the ticket's id and its age.
 */
const seeds: [
  subject: string | null,
  subcategoryId: number,
  priorityId: number | null,
  Ticket['status'],
  text: string,
][] = [
  [null, 32, null, 'Closed', 'The light over my desk flickers.'],
  ['Mailbox is full', 22, 2, 'Closed', 'I can no longer send e-mails.'],
  ['Too much tax deducted', 12, 1, 'InProgress', 'My rent receipts were not counted in November.'],
  ['Laptop does not start', 21, 3, 'InProgress', 'The screen has stayed black since this morning.'],
  ['Overtime missing on the payslip', 11, 2, 'Open', 'Twelve hours of November are missing.'],
]

/**
 * raiseHelpDeskRequest pushes into the array this returns, so a new request is found again only as
 * long as kept hands back the same array for the company.
 */
const ticketsOf = kept((company: Company) =>
  seeds.map(([subject, subcategoryId, priorityId, status, text], index) => {
    const ticket: Ticket = {
      id: index + 1,
      owner: 'E1001',
      subject,
      subcategoryId,
      priorityId,
      status,
      messages: [],
    }
    // With five seeds the first is 15 days old and the last 3. The desk answers one day later, so
    // even the newest answer lies in the past.
    write(ticket, text, company.now() - (seeds.length - index) * 3 * day, '', day)
    return ticket
  }),
)

const ownTickets = (company: Company, person: Person) =>
  ticketsOf(company).filter(({ owner }) => owner === person.code)

/**
 * Searching only the person's own tickets gives somebody else's number the same refusal as a
 * number that does not exist.
 */
const ownTicket = (company: Company, person: Person, helpDeskId: unknown) =>
  ownTickets(company, person).find(({ id }) => id === Number(helpDeskId)) ?? refuse('No data found')

/**
 * The two nulls stand only when the sub-category is unknown: spreading undefined adds nothing,
 * while a found one overwrites both. The order of these lines therefore matters.
 */
const sentTicket = ({ id, subject, subcategoryId, priorityId, status, messages }: Ticket) => ({
  helpDeskId: id,
  requestId: `HD-${1000 + id}`,
  subject,
  priorityId,
  statusCode: status,
  statusName: statuses[status],
  subcategoryId: null,
  subcategoryName: null,
  ...subcategoryOf(subcategoryId),
  postedDateTime: localTime(messages[0]!.time),
})

/**
 * Nothing is returned to the caller, so a failed check stops the request only through refuse. The
 * priority is compared as text: '2' passes, the number 2 does not.
 */
function checkWritten({ message, priorityId, CallOwnerComboID }: NewRequest | Reply) {
  if (!message?.trim() || !CallOwnerComboID) refuse('The message is not complete.')
  if (!['1', '2', '3'].includes(priorityId)) refuse('There is no such priority.')
}

export const microService: Answers['microService'] = {
  getHelpDeskCategories: () => categories,

  getHelpDeskTickets({ company, person, query: { statusCode, searchText = '', pageIndex, pageSize } }) {
    // The search runs on finished rows because it needs requestId: 'hd-1003' finds ticket 3. By
    // then map has made a new array, so reverse and splice leave the stored tickets alone. Page 2
    // of size 10 starts at index 10, newest first, and a page past the end is refused like an
    // empty result.
    const found = ownTickets(company, person)
      .filter(({ status }) => statusCode === 'All' || status === statusCode)
      .map(sentTicket)
      .filter(({ requestId, subject }) =>
        `${requestId} ${subject ?? ''}`.toLowerCase().includes(searchText.trim().toLowerCase()),
      )
      .reverse()
      .splice((Number(pageIndex) - 1) * Number(pageSize), Number(pageSize))
    return found.length ? found : refuse('No data found')
  },

  getHelpDeskConversation({ company, person, query }) {
    const ticket = ownTicket(company, person, query.helpDeskId)
    const messages = ticket.messages.map(({ author, text, time, file }) => {
      // The desk's code is answered from the constant, so personOf is asked only for ticket
      // owners.
      const { salutation, firstName, lastName } = author === desk.code ? desk : personOf(company, author)
      return {
        helpDeskId: ticket.id,
        employeeCode: author,
        salutation,
        firstName,
        middleName: null,
        lastName,
        message: text,
        createdOn: `${localTime(time)}.12`,
        postedDateTime: localTime(ticket.messages[0]!.time),
        relatedDocName: file,
      }
    })
    return { ticket: sentTicket(ticket), messages }
  },

  raiseHelpDeskRequest({ company, person, body }) {
    const request: NewRequest = body
    checkWritten(request)
    // Leaves one category or none, so sub-category 21 sent with category 1 is refused even though
    // it exists.
    const category = categories.filter(({ categoryId }) => categoryId === Number(request.categoryId))
    const { subcategoryId } =
      subcategoryOf(request.subcategoryId, category) ?? refuse('There is no such sub-category.')
    const tickets = ticketsOf(company)
    // A missing subject is refused while the object is being built, before the push, so no
    // half-made ticket stays behind. The length gives a free id because tickets are never removed
    // here.
    const ticket: Ticket = {
      id: tickets.length + 1,
      owner: person.code,
      subject: request.subject || refuse('A request needs a subject.'),
      subcategoryId,
      priorityId: Number(request.priorityId),
      status: 'Open',
      messages: [],
    }
    // Without a delay the request and the desk's answer carry the same time; their order in the
    // array keeps them apart.
    write(ticket, request.message, company.now(), request.relatedDocName)
    tickets.push(ticket)
  },

  replyToHelpDesk({ company, person, body }) {
    const reply: Reply = body
    checkWritten(reply)
    const ticket = ownTicket(company, person, reply.helpDeskId)
    // A reply overwrites the priority and sets the ticket to InProgress, also when it was Closed.
    Object.assign(ticket, { priorityId: Number(reply.priorityId), status: 'InProgress' })
    write(ticket, reply.message, company.now(), reply.relatedDocName)
  },
}

export const core: Answers['core'] = {
  // '5' gives the CombinationID 1005. Zero, a missing value or text that is no number gives an
  // empty table.
  getCombinationIDForHelpDesk: ({ body }) => ({
    Table1: Number(body.AttributeUnitConfig)
      ? [{ CombinationID: Number(body.AttributeUnitConfig) + 1000 }]
      : [],
  }),
}
