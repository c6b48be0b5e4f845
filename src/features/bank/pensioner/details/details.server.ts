/*
 * Reads the parts of a pensioner's profile from pensionerService and sends changes to them.
 * Answers pass through readers that turn rows into sections, records or transactions, and the last
 * argument of a get says how a refusal or an empty answer is met. Changes go out through
 * sendChange; identity numbers are enciphered on the way, and a picture or proof travels with them
 * in a form.
 */
import deployment from '#deployment'
import { encryptText } from '#server/crypto'
import { formWith } from '#server/formWith'
import { dictionary, list, map, oneOf, type Read, record, rowsWith, text } from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { orNone, quiet } from '#server/servers'
import { pensionerService } from '../pensionerService'
import { sendChange } from '../saving'
import { pensionerRecord } from './fields'
import type { ContactDetails, DependentDetails } from './rules'

const known = record({ sectionId: text, sectionName: text })
const texts = map(dictionary(text), row => Object.values(row))

/** Its name may stand under any other: it is the first text that reads like one. */
const section = (row: unknown) => {
  // A row with a text under sectionName is done at once. Otherwise "Contact Details" would be
  // taken, being a capital, small letters and then a word after a space, while "12" or "ABC" would
  // be passed over. Without a match the name is empty.
  const { sectionId, sectionName } = known(row)
  return {
    sectionId,
    sectionName: sectionName || texts(row).find(one => /^[A-Z][a-z]+([^A-Za-z][A-Za-z]*)*$/.test(one)) || '',
  }
}
export type PensionerPart = Read<typeof section>

export const getTabSections = () =>
  pensionerService.get('getTabSectionsList', { TabId: 1 }, rowsWith('sectionName', section), quiet)

/**
 * Records without a single field are dropped, so a list of empty records becomes an empty list.
 */
const records = map(list(pensionerRecord), all => all.filter(fields => fields.length))

export const getSectionDetails = ({ sectionId }: PensionerPart) =>
  pensionerService.get('getPensionerSectionDetails', { SectionId: sectionId }, records, needed)

export const getPensionerAddress = () =>
  pensionerService.get('getPensionerAddress', undefined, records, needed)

/** Their identity numbers are masked. */
export const getDependents = () =>
  pensionerService.get('getProfileDependentSection', undefined, records, needed)

/** With the identity numbers in full, enciphered. One of them is to be edited, so a refusal never means that there are none. */
export const getUnMaskedDependents = () =>
  pensionerService.get('getProfileDependentSection', { IdentityDataFlag: 'F' }, records, {
    ...quiet,
    zeroIsNone: false,
  })

/**
 * Gives a function, so that nothing is asked until one of the two below is called: M brings masked
 * numbers, F full ones.
 */
const identities = (IdentityDataFlag: 'M' | 'F') => () =>
  pensionerService.get('PensionerIdentityByEmpCodeSection', { IdentityDataFlag }, records, needed)

export const getMaskedIdentityDetails = identities('M')
export const getUnMaskedIdentityDetails = identities('F')

const transaction = record({
  description: text,
  requestedOn: day('DD/MM/YYYY'),
  status: oneOf('Pending', 'Approved', 'Rejected', 'Returned', 'Cancelled'),
  /** The approver's. */
  remark: text,
  /** As the record has them: a chosen entry's id is a field of its own. */
  changes: list(record({ fieldCode: text, fieldDescription: text, oldValue: text, newValue: text })),
})
export type PensionerTransaction = Read<typeof transaction>

export const getTransactions = (url: string) =>
  pensionerService.get(url, undefined, list(transaction), orNone)

export const updateContactDetails = (details: Partial<ContactDetails>) =>
  sendChange('UpdateContactDetailsBySelf', details)

const encipher = (number: string) => encryptText(number, deployment.keys.aesKey)

export function updateDependent(FamilyId: string, details: DependentDetails, ProfilePicture: File) {
  const { input: Aadhaar, syncVal } = encipher(details.Aadhaar)
  const PanCard = encipher(details.PanCard).input
  // The enciphered Aadhaar and PanCard must stand after the spread of details, whose plain numbers
  // of the same names they replace.
  return sendChange(
    'UpdateDependentBySelf',
    formWith({ ...details, FamilyId, Aadhaar, PanCard, syncVal, ProfilePicture }),
  )
}

export function updateIdentity(identityType: string, number: string, proof: File) {
  const { input: identityValue, syncVal } = encipher(number)
  return sendChange('UpdateIdentityBySelf', formWith({ File: proof, identityType, identityValue, syncVal }))
}
