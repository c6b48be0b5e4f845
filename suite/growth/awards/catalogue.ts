/*
 * Answers the queries for the catalogue of awards and for their winners. An award's published
 * cycles are picked first, then their finalized nominations, which become records of nominees.
 * Filters run before pageOf, so a page is cut from what fits and not from the whole list. Nothing
 * here changes an award.
 */
import { type Company, nameOf, personOf } from '#suite/company'
import { atMidnight, inPart } from '#suite/sent'
import type { Answers, Asking } from '#suite/suite'
import { awardOf, awardRecord, holds, nomineeRecords, pageOf, some } from './records'
import { awardsOf, frequencies } from './seed'
import type { Award, Cycle } from './workflow'

type Query = Asking['query']

/**
 * The month is read in UTC, so that a cycle starting on the first doesn't slip into the month
 * before in zones west of it.
 */
const monthOf = ({ start }: Cycle) =>
  start && new Date(start).toLocaleDateString('en-GB', { month: 'long', year: 'numeric', timeZone: 'UTC' })

/** The published cycles that ended within the dates. */
const publishedCycles = ({ cycles }: Award, { FromDate, ToDate }: Query = {}) =>
  cycles.filter(({ isPublished, end }) => isPublished && end >= (FromDate || '') && end <= (ToDate || end))

const finalizedIn = ({ nominations }: Cycle) => nominations.filter(({ state }) => state === 'Finalized')

const winnersOf = (company: Company, award: Award, cycle: Cycle) =>
  finalizedIn(cycle).flatMap(nomination => nomineeRecords(company, { award, nomination }))

type Winner = ReturnType<typeof winnersOf>[number]

/**
 * Names, employee code and team are searched as one text; a winner without a team adds nothing to
 * it.
 */
const isCalled = (wanted?: string) => (winner: Winner) =>
  holds(`${winner.firstName} ${winner.lastName} ${winner.nomineeEmpCode} ${winner.teamName ?? ''}`, wanted)

/**
 * No frequency, or one that is empty, lets all awards through.
 */
const awardsFor = (company: Company, { FrequencyId, FilterText }: Query) =>
  awardsOf(company).all.filter(
    ({ frequencyId, name }) =>
      (!FrequencyId || frequencyId === Number(FrequencyId)) && holds(name, FilterText),
  )

export const microService: Answers['microService'] = {
  // The ids are places in the list, counted from 1, and awardsFor compares them with the awards'
  // frequencyId. Another order of the list would give awards another frequency.
  rnrGetFrequencyMasterApi: () =>
    frequencies.map(({ name }, index) => ({ frequencyId: index + 1, frequencyDescription: name })),

  rnrGetAllAwardsApi: ({ company, query }) =>
    some(pageOf(awardsFor(company, query), query)).map(award => inPart(awardRecord(award))),

  rnrGetAllWinnersApi({ company, query }) {
    // An award comes up once at most, with the first of its published cycles that fits the dates;
    // an award with none drops out. The latest end stands first.
    const won = awardsFor(company, query)
      .flatMap(award =>
        publishedCycles(award, query)
          .slice(0, 1)
          .map(cycle => ({ award, cycle })),
      )
      .sort((one, other) => other.cycle.end.localeCompare(one.cycle.end))
    return some(pageOf(won, query)).map(({ award, cycle }) => ({
      ...awardRecord(award),
      winners: finalizedIn(cycle).map(({ team, members }) => {
        // A team shows its name and no photo; otherwise the first member stands for the
        // nomination.
        const person = personOf(company, members[0])
        return { name: team?.name ?? nameOf(person), photo: team ? null : person.photo }
      }),
    }))
  },

  rnrGetAwardDetialsByBadgeIdApi({ company, query }) {
    const award = awardOf(company, query.BadgeId)
    // A cycle fits by the month of its start or by one of its winners. No query goes to
    // publishedCycles, so dates sent along have no effect here.
    const found = publishedCycles(award).filter(
      cycle =>
        holds(monthOf(cycle), query.FilterText) ||
        winnersOf(company, award, cycle).some(isCalled(query.FilterText)),
    )
    return {
      nominationCycleList: pageOf(found, query).map(({ id, start, end }) => ({
        nominationCycleId: id,
        nominationStartDate: atMidnight(start),
        nominationEndDate: atMidnight(end),
      })),
    }
  },

  rnrGetAwardWinnersApi({ company, query }) {
    const award = awardOf(company, query.BadgeId)
    // Goes through all fitting cycles, so who has won twice is listed twice, told apart by
    // awardedOn.
    const winners = publishedCycles(award, query).flatMap(cycle =>
      winnersOf(company, award, cycle)
        .filter(isCalled(query.FilterText))
        .map(winner => ({ ...winner, id: winner.nomineeId, awardedOn: atMidnight(cycle.end) })),
    )
    return some(pageOf(winners, query))
  },

  rnrGetFinalizeNomineeListApi({ company, query }) {
    const award = awardOf(company, query.BadgeId)
    // Without a cycle id the nominees of all published cycles come. Finalized nominations of an
    // unpublished cycle stay out.
    const nominees = publishedCycles(award)
      .filter(({ id }) => !query.NominationCycleId || id === Number(query.NominationCycleId))
      .flatMap(cycle => winnersOf(company, award, cycle))
    return some(pageOf(nominees.filter(isCalled(query.FilterText)), query))
  },
}
