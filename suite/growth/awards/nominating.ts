/*
 * Answers the calls by which a nominator browses awards, builds teams and sends nominations. Award
 * lookups and role checks go through the helpers of records, which refuse by themselves, so a
 * handler can read on without testing their result. Teams and nominations are written to the
 * company's store from awardsOf, and that happens only after the role and the input have been
 * checked.
 */
import { nameOf, personOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Answers, good, refuse } from '#suite/suite'
import {
  allCases,
  approverRecords,
  awardOf,
  awardRecord,
  casesOf,
  holds,
  memberRecord,
  needRole,
  nomineeRecords,
  openAwardOf,
  pageOf,
  rolesOf,
  some,
} from './records'
import { awardsOf } from './seed'
import { isOpen, waitsFor } from './workflow'

export const microService: Answers['microService'] = {
  rnrGetUserRoles: ({ person }) => rolesOf(person),

  rnrGetNominatedAwards({ company, person }) {
    // Someone without the role gets an empty list here, which some turns into the same refusal as
    // when no award is open.
    const awards = some(rolesOf(person).isNominator ? awardsOf(company).all.filter(isOpen) : [])
    return { response: awards.map(awardRecord), recordCount: awards.length }
  },

  rnrGetPreviousApi({ company, query }) {
    const found = awardsOf(company).all.filter(award => !isOpen(award) && holds(award.name, query.SearchText))
    return some(pageOf(found, query)).map(awardRecord)
  },

  rnrGetNomineeList: ({ company, person }) =>
    some(
      allCases(company)
        .filter(({ award }) => isOpen(award) && rolesOf(person).isNominator)
        .flatMap(one => nomineeRecords(company, one)),
    ),

  rnrGetBreadcrumbsApi: ({ company, query }) => ({
    approver: approverRecords(company, awardOf(company, query.BadgeId)),
  }),

  rnrGetNomineeEmployeeList({ company, person, query }) {
    // The award is not used; the call stands here so that an unknown BadgeId is refused.
    awardOf(company, query.BadgeId)
    const found = company.people.filter(
      other => other !== person && holds(`${nameOf(other)} ${other.code}`, query.SearchText),
    )
    return some(pageOf(found, query)).map(({ code }) => ({
      ...memberRecord(company, code),
      nominationTeamId: 0,
      teamName: null,
    }))
  },

  rnrGetMyTeamListApi({ company, person, query }) {
    const own = awardsOf(company).teams.filter(
      ({ owner, name }) => owner === person.code && holds(name, query.SearchText),
    )
    // The page counts teams, not rows: 2 teams with 3 members each give 6 records.
    return some(pageOf(own, query)).flatMap(({ id, name, members }) =>
      members.map(code => ({ ...memberRecord(company, code), nominationTeamId: id, teamName: name })),
    )
  },

  rnrAddTeamApi({ company, person, body }) {
    needRole(person, 'isNominator')
    const awards = awardsOf(company)
    // Duplicates go before the count below, so one code sent twice is a single member and is
    // refused.
    const members = [...new Set<string>(body.teamMembers)].map(code => personOf(company, code).code)
    if (!body.teamName || members.length < 2) refuse('A team needs a name and two members.')
    if (awards.teams.some(({ owner, name }) => owner === person.code && name === body.teamName))
      refuse('You have a team of this name already.')
    awards.addTeam(body.teamName, person.code, members)
    return good(null, { message: 'The team is created.' })
  },

  rnrAddNomineeApi({ company, person, body }) {
    needRole(person, 'isNominator')
    const awards = awardsOf(company)
    const award = openAwardOf(company, body.badgeId)
    const nominee = award.isForTeams
      ? (awards.teams.find(({ id, owner }) => id === body.nominationTeamId && owner === person.code) ??
        refuse('This is not one of your teams.'))
      : personOf(company, body.nomineeEmpCode).code
    if (nominee === person.code) refuse('You cannot nominate yourself.')
    if (!body.reason?.trim()) refuse('A nomination needs a justification.')
    // A team is compared as the very object that the store holds, a person by code.
    if (casesOf(award).some(({ nomination }) => (nomination.team ?? nomination.members[0]) === nominee))
      refuse('This nominee has been nominated for this award already.')
    const one = awards.nominate(award, nominee, {
      nominator: person.code,
      reason: body.reason,
      attached: body.attachments,
    })
    // By now nominate has let the automatic votes in and may have moved the case up a level, so
    // waitsFor must be asked after it. The Set keeps a juror who sits on two levels from being
    // told twice.
    for (const code of new Set(award.juries.flat()))
      if (waitsFor(one, code))
        notify(
          personOf(company, code),
          `${award.name ?? 'Award'}: a nomination waits for your vote`,
          'Open it in the Award dashboard.',
          company.now(),
        )
    return good(null, { message: 'Your nomination is sent.' })
  },
}
