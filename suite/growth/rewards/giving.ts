/*
 * Gives badges and answers what the giver's screens ask beforehand: kinds, limits, colleagues,
 * impacts and reaches. Both allocating handlers end in give, which checks the gift, numbers it,
 * opens a request where the kind needs approval and adds it to the company's gifts. The handler
 * for impacts first makes sure that impact, reach and badge belong together. Limits are counted
 * from the awarded gifts, so there is no counter to keep in step. Approvers reach the gift later
 * by its id, and its approval through the request id stored with it.
 */
import { financialYear } from '#base/days'
import { employeesOf, isInUnits, unitOf } from '#suite/attributes'
import { todayOf } from '#suite/calendar'
import { type Company, findPerson, nameOf, type Person, personOf } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { addRequest, findRequest } from '#suite/requests'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import {
  awardedOf,
  type Gift,
  giftsOf,
  holds,
  imageOf,
  type Kind,
  kindsOf,
  pageOf,
  personRow,
  requestFor,
  tellReceiver,
  yearOf,
} from './badges'

/**
 * The id of a reach is its place counted from 1, so 2 is 'Plant'. The numbers in impacts point
 * here.
 */
const reaches = ['Team', 'Plant', 'Company']

/** A reach earns the badge of its own number. */
const impacts = [
  { id: 1, name: 'Productivity', about: 'More output from the same hours', reaches: [1, 2] },
  { id: 2, name: 'Customer', about: 'A customer won or kept', reaches: [2, 3] },
  { id: 3, name: 'Culture', about: null, reaches: [1, 2, 3] },
]

const impactOf = (id: unknown) =>
  impacts.find(one => one.id === Number(id)) ?? refuse('There is no such impact.')

const kindOf = (company: Company, id: unknown) =>
  kindsOf(company).find(kind => kind.id === Number(id)) ?? refuse('There is no such badge.')

const kindRow = (kind: Kind) => ({
  badgeId: kind.id,
  badgeName: kind.name,
  BadgeDescription: kind.about ?? null,
  badgeImage: imageOf(kind),
})

/**
 * Counts what this giver has awarded of this kind in the current year: a limit of 3 with 2 given
 * leaves 1. Kinds are compared as objects, so gifts must hold the very objects that kindsOf lists.
 * A kind without a limit yields Infinity, which passes the check in give.
 */
function left(company: Company, person: Person, kind: Kind) {
  const used = awardedOf(company).filter(
    gift => gift.giver === person && gift.kind === kind && yearOf(gift.time) === yearOf(company.now()),
  )
  return kind.limit ? kind.limit - used.length : Infinity
}

/**
 * Both callers hand in the receiver, so the early check in rnrCheckIsValidReceiverLimitApi and the
 * final one in give come to the same answer.
 */
function checkDepartment(company: Company, { department }: Person) {
  if (company.code === 'NEXT' && department === 'Maintenance')
    refuse('', 0, { message: `${department} has used up its Vesks for this quarter.` })
}

/**
 * The checks come before addRequest and push, so a refused gift leaves neither a request nor a
 * gift behind. Keep new checks above those two steps.
 */
function give({ company, person, body }: Asking, impact?: Gift['impact']) {
  const kind = kindOf(company, body.badgeId)
  const receiver = personOf(company, body.allocatedEmployeeCode)
  // A missing description and one of blanks both end up empty, and are refused below.
  const reason = String(body.description ?? '').trim()
  if (receiver === person) refuse('You cannot give a badge to yourself.')
  if (!reason) refuse('A reason is needed.')
  if (left(company, person, kind) < 1) refuse(`You have no ${kind.name} left to give.`)
  checkDepartment(company, receiver)
  const gifts = giftsOf(company)
  // Takes the highest id plus one, whatever the order of the list: after 7 and 9 comes 10. It
  // counts on at least one gift being there.
  const id = Math.max(...gifts.map(gift => gift.id)) + 1
  const gift: Gift = {
    id,
    kind,
    giver: person,
    receiver,
    reason,
    time: company.now(),
    impact,
    reactions: new Map(),
  }
  // The request is made from the gift, and the stored gift needs the id of the request, so the
  // request comes first.
  const request = kind.needsApproval ? addRequest(company, requestFor(gift)) : undefined
  // Stores a copy that also carries the request id; the local gift stays without it. The id is
  // undefined where no approval is needed.
  gifts.push({ ...gift, request: request?.id })
  // Two cases tell the receiver at once: a kind without approval, where there is no status, and a
  // request that isn't pending even when just made.
  if (request?.status !== 'Pending') tellReceiver(gift, gift.time)
  const outputMessage =
    request?.status === 'Pending'
      ? `Your ${kind.name} for ${receiver.firstName} waits for approval.`
      : `${receiver.firstName} has received your ${kind.name}.`
  // The requestId sent is the id of the gift, not that of the approval request.
  return good({ requestId: id, outputMessage }, { message: outputMessage })
}

/**
 * Leaves out the asker, in line with give, which refuses a badge to oneself.
 */
const colleaguesOf = ({ company, person, query }: Asking) =>
  employeesOf(company).filter(other => other !== person && holds(query.searchText, nameOf(other), other.code))

const approverRow = (person: Person, index: number) => ({ ...personRow(person), level: index + 1 })

export const microService: Answers['microService'] = {
  rnrGetGiverBadgeDetailsApi({ company, person }) {
    const awarded = awardedOf(company)
    const year = financialYear(todayOf(company))
    const hasGems = company.code === 'AMBRA'
    // For a kind without a limit both limits are sent as 0 and the cycle as null, since JSON has
    // no Infinity. An availableLimit of 0 therefore means "used up" only where badgeLimit is above
    // 0. The Set in calendarData keeps a year once, however many gifts fall into it.
    return {
      giverBadges: kindsOf(company).map(kind => ({
        badgeID: kind.id,
        badgeName: kind.name,
        badgeImage: imageOf(kind),
        badgeLimit: kind.limit ?? 0,
        availableLimit: kind.limit ? left(company, person, kind) : 0,
        expiryDate: `${year.last}T00:00:00`,
        currentCycle: kind.limit ? year.name : null,
      })),
      filterCriteria: [
        { attributeTypeId: 1, isApplicable: true },
        { attributeTypeId: 3, isApplicable: false },
      ],
      reasonMaxCharLimit: null,
      badgeList: kindsOf(company).map(({ id, name }) => ({ badgeId: id, badgeName: name })),
      calendarData: [...new Set(awarded.map(({ time }) => yearOf(time)))].sort().map(year => ({ year })),
      isHome: true,
      totalAwardRecCount: hasGems ? awarded.filter(({ receiver }) => receiver === person).length : 0,
    }
  },

  rnrSearchEmployee: asking =>
    colleaguesOf(asking).map(({ code, firstName, lastName, department, designation, photo }) => ({
      employeeCode: code,
      firstName,
      lastName,
      department,
      designation,
      employeePhoto: photo || null,
    })),

  rnrSearchGemsNomineeApi(asking) {
    const { company, query } = asking
    const found = colleaguesOf(asking).filter(other =>
      isInUnits(company, other, query.attributeTypeIds, query.attributeTypeUnitIds),
    )
    // An empty page is sent as an empty list; nothing is refused here.
    return pageOf(found, query).map(other => ({
      employeeCode: other.code,
      name: nameOf(other),
      profilePic: other.photo || null,
      designationDescription: other.designation,
      branchId: unitOf(company, other, 'Branch')?.id ?? null,
      branchDescription: unitOf(company, other, 'Branch')?.name ?? null,
    }))
  },

  rnrGetBadgesToGive: ({ company }) => kindsOf(company).map(kindRow),

  rnrGetBadgeDetailsApi({ company, person, query }) {
    const kind = kindOf(company, query.badgeId)
    // An approver is shown only where the kind needs approval, a receiver is already chosen and
    // the giver's manager is found. It's the manager of the giver, not of the receiver.
    const manager = kind.needsApproval && query.AllocatedEmployeeCode && findPerson(company, person.manager)
    return { ...kindRow(kind), approvers: manager ? [approverRow(manager, 0)] : null }
  },

  rnrAllocateBadge: asking => give(asking),

  // An impact without a description is sent as not applicable, which holds for 'Culture'.
  rnrGetBusinessImpactMasterApi: () =>
    impacts.map(({ id, name, about }) => ({
      businessImpactId: id,
      businessImpactDescription: name,
      shortDescription: about,
      isApplicable: !!about,
    })),

  rnrGetReachOfImpactMasterApi: ({ query }) =>
    impactOf(query.BusinessImpactId).reaches.map(id => ({
      reachOfImpactId: id,
      reachOfImpactDescription: reaches[id - 1],
    })),

  // Since a reach and its badge share a number, the reach id is also used to find the badge.
  // Impact 1 with reach 2 gives badge 2; impact 1 with reach 3 is refused.
  rnrGetRovanBadgeDetailsApi: ({ company, query }) =>
    impactOf(query.BusinessImpactId).reaches.includes(Number(query.ReachOfImpactId))
      ? kindRow(kindOf(company, query.ReachOfImpactId))
      : refuse('No Vesk is given for this reach.'),

  // An answer of null means that nothing stands in the way; the other outcome is a refusal.
  rnrCheckIsValidReceiverLimitApi({ company, query }) {
    checkDepartment(company, personOf(company, query.ReceiverEmployeecode))
    return null
  },

  rnrAllocateRovanBadge(asking) {
    const { suite, body } = asking
    const impact = impactOf(body.businessImpactId)
    const reach = Number(body.reachOfImpactId)
    // Impact 2 with reach 2 needs badge 2: badge 3 is refused, and so is reach 1, which this
    // impact doesn't have. What passes is a reach from 1 to 3, so the lookup in reaches below
    // finds a name.
    if (!impact.reaches.includes(reach) || reach !== Number(body.badgeId))
      refuse('This impact and reach do not earn this Vesk.')
    // The flat() accepts no file, a single file or a list of files, and makes a list of each.
    return give(asking, {
      name: impact.name,
      reach: reaches[reach - 1]!,
      certificateDescription: body.certificateDescription,
      files: [body.files ?? []].flat().map(file => addressOf(keepFile(suite, file))),
    })
  },

  rnrGetNomineeDetailstoApprover({ company, person, query }) {
    // The gift may be missing, or may never have needed a request. Both cases, and an asker who is
    // neither the request's employee nor an approver, get the same refusal.
    const gift = giftsOf(company).find(({ id }) => id === Number(query.AllocatedBadgeId))
    const request = findRequest(company, gift?.request)
    if (!gift || !request || ![request.employee, ...request.approvers].includes(person.code))
      return refuse('This request does not exist any more.')
    // The four impact fields are null for a gift from rnrAllocateBadge, which passes no impact to
    // give.
    return {
      ...kindRow(gift.kind),
      nominator: personRow(gift.giver),
      nominee: personRow(gift.receiver),
      reason: gift.reason,
      createdDate: new Date(gift.time).toISOString(),
      status: request.status,
      approverComment: request.decisionRemark || null,
      approvers: request.approvers.map((code, index) => approverRow(personOf(company, code), index)),
      businessImpact: gift.impact?.name ?? null,
      reachOfImpact: gift.impact?.reach ?? null,
      certificateDescription: gift.impact?.certificateDescription ?? null,
      supportingDataURl: gift.impact?.files ?? null,
    }
  },
}
