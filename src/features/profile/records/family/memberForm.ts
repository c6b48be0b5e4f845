/*
 * Builds the form description for one family member and collects the answers for saving. The
 * configured fields are widened with the education lists, then combined with the rules from
 * memberRules. While the form is being filled in, masterOf finds a field's list, sets gives the
 * answers that follow from a change, and controlOf swaps in a special control. On saving,
 * memberValues takes what is known and adds the age derived from the date of birth.
 */
import { settings } from '#base/settings'
import { type AnyView, t } from '#frame/view'
import { field as textField } from '#ui/field'
import { icon } from '#ui/icon'
import { PersonSearch } from '#ui/personSearch'
import type { ProfileAnswers, Questions } from '../../form/answers'
import {
  type FieldConfig,
  fixedField,
  isSame,
  type ProfileStoredRecord,
  type ProfileValues,
} from '../../form/fields'
import { knownOf } from '../../form/keyValue'
import { dropDownMaster, type ProfileMaster } from '../../form/masters'
import type { BoundField, FormKind } from '../../form/profileForm'
import { wording } from '../wording'
import { type Allowance, countriesFor, educationList, findRelativeEmployees } from './family.server'
import { ageIn, firstAndLastNameHandler, isChildUnderAge, memberRules } from './memberRules'

/**
 * The ids are the texts 'true' and 'false', because the rules test a stored answer against 'true';
 * other ids would leave those conditions unmet.
 */
export const yesOrNo: ProfileMaster = {
  name: 'Yes or no',
  fetch: async () => [
    { id: 'true', description: t('Yes'), code: 'Yes' },
    { id: 'false', description: t('No'), code: 'No' },
  ],
}

/**
 * Their codes must agree with the keys of educationChoices in memberRules and, in lower case, with
 * those of masters, or a list loses its rule or its entries.
 */
const educationFields = Object.entries({
  schoolCurriculum: 'School Curriculum',
  school: 'School',
  educationStage: 'Education Stage',
  schoolGrade: 'School Grade',
}).map(([code, name]) => fixedField(code, name, { control: 'ddl' }))

/** By the field's code in lower case. */
const masters = new Map([
  ['familyrelationid', dropDownMaster('FamilyRelation', { namesEmployee: true })],
  ['familymemberinorg', yesOrNo],
  ['relativeinorg', yesOrNo],
  ['schoolcurriculum', educationList('GetCurriculum')],
  [
    'school',
    educationList('GetSchoolByCurriculumId', { follows: 'schoolCurriculum', parameter: 'CurriculumID' }),
  ],
  ['educationstage', educationList('EduStage')],
  [
    'schoolgrade',
    educationList('GetGradeByEduStageId', { follows: 'educationStage', parameter: 'EduStageId' }),
  ],
])

/** The configured fields; the education lists and the date that follows from them stand at the end. */
function withEducation(configured: FieldConfig[]) {
  // Without the allowance box there is nothing to claim, so the configured list goes back
  // untouched.
  if (!configured.some(({ fieldCode }) => isSame(fieldCode, 'IsEducationAllowance'))) return configured
  const isDate = ({ fieldCode }: FieldConfig) => isSame(fieldCode, 'EducationEffectiveDate')
  // For example, A, EducationEffectiveDate, IsEducationAllowance becomes A, IsEducationAllowance,
  // the education lists, EducationEffectiveDate.
  return [...configured.filter(field => !isDate(field)), ...educationFields, ...configured.filter(isDate)]
}

/**
 * The control has three states: plain text when disabled, a search while empty, and a read-only
 * code with a remove button once chosen. Removing sets '' and so brings the search back.
 */
function employeeField(host: AnyView, bound: BoundField) {
  const { id, label, value, error, isDisabled, onChange } = bound
  if (isDisabled) return textField(bound)
  if (!value)
    return new PersonSearch(host, findRelativeEmployees, ({ code }) => onChange(code)).show(label, {
      id,
      error,
    })
  const button = { label: `${t('Remove')} ${value}`, icon: icon('x-lg'), onClick: () => onChange('') }
  return textField({ ...bound, isReadonly: true, button })
}

/**
 * Age is derived only if the form has a date of birth field, even an empty one; otherwise it is
 * typed.
 */
const isWorkedOut = ({ fieldCode }: FieldConfig, answers: ProfileAnswers) =>
  isSame(fieldCode, 'Age') && !!answers.field('DateofBirth')

interface Member {
  fields: FieldConfig[]
  record?: ProfileStoredRecord
  allowance: Allowance
  otherClaims: number
  /** The employee's own address. */
  home?: ProfileValues
}

/** What the popup asks about a member, but for the bank accounts. */
export const memberForm = (
  host: AnyView,
  { fields, record, allowance, otherClaims, home }: Member,
): Questions & FormKind => ({
  fields: withEducation(fields),
  record,
  usual: home && { countryid: home.countryid ?? '', pincode: home.pincode ?? '' },
  rules: [...memberRules(allowance, otherClaims), ...(settings.isAmbraApp ? [firstAndLastNameHandler] : [])],
  wording,
  storesIds: true,
  namesEmployee: true,
  hasLowerCaseDocuments: true,
  masterOf({ fieldCode }) {
    if (isSame(fieldCode, 'CountryId')) return countriesFor(record?.id)
    return /autistic/i.test(fieldCode) ? yesOrNo : masters.get(fieldCode.toLowerCase())
  },
  // The keys returned are the configured spellings of the codes. A change of RelativeInOrg empties
  // the employee code. For a new member, choosing Daughter with a birth date nine years back ticks
  // IsDependant; a stored member's answer is left as it was.
  sets(code, answers) {
    const searched = answers.field('FamilyMemberEmpCode')
    if (searched && isSame(code, 'RelativeInOrg')) return { [searched.fieldCode]: '' }
    const dependant = answers.field('IsDependant')
    const isAboutAge = isSame(code, 'FamilyRelationID') || isSame(code, 'DateofBirth')
    if (dependant && isAboutAge && answers.isNew && isChildUnderAge(answers))
      return { [dependant.fieldCode]: 'true' }
  },
  controlOf(field, bound, answers) {
    if (isSame(field.fieldCode, 'FamilyMemberEmpCode')) return employeeField(host, bound)
    return isWorkedOut(field, answers) ? textField({ ...bound, value: ageIn(answers) }) : undefined
  },
})

/** All that is known of the member, as the server takes it. */
export function memberValues(answers: ProfileAnswers): ProfileValues {
  // Age goes along only if it is editable, derived, and the date of birth isn't untold.
  const age =
    !answers.isUntold('DateofBirth') &&
    answers.fields.find(field => field.editFlag && isWorkedOut(field, answers))
  // An age of 0 is sent as '0', as ?? replaces only a missing age with ''.
  return { ...knownOf(answers), ...(age && { [age.fieldCode]: String(ageIn(answers) ?? '') }) }
}
