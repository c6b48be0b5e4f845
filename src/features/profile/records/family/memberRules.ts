/*
 * Decides which fields of a family member are shown, cleared, locked, required or at fault. Each
 * rule is a function from the current answers to settings by field code, and memberRules gathers
 * them for the form. Conditions have three values, true, false and unknown, and pass through all
 * and onlyIf, so that an answer is cleared only on a definite false. The age limits and the number
 * of children come from the allowance, while the other rules look at the answers alone.
 */
import { wholeNumberValidation } from '#base/checks'
import { ageOf, isDay } from '#base/days'
import { t } from '#base/translate'
import { number } from '#server/read'
import { allowing, inTurn, without } from '#ui/typing'
import type { FieldRule, ProfileAnswers, ProfileRule } from '../../form/answers'
import { isSame } from '../../form/fields'
import type { Allowance } from './family.server'

/** Undefined where it can't be told, as while a list hasn't come: then nothing may be cleared. */
type Known = boolean | undefined

/** Whether a list's chosen entry has one of these codes or texts. */
export function hasChosen(
  answers: ProfileAnswers,
  field: string,
  by: 'code' | 'description',
  ...wanted: string[]
): Known {
  const entry = answers.entry(field)
  // An empty answer is a definite no. A value without its entry, or an untold field, stays
  // unknown.
  if (!entry) return answers.value(field) || answers.isUntold(field) ? undefined : false
  return wanted.some(one => isSame(entry[by] ?? '', one))
}

/**
 * One false settles it even beside an unknown: all(false, undefined) is false, all(true,
 * undefined) is undefined.
 */
const all = (...conditions: Known[]): Known =>
  conditions.includes(false) ? false : conditions.includes(undefined) ? undefined : true

/** The field shows while the condition holds, and counts as empty when it doesn't. */
export const onlyIf = (condition: Known): FieldRule => ({
  isHidden: !condition,
  isCleared: condition === false,
})

const each = (codes: string[], rule: FieldRule) => Object.fromEntries(codes.map(code => [code, rule]))

const isYes = (answers: ProfileAnswers, field: string) => hasChosen(answers, field, 'code', 'Yes')

/**
 * Compares the stored id itself, so unlike isYes it needs no list to have come.
 */
const isTrue = (answers: ProfileAnswers, field: string): Known =>
  answers.isUntold(field) ? undefined : answers.value(field) === 'true'

/** Whole years; typed only where the form asks for no date of birth. */
export function ageIn(answers: ProfileAnswers) {
  if (!answers.field('DateofBirth')) return number(answers.value('Age'))
  const born = answers.value('DateofBirth')
  return isDay(born) ? ageOf(born) : undefined
}

/**
 * Unknown counts as no here, since the result ticks a box rather than clearing one. The age of 17
 * passes, 18 doesn't.
 */
export function isChildUnderAge(answers: ProfileAnswers) {
  const years = ageIn(answers)
  const isChild = hasChosen(answers, 'FamilyRelationID', 'description', 'Daughter', 'Son')
  return !!isChild && years !== undefined && 0 <= years && years < 18
}

/**
 * Locked whenever the form has a date of birth, because the age is then worked out from it.
 */
const age: ProfileRule = answers => ({ Age: { isLocked: !!answers.field('DateofBirth') } })

const educationChoices = {
  schoolCurriculum: 'Please select School Curriculum',
  school: 'Please select School',
  educationStage: 'Please select Education Stage',
  schoolGrade: 'Please select School Grade',
}

/**
 * Number('') is 0, so an empty stage gives false and clears the date; '2' gives true.
 */
const needsEffectiveDate = (answers: ProfileAnswers): Known =>
  answers.isUntold('educationStage') ? undefined : Number(answers.value('educationStage')) > 1

const education =
  ({ lowestAge, highestAge, mostChildren = Infinity }: Allowance, otherClaims: number): ProfileRule =>
  answers => {
    const years = ageIn(answers)
    // A year that is being typed begins as 0002.
    const areAgesKnown =
      lowestAge !== undefined && highestAge !== undefined && years !== undefined && years < 1000
    // Both limits are included. A missing limit or age gives unknown, which hides the box but
    // keeps its answer, unless another condition is already false.
    const isDue = all(
      hasChosen(answers, 'FamilyRelationID', 'description', 'Daughter', 'Son'),
      isTrue(answers, 'IsDependant'),
      areAgesKnown ? lowestAge <= years && years <= highestAge : undefined,
    )
    const isClaimed = all(isDue, isTrue(answers, 'IsEducationAllowance'))
    // An untold field is neither required nor at fault, as its value can't be judged. Otherwise ''
    // and '0' both mean that nothing was chosen.
    const needed = (code: string, fault: string): FieldRule => {
      const isRequired = !answers.isUntold(code)
      return { isRequired, fault: isRequired && ['', '0'].includes(answers.value(code)) && fault }
    }
    const choices = Object.entries(educationChoices).map(([code, fault]) => [
      code,
      { ...onlyIf(isClaimed), ...needed(code, fault) },
    ])
    // otherClaims leaves this child out, so with a limit of 2 the fault comes when two others are
    // claimed. Without a limit mostChildren is Infinity and the fault never comes.
    return {
      IsEducationAllowance: {
        ...onlyIf(isDue),
        isOptional: true,
        fault:
          isClaimed &&
          otherClaims >= mostChildren &&
          t('The education allowance can be claimed for at most {count} children.', { count: mostChildren }),
      },
      ...Object.fromEntries(choices),
      EducationEffectiveDate: {
        ...onlyIf(all(isClaimed, needsEffectiveDate(answers))),
        ...needed('EducationEffectiveDate', 'Please select Education Effective Date'),
      },
    }
  }

/**
 * The employee code of a relative needs both a spouse and a tick in RelativeInOrg;
 * FamilyMemberEmpCode depends on FamilyMemberInOrg alone.
 */
const inOrganisation: ProfileRule = answers => {
  const isSpouse = hasChosen(answers, 'FamilyRelationID', 'description', 'spouse')
  return {
    RelativeInOrg: onlyIf(isSpouse),
    RelativeEmpCode: onlyIf(all(isSpouse, isTrue(answers, 'RelativeInOrg'))),
    FamilyMemberEmpCode: onlyIf(isTrue(answers, 'FamilyMemberInOrg')),
  }
}

/**
 * Two rules act on these and on the eligibilities, and a field hidden by either stays hidden: an
 * Aunt with a job shows no job details.
 */
const employmentDetails = ['GainFullyEmpDate', 'OrganizationName', 'GainDesignation']
const eligibilities = ['EligibleForMedical', 'EligibleForLFC']

/**
 * Hides without clearing, so what was answered isn't sent as empty when the relation changes.
 */
const otherRelation: ProfileRule = answers => {
  const isOther = hasChosen(answers, 'FamilyRelationID', 'code', 'others')
  return {
    OtherRelation: { isHidden: !isOther },
    ...each(['GainFullyEmployed', ...employmentDetails, ...eligibilities], { isHidden: isOther }),
  }
}

/**
 * While it is unknown whether the member has a job, the details are hidden but kept, and the
 * eligibilities stay open.
 */
const employment: ProfileRule = answers => {
  const isEmployed = isYes(answers, 'GainFullyEmployed')
  return { ...each(employmentDetails, onlyIf(isEmployed)), ...each(eligibilities, { isHidden: isEmployed }) }
}

const dates: ProfileRule = answers => ({
  DisabledDifferentlyAbledDate: onlyIf(isYes(answers, 'DisabledDifferentlyabled')),
  DateOfDeath: onlyIf(isYes(answers, 'DeathFlag')),
})

const pinCode: ProfileRule = answers => {
  const country = answers.entry('CountryId')
  // || also turns a length of 0 into the default, giving 5 to 6 digits where the country sets
  // none.
  const [least, most] = [country?.minLength || 5, country?.maxLength || 6]
  const pin = answers.value('PinCode')
  // An empty pin is shorter than the least length and so counts as wrong, but the fault below
  // appears only if the field is mandatory.
  const isWrong = wholeNumberValidation(pin) || pin.length < least || pin.length > most
  // India with 6 and 6 reads as '6 digit'; a country without lengths reads as '5-6 digit'.
  return {
    PinCode: {
      validation: `Max(${most}),numeric`,
      fault:
        isWrong &&
        answers.field('PinCode')?.mandatoryFlag &&
        t('Please enter valid {count} digit Pincode.', { count: least === most ? most : `${least}-${most}` }),
    },
  }
}

/** `otherClaims` counts the other children for whom the education allowance is claimed. */
export const memberRules = (allowance: Allowance, otherClaims: number): ProfileRule[] => [
  age,
  education(allowance, otherClaims),
  inOrganisation,
  otherRelation,
  employment,
  dates,
  pinCode,
]

/**
 * The answers aren't looked at, so the same typing limits hold for every member.
 */
export const firstAndLastNameHandler: ProfileRule = () =>
  each(['FirstName', 'LastName'], { typing: inTurn(without(/\s/), allowing(/[a-z]/i)) })

/**
 * A claim counts only while its box is open; a hidden one may still hold 'true'. The result can be
 * undefined when the answer is untold.
 */
export const claimsAllowance = (answers: ProfileAnswers) =>
  answers.openFields.some(({ fieldCode }) => isSame(fieldCode, 'IsEducationAllowance')) &&
  isTrue(answers, 'IsEducationAllowance')
