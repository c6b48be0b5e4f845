/*
 * Lets the holder of a role tag customers by CIF number and the reporting manager decide on them.
 * A row starts as created, becomes waiting when submitted, and is then approved or rejected; an
 * approved row can still be cut short. Rows live in one store per company and point to their role
 * object. Changes to existing rows go through tagToChange, which checks the party, the window and
 * the status before anything is written, and submitting or deciding notifies the other side.
 */
import { addDays, type Day, financialYear } from '#base/days'
import { firstDayOf } from '#suite/calendar'
import { type Company, isSameCode, nameOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Answers, type Asking, good, kept, refuse } from '#suite/suite'
import { cifStatuses, kinds } from './catalogue'
import {
  changeable,
  given,
  hasStatus,
  hasText,
  holderOf,
  isParty,
  locationOf,
  midnight,
  narrowed,
  notYours,
  onPage,
  type Party,
  type Role,
  repaOf,
  revaOf,
  rolesAs,
  rolesOf,
  todayAt,
} from './roles'

/**
 * as const keeps the literal types, so these values fit statusId, which takes just the keys of
 * cifStatuses.
 */
const [waiting, approved, rejected, created] = [3, 4, 5, 9] as const

interface Tag {
  id: number
  /**
   * The role object itself, not its id; tagsOf compares by identity.
   */
  role: Role
  cifNumber: string
  percentage: number | null
  from: Day
  to: Day
  statusId: keyof typeof cifStatuses
}

const branchCode = '04512'

/**
 * Unassigned and non-measurable roles start without rows. One role gets 23, the others 4, which is
 * enough to show each status once.
 */
function sampleCount({ holder, kind, assignedOn }: Role) {
  if (!assignedOn || kind.type === 'Non Measurable') return 0
  return holder.code === 'E1001' && kind === kinds.relations ? 23 : 4
}

/** The newest stands first. */
const storeOf = kept(company => {
  // Row ids are the role's id times 100 plus the index: role 7 and index 3 give 703, and with at
  // most 23 rows two roles do not collide. Percentages repeat after three rows and statuses after
  // four, so index 5 has 25 percent and waits. Index 22, reached only in the long list, has no
  // percentage.
  const tags = rolesOf(company).flatMap(role =>
    Array.from(
      { length: sampleCount(role) },
      (_, index): Tag => ({
        id: role.id * 100 + index,
        role,
        cifNumber: `8500${role.id}${101 + index}`,
        percentage: index === 22 ? null : [100, 50, 25][index % 3]!,
        from: role.from,
        to: role.to,
        statusId: [created, waiting, approved, rejected][index % 4]!,
      }),
    ),
  )
  // tags and nextId sit in one object because deleteCIF replaces the array; fetch it through
  // storeOf and do not hold on to an old one.
  return { tags, nextId: 1_000_000 }
})

/**
 * The array is new but its rows are the stored ones, so a change to a row lasts.
 */
const tagsOf = (company: Company, role: Role) => storeOf(company).tags.filter(tag => tag.role === role)

/** Non-measurable roles have no window of their own; that of the budgetary ones has ended. */
function windowOf(company: Company, { kind, year }: Role) {
  if (kind.type === 'Non Measurable') return undefined
  const first = firstDayOf(company)
  const hasEnded = kind.type === 'Budgetary' && year === financialYear(first).year
  // For the year 2024 the window runs from 2024-04-01 to 2025-03-31. A budgetary role of the
  // current financial year ends ten days before the company's first day instead.
  return { from: `${year}-04-01`, to: hasEnded ? addDays(first, -10) : `${year + 1}-03-31` }
}

/**
 * Returns the role so that callers can go on with it. The last day of the window still counts, and
 * a role without a window has no end to pass.
 */
function taggable(company: Company, role: Role) {
  const window = windowOf(company, changeable(company, role))
  return window && window.to < todayAt(company) ? refuse('The window for tagging customers has ended.') : role
}

/**
 * Shared by the holder's list and the manager's, so a change here reaches both. Without a window
 * both assignment dates are null.
 */
function roleFields(company: Company, role: Role) {
  const window = windowOf(company, role)
  return {
    roleDescription: role.kind.name,
    roleStartDate: midnight(role.from),
    roleEndDate: midnight(role.to),
    cifAssignmentStartDate: window ? midnight(window.from) : null,
    cifAssignmentEndDate: window ? midnight(window.to) : null,
    branchCode,
    roleCode: `R${role.kind.id}`,
  }
}

/**
 * Searches the asker's own roles alone, so another holder's code ends in notYours just as an
 * unknown one does.
 */
const ownRole = (asking: Asking) =>
  rolesAs(asking, 'holder').find(({ kind }) => `R${kind.id}` === given(asking, 'RoleCode')) ?? notYours()

/**
 * Filters before paging, so a page is filled with matching rows.
 */
const sentRows = (tags: Tag[], query: Asking['query']) =>
  onPage(
    tags.filter(
      ({ statusId, cifNumber }) => hasStatus(query, statusId) && hasText(query.SearchTerm, cifNumber),
    ),
    query,
  ).map(({ id, cifNumber, percentage, from, to, statusId }) => ({
    id,
    cifNumber,
    percentage,
    cifStartDate: midnight(from),
    cifEndDate: midnight(to),
    statusId,
  }))

/** A row that the asker may change now, as this party and in one of these statuses. */
function tagToChange(asking: Asking, id: unknown, party: Party, ...statuses: number[]) {
  // A row that does not exist and one that belongs to somebody else get the same answer. The id is
  // compared strictly, so it must arrive as a number.
  const tag =
    storeOf(asking.company).tags.find(one => one.id === id && isParty(asking, one.role, party)) ?? notYours()
  // Applies to the manager's decisions too: once the window has ended, neither side can change a
  // row.
  taggable(asking.company, tag.role)
  return statuses.includes(tag.statusId)
    ? tag
    : refuse(`${tag.cifNumber} cannot be changed in its present status.`)
}

const numbersOf = (tags: Tag[]) => tags.map(({ cifNumber }) => cifNumber).join(', ')

/**
 * The whole list is checked before the caller changes a row, so one refused id leaves them all as
 * they were.
 */
const listedTags = (asking: Asking, ...statuses: number[]) =>
  (asking.body.cifIds as unknown[]).map(id => tagToChange(asking, id, 'holder', ...statuses))

export const microService: Answers['microService'] = {
  getEmpCIFRoleList: asking =>
    onPage(
      rolesAs(asking, 'holder').filter(({ assignedOn }) => assignedOn),
      asking.query,
    ).map(role => {
      const [repa, reva] = [repaOf(asking.company, role), revaOf(asking.company, role)]
      return {
        ...roleFields(asking.company, role),
        roleType: role.kind.type,
        reportingAuthorityEmployeeName: nameOf(repa),
        reportingAuthorityEmployeeCode: repa.code,
        reviewerEmployeeName: nameOf(reva),
        reviewerEmployeeCode: reva.code,
      }
    }),

  getCIFEmployeeDetailsApi: asking => ({
    employeeDetailCIF: sentRows(tagsOf(asking.company, ownRole(asking)), asking.query),
  }),

  addEditCIF(asking) {
    const { company, body } = asking
    const { cifNumber, percentage, cifStartDate: from, cifEndDate: to } = body
    const role = taggable(company, ownRole(asking))
    // With an id this is an edit, open only while the row is still created; without one a new row
    // is made.
    const edited = body.id ? tagToChange(asking, body.id, 'holder', created) : undefined
    // Written as a negation so that a missing percentage or NaN is refused as well.
    if (!/^\d+$/.test(cifNumber) || !(percentage > 0 && percentage <= 100))
      refuse('The CIF number or the percentage is not valid.')
    // Days are compared as text, and both ends of the role are included.
    if (!(role.from <= from && from <= to && to <= role.to)) refuse('The dates must lie within the role.')
    // The row being edited is left out, or it would clash with itself. Rejected rows do not block
    // a new try.
    const others = tagsOf(company, role).filter(tag => tag !== edited && tag.statusId !== rejected)
    // Two periods overlap when each starts no later than the other ends. One up to 30 June clashes
    // with one from 30 June, but not with one from 1 July.
    if (others.some(tag => tag.cifNumber === cifNumber && tag.from <= to && from <= tag.to))
      refuse('This CIF is already tagged in this period.')
    const store = storeOf(company)
    // An edit changes the stored row in place and keeps its id and status; a new row goes to the
    // front to keep the newest first.
    if (edited) Object.assign(edited, { cifNumber, percentage, from, to })
    else store.tags.unshift({ id: store.nextId++, role, cifNumber, percentage, from, to, statusId: created })
    return good(null, { message: 'CIF saved successfully' })
  },

  submitCIF(asking) {
    const tags = listedTags(asking, created)
    for (const tag of tags) tag.statusId = waiting
    // An empty list is refused here, before anyone is notified. The first row's role decides whose
    // manager hears of it.
    const { role } = tags[0] ?? refuse('No Record found')
    const title = `${nameOf(role.holder)}, ${role.kind.name}: customers wait for you`
    const news = `CIF ${numbersOf(tags)}. Please decide in Role appraisal › My team › CIF approval.`
    notify(repaOf(asking.company, role), title, news, asking.company.now())
  },

  deleteCIF(asking) {
    // Rows that were decided, either way, cannot be deleted.
    const deleted = listedTags(asking, created, waiting)
    const store = storeOf(asking.company)
    store.tags = store.tags.filter(tag => !deleted.includes(tag))
  },

  getMyTeamCIFList(asking) {
    const { company, query } = asking
    const all = rolesAs(asking, 'repa')
    const named = narrowed(all, query)
    // The search text finds a role through narrowed or through a CIF number, which must match in
    // full.
    const isFound = (role: Role) =>
      named.includes(role) || tagsOf(company, role).some(tag => tag.cifNumber === query.SearchText)
    // Also drops roles without rows, since some is false on an empty list.
    const roles = all
      .filter(isFound)
      .filter(role => tagsOf(company, role).some(({ statusId }) => hasStatus(query, statusId)))
    return onPage(roles, query).map(role => ({
      ...roleFields(company, role),
      ...holderOf(role),
      id: role.id,
      status: tagsOf(company, role).some(({ statusId }) => statusId === waiting)
        ? cifStatuses[waiting]
        : null,
      designation: role.subGroup.empSubGrpDescription,
      location: locationOf(role),
    }))
  },

  getMyTeamCIFDetails(asking) {
    const { company, query } = asking
    // RoleStatusId holds the role's id here. The employee code must fit too.
    const isNamed = ({ id, holder }: Role) =>
      id === Number(query.RoleStatusId) && isSameCode(holder.code, query.EmployeeCode)
    const tags = tagsOf(company, rolesAs(asking, 'repa').find(isNamed) ?? notYours())
    // Counts all of the role's rows, whatever the search, status filter or page, so the sums can
    // exceed the rows sent.
    const counted = (status: number) => tags.filter(({ statusId }) => statusId === status).length
    return {
      employeeDetailCIF: sentRows(tags, query),
      toBeApprovedCount: counted(waiting),
      approvedCount: counted(approved),
      rejectedCount: counted(rejected),
      createdCount: counted(created),
    }
  },

  /** The app sends one role's rows, with one decision. */
  managerCIFApproval(asking) {
    const decisions: { id: number; statusId: number }[] = asking.body.approvalCIF
    // Keeps the order of decisions, because the loop pairs the two lists by index.
    const tags = decisions.map(({ id }) => tagToChange(asking, id, 'repa', waiting))
    // Any status other than approved is stored as rejected.
    for (const [index, tag] of tags.entries())
      tag.statusId = decisions[index]!.statusId === approved ? approved : rejected
    // Read after the loop, so statusId is already the new one and sets the wording of the title.
    const { role, statusId } = tags[0] ?? refuse('No Record found')
    const title = `Customers ${statusId === approved ? 'approved' : 'rejected'}: ${role.kind.name}`
    const news = `CIF ${numbersOf(tags)}, by ${nameOf(asking.person)}. See Role appraisal › CIF tagging.`
    notify(role.holder, title, news, asking.company.now())
  },

  delimitCIF(asking) {
    const { id, cifEndDate } = asking.body
    const tag = tagToChange(asking, id, 'repa', approved)
    // The end can only move earlier or stay: a tagging from 1 April to 31 March may end on 30
    // June, but not after 31 March or before 1 April. A missing date fails the comparison and is
    // refused.
    if (!(tag.from <= cifEndDate && cifEndDate <= tag.to))
      refuse('The end date must lie within the present tagging.')
    tag.to = cifEndDate
    return good(null, { message: 'CIF delimited successfully' })
  },
}
