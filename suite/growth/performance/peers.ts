/*
 * Lets employees ask colleagues for feedback, which is given as a badge or turned down with a
 * reason. All invites of a company are in one list: sendInviteForFeedback adds to it, and the two
 * answering requests change an open invite in place. An invite belongs to one policy, and both
 * asking and answering need that policy to be open. The asker learns the badge only after their
 * manager has submitted the evaluation, while evaluators get it through sentBadges at once.
 */
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { success } from './agile'
import { idOf } from './people'
import { mustBeOpen, policyOf, policyOfTemplate, type StoredPolicy } from './policies'
import { hasPassed, sheetsOf } from './store'

interface Invite {
  id: number
  policy: StoredPolicy
  asker: Person
  peer: Person
  reason: number
  /**
   * An open invite has neither a badge nor a rejection, and an answer sets one of the two.
   */
  badge?: number
  rejection?: number
}

/**
 * The ids are positions counted from 1 and invites store them, so another order would give stored
 * invites other reasons.
 */
const inviteReasons = [
  'We worked on a project together',
  'We work together every day',
  'You are my internal customer',
]
const rejectReasons = [
  'We have not worked together enough',
  'I have a conflict of interest',
  'I have no time for it now',
]

/**
 * Serves as a check too: with three reasons, an id of 0, 4 or 'x' finds nothing and is refused.
 */
const reasonAt = (reasons: string[], id: unknown) =>
  reasons[Number(id) - 1] ?? refuse('There is no such reason.')

/** Who asks, whom, and the badge given. */
const samples: [string, string, number?][] = [
  ['E1002', 'E1001'],
  ['E1002', 'M1001'],
  ['E1003', 'E1001'],
  ['E1003', 'E1004', 2],
  ['E1004', 'E1002', 3],
  ['E1004', 'E1005', 4],
]

/**
 * The samples get the ids 901 to 906 and the reasons 1, 2, 3, 1, 2, 3. New invites are pushed into
 * this same array, so each call must return the one kept for the company.
 */
const invitesOf = kept((company): Invite[] =>
  samples.map(([asker, peer, badge], index) => ({
    id: 901 + index,
    policy: policyOf(company, 'this'),
    asker: personOf(company, asker),
    peer: personOf(company, peer),
    reason: (index % 3) + 1,
    badge,
  })),
)

/**
 * Badges and reasons count from 1, so a stored 0 would read as no answer.
 */
const isOpen = ({ badge, rejection }: Invite) => !badge && !rejection

/**
 * Before the release an answered invite already has the status Answered, but its BadgeID is null.
 */
const sentInvite = (invite: Invite, isReleased = false) => ({
  OtherFeedbackID: invite.id,
  EmployeeId: idOf(invite.asker),
  EmployeeName: nameOf(invite.asker),
  EmployeeCode: invite.asker.code,
  FeedbackProviderEmployeeName: nameOf(invite.peer),
  FeedbackProviderEmployeeCode: invite.peer.code,
  Reason: reasonAt(inviteReasons, invite.reason),
  InviteStatus: isOpen(invite) ? 'Pending' : invite.badge ? 'Answered' : 'Rejected',
  BadgeID: (isReleased && invite.badge) || null,
  RejectReason: invite.rejection ? reasonAt(rejectReasons, invite.rejection) : null,
})

const askedBy = (company: Company, policy: StoredPolicy, person: Person) =>
  invitesOf(company).filter(invite => invite.policy === policy && invite.asker === person)

/** The badges that a person has been given, for those who evaluate. */
export const sentBadges = (company: Company, policy: StoredPolicy, person: Person) =>
  askedBy(company, policy, person)
    .filter(({ badge }) => badge)
    .map(invite => sentInvite(invite, true))

function toAnswer({ company, person, body }: Asking) {
  const invite = invitesOf(company).find(
    ({ id, peer }) => id === Number(body.OtherFeedbackID) && peer === person,
  )
  // A wrong id, somebody else's invite and one already answered all get the same refusal.
  if (!invite || !isOpen(invite)) return refuse('This invitation is not waiting for you.')
  mustBeOpen(company, invite.policy, "Peers' feedback")
  return invite
}

export const pms: Answers['pms'] = {
  getMyUniverseEmployees: ({ company }) =>
    company.people
      .filter(({ department }) => department !== 'Pensioners')
      .map(person => ({ EmployeeId: idOf(person), EmployeeCode: person.code, EmployeeName: nameOf(person) })),

  getInitiateRequestReasonsForOtherFeedback: () =>
    inviteReasons.map((text, index) => ({
      InitiateRequestMasterID: index + 1,
      InitiateRequestDescription: text,
    })),

  getRejectRequestReasonsForOtherFeedback: () =>
    rejectReasons.map((text, index) => ({
      RejectRequestMasterID: index + 1,
      RejectRequestDescription: text,
    })),

  getMyInvitesStatus({ company, person, query }) {
    const policy = policyOfTemplate(company, query.APTemplateId)
    // Among the samples, E1004's sheet is with the reviewer, so the badges 3 and 4 are shown;
    // E1003's is still with the manager, so badge 2 is held back.
    const isReleased = sheetsOf(company).some(
      sheet => sheet.owner === person && sheet.template.policy === policy && hasPassed(sheet, 'manager'),
    )
    return success({
      empfeedbacklist: askedBy(company, policy, person).map(invite => sentInvite(invite, isReleased)),
    })
  },

  getInvitesForFeedback({ company, person, query }) {
    const policy = policyOfTemplate(company, query.APTemplateId)
    const open = invitesOf(company).filter(
      invite => invite.policy === policy && invite.peer === person && isOpen(invite),
    )
    // The arrow function keeps map from passing the index as isReleased.
    return open.length
      ? success({ empfeedbacklist: open.map(invite => sentInvite(invite)) })
      : [{ Code: 0, Message: 'No record found', empfeedbacklist: null }]
  },

  sendInviteForFeedback({ company, person, body }) {
    const policy = policyOfTemplate(company, body.APTemplateId)
    const peer = personOf(company, body.FeedbackProviderEmployeeCode)
    mustBeOpen(company, policy, "Peers' feedback")
    // Called only for its refusal, before anything is stored.
    reasonAt(inviteReasons, body.InitiateRequestMasterID)
    if (peer === person) refuse('You cannot invite yourself.')
    // A rejected invite counts too, so a colleague can be asked only once per policy by the same
    // person.
    if (askedBy(company, policy, person).some(invite => invite.peer === peer))
      refuse('This colleague has been invited already.')
    const invites = invitesOf(company)
    // The first new invite gets 907. The ids stay unique because invites are never removed from
    // the list.
    invites.push({
      id: 901 + invites.length,
      policy,
      asker: person,
      peer,
      reason: Number(body.InitiateRequestMasterID),
    })
    return success()
  },

  giveFeedbackOnInvite(asking) {
    if (![1, 2, 3, 4].includes(asking.body.BadgeID)) refuse('There is no such badge.')
    // toAnswer returns the stored invite, so this assignment saves the answer. A second answer is
    // refused there.
    toAnswer(asking).badge = asking.body.BadgeID
    return success()
  },

  rejectFeedbackRequest(asking) {
    reasonAt(rejectReasons, asking.body.RejectRequestMasterID)
    toAnswer(asking).rejection = Number(asking.body.RejectRequestMasterID)
    return success()
  },
}
