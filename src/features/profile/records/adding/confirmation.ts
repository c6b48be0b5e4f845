import type { ProfileRule } from '../../form/answers'
import { hideShowFieldByBank } from '../../form/bankRules'
import { type FieldConfig, isSame } from '../../form/fields'

/** A new account's number is typed twice, also where the company has set up no field for that. */
export function withConfirmation(fields: FieldConfig[]) {
  if (fields.some(({ fieldCode }) => isSame(fieldCode, 'ConfirmAccountNo'))) return fields
  return fields.flatMap(field =>
    isSame(field.fieldCode, 'AccountNo') && field.editFlag
      ? [field, { ...field, fieldCode: 'ConfirmAccountNo', fieldName: 'Confirm account number' }]
      : field,
  )
}

export const confirmationRule: ProfileRule = answers => ({
  ConfirmAccountNo: {
    isHidden: hideShowFieldByBank(answers).AccountNo?.isHidden,
    fault:
      answers.value('ConfirmAccountNo') !== answers.value('AccountNo') &&
      'Account Number and Confirm Account Number should match',
  },
})
