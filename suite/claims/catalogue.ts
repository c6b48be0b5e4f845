import { daysBetween } from '#base/days'
import { serverDay } from '#server/readDates'
import type { Company, Person } from '#suite/company'
import type { InPart } from '#suite/sent'
import { type Asking, kept, refuse } from '#suite/suite'

export interface SubType {
  id: number
  name: string
  /** Its fields' keys in their order, parted by blanks; "*" behind a mandatory one, "!" behind one that is locked. */
  fields?: string
  /** The company's own labels, by the fields' keys. */
  labels?: Record<string, string>
  dailyLimit?: number
  /** A drive of other lengths is claimed elsewhere. */
  drive?: { least?: number; most?: number; otherwise: string }
  /** Other limits for a day, by the city's id. */
  cityLimits?: Record<string, number>
  hasFuelConversion?: boolean
}

export interface ClaimType {
  id: number
  code: string
  name: string
  /** The id of the type below which it stands; the others go by their ids. */
  follows?: number
  /** 1 CTC, 2 non-CTC. */
  category: 1 | 2
  /** What an employee may claim in this year, and in the last. */
  eligibility: number
  lastYear: number
  /** In the year in which somebody joins they have a quarter of it. */
  isSmallerAtFirst?: boolean
  subTypes: SubType[]
  /** Each month is claimed by itself. */
  isMonthly?: boolean
  /** "Claim" unless given. */
  subModule?: string
  userform?: string
  /** A voucher may go beyond the day's limit; the approver is told. */
  allowsViolation?: boolean
  /** One day's limit serves all sub-types. */
  isLimitShared?: boolean
  hasFuelConversion?: boolean
  /** Why nobody can claim it now. */
  blocked?: string
  /** No form of the app files it. */
  isUnlisted?: boolean
  /** HR decides after the manager. */
  needsHr?: boolean
  /** Nobody decides. */
  isAutoApproved?: boolean
  /** Answers the question for its sub-types, where the standard reply doesn't serve. */
  describe?: (asking: Asking) => InPart
  /** Reads a save that isn't in the standard form. */
  readSave?: (asking: Asking) => {
    vouchers: Record<string, string | undefined>[]
    details?: Record<string, unknown>
  }
}

declare module '#suite/features' {
  interface Answers {
    /** What the company's employees can claim. */
    claimTypes?: (company: Company) => ClaimType[]
  }
}

/** The ids of the standard types. */
export const typeIds = {
  conveyance: 1,
  meals: 2,
  hotel: 3,
  mobile: 4,
  childEducation: 5,
  lta: 6,
  advance: 7,
  travelExpenses: 8,
  relocation: 9,
  carFuel: 11,
  books: 12,
  outstation: 17,
}

const placeOf = ({ id, follows }: ClaimType) => (follows ? follows + 0.5 : id)

export const catalogueOf = kept(company =>
  company.features.files
    .flatMap(([, { claimTypes }]) => claimTypes?.(company) ?? [])
    .sort((a, b) => placeOf(a) - placeOf(b)),
)

export const typeOf = (company: Company, id: unknown) =>
  catalogueOf(company).find(type => type.id === Number(id)) ?? refuse('This claim type does not exist.')

export const subTypeOf = (type: ClaimType, id: unknown) =>
  type.subTypes.find(subType => subType.id === Number(id)) ?? refuse('This claim sub-type does not exist.')

const onlyCategory: Record<string, number | undefined> = { E1006: 2, E1007: 1 }

export const categoriesOf = ({ code }: Person) => [1, 2].filter(id => id === (onlyCategory[code] ?? id))

/** A stay has the limit of each of its nights. */
export function dailyLimitOf({ dailyLimit, cityLimits }: SubType, city: unknown, from: unknown, to: unknown) {
  const limit = cityLimits?.[String(city)] ?? dailyLimit
  const [start, end] = [from, to].map(serverDay)
  return limit && limit * (start && end ? Math.max(1, daysBetween(start, end)) : 1)
}

export function approversOf({ needsHr, isAutoApproved }: ClaimType, { code, manager }: Person) {
  if (isAutoApproved) return []
  const hr = needsHr && code !== 'H1001' ? 'H1001' : ''
  return [...new Set([manager, hr])].filter(Boolean)
}
