/*
 * Holds the badges that people of a company have given each other, and the helpers that search,
 * page and write them as rows. `giftsOf` builds a company's list from 62 computed gifts and at
 * most one that waits for approval. A gift with a request counts only once that request is
 * approved, which `awardedOf` looks up anew at each call, so approval changes nothing in the gift
 * itself. A decision on a request comes in through `decided`, which tells the receiver.
 */
import { dayOf, financialYear } from '#base/days'
import type { RewardReaction } from '#features/growth/rewards/rewards.server'
import { employeesOf } from '#suite/attributes'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { addressOf, samples } from '#suite/files'
import { notify } from '#suite/home/notifications'
import { findRequest, type NewRequest, sampleId } from '#suite/requests'
import { type Answers, type Asking, kept } from '#suite/suite'
import { pictureOf } from './pictures'

export interface Kind {
  id: number
  name: string
  /** What it is given for. */
  about?: string
  /**
   * The name under which `pictureOf` finds the drawing; a kind without one is sent with a null
   * image.
   */
  image?: string
  /** The giver's manager has to agree. */
  needsApproval?: boolean
  /** How many a person may give in a financial year. */
  limit?: number
}

const kinds: Record<string, Kind[]> = {
  DEMO: [
    {
      id: 1,
      name: 'Team Player',
      about: 'Puts the team’s result first.',
      image: 'star',
      needsApproval: true,
    },
    { id: 2, name: 'Problem Solver', about: 'Finds the cause and mends it for good.', image: 'bolt' },
    { id: 3, name: 'Safety First', about: 'Sees a danger before it does harm.', image: 'shield' },
    { id: 4, name: 'Customer Hero' },
  ],
  NEXT: [
    {
      id: 1,
      name: 'Bronze Vesk',
      about: 'For work that the team feels.',
      image: 'shield',
      needsApproval: true,
    },
    {
      id: 2,
      name: 'Silver Vesk',
      about: 'For work that a whole plant feels.',
      image: 'bolt',
      needsApproval: true,
    },
    {
      id: 3,
      name: 'Gold Vesk',
      about: 'For work that changes the company.',
      image: 'star',
      needsApproval: true,
    },
  ],
  AMBRA: [
    { id: 1, name: 'Pearl', image: 'pearl' },
    { id: 2, name: 'Emerald', image: 'emerald', limit: 10 },
    { id: 3, name: 'Ruby', image: 'ruby', limit: 1 },
  ],
}

/**
 * Each company that gives badges needs an entry in `kinds`, since the `!` only satisfies the type
 * checker.
 */
export const kindsOf = (company: Company) => kinds[company.code]!

export const imageOf = ({ image }: Kind) => (image ? pictureOf(image) : null)

export interface Gift {
  id: number
  /**
   * Refers to the entry in `kinds` itself, not to a copy.
   */
  kind: Kind
  giver: Person
  receiver: Person
  reason: string
  /** When it was given, in ms. */
  time: number
  /** The id of the request that has to be approved before it counts. */
  request?: string
  /** What only a badge by impact and reach has. */
  impact?: { name: string; reach: string; certificateDescription: string; files: string[] }
  /** Each person's one reaction. */
  reactions: Map<Person, { reactionId: number; time: number }>
}

const reasons = [
  'staying late to close the month on time',
  'teaching the new joiners with so much patience',
  'finding the fault that nobody else could find',
  'calming an upset customer and winning them back',
  'covering two shifts during the festival week',
  'getting us through the audit without one remark',
  'a checklist that saves us an hour every day',
]

const hour = 3_600_000

/** E1001 has two of every five: she receives one and gives one. The latest stand closest together. */
function earlierGift(company: Company, index: number): Gift {
  // The picks below count modulo 12, so at least twelve people must remain besides the first.
  const people = employeesOf(company).filter(({ code }) => code !== 'E1010')
  const [priya, ...others] = people as [Person, ...Person[]]
  // The second pick lies 1 to 11 places after the first in a ring of twelve, so the two are never
  // the same person. For index 3 the first is 21 % 12 = 9 and the second (9 + 1 + 3) % 12 = 1.
  const [one, other] = [others[(index * 7) % 12]!, others[(((index * 7) % 12) + 1 + (index % 11)) % 12]!]
  // Remainder 0 makes the first person the receiver and 1 the giver; 2, 3 and 4 all fall on the
  // last pair.
  const [giver, receiver] = [
    [one, priya],
    [priya, one],
    [one, other],
  ][Math.min(index % 5, 2)] as [Person, Person]
  // The age grows with the square of the index: indexes 0 to 3 lie 3, 28, 63 and 108 hours back,
  // and index 61 lies 19828 hours back, over two years. This spreads the gifts over several
  // financial years.
  const time = company.now() - (3 + index * 20 + index * index * 5) * hour
  // Nobody has given this year's single Ruby yet.
  const offered = kindsOf(company).filter(
    ({ limit }) => limit !== 1 || yearOf(time) !== yearOf(company.now()),
  )
  // Giver and receiver never react to their own gift. The limit is 5 places in twelve when the
  // first person receives, otherwise 0 to 3 by index, so some gifts have no reactions at all.
  const admirers = people.filter(
    (person, place) =>
      person !== giver && person !== receiver && (place + index) % 12 < (receiver === priya ? 5 : index % 4),
  )
  // Ids fall from 500 to 439 as gifts get older, so a higher id is always the later gift. Index
  // 58, with id 442, has no reason, which gives one row without a description and without a
  // certificate.
  return {
    id: 500 - index,
    kind: offered[(index + Math.floor(index / 4)) % offered.length]!,
    giver,
    receiver,
    reason: index === 58 ? '' : reasons[index % reasons.length]!,
    time,
    reactions: new Map(
      admirers.map((person, place) => [person, { reactionId: ((place + index) % 3) + 1, time: time + hour }]),
    ),
  }
}

/**
 * Called once for the list of gifts and again for the requests, so each side has its own object.
 * The id from `sampleId` is what joins them, and it has to come out the same both times.
 */
function waitingGifts(company: Company): Gift[] {
  if (company.code === 'AMBRA') return []
  const impact = {
    name: 'Productivity',
    reach: 'Team',
    certificateDescription: 'Two nights on line 3',
    files: ['Output data.pdf', 'data.pdf'].map(addressOf),
  }
  return [
    {
      id: 501,
      kind: kindsOf(company)[0]!,
      giver: personOf(company, 'E1002'),
      receiver: personOf(company, 'E1006'),
      reason: 'Imran kept line 3 running through two night shifts',
      time: company.now() - 12 * hour,
      request: sampleId('rewards/waiting badge'),
      impact: company.code === 'NEXT' ? impact : undefined,
      reactions: new Map(),
    },
  ]
}

export const files = samples('Output data.pdf', 'data.pdf')

/** Every badge and gem of a company, also those that don't count. */
export const giftsOf = kept(company => [
  ...Array.from({ length: 62 }, (_, index) => earlierGift(company, index)),
  ...waitingGifts(company),
])

/**
 * Writes a gift as an approval request. It takes effect on a single day, so `from` and `to` are
 * equal, and the gift's own id travels as text in the details.
 */
export const requestFor = ({ id, kind, giver, receiver, reason, time, request }: Gift): NewRequest => ({
  id: request,
  employee: giver.code,
  module: 'badge',
  subModule: 'badge',
  applied: time,
  from: dayOf(time),
  to: dayOf(time),
  details: { description: `${kind.name}: For ${nameOf(receiver)}. ${reason}`, requestId: String(id) },
})

/**
 * Covers the waiting sample alone; the computed gifts have no request and count at once.
 */
export const requests = (company: Company) => waitingGifts(company).map(requestFor)

export const tellReceiver = ({ giver, receiver, kind, reason }: Gift, time: number) =>
  notify(receiver, `${nameOf(giver)} gave you a badge: ${kind.name}`, reason, time)

export const decided: Answers['decided'] = {
  badge(company, { id, status }) {
    // The gift is found by its request id, as the decision doesn't carry the gift's id. A
    // rejection passes silently, and the gift stays in the list without counting.
    const gift = giftsOf(company).find(({ request }) => request === id)
    if (gift && status === 'Approved') tellReceiver(gift, company.now())
  },
}

/** Those that count, the latest first. */
export const awardedOf = (company: Company) =>
  giftsOf(company)
    .filter(({ request }) => !request || findRequest(company, request)?.status === 'Approved')
    .sort((one, other) => other.time - one.time || other.id - one.id)

/**
 * The name of the financial year, not the calendar year. Limits and period filters compare these
 * names.
 */
export const yearOf = (time: number) => financialYear(dayOf(time)).name

/**
 * An empty photo gets the placeholder as well as a missing one.
 */
export const personRow = (person: Person) => ({
  employeeCode: person.code,
  name: nameOf(person),
  photo: person.photo || 'NA.jpg',
})

/** One entry for each person who reacted. */
export const reactionsRow = ({ reactions }: Gift, asker: Person): RewardReaction[] =>
  [...reactions].map(([person, { reactionId }]) => ({
    reactionId,
    count: 1,
    isYourReaction: person === asker,
  }))

/**
 * What is absent goes out as null: an empty reason, no reactions, no picture. The certificate
 * depends on the reason, so a gift without one has no certificate image. The asker is needed to
 * mark which reaction is their own.
 */
export const giftRow = (gift: Gift, { company, person }: Asking) => ({
  id: gift.id,
  giver: personRow(gift.giver),
  receiver: personRow(gift.receiver),
  badge: {
    name: gift.kind.name,
    description: gift.reason || null,
    image: imageOf(gift.kind),
    createdDate: new Date(gift.time).toISOString(),
  },
  reactions: gift.reactions.size ? reactionsRow(gift, person) : null,
  certificateImage: gift.reason ? `/suite/images/certificates/${company.code}/${gift.id}` : null,
})

/** The page that a query names, counted from 1. */
export const pageOf = <T>(rows: T[], { pageIndex = '1', pageSize = '10' }: Asking['query']) =>
  rows.slice((Number(pageIndex) - 1) * Number(pageSize), Number(pageIndex) * Number(pageSize))

/**
 * Ignores case and outer spaces. A missing or blank search matches everything, as any text
 * includes the empty string. The texts are joined with spaces, so a search may run across two of
 * them: "ruby e1" is found in "Ruby" followed by "E1001".
 */
export const holds = (wanted = '', ...texts: string[]) =>
  texts.join(' ').toLowerCase().includes(wanted.trim().toLowerCase())

/**
 * Each name is followed by that person's code, so a search for a name and code together finds the
 * gift.
 */
export const mentions = ({ giver, receiver, kind, reason }: Gift, wanted?: string) =>
  holds(wanted, nameOf(giver), giver.code, nameOf(receiver), receiver.code, kind.name, reason)
