import { today } from '#base/days'
import { t } from '#base/translate'
import type { ProfileRule } from '../../form/answers'
import type { FieldConfig } from '../../form/fields'
import { dropDownMaster, type MasterItem, type ProfileMaster } from '../../form/masters'
import { getSkillSets } from './skills.server'

/** The latest first; both ends count. */
export const getYearsInRange = (start: number, end: number): MasterItem[] =>
  Array.from({ length: end - start + 1 }, (_, index) => {
    const year = String(end - index)
    return { id: year, description: year }
  })

const years: ProfileMaster = {
  name: 'years',
  async fetch() {
    const thisYear = Number(today().slice(0, 4))
    return getYearsInRange(thisYear - 60, thisYear)
  },
}

const skillSets: ProfileMaster = { name: 'SkillSet', follows: 'Technology', fetch: getSkillSets }

/** Nobody passes before they have begun. */
export const yearRule: ProfileRule = answers => {
  const yearOf = (kind: RegExp) =>
    answers.fields.find(({ fieldCode }) => /year/i.test(fieldCode) && kind.test(fieldCode))
  const [start, end] = [yearOf(/start|join/i), yearOf(/pass|end/i)]
  if (!start || !end) return {}
  const [from, to] = [start, end].map(({ fieldCode }) => Number(answers.text(fieldCode)))
  const fault = t('{label} cannot be before {min}.', { label: t(end.fieldName), min: String(from) })
  return { [end.fieldCode]: { fault: !!to && from! > to && fault } }
}

/** The lists that no plain master fills. */
export function skillMaster({ fieldCode }: FieldConfig) {
  if (/^SkillSet(ID)?$/i.test(fieldCode)) return skillSets
  return /year/i.test(fieldCode) ? years : undefined
}

/** A new record's list is asked for by the second word of its code. */
export const masterTypeOf = (fieldCode: string) =>
  fieldCode === 'LanguageID'
    ? 'Language'
    : (fieldCode.replace(/([a-z])([A-Z])/g, '$1 $2').split(' ')[1] ?? fieldCode)

/** These follow each other, in every form alike. */
const usualLists = /^(BankID|BranchID|CountryofBirth|StateofBirth)$/i

export const newRecordMaster = (field: FieldConfig) =>
  usualLists.test(field.fieldCode)
    ? undefined
    : (skillMaster(field) ?? dropDownMaster(masterTypeOf(field.fieldCode)))
