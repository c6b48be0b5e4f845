import type { ProfileRule } from './answers'
import { notValid } from './faults'
import { fieldType, isSame } from './fields'
import { fits } from './validation'

/** The bank decides whether an account has a number and an IFSC, and how long the number is. */
export const hideShowFieldByBank: ProfileRule = answers => {
  const is = (id: string, name: string) =>
    answers.value('BankID') === id || isSame(answers.text('BankID'), name)
  const hasNoAccount = is('2090', 'no other bank')
  const [field, number] = [answers.field('AccountNo'), answers.value('AccountNo')]
  const bank = answers.entry('BankID')
  const bounds = { minLength: bank?.minLength, maxLength: bank?.maxLength || undefined }
  return {
    AccountNo: {
      isHidden: hasNoAccount,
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
