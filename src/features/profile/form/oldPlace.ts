import type { ProfileAnswers } from './answers'
import { type FieldConfig, isSame } from './fields'

const placeCodes = ['CountryId', 'StateId', 'CityId', 'District', 'VillageName']

/** The stored PIN code doesn't hold for another place, nor the stored village for a PIN code that was typed. */
export function isOfOldPlace({ fieldCode, editFlag }: FieldConfig, answers: ProfileAnswers) {
  if (!editFlag || !answers.stored(fieldCode)) return false
  if (isSame(fieldCode, 'VillageName'))
    return answers.isTyped('PinCode') && answers.value('PinCode') !== answers.stored('PinCode')
  if (!isSame(fieldCode, 'PinCode')) return false
  const { untouched } = answers
  return placeCodes.some(code => untouched.value(code) && untouched.value(code) !== answers.value(code))
}

/** Abroad there may be none. */
const hasPinCode = (answers: ProfileAnswers) => /^(india)?$/i.test(answers.text('CountryId').trim())

export const lacksPinCode = (field: FieldConfig, answers: ProfileAnswers) =>
  isSame(field.fieldCode, 'PinCode') && isOfOldPlace(field, answers) && hasPinCode(answers)
