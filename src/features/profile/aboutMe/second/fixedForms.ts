/*
 * Defines the three fixed forms as data for the form view: which table holds the record, which
 * reply value tells that a change waits, and which fields there are. The personal form adds
 * behaviour: the salutation sets the gender, and the marital status decides whether the marriage
 * date shows. The contact and statutory forms rely on validation texts alone.
 */
import type { ProfileAnswers, ProfileRule } from '../../form/answers'
import { fixedField, isSame } from '../../form/fields'
import { dropDownMaster } from '../../form/masters'
import type { FixedKind } from './fixedForm.view'

/**
 * A title that is missing here, such as 'Prof.', says nothing of the gender, and changeGender()
 * then empties the field.
 */
const genderOf = new Map([
  ['Mr.', 'Male'],
  ['Doctorate (Mr.)', 'Male'],
  ['Ms.', 'Female'],
  ['Mrs.', 'Female'],
  ['Doctorate (Ms.)', 'Female'],
])

/**
 * Gives the values to set after the field `code` has changed. Undefined leaves the gender alone,
 * which happens for other fields, for a locked or absent gender, and where no choice has the
 * wanted label.
 */
function changeGender(code: string, answers: ProfileAnswers) {
  const field = answers.field('Gender')
  if (code !== 'Salutation' || !field?.editFlag) return undefined
  const gender = genderOf.get(answers.text('Salutation'))
  if (!gender) return { Gender: '' }
  // While the list is still loading, the lookup below would find nothing and the old gender would
  // stay beside the new salutation. 'later' keeps the form waiting instead.
  if (answers.isWaiting(field)) return 'later'
  // The map holds labels but the form stores ids, so 'Female' has to be turned into the value of
  // its choice.
  const choice = answers.choices(field).find(({ label }) => isSame(label, gender))
  return choice && { Gender: String(choice.value) }
}

/**
 * The marriage date also shows for the divorced and widowed, and has to be filled in whenever it
 * shows, as the field is mandatory.
 */
const handleDateOfMarriage: ProfileRule = answers => ({
  DateofMarriage: {
    isHidden: !['married', 'divorced', 'widow'].some(status =>
      isSame(answers.text('MaritalStatusDesc'), status),
    ),
  },
})

const list = { control: 'ddl' } as const
const date = { isDateControl: true }
const mandatory = { mandatoryFlag: true }

export const personalInfo: FixedKind = {
  table: 'Table1',
  flag: 'PersonalDetailsFlag',
  storesIds: true,
  // This field's code differs from the name of its list, so the list is named here; other fields
  // get undefined, which leaves the choice of list to the form.
  masterOf: ({ fieldCode }) =>
    fieldCode === 'MaritalStatusDesc' ? dropDownMaster('MaritalStatusID') : undefined,
  rules: [handleDateOfMarriage],
  sets: changeGender,
  fields: [
    fixedField('Salutation', 'Salutation', list),
    fixedField('FirstName', 'First name', mandatory),
    fixedField('MieName', 'Middle name'),
    fixedField('LastName', 'Last name'),
    fixedField('MaidenName', 'Maiden name'),
    fixedField('Gender', 'Gender', list),
    fixedField('ActualDateofBirth', 'Actual date of birth', date),
    fixedField('RecordDateofBirth', 'Date of birth on record', date),
    fixedField('CountryofBirth', 'Country of birth', list),
    fixedField('StateOfBirth', 'State of birth', list),
    fixedField('PlaceofBirth', 'Place of birth'),
    fixedField('Nationality', 'Nationality', list),
    fixedField('ReligionID', 'Religion', list),
    fixedField('CategoryID', 'Category', list),
    fixedField('BloodGroupID', 'Blood group', list),
    fixedField('MaritalStatusDesc', 'Marital status', { ...list, isCustomField: true }),
    fixedField('DateofMarriage', 'Date of marriage', { ...date, ...mandatory }),
    fixedField('IdentificationMarks', 'Identification marks'),
  ],
}

/**
 * The backslashes are doubled for the string literal; the pattern itself reads `\s` and `\.`.
 */
const email = { fieldValidation: 'Max(100),regex[^\\s@]+@[^\\s@]+\\.[^\\s@]+' }
const phone = { fieldValidation: 'Max(20),phone' }

export const contactDetails: FixedKind = {
  table: 'Table2',
  flag: 'ContactDetailsFlag',
  fields: [
    fixedField('PersonalEmail', 'Personal e-mail', email),
    fixedField('AlternateEmail', 'Alternate e-mail', email),
    fixedField('MobileNo', 'Mobile number', phone),
    fixedField('AlternateMobileNo', 'Alternate mobile number', phone),
    fixedField('ResidentialLandline', 'Residential landline', phone),
    fixedField('OfficeLandlineNo', 'Office landline', phone),
    fixedField('OfficeExtension', 'Office extension', phone),
  ],
}

/**
 * Equal bounds demand an exact length: digits(12) gives 'Min(12),Max(12),numeric'.
 */
const digits = (count: number) => ({ fieldValidation: `Min(${count}),Max(${count}),numeric` })

export const statutoryDetails: FixedKind = {
  table: 'Table5',
  flag: 'StatutoryDetailsFlag',
  fields: [
    fixedField('PFNumber', 'Provident fund number'),
    fixedField('ESICNumber', 'ESIC number', digits(10)),
    fixedField('MendicalInsurance', 'Medical insurance number'),
    fixedField('UAN', 'UAN', digits(12)),
  ],
}
