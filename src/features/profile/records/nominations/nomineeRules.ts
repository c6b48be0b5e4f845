/*
 * Holds the rules that the nominee form applies while it is filled in, and the step that turns its
 * answers into a nominee. The rules hide, lock or fault fields on the strength of the current
 * answers. On entry, changed fields are laid over the nominee as it came, so what nobody touched
 * goes back unaltered. Field codes are compared without regard to spelling, as form and server
 * write them differently.
 */
import { wholeNumberValidation } from '#base/checks'
import { ageOf } from '#base/days'
import { t } from '#base/translate'
import { asGiven, id } from '#server/read'
import { numeric } from '#ui/numeric'
import { inTurn } from '#ui/typing'
import type { ProfileAnswers, ProfileRule } from '../../form/answers'
import { type FieldConfig, fieldType, isSame, type ProfileValues } from '../../form/fields'
import { readValidation } from '../../form/validation'
import { enterValid } from '../wording'
import { type Nominee, nominee } from './nominations.server'

export const relationField = 'NominationRelation'

/** The employee's marital status. */
export const statusField = 'NominationType'

export const isGuardian = ({ fieldCode }: FieldConfig) => /guardian/i.test(fieldCode)

export const isNominated = (nominees: Nominee[], relationId: string) =>
  nominees.some(({ nominationRelationID }) => nominationRelationID === relationId)

const guardian: ProfileRule = answers => {
  // A nominee of 17 shows the guardian's fields; on reaching 18 they are hidden.
  const isMinor = ageOf(answers.value('DateOfBirth')) < 18
  return Object.fromEntries(
    answers.fields.filter(isGuardian).map(field => [field.fieldCode, { isHidden: !isMinor }]),
  )
}

const otherRelation: ProfileRule = answers => ({
  OtherRelation: {
    isHidden: !answers.value('OtherRelation') && !isSame(answers.entry(relationField)?.code ?? '', 'others'),
  },
})

const noLeadingBlank: ProfileRule = ({ fields }) =>
  Object.fromEntries(
    fields.map(({ fieldCode, fieldValidation }) => {
      const { typing = text => text } = readValidation(fieldValidation)
      // The field's own typing rule is kept and the trimming added after it, instead of replacing
      // it.
      return [fieldCode, { typing: inTurn(typing, text => text.trimStart()) }]
    }),
  )

/** A typed share is a whole number from 1; a stored one may have decimals. */
const share: ProfileRule = answers => {
  const [field, value] = [answers.field('Share'), answers.value('Share')]
  // A stored 33.33 passes as long as it is left alone, though no such decimal could be typed anew.
  // 0 and 101 are faults either way, and a blank gets no fault here.
  const isWrong = value !== answers.stored('Share') && wholeNumberValidation(value)
  return {
    Share: {
      validation: 'numeric,regex[\\d.]+',
      typing: numeric({ whole: 3, decimals: 0 }),
      fault: !!field && !!value && (isWrong || !Number(value) || Number(value) > 100) && enterValid(field),
    },
  }
}

/** `others` are the listed nominees but the one that is being changed. */
export const nomineeRules = (
  others: Nominee[],
  { isNew = false, isRelationLocked = false, isStatusKnown = false },
): ProfileRule[] => [
  () => ({ [statusField]: { isLocked: isStatusKnown } }),
  guardian,
  otherRelation,
  noLeadingBlank,
  share,
  answers => {
    const relation = answers.value(relationField)
    // Checked against the others only, so keeping one's own relation raises no fault.
    const fault = !!relation && isNominated(others, relation) && 'This member is nominated already.'
    const note = isNew ? t('A new family member can be nominated once approved.') : ''
    return { [relationField]: { isLocked: isRelationLocked, fault, note } }
  },
]

/** True where the changes are none, or only another spelling of the place. */
export const checkIsUserUpdateData = (changes: ProfileValues, answers: ProfileAnswers) =>
  Object.entries(changes).every(
    ([code, value]) => isSame(code, 'Place') && isSame(value, answers.stored(code)),
  )

/**
 * Turns the form's 'Address' into the request's 'address'. The code must not be empty.
 */
export const camelCase = (code: string) => code[0]!.toLowerCase() + code.slice(1)

function sentValue(field: FieldConfig, answers: ProfileAnswers) {
  // A hidden field is sent blank, so a guardian entered for a minor does not linger once the birth
  // date says adult.
  const value = answers.rule(field).isHidden ? '' : answers.value(field.fieldCode).trim()
  return fieldType(field) === 'tick' ? value === 'true' : value
}

/** The nominee that the form holds. Of `before` stays, as it came, what nobody has changed. */
export function enteredNominee(answers: ProfileAnswers, before: Record<string, unknown>): Nominee {
  const { untouched } = answers
  // Counts as changed if hidden, if its value differs from the untouched one, or if the earlier
  // nominee had no such field at all.
  const isChanged = (field: FieldConfig) =>
    answers.rule(field).isHidden ||
    answers.value(field.fieldCode) !== untouched.value(field.fieldCode) ||
    !Object.keys(before).some(own => isSame(own, field.fieldCode))
  const entered: Record<string, unknown> = {
    ...Object.fromEntries(
      answers.fields.filter(isChanged).map(field => [camelCase(field.fieldCode), sentValue(field, answers)]),
    ),
    nominationRelation: answers.entry(relationField)?.code || nominee(before).nominationRelation,
    nominationRelationID: asGiven(answers.value(relationField) || answers.stored(relationField), [
      id(before.nominationRelationID),
      answers.sent(relationField),
    ]),
    nominationType: answers.entry(statusField)?.code || answers.stored(statusField),
  }
  // Names are matched loosely, or an old value could remain beside the new one under another
  // spelling.
  const kept = Object.entries(before).filter(([name]) => !Object.keys(entered).some(own => isSame(own, name)))
  return { ...nominee({ ...Object.fromEntries(kept), ...entered }), isUpdatedOrNew: true }
}
