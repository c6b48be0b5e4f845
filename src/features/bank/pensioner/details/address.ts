import type { Faults } from '#ui/form'
import type { Master } from '#ui/masterList'
import { isMobile } from './rules'

export const addressLineLimit = 1000

const typedCodes = [
  'AddressLine',
  'FullAddress',
  'PinCode',
  'ContactPersonName',
  'ContactNo',
  'MobileNo',
  'LandlineNo',
] as const
export type TypedCode = (typeof typedCodes)[number]

export const isTypedCode = (code: string): code is TypedCode => typedCodes.some(typed => typed === code)

/** The fields that hold an entry of a list. Each is stored as a name under its code, and an id under code + "Id". */
export const chosenCodes = {
  Country: 'country',
  State: 'state',
  City: 'city',
  FamilyRelation: 'relation',
} as const
type ChosenCode = keyof typeof chosenCodes

export const isChosenCode = (code: string): code is ChosenCode => code in chosenCodes

type Place = Record<(typeof chosenCodes)[ChosenCode], Master | undefined>
type Address = Record<TypedCode, string> & Place

/** A field of the form. */
export interface AddressField {
  fieldCode: string
  fieldDescription: string
  isRequired?: boolean
}

/** What a record holds under a field's code. */
type Stored = (code: string) => string

/** The form's values. An entry may be stored by its id alone. */
export function storedAddress(stored: Stored) {
  const entry = (code: string) => {
    const [value, label] = [stored(`${code}Id`), stored(code)]
    return label || Number(value) !== 0 ? { value, label } : undefined
  }
  return Object.fromEntries([
    ...typedCodes.map(code => [code, stored(code)]),
    ...Object.entries(chosenCodes).map(([code, name]) => [name, entry(code)]),
  ]) as Address
}

/** The values by their fields' codes again. What nobody has changed goes back as it is stored. */
export function flattened(address: Address, stored: Stored): Record<string, string> {
  const before = storedAddress(stored)
  const chosen = ([code, name]: [string, keyof Place]) => {
    const { value = '', label = '' } = address[name] ?? {}
    const isChanged = value !== (before[name]?.value ?? '')
    return [
      [code, isChanged ? label : stored(code)],
      [`${code}Id`, isChanged ? value : stored(`${code}Id`)],
    ]
  }
  return Object.fromEntries([
    ...typedCodes.map(code => [code, address[code] === before[code] ? stored(code) : address[code].trim()]),
    ...(Object.entries(chosenCodes) as [string, keyof Place][]).flatMap(chosen),
  ])
}

function faultOf(
  code: TypedCode,
  address: Address,
  { fieldDescription, isRequired }: AddressField,
  stored: Stored,
) {
  const value = address[code]
  const name = fieldDescription.toLowerCase()
  // Abroad it may be longer, hold letters or be missing.
  if (code === 'PinCode' && value !== stored(code) && /^india$/i.test(address.country?.label ?? ''))
    return !/^\d{6}$/.test(value.trim()) && 'Please enter a PIN code of 6 digits.'
  if (!value.trim()) return isRequired && `Please enter the ${name}.`
  if (code === 'ContactNo' || code === 'MobileNo')
    return value !== stored(code) && !isMobile(value) && `Please enter a valid 10-digit ${name}.`
  return (
    code === 'AddressLine' &&
    value.length > addressLineLimit &&
    `The address line can have ${addressLineLimit} characters at most.`
  )
}

/** Only what the form shows can be wrong, and a number that stays as it was stored is not judged. */
export const validateAddress = (address: Address, fields: AddressField[], stored: Stored): Faults<Address> =>
  Object.fromEntries(
    fields.flatMap(field => {
      const code = field.fieldCode
      return isTypedCode(code) ? [[code, faultOf(code, address, field, stored)]] : []
    }),
  )
