import { phoneNumberValidation, validateEmail } from '#base/checks'
import { ageOf, type Day, isDay } from '#base/days'
import type { EmployeeProfile } from '#session/employee'
import type { Faults } from '#ui/form'
import { comparableName } from '../houseTypes'
import type { StayFamilyMember } from './wizard.server'

/** The codes of those who are not in the family's list. */
export const relations = { self: '-1', others: '-2' }

export const noGuest = {
  relationShipId: '',
  name: '',
  email: '',
  mobileNumber: '',
  dateOfBirth: '',
  gender: '',
  roomId: '',
  foodPreferenceId: '',
}
export type GuestValues = typeof noGuest
export type Guest = GuestValues & { relationshipText: string }

/** The highest age of a child. */
const guestHouseAdultAge = 12

const fullName = (of: Pick<StayFamilyMember, 'firstName' | 'middleName' | 'lastName'>) =>
  [of.firstName, of.middleName, of.lastName]
    .map(part => part.trim())
    .filter(Boolean)
    .join(' ')

interface Relation {
  value: string
  label: string
  relationshipText: string
  /** What the records say of this guest, and the user can't change. */
  known: Partial<GuestValues>
}

const given = (values: Partial<Record<keyof GuestValues, string | false>>): Partial<GuestValues> =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => value))

/** A number or an address that would be refused is left for the user to type. */
const knownOfSelf = (self: EmployeeProfile) =>
  given({
    name: fullName(self),
    dateOfBirth: self.recordDateOfBirth,
    gender: self.gender,
    email: !validateEmail(self.email) && self.email,
    mobileNumber: !phoneNumberValidation(self.mobileNo) && self.mobileNo,
  })

/** Such a stay takes the user and the family on record alone. */
export const isForFamily = (reasonName: string) => comparableName(reasonName) === 'personalfamilymembers'

/** Whom a guest can be. */
export function relationsOf(
  self: EmployeeProfile | undefined,
  family: StayFamilyMember[],
  reasonName: string,
): Relation[] {
  const own = (value: string, label: string, known = {}) => ({ value, label, relationshipText: label, known })
  return [
    own(relations.self, 'Self', self && knownOfSelf(self)),
    ...family.map(member => ({
      value: member.familyId,
      label: `${member.description}( ${fullName(member)} )`,
      relationshipText: member.description,
      known: given({
        name: fullName(member),
        dateOfBirth: member.dateOfBirth,
        gender: member.gender.toLowerCase(),
      }),
    })),
    ...(isForFamily(reasonName) ? [] : [own(relations.others, 'Others')]),
  ]
}

/** Of the family the bank has its own records, also where they aren't given out. */
export function guestFaults(guest: GuestValues, today: Day, hasFoods: boolean): Faults<GuestValues> {
  const isOther = guest.relationShipId === relations.others
  const { dateOfBirth } = guest
  const isBorn = isDay(dateOfBirth) ? dateOfBirth <= today : !isOther && !dateOfBirth
  return {
    relationShipId: !guest.relationShipId && 'Please select a relation',
    name: !guest.name.trim() && 'Please enter a name',
    dateOfBirth: !isBorn && 'Please select a date of birth',
    gender: isOther && !guest.gender && 'Please select a gender',
    mobileNumber: phoneNumberValidation(guest.mobileNumber) && 'Please enter a valid mobile number',
    email: validateEmail(guest.email) && 'Please enter a valid email id',
    roomId: !guest.roomId && 'Please select a room to proceed',
    foodPreferenceId: hasFoods && !guest.foodPreferenceId && 'Please select your food preference',
  }
}

/** The saved guest whose place a form takes: the one being edited, else the same member of the family. */
export const replacedBy = (guests: Guest[], relationShipId: string, edited?: Guest) =>
  edited ??
  guests.find(guest => guest.relationShipId === relationShipId && relationShipId !== relations.others)

export function withGuest(guests: Guest[], guest: Guest, edited?: Guest) {
  const replaced = replacedBy(guests, guest.relationShipId, edited)
  return replaced ? guests.map(one => (one === replaced ? guest : one)) : [...guests, guest]
}

/** A room is full with two adults and two children. */
export function hasRoom(roomId: number, guests: Guest[], today: Day) {
  const ages = guests
    .filter(guest => guest.roomId === String(roomId))
    .map(guest => ageOf(guest.dateOfBirth, today))
  const children = ages.filter(age => age <= guestHouseAdultAge).length
  return children < 2 || ages.length - children < 2
}
