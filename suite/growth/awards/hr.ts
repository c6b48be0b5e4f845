/*
 * Gives HR its part in the awards: looking through them, reminding jurors, deciding, finalizing
 * and publishing. A nomination has to be Approved before it can be finalized, and the award's
 * first cycle is published once all its nominations that aren't rejected are Finalized. Handlers
 * that change an award or a nomination go through awardOfHR, directly or by caseOfHR, which checks
 * the role. Changes are made in place on the shared records.
 */
import { todayOf } from '#suite/calendar'
import { nameOf, personOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import {
  approverRecords,
  awardOf,
  awardRecord,
  caseOf,
  casesOf,
  holds,
  needRole,
  nomineeRecords,
  openAwardOf,
  pageOf,
  rolesOf,
  some,
} from './records'
import { awardsOf } from './seed'
import { type Case, isOpen, no, settle, voteOf, waitsFor, yes } from './workflow'

function awardOfHR({ company, person, body }: Asking) {
  needRole(person, 'isHR')
  return openAwardOf(company, body.badgeId)
}

/**
 * The nominee and the award come as two separate ids, so they are compared: a nominee of one award
 * can't be handled under the badge of another.
 */
function caseOfHR(asking: Asking) {
  const one = caseOf(asking.company, asking.body.nomineeId)
  return one.award === awardOfHR(asking) ? one : refuse('This nomination is for another award.')
}

/** HR settles what the jury can't; as a moderator also passes what waits, and rejects anything. */
const mayDecide = ({ award, nomination: { stall, state } }: Case, statusId: number) =>
  !!stall || (award.isModerated && (statusId === yes ? state === 'Pending' : state !== 'Rejected'))

export const microService: Answers['microService'] = {
  rnrGetHRBadgeApi({ company, person, query }) {
    needRole(person, 'isHR')
    const found = awardsOf(company).all.filter(award => isOpen(award) && holds(award.name, query.SearchText))
    // Each record carries the count of all that was found, not of this page: with 23 awards and a
    // page of 10 it says 23.
    return pageOf(found, query).map(award => ({ ...awardRecord(award), recordCount: found.length }))
  },

  rnrGetAwardHistoryByBadgeIdApi({ company, person, query }) {
    // HR passes at once; for others needRole decides whether they are nominators.
    if (!rolesOf(person).isHR) needRole(person, 'isNominator')
    const award = awardOf(company, query.BadgeId)
    return {
      approver: approverRecords(company, award),
      nominee: casesOf(award).flatMap(one => nomineeRecords(company, one)),
      isPublished: !isOpen(award),
    }
  },

  rnrGetNomineesByNominatorIdApi({ company, query }) {
    const award = awardOf(company, query.BadgeId)
    // The id is a person's place in the company's list, counted from 1: 1 is the first person, and
    // 0 finds nobody and is refused. The code found is then used as a juror's.
    const { code } = company.people[Number(query.NominatorId) - 1] ?? refuse('There is no such approver.')
    const level = Number(query.LevelNo)
    // Pending asks what waits for the juror at this very level now. Other statuses look at the
    // vote given there, and whatever isn't Approved is taken as Rejected; without a vote nothing
    // fits.
    const fits = (one: Case) =>
      query.Status === 'Pending'
        ? one.nomination.level === level && waitsFor(one, code)
        : voteOf(one.nomination, code, level)?.statusId === (query.Status === 'Approved' ? yes : no)
    return some(casesOf(award).filter(fits)).flatMap(one => nomineeRecords(company, one))
  },

  rnrGetHRConfig: ({ company, query }) => ({
    checkModerationEnabled: { isEnabled: awardOf(company, query.badgeId).isModerated },
  }),

  rnrSetHRConfig(asking) {
    // Only a real true switches moderation on; the text "true" switches it off.
    awardOfHR(asking).isModerated = asking.body.isEnabled === true
  },

  rnrSendReminderApi({ company, person, body }) {
    if (!rolesOf(person).isHR) needRole(person, 'isNominator')
    // Called for its check alone, before anybody is notified.
    openAwardOf(company, body.badgeId)
    if (!body.subject || !body.sendToEmpCode.length) refuse('A reminder needs a subject and a receiver.')
    for (const code of body.sendToEmpCode)
      notify(personOf(company, code), body.subject, body.description, company.now())
    return good(null, { message: 'The reminder is sent.' })
  },

  rnrHRDecisionApi(asking) {
    const { company, person, body } = asking
    const one = caseOfHR(asking)
    // Without a stall or moderation HR can do neither. With moderation, an Approved nomination can
    // still be rejected but not passed again, and even a Finalized one can be rejected.
    if (!mayDecide(one, body.statusId)) refuse('This nomination does not wait for HR.')
    // The level is read before settle runs, so the remark names the one at which HR stepped in.
    const { level, remarks } = one.nomination
    const time = company.now()
    remarks.push({ by: person.code, level, statusId: body.statusId, text: body.comment, time, isOfHR: true })
    settle(one, body.statusId === yes, time)
    return good(null, { message: 'Your decision is saved.' })
  },

  rnrFinalizeNomineeApi(asking) {
    const { nomination } = caseOfHR(asking)
    if (nomination.state !== 'Approved') refuse('This nomination has not passed the last level.')
    nomination.state = 'Finalized'
    return good(null, { message: 'The nomination is finalized.' })
  },

  rnrPublishAwardApi(asking) {
    const { company } = asking
    const { cycles, name } = awardOfHR(asking)
    const cycle = cycles[0]!
    // Rejected nominations don't hold up the award, but at least one other must stand. One
    // rejected and two finalized can be published; if one of the two is still Approved, it is
    // refused.
    const standing = cycle.nominations.filter(({ state }) => state !== 'Rejected')
    if (!standing.length || standing.some(({ state }) => state !== 'Finalized'))
      refuse('Not all nominations are finalized.')
    cycle.isPublished = true
    // Its winners have won today, however long it would have gone on.
    const today = todayOf(company)
    // A cycle that ended earlier keeps its day, by which the catalogue filters and sorts.
    if (cycle.end > today) cycle.end = today
    for (const { members, team } of standing) {
      const people = members.map(code => personOf(company, code))
      // Members of a team read its name and all its members; a single winner reads just the
      // congratulation.
      const winners = team ? `${team.name}: ${people.map(nameOf).join(', ')}. ` : ''
      const words = `${winners}Congratulations! You stand on the Wall of fame.`
      for (const person of people) notify(person, `You have won: ${name ?? 'an award'}`, words, company.now())
    }
    return good(null, { message: 'The award is published.' })
  },
}
