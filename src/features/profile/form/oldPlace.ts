import type { ProfileAnswers } from './answers'
import { type FieldConfig, isSame } from './fields'

const placeCodes = ['CountryId', 'StateId', 'CityId', 'District', 'VillageName']

/** The stored PIN code doesn't hold for another place. */
export function isOfOldPlace({ fieldCode, editFlag }: FieldConfig, answers: ProfileAnswers) {
  if (!isSame(fieldCode, 'PinCode') || !editFlag || !answers.stored(fieldCode)) return false
  const { untouched } = answers
  return placeCodes.some(code => untouched.value(code) && untouched.value(code) !== answers.value(code))
}

/** Abroad there may be none. */
export const hasPinCode = (answers: ProfileAnswers) => /^(india)?$/i.test(answers.text('CountryId').trim())
