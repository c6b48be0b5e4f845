import type { ProfileRule, Questions } from '../../form/answers'
import { type FieldConfig, isSame } from '../../form/fields'
import { dropDownMaster } from '../../form/masters'
import type { FormKind } from '../../form/profileForm'
import { wording } from '../wording'
import type { NumberRule } from './identity.server'
import { hasChosen, onlyIf } from './memberRules'

const isIdentityTypeField = ({ fieldCode }: FieldConfig) => /^identitytype/i.test(fieldCode)

/** The identity type decides what its number looks like, and whether it expires. */
const byType =
  (numberRules: NumberRule[]): ProfileRule =>
  answers => {
    const type = answers.fields.find(isIdentityTypeField)?.fieldCode ?? ''
    const code = answers.entry(type)?.code
    return {
      Number: { validation: numberRules.find(rule => code && isSame(rule.code, code))?.fieldValidation },
      DateOfExpiry: onlyIf(answers.value(type) === '1' || hasChosen(answers, type, 'code', 'Passport')),
    }
  }

const members = dropDownMaster('GetFamilyID', { namesEmployee: true })

/** A family member's identity document, to read or to fill in. */
export const identityForm = (fields: FieldConfig[], numberRules: NumberRule[]): Questions & FormKind => ({
  fields,
  isProof: true,
  rules: [byType(numberRules)],
  wording,
  storesIds: true,
  namesEmployee: true,
  masterOf: ({ fieldCode }) => (isSame(fieldCode, 'FamilyID') ? members : undefined),
  declaration: () =>
    'I have obtained consent from the respective family member for sharing the identity details.',
})
