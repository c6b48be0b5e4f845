/*
 * Lets people browse, create, align, delete and check in on objectives, which form a tree through
 * `parent`. Objectives leave through `sentOkr`, which adds the visible subtree and the computed
 * progress and status. Creating and editing share `written`, which turns a request body into
 * checked fields. An edit changes the stored object itself, because children, comments and
 * activities refer to it by identity.
 */
import { isDay } from '#base/days'
import { nameOf, personOf } from '#suite/company'
import { type Answers, type Asking, refuse } from '#suite/suite'
import {
  activitiesOf,
  addActivity,
  ancestorsOf,
  childrenOf,
  editableOkr,
  individual,
  isWithin,
  leads,
  managesOkrs,
  mayEdit,
  maySee,
  nextId,
  type Okr,
  okrOf,
  okrsOf,
  organization,
  progressOf,
  sentTime,
  statusOf,
  team,
  teamsOf,
} from './store'

const organizationId = 1

/**
 * Calls itself for the children, and a branch ends at the first objective the asker may not see.
 * `childCount` is taken before that filter, so it can be larger than the list sent.
 */
function sentOkr(asking: Asking, okr: Okr): object {
  const { company, person } = asking
  const children = childrenOf(company, okr)
  // The stored days are widened to the first and last second; `written` cuts such times back to
  // days.
  return {
    id: okr.id,
    parentId: okr.parent?.id ?? 0,
    parentOkr: okr.parent && maySee(person, okr.parent) ? okr.parent.title : null,
    shortDescription: okr.title,
    longDescription: okr.description,
    okrType: okr.type,
    okrStatus: statusOf(company, okr),
    reviewedScore: progressOf(company, okr),
    actualStartTime: `${okr.start}T00:00:00`,
    actualEndTime: `${okr.end}T23:59:59`,
    okRs: children.filter(child => maySee(person, child)).map(child => sentOkr(asking, child)),
    childCount: children.length,
    canEdit: mayEdit(person, okr),
    canCreateKeyResult: mayEdit(person, okr),
    isPrivate: okr.isPrivate,
    ownerName: nameOf(okr.owner),
    teamName: okr.team?.name ?? null,
  }
}

/** Whether it is of the asker's own, teams' or organization's. */
const concerns = ({ person }: Asking, okr: Okr) =>
  maySee(person, okr) && (okr.type === organization || !!okr.team?.roles.has(person) || okr.owner === person)

/** What overlaps the period, newest first; what lies beneath one of the same list is found there. */
const listOf = (type: number) => (asking: Asking) => {
  const { From, To } = asking.query
  if (!isDay(From) || !isDay(To)) refuse('The period is missing.')
  // Two periods overlap when each starts no later than the other ends. Days as YYYY-MM-DD text
  // sort like dates, and touching on a single day is enough.
  const listed = okrsOf(asking.company).filter(
    okr => okr.type === type && concerns(asking, okr) && okr.start <= To && okr.end >= From,
  )
  // Only the direct parent is looked for, so an objective whose parent has another type or lies
  // outside the period stands on its own.
  return listed
    .filter(({ parent }) => !parent || !listed.includes(parent))
    .map(okr => sentOkr(asking, okr))
    .reverse()
}

function typesOf({ company, person }: Asking) {
  const leadsATeam = teamsOf(company).some(one => leads(person, one))
  // A condition that fails leaves `false` in the array, which the last filter removes; the
  // individual type remains for everyone. `written` uses the same list to decide what may be
  // created.
  return [
    managesOkrs(person) && { id: organization, code: 'Organization', description: 'Organization' },
    (managesOkrs(person) || leadsATeam) && { id: team, code: 'TEAM', description: 'Team' },
    { id: individual, code: 'self', description: 'Individual' },
  ].filter(type => !!type)
}

/**
 * Serves both the list of teams on offer and the check in `teamFor`, so the two agree.
 */
const teamsFor = ({ company, person }: Asking) =>
  teamsOf(company).filter(one => managesOkrs(person) || leads(person, one))

/** One is aligned to an objective of one's own level or a higher one. */
const candidatesOf = (asking: Asking, type: number) =>
  okrsOf(asking.company).filter(okr => okr.type <= type && concerns(asking, okr))

function parentFor(asking: Asking, edited?: Okr) {
  const { body, person } = asking
  if (!body.parentId) return
  // An unchanged parent skips the checks below, so one can still edit an objective beneath a
  // parent one could not choose anew.
  if (body.parentId === edited?.parent?.id) return edited?.parent
  const parent = okrOf(asking, body.parentId)
  // Placing an objective beneath itself or its own descendant would close a loop, and the
  // recursive walks through the tree would never end.
  if (edited && isWithin(parent, edited)) refuse('An objective cannot be aligned to itself.')
  // A plain objective may join a candidate of its own or a higher level: type 10 fits beneath 8, 9
  // or 10. A key result needs the right to edit the parent.
  const mayAlign = !body.isKeyResult && candidatesOf(asking, body.okrType).includes(parent)
  return mayAlign || mayEdit(person, parent) ? parent : refuse('You may not add anything to this objective.')
}

function teamFor(asking: Asking, edited?: Okr) {
  const { okrType, teamId } = asking.body
  if (okrType !== team) return
  // A team left out or unchanged stays, so an owner who leads no team can still edit the
  // objective.
  if (edited?.team && (!teamId || teamId === edited.team.id)) return edited.team
  return (
    teamsFor(asking).find(({ id }) => id === teamId) ?? refuse('You may not set objectives for this team.')
  )
}

/**
 * Only reads and refuses, and both callers store nothing until it returns, so a refused request
 * leaves the tree as it was. `edited` is the present objective, whose type, team, parent and owner
 * may stay without the rights needed to choose them afresh.
 */
function written(asking: Asking, edited?: Okr) {
  const { company, body } = asking
  const type: number = body.okrType
  if (type !== edited?.type && !typesOf(asking).some(({ id }) => id === type))
    refuse('You may not create objectives of this type.')
  const isKept = edited?.type === organization && !body.organizationId
  if (type === organization && !isKept && body.organizationId !== organizationId)
    refuse('There is no such organization.')
  const times = [body.actualStartTime, body.actualEndTime].map(String)
  const [start = '', end = ''] = times.map(time => time.slice(0, 10))
  // The full times are compared, not the days, so an objective may start and end on the same day.
  if (!isDay(start) || !isDay(end) || times[1]! <= times[0]!)
    refuse('The end date must be after the start date.')
  const parent = parentFor(asking, edited)
  // Equal dates pass. Together with the next check this keeps each period within the parent's,
  // whichever of the two is edited.
  if (parent && (start < parent.start || end > parent.end))
    refuse('The dates must lie within those of the objective above.')
  if (edited && childrenOf(company, edited).some(child => child.start < start || child.end > end))
    refuse('The dates must cover those of the key results.')
  const owner = edited && !body.ownerCode ? edited.owner : personOf(company, body.ownerCode)
  // A new objective belongs to the asker; an edit may also leave the present owner, but not name a
  // third person.
  if (owner !== asking.person && owner !== edited?.owner) refuse('You cannot name another owner.')
  // Only an organization objective can be private; for the other types the flag is stored as false
  // whatever was sent.
  return {
    type,
    start,
    end,
    parent,
    owner,
    team: teamFor(asking, edited),
    title: body.shortDescription || refuse('An objective needs a title.'),
    description: body.longDescription || null,
    isPrivate: type === organization && body.isPrivate === true,
  }
}

const sentActivity = ({ okr, by, time, text }: ReturnType<typeof activitiesOf>[number]) => ({
  activity: text,
  shortDescription: okr.title,
  employeeCode: by.code,
  employeeName: nameOf(by),
  createdOn: sentTime(time),
})

export const microService: Answers['microService'] = {
  getMyOKRs: listOf(individual),
  getMyTeamOKRs: listOf(team),
  getOrganizationOKRs: listOf(organization),

  getOkrById: asking => sentOkr(asking, okrOf(asking, asking.query.Id)),

  okrParentAlignment: asking =>
    ancestorsOf(okrOf(asking, asking.query.OkrId))
      .filter(okr => maySee(asking.person, okr))
      .map(okr => sentOkr(asking, okr)),

  getOkrMember(asking) {
    const members = [...(okrOf(asking, asking.query.OkrId).team?.roles.keys() ?? [])]
    return members.map(one => ({
      memberName: nameOf(one),
      memberCode: one.code,
      memberPhoto: one.photo || null,
      roleCode: null,
      roleName: null,
    }))
  },

  myActivities: ({ company, person }) =>
    activitiesOf(company)
      .filter(({ by }) => by === person)
      .map(sentActivity),

  activitiesByOkr(asking) {
    const top = okrOf(asking, asking.query.OkrId)
    // A deleted objective keeps its `parent`, so its entries still appear under the objectives
    // above it.
    return activitiesOf(asking.company)
      .filter(({ okr }) => isWithin(okr, top) && maySee(asking.person, okr))
      .map(sentActivity)
  },

  getOkrTypeByRole: typesOf,
  getOkrTeamList: asking => teamsFor(asking).map(({ id, name }) => ({ teamId: id, teamName: name })),
  getOkrOrgList: ({ company }) => [{ id: organizationId, description: company.name }],

  // Without a usable type the lowest level is taken, which lets candidates of all three levels
  // through.
  getOkrAlignmentList: asking =>
    candidatesOf(asking, Number(asking.query.OkrTypeId) || individual).map(okr => sentOkr(asking, okr)),

  createOkr(asking) {
    const { company } = asking
    // `written` comes first in the literal, so a refused request uses up no id.
    const okr: Okr = { ...written(asking), id: nextId(company), checkIns: [] }
    okrsOf(company).push(okr)
    addActivity(asking, okr, 'Created')
  },

  updateOkr(asking) {
    const okr = editableOkr(asking, asking.body.id)
    // `written` runs before `Object.assign` and so still sees the old values. It returns neither
    // `id` nor `checkIns`, which therefore survive the edit.
    addActivity(asking, Object.assign(okr, written(asking, okr)), 'Edited')
  },

  deleteOkr(asking) {
    const top = editableOkr(asking, asking.body.id)
    const all = okrsOf(asking.company)
    // Logged before the removal: if this is the first use of the log, it is built from the
    // check-ins of the objectives still in the list.
    addActivity(asking, top, 'Deleted')
    // The filtered copy is made before `splice` empties the array, which is then refilled in place
    // because others hold the same array. Everything beneath the objective goes with it.
    all.splice(0, all.length, ...all.filter(okr => !isWithin(okr, top)))
  },

  okrCheckIn(asking) {
    const { company, person, body } = asking
    const { okrId, reviewedScore: progress, okrStatus: status } = body
    const okr = editableOkr(asking, okrId)
    // Progress and status of a parent are computed from its children, so a check-in here would
    // have no effect on them.
    if (childrenOf(company, okr).length)
      refuse('The progress of this objective follows from its key results.')
    if (!Number.isInteger(progress) || progress < 0 || progress > 100) refuse('There is no such progress.')
    if (![0, 1, 2, 3, 4, 5].includes(status)) refuse('There is no such status.')
    // Logged before the check-in is stored. If the log is first built by this call, it takes in
    // the check-ins already present, and the new one would otherwise stand there twice.
    addActivity(asking, okr, `Checked in at ${progress}%`)
    okr.checkIns.unshift({ progress, status, by: person, time: company.now() })
  },

  getOkrCheckInHistory: asking =>
    okrOf(asking, asking.query.OkrId).checkIns.map(({ progress, status, by, time }) => ({
      reviewedScore: progress,
      okrStatus: status,
      employeeName: nameOf(by),
      createdOn: sentTime(time),
    })),
}
