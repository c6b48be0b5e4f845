import { getEmployeeCode } from '#base/identity'
import { keptIfAny } from '#server/keptIfAny'
import { type Id, id, named, number, record, rowsWith, text } from '#server/read'
import { needed } from '#server/reason'
import { microService } from '#server/servers'
import { type FieldConfig, isSame } from './fields'

/** An entry of a list. */
export interface MasterItem {
  id: string
  /** The same as the server gave it, for what is sent. */
  sentId?: Id
  description: string
  /** What the entry means, whatever it is called. */
  code?: string
  /** Of a bank's account numbers, or a country's PIN codes. */
  minLength?: number
  maxLength?: number
  /** The bank to which a branch belongs. */
  bankBranchID?: number
}

/** Where the entries of a list come from. */
export interface ProfileMaster {
  /** Lists of one name share their entries. */
  name: string
  /** The code of the list above this one. A new choice there empties this one. */
  follows?: string
  /** `above` is the id chosen in the list that this one follows. */
  fetch(above: Id): Promise<MasterItem[]>
  /** Where all entries come at once: those that belong to the choice above. */
  belongs?(item: MasterItem, above: Id): boolean
  /** The user finds an entry by typing. */
  isSearched?: boolean
}

/** The entries of a master that calls their id by this name. */
export const masterItems = (name = 'id') =>
  rowsWith(
    'description',
    record({
      id: named(name, text),
      sentId: named(name, id),
      description: text,
      code: text,
      minLength: number,
      maxLength: number,
      bankBranchID: number,
    }),
  )

const getDropDownMaster = (MasterType: string, EmployeeCode?: string) =>
  microService.get('getDropDownMaster', { MasterType, EmployeeCode }, masterItems(), needed)

/** The employee's own entries change with the profile; those that are the same for everybody are asked for once. */
const getSharedMaster = keptIfAny((MasterType: string) => getDropDownMaster(MasterType))

export const dropDownMaster = (MasterType: string, { namesEmployee = false } = {}): ProfileMaster => ({
  name: MasterType,
  fetch: () =>
    namesEmployee ? getDropDownMaster(MasterType, getEmployeeCode()) : getSharedMaster(MasterType),
})

const countries: ProfileMaster = {
  name: 'getCountryMaster',
  fetch: keptIfAny(() => microService.get('getCountryMaster', undefined, masterItems('countryId'), needed)),
}

const statesOfBirth: ProfileMaster = {
  name: 'getStateMaster',
  follows: 'CountryofBirth',
  fetch: keptIfAny((CountryId: Id) =>
    microService.get('getStateMaster', { CountryId }, masterItems('stateId'), needed),
  ),
}

/** The master of a list whose form names no other. */
export function usualMaster(
  { fieldCode }: FieldConfig,
  form: { fields: FieldConfig[]; namesEmployee?: boolean },
): ProfileMaster {
  const isCountry = (code: string) => isSame(code, 'CountryofBirth')
  if (isCountry(fieldCode)) return countries
  if (isSame(fieldCode, 'StateofBirth') && form.fields.some(one => isCountry(one.fieldCode)))
    return statesOfBirth
  const master = dropDownMaster(fieldCode, form)
  if (isSame(fieldCode, 'BranchID'))
    return { ...master, follows: 'BankID', belongs: (branch, bank) => branch.bankBranchID === Number(bank) }
  return { ...master, isSearched: isSame(fieldCode, 'BankID') }
}
