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

export const isTyped = (code: string): code is TypedCode => typedCodes.some(typed => typed === code)

/** The fields that hold an entry of a list. Each is stored as a name under its code, and an id under code + "Id". */
export const chosenCodes = {
  Country: 'country',
  State: 'state',
  City: 'city',
  FamilyRelation: 'relation',
} as const
type ChosenCode = keyof typeof chosenCodes

export const isChosen = (code: string): code is ChosenCode => code in chosenCodes

type Address = Record<TypedCode, string> & Record<(typeof chosenCodes)[ChosenCode], Master | undefined>

/** A field of the form. */
export interface AddressField {
  fieldCode: string
  fieldDescription: string
  isRequired?: boolean
}

/** The form's values, from what is stored under each field's code. */
export function addressOf(stored: (code: string) => string) {
  const entry = (code: string) =>
    stored(code) ? { value: stored(`${code}Id`), label: stored(code) } : undefined
  return Object.fromEntries([
    ...typedCodes.map(code => [code, stored(code)]),
    ...Object.entries(chosenCodes).map(([code, name]) => [name, entry(code)]),
  ]) as Address
}

/** The values by their fields' codes again. */
export const flattened = (address: Address): Record<string, string> =>
  Object.fromEntries([
    ...typedCodes.map(code => [code, address[code].trim()]),
    ...Object.entries(chosenCodes).flatMap(([code, name]) => [
      [code, address[name]?.label ?? ''],
      [`${code}Id`, address[name]?.value ?? ''],
    ]),
  ])

function faultOf(code: TypedCode, value: string, { fieldDescription, isRequired }: AddressField) {
  const name = fieldDescription.toLowerCase()
  if (!value.trim()) return isRequired && `Please enter the ${name}.`
  if (code === 'ContactNo' || code === 'MobileNo')
    return !isMobile(value) && `Please enter a valid 10-digit ${name}.`
  return (
    code === 'AddressLine' &&
    value.length > addressLineLimit &&
    `The address line can have ${addressLineLimit} characters at most.`
  )
}

/** Only what the form shows can be wrong. */
export const validateAddress = (address: Address, fields: AddressField[]): Faults<Address> =>
  Object.fromEntries(
    fields.flatMap(field => {
      const code = field.fieldCode
      return isTyped(code) ? [[code, faultOf(code, address[code], field)]] : []
    }),
  )
