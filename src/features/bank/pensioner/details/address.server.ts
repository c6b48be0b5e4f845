import { first, type Read, record, text } from '#server/read'
import { needed } from '#server/reason'
import { pensionerService } from '../pensionerService'
import { sendChange } from '../saving'

const emergencyContact = record({
  addressId: text,
  addressType: text,
  countryId: text,
  country: text,
  stateId: text,
  state: text,
  familyRelationId: text,
  familyRelation: text,
  contactPersonName: text,
  contactNo: text,
  addressLine: text,
  pinCode: text,
})
export type EmergencyContact = Read<typeof emergencyContact>

/** Nothing where the user has named nobody. */
export const getEmergencyContact = () =>
  pensionerService.get('getPensionerEmergencyContact', undefined, first(emergencyContact), needed)

/** Takes the emergency contact too, which is an address of its own type. */
export const updateAddress = (address: Record<string, string>) => sendChange('UpdateAddressBySelf', address)
