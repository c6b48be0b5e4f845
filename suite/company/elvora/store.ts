/*
 * Builds the tickets a company starts with: one for each of the last 112 days, the newest a day
 * old. Person, category, priority and status follow from the ticket's index, so the pattern is
 * regular; the first and the last are then overwritten to show special cases. The ticket handlers
 * add to this array and change its tickets in place.
 */
import { dayOf } from '#base/days'
import type { ElvoraFile } from '#features/company/elvora/elvora.server'
import type { Id } from '#server/read'
import { employeesOf } from '#suite/attributes'
import type { Company } from '#suite/company'
import { samples } from '#suite/files'
import { kept } from '#suite/suite'
import { categories } from './masters'

export interface Ticket {
  id: number
  /**
   * Codes of people. The two differ when the HR desk raises a ticket for somebody else.
   */
  employee: string
  raisedBy: string
  subject: string | null
  details: string | null
  categoryId: Id
  subCategoryId: Id | null
  priorityId: Id | null
  statusid: number
  rcaId?: number
  /** The branch and the org unit. */
  unitIds: number[]
  time: number
  files: ElvoraFile[]
  /** What people wrote, and each step that the desk took. */
  comments: { author: string; text: string; time: number; files: ElvoraFile[] }[]
}

/**
 * The name shown and the name under which the sample is stored differ; links are made from the
 * stored one.
 */
const statement = { fileName: 'Bank.statement.PDF', storedName: 'Bank statement.pdf' }
export const files = samples(statement.storedName)

const hour = 3_600_000
const pastTickets = 112

function pastTicket(company: Company, index: number): Ticket {
  const people = employeesOf(company)
  const time = company.now() - (pastTickets - index) * 24 * hour
  // Falls to the next person if the first had not joined by that day. Two neighbours in the list
  // must therefore not both have joined after a ticket's day.
  const { code } = [index, index + 1]
    .map(at => people[at % people.length]!)
    .find(({ joined }) => joined <= dayOf(time))!
  // Each time it's another matter.
  const turn = index + Math.floor(index / people.length)
  // With 18 people, ticket 18 returns to the first person, but its turn is 19, not 18, so the
  // matter changes. The remainder by 3 leaves out General, which has no sub-categories; the others
  // have two each.
  const { categoryId, subCategories } = categories[turn % 3]!
  const { subcategoryId, subCategoryName } = subCategories[turn % 2]!
  // Three tickets in a row share a status: indexes 0 to 2 are closed (4), 3 to 5 resolved (3), 9
  // to 11 open (1), then it starts again.
  const statusid = 4 - (Math.floor(index / 3) % 4)
  return {
    id: index + 1,
    employee: code,
    raisedBy: code,
    subject: subCategoryName,
    details: 'Please look into this for the last month.',
    categoryId,
    subCategoryId: subcategoryId,
    priorityId: (Math.floor(index / 2) % 3) + 1,
    statusid,
    rcaId: statusid > 2 ? 2 : undefined,
    unitIds: [1, 11],
    time,
    files: [],
    comments: [],
  }
}

/** Oldest first. */
export const ticketsOf = kept((company: Company) => {
  const tickets = Array.from({ length: pastTickets }, (_, index) => pastTicket(company, index))
  // The oldest ticket has nearly everything empty, so readers must cope with null. Category 4 is
  // the one that is valid without a sub-category.
  Object.assign(tickets[0]!, {
    subject: null,
    details: null,
    categoryId: 4,
    subCategoryId: null,
    priorityId: null,
  })
  const last = tickets.at(-1)!
  Object.assign(last, {
    employee: 'E1001',
    raisedBy: 'E1001',
    subject: 'Night allowance was deducted',
    details: 'The allowance for six nights in November was taken back in December.',
    statusid: 3,
    rcaId: 1,
    files: [statement],
    comments: [
      { author: 'E1012', text: 'It will come with the next salary.', time: last.time + hour, files: [] },
    ],
  })
  return tickets
})
