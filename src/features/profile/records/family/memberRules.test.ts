/*
 * Checks the family member rules through ProfileAnswers, without a page or a server. One table
 * lists which fields each set of answers opens, a second test tells hidden fields that are sent
 * empty from those left out, and a third walks through the faults of a save. All of them build
 * their answers with answering, which joins the fixed fields, the limits and the lists below.
 * Birth dates are counted back from today, so the age limits hold on whatever day the tests run.
 */
import { expect, test } from 'vitest'
import { addDays, addMonths, today } from '#base/days'
import { ProfileAnswers } from '../../form/answers'
import { answerFaults } from '../../form/faults'
import { fixedField, type ProfileValues } from '../../form/fields'
import { wholeOf } from '../../form/keyValue'
import type { MasterItem } from '../../form/masters'
import type { Allowance } from './family.server'
import { memberRules } from './memberRules'

const entries = (...texts: string[]) => texts.map(text => ({ id: text, description: text, code: text }))

/**
 * 'SON' is in capitals to show that case doesn't matter. Aunt carries the code Others, which the
 * rule for OtherRelation looks for, and Nepal has no pin lengths, so the defaults apply to it.
 */
const masters: Record<string, MasterItem[]> = {
  FamilyRelationID: [
    ...entries('SON', 'Daughter', 'Spouse', 'Mother'),
    { id: 'Aunt', description: 'Aunt', code: 'Others' },
  ],
  GainFullyEmployed: entries('Yes', 'No'),
  DisabledDifferentlyabled: entries('Yes', 'No'),
  DeathFlag: entries('Yes', 'No'),
  CountryId: [
    { id: 'India', description: 'India', minLength: 6, maxLength: 6 },
    { id: 'Nepal', description: 'Nepal' },
  ],
}

const lists = ['schoolCurriculum', 'school', 'educationStage', 'schoolGrade']
const job = ['GainFullyEmpDate', 'OrganizationName', 'GainDesignation']
const benefits = ['EligibleForMedical', 'EligibleForLFC']
const asked = ['FamilyRelationID', 'DisabledDifferentlyabled', 'DeathFlag', 'CountryId']
/**
 * No rule hides these, so they are expected in every row of the table.
 */
const always = [...asked, 'DateofBirth', 'IsDependant', 'FamilyMemberInOrg', 'PinCode']
const sometimes = [
  ...['IsEducationAllowance', ...lists, 'EducationEffectiveDate', 'RelativeInOrg', 'RelativeEmpCode'],
  ...['FamilyMemberEmpCode', 'OtherRelation', 'GainFullyEmployed', ...job, ...benefits],
  ...['DisabledDifferentlyAbledDate', 'DateOfDeath'],
]

/**
 * PinCode alone is mandatory, since its rule reports a fault only for a mandatory field.
 */
const fields = [...always, ...sometimes].map(code =>
  fixedField(code, code, { control: code in masters ? 'ddl' : 'txt', mandatoryFlag: code === 'PinCode' }),
)

const limits: Allowance = { lowestAge: 4, highestAge: 18, mostChildren: 2 }

/**
 * Passing known as {} stands for lists that haven't come; others is the number of other children
 * with a claim.
 */
const answering = (typed: ProfileValues, { allowance = limits, known = masters, others = 1 } = {}) =>
  new ProfileAnswers(
    { fields, rules: memberRules(allowance, others), storesIds: true },
    typed,
    ({ name }) => known[name],
  )

/**
 * Positive days make the person older, negative ones younger: aged(4, -1) turns 4 tomorrow and is
 * still 3 today.
 */
const aged = (years: number, days = 0) => addDays(addMonths(today(), -12 * years), -days)

const child = () => ({ FamilyRelationID: 'Daughter', IsDependant: 'true', DateofBirth: aged(9) })
const claimed = () => ({ ...child(), IsEducationAllowance: 'true' })
/**
 * Open as long as neither a job nor an 'Others' relation has been chosen.
 */
const usual = ['GainFullyEmployed', ...benefits]
const box = ['IsEducationAllowance', ...usual]

// Each row gives a name, the typed answers and the fields that open besides those in always. With
// limits of 4 to 18, a child stays eligible until the day before the 19th birthday.
test.each<[string, () => ProfileValues, string[]]>([
  ['nothing', () => ({}), usual],
  ['the lowest age', () => ({ ...child(), FamilyRelationID: 'SON', DateofBirth: aged(4) }), box],
  ['a day younger', () => ({ ...claimed(), DateofBirth: aged(4, -1) }), usual],
  ['seven months', () => ({ ...claimed(), DateofBirth: aged(0, 215) }), usual],
  ['the last day of the highest age', () => ({ ...child(), DateofBirth: aged(19, -1) }), box],
  ['a day older', () => ({ ...claimed(), DateofBirth: aged(19) }), usual],
  ['no dependant', () => ({ ...claimed(), IsDependant: 'false' }), usual],
  ['no child', () => ({ ...claimed(), FamilyRelationID: 'Mother' }), usual],
  ['stage 1', () => ({ ...claimed(), educationStage: '1' }), [...box, ...lists]],
  ['stage 2', () => ({ ...claimed(), educationStage: '2' }), [...box, ...lists, 'EducationEffectiveDate']],
  ['a spouse', () => ({ FamilyRelationID: 'Spouse' }), ['RelativeInOrg', ...usual]],
  [
    'a relative',
    () => ({ FamilyRelationID: 'Spouse', RelativeInOrg: 'true' }),
    ['RelativeInOrg', 'RelativeEmpCode', ...usual],
  ],
  ['a relative of no spouse', () => ({ RelativeInOrg: 'true' }), usual],
  ['another relation', () => ({ FamilyRelationID: 'Aunt', GainFullyEmployed: 'Yes' }), ['OtherRelation']],
  ['a job', () => ({ GainFullyEmployed: 'Yes' }), ['GainFullyEmployed', ...job]],
  [
    'a disability',
    () => ({ DisabledDifferentlyabled: 'Yes', DeathFlag: 'No' }),
    ['DisabledDifferentlyAbledDate', ...usual],
  ],
  ['a death', () => ({ DeathFlag: 'Yes' }), ['DateOfDeath', ...usual]],
  ['a colleague', () => ({ FamilyMemberInOrg: 'true' }), ['FamilyMemberEmpCode', ...usual]],
])('what %s opens', (_, typed, shown) => {
  const codes = answering(typed()).shownFields.map(({ fieldCode }) => fieldCode)
  // Both sides are sorted, so the order of the fields is not tested.
  expect(codes.sort()).toEqual([...always, ...shown].sort())
})

test('what is hidden is sent empty or left alone, and never emptied for want of a list, a setting or a whole year', () => {
  const employed = { GainFullyEmployed: 'Yes', OrganizationName: 'Mill' }
  // A plain No makes the condition false, so the old employer is sent as ''.
  expect(wholeOf(answering({ ...employed, GainFullyEmployed: 'No' })).OrganizationName).toBe('')
  // The Others relation hides the field without clearing it, so it is left out of what is sent.
  expect(wholeOf(answering({ ...employed, FamilyRelationID: 'Aunt' }))).not.toHaveProperty('OrganizationName')
  // With no lists, the chosen Yes has no entry to look up; the condition is unknown and nothing is
  // cleared.
  expect(wholeOf(answering(employed, { known: {} }))).not.toHaveProperty('OrganizationName')
  // Without a lowest age, nobody can tell whether the allowance is due.
  const allowance = { ...limits, lowestAge: undefined }
  expect(wholeOf(answering(claimed(), { allowance }))).not.toHaveProperty('IsEducationAllowance')
  // A half-typed year gives an age of about two thousand, which the rule treats as unknown.
  const half = { ...claimed(), DateofBirth: '0002-04-05' }
  expect(wholeOf(answering(half))).not.toHaveProperty('IsEducationAllowance')
})

test('the checks of a save, in their order', () => {
  const typed: ProfileValues = { ...claimed(), CountryId: 'Nepal', PinCode: '1234' }
  // Each step is laid over the answers of those before it, so their order matters. Nepal falls
  // back to 5-6 digits, so '12345' passes there and fails again once India asks for exactly 6. A
  // school of '0' counts as not chosen, and stage '2' calls for the effective date.
  const steps: [ProfileValues, string | undefined][] = [
    [{}, 'Please enter valid 5-6 digit Pincode.'],
    [{ PinCode: '1234a' }, 'Please enter valid 5-6 digit Pincode.'],
    [{ PinCode: '12345' }, 'Please select School Curriculum'],
    [{ CountryId: 'India' }, 'Please enter valid 6 digit Pincode.'],
    [{ PinCode: '123456', schoolCurriculum: '1', school: '0' }, 'Please select School'],
    [{ school: '11' }, 'Please select Education Stage'],
    [{ educationStage: '1' }, 'Please select School Grade'],
    [{ schoolGrade: '11' }, undefined],
    [{ educationStage: '2' }, 'Please select Education Effective Date'],
    [{ EducationEffectiveDate: '2026-06-01' }, undefined],
  ]
  // Takes the first fault found. Leaving out others passes undefined, which brings back the
  // default of 1.
  const faultOf = (values: ProfileValues, others?: number) =>
    Object.values(answerFaults(answering({ ...values }, { others }))).find(Boolean)
  // Object.assign changes typed itself, so after this line it holds a complete, faultless claim.
  const faults = steps.map(([more]) => faultOf(Object.assign(typed, more)))
  expect(faults).toEqual(steps.map(([, fault]) => fault))
  // Two other claims already fill the limit of 2; without a dependant there is no claim to count.
  expect(faultOf(typed, 2)).toContain('at most 2 children')
  expect(faultOf({ ...typed, IsDependant: 'false' }, 2)).toBeUndefined()
})
