/*
 * Lets a REPA assign weighted KRAs to a role, reset them for a short time and revise them once,
 * and lets the holder ask for a change and get one reply. The state lies on the role itself:
 * `weightages` is the current set, `beforeRevision` the set it replaced, and `assignedOn` the day
 * of the first assignment. The saves check first, then write to the role, then notify the other
 * side. The lists derive statuses, flags and sums from the same fields.
 */
import { addDays, daysBetween, writeDay } from '#base/days'
import { type Company, isSameCode, nameOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { allKras, easeKra, kraLimits, roleStatuses } from './catalogue'
import {
  changeable,
  cohortOf,
  hasStatus,
  holderOf,
  locationOf,
  midnight,
  narrowed,
  notYours,
  onPage,
  type Role,
  repaOf,
  requestedRole,
  revaOf,
  rolesAs,
  statusIdOf,
  todayAt,
} from './roles'
import { assignmentOf } from './years'

function teamRow(company: Company, role: Role) {
  const statusId = statusIdOf(company, role)
  // A role without a location gets a reduced row: the fields below that depend on it stay empty
  // and its days are 0. Otherwise both ends count, so the 1st to the 30th is 29 + 1 = 30 days.
  const location = locationOf(role)
  return {
    ...holderOf(role),
    status: roleStatuses[statusId],
    statusId,
    cdsRole: role.kind.name,
    roleType: role.kind.type,
    startDate: writeDay(role.from, 'DD MMM YYYY'),
    endDate: location && writeDay(role.to, 'DD MMM YYYY'),
    days: location ? daysBetween(role.from, role.to) + 1 : 0,
    positionText: location && role.subGroup.empSubGrpDescription,
    location,
    feedback: role.employeeFeedback ?? null,
    isKRARevised: !!role.beforeRevision,
    kraAvailable: !!location,
    isResetVisible: statusId === 2 && !role.beforeRevision,
    roleAssignDate: role.assignedOn ? `${role.assignedOn}T10:00:00` : null,
    cdsRequestId: role.id,
    unitGroupAttrUnitId: role.subGroup.empGrpID,
    roleAttrUnitId: role.kind.id,
    roleStatusId: role.id,
  }
}

/**
 * Describes a KRA as not yet assigned, with no user weightage and both revision flags at 0.
 * `assignedKras` overwrites these three fields after spreading it.
 */
const sentKra = ({ id, groupDesc, kraDescription, defaultWeightage }: typeof easeKra) => ({
  id,
  groupDesc,
  kraDescription,
  defaultWeightage,
  userWeightage: null,
  isKRAAddedAfterRevision: 0,
  isKRARemovedAfterRevision: 0,
})

/**
 * Lists what the role has now together with what a revision removed. If KRAs 1 and 2 became 1 and
 * 3, then 2 appears with weightage 0 and marked as removed, and 3 as added. For an unrevised role
 * the default compares the set with itself, so no flag is set.
 */
const assignedKras = ({ weightages, beforeRevision = weightages }: Role) =>
  allKras
    .filter(({ id }) => weightages[id] || beforeRevision[id])
    .map(kra => ({
      ...sentKra(kra),
      userWeightage: weightages[kra.id] ?? 0,
      isKRAAddedAfterRevision: beforeRevision[kra.id] ? 0 : 1,
      isKRARemovedAfterRevision: weightages[kra.id] ? 0 : 1,
    }))

function checkedWeightages(role: Role, kraList: { id: string; userWeightage: number }[]) {
  // Ids arrive as text and are compared as numbers.
  if (kraList.some(({ id }) => !allKras.some(kra => kra.id === Number(id)))) refuse('There is no such KRA.')
  if (kraList.length < kraLimits.overallMinKRALimit || kraList.length > kraLimits.overallMaxKRALimit)
    refuse('The number of KRAs is outside the limits of the role.')
  // Ease takes its share without being in the list: if it weighs 10, the KRAs sent must make up
  // 90. The weightages have to arrive as numbers, since `+` would join strings and the total could
  // not equal 100.
  const total = kraList.reduce(
    (sum, kra) => sum + kra.userWeightage,
    role.kind.hasEase ? easeKra.defaultWeightage! : 0,
  )
  if (total !== 100) refuse('The weightages must add up to 100.')
  // Ease is not part of the result, so the weightages of a role with ease add up to less than 100.
  return Object.fromEntries(kraList.map(({ id, userWeightage }) => [id, userWeightage]))
}

/**
 * The role id and the holder's code must both match, among the roles that the respondent has as
 * REPA.
 */
const roleToRevise = (asking: Asking) =>
  rolesAs(asking, 'repa').find(
    ({ id, holder }) =>
      id === Number(asking.query.RoleStatusId) && isSameCode(holder.code, asking.query.EmployeeCode),
  ) ?? notYours()

/**
 * Needs `beforeRevision` to be set already. A KRA missing on one side counts as 0, so one that was
 * added with 15 reads "15, before 0", and unchanged ones are left out.
 */
const changesOf = ({ weightages, beforeRevision = {} }: Role) =>
  allKras
    .map(({ id, kraDescription }) => ({
      kraDescription,
      before: beforeRevision[id] || 0,
      now: weightages[id] || 0,
    }))
    .filter(({ before, now }) => before !== now)
    .map(({ kraDescription, before, now }) => `${kraDescription}: ${now}, before ${before}`)
    .join('. ')

const figuresOf = ({ weightages }: Role) =>
  allKras
    .filter(({ id }) => weightages[id])
    .map(({ id, kraDescription }) => `${kraDescription}: ${weightages[id]}`)
    .join('. ')

const ownRoles = 'See Role appraisal › My roles.'

/**
 * Refuses the text instead of altering it. Because the callers assign the result, a refusal leaves
 * the role as it was.
 */
const checkedText = (text: string) =>
  /[<>]/.test(text) ? refuse('The feedback may not contain < or >.') : text

export const microService: Answers['microService'] = {
  getMyTeamListApi(asking) {
    const { company, query } = asking
    const rows = narrowed(rolesAs(asking, 'repa'), query).map(role => teamRow(company, role))
    // Counts over all narrowed rows, before the status filter below, so the three totals stay the
    // same whichever status is picked.
    const counted = (id: number) => rows.filter(({ statusId }) => statusId === id).length
    return {
      rolesToBeAssigned: counted(1),
      rolesClosed: counted(3),
      rolesToBeReviewed: counted(4),
      cdsMyTeam: onPage(
        rows.filter(({ statusId }) => hasStatus(query, statusId)),
        query,
      ),
    }
  },

  getMyRolesApi: asking =>
    onPage(rolesAs(asking, 'holder'), asking.query).map(role => ({
      status: roleStatuses[statusIdOf(asking.company, role)],
      roleDescription: role.kind.name,
      startDate: midnight(role.from),
      endDate: midnight(role.to),
      isKraRevised: !!role.beforeRevision,
      roleType: role.kind.type,
      coHort: role.assignedOn ? cohortOf(role) : null,
      reporterName: nameOf(repaOf(asking.company, role)),
      reviewerName: nameOf(revaOf(asking.company, role)),
      cdsRequestId: role.id,
    })),

  getCDSRoleDetails(asking) {
    const role = requestedRole(asking, 'holder', 'repa')
    const { name, type, hasEase } = role.kind
    return {
      roleDescription: name,
      roleType: type,
      cohort: cohortOf(role),
      ...kraLimits,
      mainEaseKra: hasEase ? [sentKra(easeKra)] : null,
    }
  },

  // The role is looked up just to refuse those who are not its REPA; the list itself is the same
  // for every role.
  getKRAData: asking => requestedRole(asking, 'repa') && allKras.map(sentKra),
  getSubmittedKraList: asking => assignedKras(requestedRole(asking, 'holder', 'repa')),
  getAssignedWeightageDataApi: asking => assignedKras(roleToRevise(asking)),

  getkRAListForRevisionApi(asking) {
    // Offers only the KRAs that the role does not have at present.
    const { weightages } = roleToRevise(asking)
    return { data: allKras.filter(({ id }) => !weightages[id]).map(sentKra) }
  },

  saveAssignedKra(asking) {
    const { company, body } = asking
    const role = changeable(company, requestedRole(asking, 'repa'))
    const today = todayAt(company)
    // There are two ways in: a first assignment must fall within the window, both ends included,
    // while a reset depends on the cooling days and not on the window.
    const { from, to, coolingDays } = assignmentOf(company, role.year)
    if (!body.isReset && role.assignedOn) refuse('The KRAs of this role are already assigned.')
    if (!body.isReset && (today < from || today > to)) refuse('The window for assigning KRAs is closed.')
    // A reset needs an earlier assignment and no revision. With 7 cooling days, KRAs assigned on
    // the 1st can be reset up to and including the 8th.
    if (
      body.isReset &&
      (!role.assignedOn || role.beforeRevision || addDays(role.assignedOn, coolingDays) < today)
    )
      refuse('The KRAs of this role can no longer be reset.')
    role.weightages = checkedWeightages(role, body.kraList)
    // Keeps the day of the first assignment, so a reset does not start the cooling days again.
    role.assignedOn ??= today
    notify(role.holder, `KRAs assigned: ${role.kind.name}`, `${figuresOf(role)}. ${ownRoles}`, company.now())
    return good(null, { message: `KRAs assigned to ${nameOf(role.holder)}` })
  },

  saveRevisedKra(asking) {
    const role = changeable(asking.company, requestedRole(asking, 'repa'))
    // The mere presence of `beforeRevision` marks a role as revised; it also rules out a later
    // reset.
    if (role.beforeRevision) refuse('KRAs can be revised only once.')
    if (![2, 3].includes(statusIdOf(asking.company, role)))
      refuse('Only an assigned role that is not closed can be revised.')
    // Checked before `beforeRevision` is set. A refusal after that point would leave the role
    // marked as revised and use up its only revision.
    const revised = checkedWeightages(role, asking.body.kraList)
    role.beforeRevision = role.weightages
    // Puts a new object in place instead of changing the old one, which `beforeRevision` now
    // holds. The message below compares the two, so it must come after both lines.
    role.weightages = revised
    notify(
      role.holder,
      `KRAs revised: ${role.kind.name}`,
      `${changesOf(role)}. ${ownRoles}`,
      asking.company.now(),
    )
    return good(null, { message: 'KRAs revised successfully' })
  },

  getEmployeeFeedbackDetails(asking) {
    const { employeeFeedback = null, repaFeedBack = null } = requestedRole(asking, 'holder', 'repa')
    return { employeeFeedback, repaFeedBack }
  },

  saveAssignedKraFeedback(asking) {
    const role = changeable(asking.company, requestedRole(asking, 'holder'))
    if (!role.assignedOn) refuse('No KRAs are assigned yet.')
    // The text stays on the role after the reply, so a holder can ask once for each role.
    if (role.employeeFeedback) refuse('You have already asked for a change.')
    role.employeeFeedback = checkedText(asking.body.feedBack)
    const title = `${nameOf(role.holder)} writes about the KRAs: ${role.kind.name}`
    const news = `“${role.employeeFeedback}” Please answer in Role appraisal › My team.`
    notify(repaOf(asking.company, role), title, news, asking.company.now())
  },

  saveRepaFeedbackReply(asking) {
    const role = changeable(asking.company, requestedRole(asking, 'repa'))
    // A reply needs a question and can be given once, as the stored reply blocks a second one.
    if (!role.employeeFeedback || role.repaFeedBack) refuse('There is no feedback that waits for a reply.')
    role.repaFeedBack = checkedText(asking.body.repaFeedBack)
    const news = `“${role.repaFeedBack}” ${ownRoles}`
    notify(role.holder, `Reply about your KRAs: ${role.kind.name}`, news, asking.company.now())
  },
}
