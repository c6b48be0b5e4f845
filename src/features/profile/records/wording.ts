/*
 * Words the faults of a form field, translating the field's name before it goes into the sentence.
 */
import { t } from '#base/translate'
import type { Wording } from '../form/faults'
import type { FieldConfig } from '../form/fields'

export const enterValid = ({ fieldName }: FieldConfig) =>
  t('Please enter valid {fieldName}.', { fieldName: t(fieldName) })

/** How the forms that check while the user types name their faults. */
export const wording: Wording = {
  missing: ({ fieldName }) => t('{fieldName} is required.', { fieldName: t(fieldName) }),
  wrong(field, answers) {
    // With minLength 4, ' ab ' counts as 2 and gives 'Min Length: 4'. Without one nothing is below
    // 0.
    const { minLength = 0 } = answers.validation(field)
    const isShort = answers.value(field.fieldCode).trim().length < minLength
    return isShort ? `${t('Min Length:')} ${minLength}` : enterValid(field)
  },
}
