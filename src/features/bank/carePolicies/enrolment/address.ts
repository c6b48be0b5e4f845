/*
 * Holds the address a user gives for a policy, fills it from two sources and checks it. One source
 * is the member's record, which may supply just a part; the other is a saved transaction, which
 * gives every field. Both pass country, state and city through `entry`, so a half-known place has
 * to be chosen again.
 */
import { addressLineLimit } from '#features/bank/pensioner/details/address'
import { isMobile } from '#features/bank/pensioner/details/rules'
import type { Faults } from '#ui/form'
import type { Place } from '#ui/place'
import type { PolicyTransaction } from '../transactions/transactions.server'
import type { PolicyMember } from './enrolment.server'

/** The address that is given for a policy. */
export interface PolicyAddress extends Place {
  addressLine: string
  pinCode: string
  alternateNo: string
}

export const noAddress: PolicyAddress = {
  addressLine: '',
  country: undefined,
  state: undefined,
  city: undefined,
  pinCode: '',
  alternateNo: '',
}

/** A name without its id counts as not chosen, and so does an id without its name. */
const entry = (value: string, label: string) => (value && label ? { value, label } : undefined)

/** As much as the bank has on record. */
export const registeredAddress = ({ address, contact }: PolicyMember): Partial<PolicyAddress> => ({
  ...(address && {
    addressLine: address.addressLine,
    country: entry(address.countryId, address.country),
    state: entry(address.stateId, address.state),
    city: entry(address.cityId, address.city),
    pinCode: address.pinCode,
  }),
  ...(contact.alternativeEmergencyContact && { alternateNo: contact.alternativeEmergencyContact }),
})

/**
 * Takes what was entered for the policy, not the address on the bank's record. A country saved
 * with its id but without its name comes back as not chosen, and `addressFaults` then asks for it.
 */
export const savedAddress = ({ address }: PolicyTransaction): PolicyAddress => ({
  addressLine: address.userinputaddressline,
  country: entry(address.alternateCountryId, address.alternateCountry),
  state: entry(address.alternateStateId, address.alternateState),
  city: entry(address.alternateCityId, address.alternateCity),
  pinCode: address.alternatePinCode,
  alternateNo: address.userinputAlternateMobileNo,
})

/**
 * A falsy entry means no fault. A line of spaces counts as missing, while the length is taken with
 * its spaces, and a line exactly at the limit passes. The PIN code must be six digits and nothing
 * else, so "123 456" is refused. The alternate number may be left empty.
 */
export const addressFaults = (address: PolicyAddress): Faults<PolicyAddress> => ({
  addressLine: address.addressLine.trim()
    ? address.addressLine.length > addressLineLimit &&
      `The address line can have ${addressLineLimit} characters at most.`
    : 'Please enter the address.',
  country: !address.country && 'Please choose the country.',
  state: !address.state && 'Please choose the state.',
  city: !address.city && 'Please choose the city.',
  pinCode: !/^\d{6}$/.test(address.pinCode) && 'Please enter a PIN code of 6 digits.',
  alternateNo: address.alternateNo && !isMobile(address.alternateNo) && 'Please enter a number of 10 digits.',
})
