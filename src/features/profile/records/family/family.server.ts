/*
 * Talks to the server about family members: reads them with their bank accounts and allowance
 * rules, fetches the lists that their form needs, and saves or deletes a member. The readers turn
 * replies into the types used elsewhere. Family details and the form's lists are asked of the core
 * service with the fields of aboutFamily(), while changes go to the micro service with those of
 * addressing(). A change is also given the means to read the members again, so that its effect can
 * be looked up in the record.
 */
import { getEmployeeCode } from '#base/identity'
import {
  type Id,
  inside,
  list,
  map,
  named,
  number,
  type Read,
  record,
  rowsWith,
  text,
  unread,
} from '#server/read'
import { needed } from '#server/reason'
import { coreService, microService, orNone } from '#server/servers'
import type { Approval } from '../../approval'
import { type ProfileStoredRecord, type ProfileValues, profileRecord, recordWith } from '../../form/fields'
import { keyValueOf } from '../../form/keyValue'
import { masterItems, type ProfileMaster } from '../../form/masters'
import { addsRecord, changesRecord, sectionOutcome } from '../../form/section.server'
import { combinationId } from '../../myProfileData'
import { coreAsker } from '../../profile.server'

const familyTab = 5

/**
 * A function, so that the asker is determined anew for each request.
 */
const aboutFamily = () => ({ ModuleCode: 'ED', tabId: familyTab, ...coreAsker() })

/** A truth value is the id of an entry, in whatever case it comes. */
const member = map(recordWith('familyid'), ({ values, ...rest }): ProfileStoredRecord => {
  // Brings differing replies to one form: `pin` becomes `pincode`, and `True` becomes `true`. The
  // pattern covers the whole value, so a longer text that merely contains such a word stays as it
  // is.
  const lowered = Object.entries(values).map(([name, one]) => [
    name === 'pin' ? 'pincode' : name,
    /^(true|false)$/i.test(one) ? one.toLowerCase() : one,
  ])
  return { ...rest, values: Object.fromEntries(lowered) }
})

/** For which ages the education allowance is due, and for how many children. */
const allowance = map(list(record({ type: text, description: text })), dataTable4 => {
  // A setting that isn't there counts as an empty text. The age limit holds both ages in one text:
  // `3|18` would give 3 as the lowest and 18 as the highest.
  const setting = (wanted: string) => dataTable4.find(({ type }) => type === wanted)?.description ?? ''
  const [lowestAge, highestAge] = setting('EducationAllowanceAgeLimit').split('|').map(number)
  return { lowestAge, highestAge, mostChildren: number(setting('MaxAllowedEduAllowance')) }
})
export type Allowance = Read<typeof allowance>

const family = record({
  members: named('Table1', list(member)),
  /** The accounts in other banks; each names its member in `familyid`. */
  familyBankDetails: named('Table3', list(profileRecord)),
  allowance: named('Table4', allowance),
})
export type Family = Read<typeof family>

export const getFamilyDetails = () => coreService.post('getFamilyDetails', aboutFamily(), family, needed)

const country = record({
  id: named('ID', text),
  description: text,
  minLength: named('MinPinCode', number),
  maxLength: named('MaxPinCode', number),
})

/**
 * A new member has no id yet, and `0` is sent for it. The id goes as text here, unlike in a save.
 */
export const getFamilyMaster = (familyId?: Id) =>
  coreService.post(
    'getFamilyMaster',
    {
      CombinationId: '0',
      Combinationid: '0',
      FamilyMemberId: String(familyId || 0),
      RoleDescription: 'EMPLOYEE',
      ...aboutFamily(),
    },
    inside('Table1', rowsWith('description', country)),
    needed,
  )

export const countriesFor = (familyId?: Id): ProfileMaster => ({
  name: 'getFamilyMaster',
  isSearched: true,
  // What was chosen or typed is not passed on; the countries depend on the member alone.
  fetch: () => getFamilyMaster(familyId),
})

/**
 * `more` is spread last so that it can replace the zeros above it: with a CountryID of 47 in it,
 * 47 is sent and not 0.
 */
const generalRequest = async (TransType: string, more: object) => ({
  Combinationid: await combinationId(),
  CountryID: 0,
  FamilyMemberId: 0,
  TransType,
  ...aboutFamily(),
  ...more,
})

/** A list of the education allowance; `above` names the list that it follows, and the parameter for that choice. */
export const educationList = (
  kind: string,
  above?: { follows: string; parameter: string },
): ProfileMaster => ({
  name: kind,
  follows: above?.follows,
  // The choice in the list above is sent under that list's parameter. For a list that follows no
  // other, `chosen` is left out of the request.
  fetch: async chosen =>
    coreService.post(
      'generalDetails',
      await generalRequest(kind, above ? { [above.parameter]: chosen } : {}),
      inside('Table1', masterItems()),
      needed,
    ),
})

export const getGeneralDetailsEduChild = async (countryId: string) =>
  coreService.post(
    'generalDetails',
    await generalRequest('GetEduAllowanceChildCount', { CountryID: Number(countryId) }),
    unread,
    { loader: false, zeroIsNone: true },
  )

const employee = record({
  code: named('employeeCode', text),
  name: named('employeeName', text),
  designation: text,
})

export const findRelativeEmployees = (searchText: string) =>
  microService.get('getFamilyEmployeeList', { searchText }, rowsWith('code', employee), orNone)

/** Where a change belongs, and who decides on it. */
export interface Addressed {
  sectionId: number
  role: string
  approval: Approval
}

/**
 * The part that saving and deleting have in common. The approval's two ids are spelled as this
 * service takes them, which differs from the spelling in the general requests.
 */
export const addressing = ({ sectionId, role, approval }: Addressed) => ({
  tabId: familyTab,
  sectionId,
  role,
  approverTypeID: approval.approverTypeID,
  combinationID: approval.combinationID,
  employeeCode: getEmployeeCode(),
})

export interface OtherBank {
  bankId: Id
  accountNumber: string
  ifsc: string
}

interface MemberChange {
  /** None for a new member. */
  familyId?: Id
  values: ProfileValues
  /** Without them the stored ones stay. */
  otherBanks?: OtherBank[]
  /** Tells this member from the others. */
  isIt: (member: ProfileStoredRecord) => boolean
}

/**
 * Fetches the whole family again at each call, so a comparison sees the present record and not an
 * earlier copy.
 */
const members = async () => (await getFamilyDetails()).members

/**
 * The id decides two things: what is sent, with null for a new member, and how the change is found
 * on record. A known member is looked up by id; a new one has none, so `isIt` has to recognise it.
 * An empty list of banks is sent as such and is not the same as leaving the banks out.
 */
export const saveFamilyDetails = (to: Addressed, { familyId, values, otherBanks, isIt }: MemberChange) =>
  microService.post(
    'saveFamilyDetails',
    {
      ...addressing(to),
      familyId: familyId || null,
      keyValue: keyValueOf(values),
      otherBanks: otherBanks ?? null,
    },
    sectionOutcome,
    familyId ? changesRecord(members, to.approval, familyId) : addsRecord(members, isIt),
  )

export const deleteFamilyMemDetails = (to: Addressed, familyId: Id) =>
  microService.post(
    'deleteFamilyMemDetails',
    { ...addressing(to), familyId },
    sectionOutcome,
    changesRecord(members, to.approval, familyId, true),
  )
