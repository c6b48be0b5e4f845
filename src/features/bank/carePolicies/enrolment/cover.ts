/*
 * Holds the choices about a policy's cover and decides which of them count. The values start from
 * `noCover` or from a saved transaction and may name things that are no longer offered. `chosenIn`
 * therefore matches them with the loaded lists, and `coverFaults` judges that result instead of
 * the raw values.
 */
import type { Faults } from '#ui/form'
import type { Master } from '#ui/masterList'
import type { PolicyDependant, PolicyTransaction } from '../transactions/transactions.server'
import type { Calendar } from './enrolment.server'

/** Who is covered and for which year, the nominee and the employers. */
export const noCover = {
  calenderId: '',
  /** Nothing until the user has ticked or unticked somebody. */
  familyIds: undefined as string[] | undefined,
  nomineeName: '',
  nomineeRelationship: '',
  vendorId: '',
  categoryId: '',
  currentlyEmployed: false,
  nameOfEmployerSelf: '',
  benefitsAvailableSelf: '',
  spouseEmployed: false,
  nameOfEmployerSpouse: '',
  benefitsAvailableSpouse: '',
}
export type PolicyCover = typeof noCover

/** What there is to choose from. A list that hasn't come is missing. */
export interface Offers {
  /**
   * Missing and empty differ here: a missing list blocks the form, while an empty list of vendors
   * or categories means that there is nothing to choose.
   */
  calendars?: Calendar[]
  dependants?: PolicyDependant[]
  vendors?: Master[]
  categories?: Master[]
}

/**
 * The year's id becomes text, as `chosenIn` compares it as text, and a missing one becomes empty.
 * `map` makes a new array, so sorting leaves the transaction's own order alone. Whether somebody
 * is employed isn't read from a field of its own: a saved employer's name switches it on.
 */
export const savedCover = ({ detail, dependents }: PolicyTransaction): PolicyCover => ({
  calenderId: String(detail.calenderId ?? ''),
  familyIds: dependents.map(({ familyId }) => familyId).sort(),
  nomineeName: detail.nomineeName,
  nomineeRelationship: detail.nomineeRelationship,
  vendorId: detail.vendorId,
  categoryId: detail.categoryId,
  currentlyEmployed: !!detail.nameOfEmployerSelf,
  nameOfEmployerSelf: detail.nameOfEmployerSelf,
  benefitsAvailableSelf: detail.benefitsAvailableSelf,
  spouseEmployed: !!detail.nameOfEmployerSpouse,
  nameOfEmployerSpouse: detail.nameOfEmployerSpouse,
  benefitsAvailableSpouse: detail.benefitsAvailableSpouse,
})

const isMember = ({ relation }: PolicyDependant) => relation.toLowerCase() === 'self'

/**
 * Only what is on offer counts as chosen: a draft may name what no longer is. The first year is the usual one, and whoever
 * enrols is covered unless they say otherwise.
 */
export const chosenIn = (
  cover: PolicyCover,
  { calendars = [], dependants = [], vendors, categories }: Offers,
) => ({
  year: calendars.find(({ calenderId }) => String(calenderId) === cover.calenderId) ?? calendars.at(0),
  familyIds: dependants
    .filter(one => cover.familyIds?.includes(one.familyId) ?? isMember(one))
    .map(({ familyId }) => familyId),
  vendor: vendors?.find(({ value }) => value === cover.vendorId),
  category: categories?.find(({ value }) => value === cover.categoryId),
})

export function coverFaults(cover: PolicyCover, offers: Offers): Faults<PolicyCover> {
  const { calendars, dependants, vendors, categories } = offers
  // A draft with the ids 7 and 9 counts as 7 alone if 9 is no longer listed, and passes. If
  // neither is listed, nobody is left and the user must tick someone.
  const { year, familyIds, vendor, category } = chosenIn(cover, offers)
  const { currentlyEmployed, spouseEmployed } = cover
  // Falsy entries are no faults. `offers` stands for the lists as a whole; while one is missing,
  // its own entry keeps quiet, so nobody is told to choose from a list that isn't there. For an
  // empty list of vendors the length 0 ends the check, so no vendor is asked for. The employers'
  // texts count only while their switch is on.
  return {
    offers: !(calendars && dependants && vendors && categories) && 'A list on this page has not loaded yet.',
    calenderId: calendars && !year && 'No year is open for enrolment.',
    familyIds: dependants && !familyIds.length && 'Please tick at least one person.',
    nomineeName: !cover.nomineeName.trim() && "Please enter the nominee's name.",
    nomineeRelationship: !cover.nomineeRelationship.trim() && "Please enter the nominee's relation.",
    vendorId: vendors?.length && !vendor && 'Please choose a vendor.',
    categoryId: categories?.length && !category && 'Please choose a category.',
    nameOfEmployerSelf: currentlyEmployed && !cover.nameOfEmployerSelf.trim() && 'Please enter the employer.',
    benefitsAvailableSelf:
      currentlyEmployed && !cover.benefitsAvailableSelf.trim() && 'Please enter the benefits.',
    nameOfEmployerSpouse:
      spouseEmployed && !cover.nameOfEmployerSpouse.trim() && 'Please enter the employer.',
    benefitsAvailableSpouse:
      spouseEmployed && !cover.benefitsAvailableSpouse.trim() && 'Please enter the benefits.',
  }
}
