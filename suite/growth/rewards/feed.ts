/*
 * Lists awarded badges, the reactions to them, a leader board and personal profiles, and stores
 * new reactions. The lists start from awardedOf: a handler narrows the gifts by badge, search
 * text, unit or person, takes one page and turns it into rows. Where the page is empty, orRefusal
 * answers with a refusal instead. Reactions live in a Map on the gift itself, which
 * rnrPostReaction writes and the other handlers count or list, so a new reaction shows up without
 * further bookkeeping.
 */
import { attributeTypesOf, employeesOf, idsIn, isInUnits } from '#suite/attributes'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, refuse } from '#suite/suite'
import {
  awardedOf,
  type Gift,
  giftRow,
  holds,
  imageOf,
  mentions,
  pageOf,
  personRow,
  reactionsRow,
} from './badges'
import { pictureOf } from './pictures'

/**
 * The id is the place in the list, counted from 1, so 'Love' has 2. Stored reactions hold this id,
 * so new names belong at the end. The lower-case name must also be a drawing in pictures.ts.
 */
const reactionKinds = ['Like', 'Love', 'Bravo', 'Wow'].map((reactionName, index) => ({
  reactionId: index + 1,
  reactionName,
  svgIcon: pictureOf(reactionName.toLowerCase()),
}))

/**
 * Compares strictly: the number 2 finds 'Love', the text '2' is refused.
 */
const kindOfReaction = (id: unknown) =>
  reactionKinds.find(({ reactionId }) => reactionId === id) ?? refuse('There is no such reaction.')

/**
 * Number() lets the id come as text from a query or as a number from a body. A missing id becomes
 * NaN, which equals no id, and is refused.
 */
export const awardedGift = (company: Company, id: unknown) =>
  awardedOf(company).find(gift => gift.id === Number(id)) ?? refuse('This badge does not exist any more.')

/** These servers have no empty lists. */
export const orRefusal = <T>(rows: T[]) => (rows.length ? rows : refuse('No data found'))

/**
 * Without badge ids there is no filter, and the gift passes.
 */
export const isOfBadges = ({ kind }: Gift, badgeIds?: string) =>
  !badgeIds || idsIn(badgeIds).includes(kind.id)

const isInFilter = ({ company, query }: Asking, person: Person) =>
  isInUnits(company, person, query.attributeTypeIds, query.attributeTypeUnitIds)

/**
 * Makes one row for each pair of gift and person, the newest reaction first. Sorting has to come
 * before pageOf, or each page would be in order only within itself.
 */
function reactionsTo(gifts: Gift[], { query }: Asking) {
  const rows = gifts
    .flatMap(gift => [...gift.reactions].map(([person, reaction]) => ({ gift, person, ...reaction })))
    .filter(({ person }) => holds(query.filterText, nameOf(person), person.code))
    .sort((one, other) => other.time - one.time)
  // Looks at the page and not at all rows, so an empty page is refused even where other pages have
  // rows.
  return orRefusal(pageOf(rows, query)).map(({ gift, person, reactionId, time }) => ({
    gift,
    person,
    row: {
      reactionId,
      svgIcon: kindOfReaction(reactionId).svgIcon,
      employeePhoto: person.photo || null,
      reactionDate: new Date(time).toISOString(),
    },
  }))
}

const receivedBy = (company: Company, person: Person) =>
  awardedOf(company).filter(({ receiver }) => receiver === person)

/**
 * The Map holds a person once per gift, so this counts people per gift: two gifts with 3 and 2
 * entries give 5.
 */
const reactionCount = (company: Company, person: Person) =>
  receivedBy(company, person).reduce((sum, { reactions }) => sum + reactions.size, 0)

export const core: Answers['core'] = {
  rnrAllowedFilters: () => ({ AttributeFilterConfiguration: [1, 2, 4].map(id => ({ AttributeTypeID: id })) }),
}

export const open = ['rnrAllowedFilters']

export const microService: Answers['microService'] = {
  GetAttributeDetailsForBadges: ({ company }) => attributeTypesOf(company),

  rnrGetBadgesWithReaction(asking) {
    const { company, query } = asking
    // The unit filter looks at the receiver; where the giver works plays no part.
    const gifts = awardedOf(company).filter(
      gift =>
        mentions(gift, query.searchText) &&
        isOfBadges(gift, query.badgeIds) &&
        isInFilter(asking, gift.receiver),
    )
    return orRefusal(pageOf(gifts, query)).map(gift => giftRow(gift, asking))
  },

  rnrGetReactionMaster: () => reactionKinds,

  rnrPostReaction({ company, person, body }) {
    const { reactionId } = kindOfReaction(body.reactionId)
    // The person is the key, so a second reaction to the same gift replaces the first one and its
    // time. An unknown kind is refused before the gift is touched.
    awardedGift(company, body.allocatedBadgeId).reactions.set(person, { reactionId, time: company.now() })
  },

  rnrGetReaction: ({ company, person, query }) =>
    reactionsRow(awardedGift(company, query.allocatedBadgeId), person),

  // Wraps the one gift in a list to share the search, order and paging of reactionsTo.
  rnrGetUserDetailsReaction: asking =>
    reactionsTo([awardedGift(asking.company, asking.query.allocatedBadgeId)], asking).map(({ person, row }) =>
      inPart({
        ...row,
        employeeName: nameOf(person),
        employeeCode: person.code,
      }),
    ),

  rnrGetTotalBadgeWiseReaction(asking) {
    const { company, query } = asking
    // The query key is employeecode here, but employeeCode in rnrGetUserProfile.
    const gifts = receivedBy(company, personOf(company, query.employeecode))
    return reactionsTo(gifts, asking).map(({ gift, person, row }) => ({
      ...row,
      reactionEmployeeName: nameOf(person),
      reactionEmployeeCode: person.code,
      badgeName: gift.kind.name,
      badgeImage: imageOf(gift.kind),
    }))
  },

  /** Equal counts share a rank. A search finds people at the rank that they have without it. */
  rnrGetLeaderBoard(asking) {
    const { company, query } = asking
    // Whatever isn't 'Giver', a missing source included, ranks the receivers.
    const side = query.source === 'Giver' ? 'giver' : 'receiver'
    const gifts = awardedOf(company).filter(gift => isOfBadges(gift, query.badgeIds))
    // Holds the whole ranking, without people who have no gift on the chosen side. It must stay
    // unsearched and unpaged, because the ranks below are read from it.
    const ranked = employeesOf(company)
      .filter(person => isInFilter(asking, person))
      .map(person => ({ person, count: gifts.filter(gift => gift[side] === person).length }))
      .filter(({ count }) => count)
      .sort((one, other) => other.count - one.count)
    const found = ranked.filter(({ person }) => holds(query.searchText, nameOf(person), person.code))
    // The rank is the place of the first person with the same count: counts of 5, 3, 3 and 1 give
    // the ranks 1, 2, 2 and 4.
    return orRefusal(pageOf(found, query)).map(({ person, count }) => ({
      Rank: ranked.findIndex(other => other.count === count) + 1,
      employeeCode: person.code,
      FirstName: person.firstName,
      MiddleName: null,
      LastName: person.lastName,
      employeePhoto: person.photo || null,
      badgeCount: count,
      reactionCount: reactionCount(company, person),
    }))
  },

  rnrGetUserProfile(asking) {
    const { company, query } = asking
    const person = personOf(company, query.employeeCode)
    // Runs once for each side. Somebody without gifts gets empty lists here, not a refusal.
    const rows = (side: 'giver' | 'receiver') =>
      awardedOf(company)
        .filter(gift => gift[side] === person)
        .map(gift => ({ ...giftRow(gift, asking), badgeId: gift.kind.id }))
    return {
      ...personRow(person),
      designation: person.designation,
      given: rows('giver'),
      received: rows('receiver'),
    }
  },
}
