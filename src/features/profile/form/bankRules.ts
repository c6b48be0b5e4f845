import type { ProfileRule } from './answers'
import { notValid } from './faults'
import { type FieldConfig, fieldType, isSame } from './fields'
import { fits, lengthNote, readValidation } from './validation'

/** The bank decides whether an account has a number and an IFSC, and how long the number is. */
export const hideShowFieldByBank: ProfileRule = answers => {
  const is = (id: string, name: string) =>
    answers.value('BankID') === id || isSame(answers.text('BankID'), name)
  const hasNoAccount = is('2090', 'no other bank')
  const [field, number] = [answers.field('AccountNo'), answers.value('AccountNo')]
  const bank = answers.entry('BankID')
  const bounds = { minLength: bank?.minLength, maxLength: bank?.maxLength || undefined }
  const { isNumeric } = readValidation(field?.fieldValidation ?? '')
  return {
    AccountNo: {
      isHidden: hasNoAccount,
      note: lengthNote(bounds.minLength, bounds.maxLength, isNumeric),
      fault: !!field && !!number && !fits(number, bounds) && notValid(field),
    },
    IFSCCode: { isHidden: hasNoAccount || is('110', 'ambra bank') },
  }
}

/** Who is paid by cheque gives no account. */
export const chequeRule: ProfileRule = answers => {
  const mode = answers.field('PaymentMode')
  if (!mode?.editFlag || !isSame(answers.text('PaymentMode'), 'cheque')) return {}
  const others = answers.fields.filter(field => field !== mode)
  return Object.fromEntries(
    others.map(field => [field.fieldCode, { isLocked: fieldType(field) !== 'document', isOptional: true }]),
  )
}

/** An account's new number is typed twice, also where the company has set up no field for that. */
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
    isHidden:
      hideShowFieldByBank(answers).AccountNo?.isHidden ||
      (!answers.isNew && answers.value('AccountNo') === answers.untouched.value('AccountNo')),
    fault:
      answers.value('ConfirmAccountNo') !== answers.value('AccountNo') &&
      'Account Number and Confirm Account Number should match',
  },
})
