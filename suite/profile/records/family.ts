/*
 * Holds the family members of an employee: the seeded records, the form that asks for them, the
 * lists behind its fields, and the answers that read, save and delete them. Two sections share one
 * id and seed: setUpMembers registers the one whose fields are shown, while reads and changes go
 * through `members`, which has every field that is kept. setUpMembers must run before the answers,
 * since it fills the masters that turn ids into names and back. A save is read into values,
 * checked, joined with its bank accounts and handed to requestChange, which tells whether it waits
 * for approval.
 */
import { addDays, addMonths, ageOf } from '#base/days'
import { type Id, isSameId } from '#server/read'
import { dashed, todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person } from '#suite/company'
import { samples } from '#suite/files'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { field, isNewcomer, mandatory, type Section, sectionsOf, type Values } from '../configuration'
import {
  checkApproverType,
  isActionable,
  readKeyValue,
  recordsOf,
  requestChange,
  withAdded,
} from '../dossier'
import { coded, entriesOf, idOf, mastersOf, numbered } from '../masters'
import { accountFields, bankFields, banksOf, readBanks, storedBankFields } from './familyAccounts'

/**
 * Both ages are inclusive. The same three numbers go to the app in Table4 and are enforced in
 * checkAllowance, so change them here and both follow.
 */
const [lowestAge, highestAge, mostChildren] = [4, 18, 2]

/**
 * The fields a save must fill whatever the other answers are. `members` takes its mandatory flags
 * from this list, not from the form, because the form also marks fields such as DateOfDeath or
 * OtherRelation that matter after certain answers.
 */
const alwaysAsked = ['FirstName', 'LastName', 'FamilyRelationID', 'DateofBirth', 'CountryId', 'PinCode']

const shownFields = [
  mandatory(field.text('FirstName', 'First name', 'Min(2),Max(30),text')),
  mandatory(field.text('LastName', 'Last name', 'Max(30),text')),
  mandatory(field.list('FamilyRelationID', 'Relation')),
  mandatory(field.text('OtherRelation', 'Other relation', 'Max(30),alpha')),
  mandatory(field.date('DateofBirth', 'Date of birth')),
  field.text('Age', 'Age', 'Max(3),numeric'),
  field.tick('IsDependant', 'Dependant'),
  field.list('GainFullyEmployed', 'Gainfully employed'),
  field.date('GainFullyEmpDate', 'Employed since'),
  mandatory(field.text('OrganizationName', 'Employer')),
  field.text('GainDesignation', 'Designation'),
  field.tick('EligibleForMedical', 'Eligible for medical benefit'),
  field.tick('EligibleForLFC', 'Eligible for leave travel (LFC)'),
  field.document('UploadedDocument', 'Certificate'),
  field.list('BloodGroupID', 'Blood group'),
  field.text('ContactNo', 'Contact number', 'length(10|10),numeric'),
  field.text('Address', 'Address', 'Max(100),alphanumericwithspecialcharbracket'),
  mandatory(field.list('CountryId', 'Country')),
  mandatory(field.text('PinCode', 'PIN code', { control: 'number' })),
  field.list('FamilyMemberInOrg', 'Works in our organisation'),
  mandatory(field.text('FamilyMemberEmpCode', 'Employee')),
  field.list('RelativeInOrg', 'Has a relative in our organisation'),
  mandatory(field.text('RelativeEmpCode', "Relative's employee code", 'Max(10),alphanumeric')),
  field.list('DisabledDifferentlyabled', 'Differently abled'),
  mandatory(field.date('DisabledDifferentlyAbledDate', 'Since')),
  field.list('IsAutisticChild', 'Autistic child'),
  field.list('DeathFlag', 'Deceased'),
  mandatory(field.date('DateOfDeath', 'Date of death')),
  field.tick('IsEducationAllowance', 'Claim education allowance'),
  field.date('EducationEffectiveDate', 'Education effective date'),
]

/** The app adds these by itself. */
const educationFields = [
  field.list('schoolCurriculum', 'School curriculum'),
  field.list('school', 'School'),
  field.list('educationStage', 'Education stage'),
  field.list('schoolGrade', 'School grade'),
]

/** These lists have no master: their answer is a truth value. */
const truthValues = [
  'FamilyMemberInOrg',
  'RelativeInOrg',
  'IsAutisticChild',
  'AccountInOrg',
  'AccountInOtherBank',
]

/** The children of the bank's staff, with their ages. */
const childrenInBank: Record<string, [name: string, relation: string, age: number, more?: Values][]> = {
  E1002: [
    ['Kabir', 'Son', 17],
    ['Rohan', 'Son', 15],
    ['Isha', 'Daughter', 12, { DisabledDifferentlyabled: 'Yes', DisabledDifferentlyAbledDate: '2018-06-01' }],
  ],
  E1003: [['Noel', 'Son', 11]],
  E1004: [['Tanvi', 'Daughter', 12]],
  E1006: [
    ['Ayaan', 'Son', 11],
    ['Zoya', 'Daughter', 11],
  ],
  E1007: [
    ['Maria', 'Daughter', 13],
    ['Neil', 'Son', 11],
  ],
  E1008: [
    ['Diya', 'Daughter', 11],
    ['Dev', 'Son', 11],
  ],
  E1009: [
    ['Varun', 'Son', 13],
    ['Anika', 'Daughter', 11],
  ],
  E1011: [
    ['Sana', 'Daughter', 12],
    ['Rehan', 'Son', 11],
  ],
}

/**
 * Makes the records a person starts with: none for a newcomer, a spouse and mother for E1005, a
 * mother and any listed children for the others, and a fuller family for E1001.
 */
function seed(person: Person, company: Company): Values[] {
  if (isNewcomer(person)) return []
  // `more` is spread last, so it can override a default such as the country as well as add fields.
  const member = (FirstName: string, FamilyRelationID: string, DateofBirth: string, more: Values = {}) => ({
    FirstName,
    LastName: person.lastName,
    FamilyRelationID,
    DateofBirth,
    CountryId: 'India',
    PinCode: '411045',
    ...more,
  })
  // 305 months put the mother's birth 25 years and 5 months before the person's own, so the two
  // dates fit together for everybody.
  const mother = (name: string) => member(name, 'Mother', addMonths(person.born, -305), { IsDependant: true })
  if (person.code === 'E1005') return [member('Karthik', 'Spouse', '1983-05-14'), mother('Saraswathi')]
  const today = todayOf(company)
  // Births are counted back from today, so the ages in the table hold whenever the program runs.
  // Age 17 gives -208 months, which is 17 years and 4 months ago; the 4 spare months keep the
  // child clear of a birthday.
  const children = ((company.code === 'AMBRA' && childrenInBank[person.code]) || []).map(
    ([name, relation, age, more]) =>
      member(name, relation, addMonths(today, -12 * age - 4), { IsDependant: true, ...more }),
  )
  if (person.code !== 'E1001') return [mother('Radha'), ...children]
  // The identity seed and the first nominees in the neighbouring files name Vivek as member 1 and
  // Radha as member 2, which matches their places here. Keep the spouse first and the mother
  // second.
  return [
    member('Vivek', 'Spouse', '1988-11-02', {
      BloodGroupID: 'O+',
      ContactNo: '9822041177',
      Address: 'Flat 12, Green Meadows',
      FamilyMemberInOrg: false,
      RelativeInOrg: true,
      RelativeEmpCode: 'E1002',
      GainFullyEmployed: 'Yes',
      GainFullyEmpDate: '2014-07-01',
      OrganizationName: 'Deccan Motors',
      GainDesignation: 'Buyer',
      DisabledDifferentlyabled: 'No',
      IsAutisticChild: false,
      DeathFlag: 'No',
      UploadedDocument: 'marriage certificate.pdf',
    }),
    mother('Radha'),
    member('Aditya', 'Son', '2015-04-05', {
      IsDependant: true,
      IsEducationAllowance: true,
      schoolCurriculum: 'CBSE',
      school: 'Riverside Public School',
      educationStage: 'Secondary',
      schoolGrade: 'Grade 6',
      EducationEffectiveDate: addDays(today, -200),
    }),
  ]
}

/**
 * Shared by the shown section and `members`, so that both stand for the same section 253 and a
 * record made under one is found under the other.
 */
const common = { id: 253, tabId: 5, code: 'FamilyDetails', name: 'Family members', rowsBy: 'FirstName', seed }

/** All that is kept of a member. What is asked only after some answers may come empty. */
const members: Section = {
  ...common,
  fields: [...shownFields, ...educationFields, ...accountFields, ...storedBankFields].map(one => ({
    ...one,
    mandatoryFlag: alwaysAsked.includes(one.fieldCode),
    control: truthValues.includes(one.fieldCode) ? 'chk' : one.control,
  })),
}

/** A person's approved family, with all that is kept in `values`. */
export const membersOf = (company: Company, person: Person) =>
  recordsOf(company, person, members).map(({ id, values }) => ({
    id: Number(id),
    name: `${values.FirstName} ${values.LastName}`,
    relation: String(values.FamilyRelationID),
    born: String(values.DateofBirth),
    isDependant: !!values.IsDependant,
    values,
  }))

/**
 * Builds a list whose entries each belong to an entry of the list above. Ids are the parent's
 * position times ten plus the entry's own: Grade 6, first in the second group, gets 21 and within
 * 2. A group has room for ten entries, as an eleventh in the first group would also get 21. The
 * groups must stand in the order of the parent list.
 */
const within = (byEntryAbove: string[][]) =>
  byEntryAbove.flatMap((names, above) =>
    names.map((description, index) => ({ id: (above + 1) * 10 + index + 1, description, within: above + 1 })),
  )

const grades = (...numbers: number[]) => numbers.map(number => `Grade ${number}`)

/**
 * Registers the form and its lists for a company. The masters FamilyRelation and BankID must be
 * there already, because two lists are derived from them.
 */
export function setUpMembers(company: Company) {
  // Elsewhere the account fields are not shown, though `members` still has them, so there they go
  // out empty.
  const accounts = company.code === 'AMBRA' ? [...accountFields, ...bankFields] : []
  sectionsOf(company).push({ ...common, fields: [...shownFields, ...accounts] })
  const masters = mastersOf(company)
  // Each key is the code of a field or an education list, as idOf and entriesOf look lists up by
  // that code. BankName is BankID without two of its entries, and readBanks refuses an account in
  // a bank that is left out.
  Object.assign(masters, {
    FamilyRelationID: masters.FamilyRelation,
    GainFullyEmployed: coded('Yes', 'No'),
    DisabledDifferentlyabled: coded('Yes', 'No'),
    DeathFlag: coded('Yes', 'No'),
    BankName: masters.BankID!.filter(({ id }) => id !== 110 && id !== 2090),
    schoolCurriculum: numbered('CBSE', 'State board'),
    school: within([['Riverside Public School', 'Hillview Academy'], ['Sahyadri Vidyalaya']]),
    educationStage: numbered('Primary', 'Secondary', 'Higher secondary'),
    schoolGrade: within([grades(1, 2, 3, 4, 5), grades(6, 7, 8, 9, 10), grades(11, 12)]),
  })
}

/** A list goes out by its entry's id, 0 for none, and a date with its day first. */
function written(company: Company, values: Values) {
  // The numbered bank fields are left out of the member's row because banksOf sends them as rows
  // of their own in Table3.
  const pairs = members.fields
    .filter(({ fieldCode }) => !storedBankFields.some(one => one.fieldCode === fieldCode))
    .map(({ fieldCode, control, isDateControl }) => {
      // A field without an answer becomes null, so each row has the same keys. A false answer
      // stays false.
      const value = values[fieldCode] ?? null
      if (control === 'ddl') return [fieldCode, idOf(company, fieldCode, value)]
      return [fieldCode, value && isDateControl ? dashed(String(value)) : value]
    })
  // The relation goes out twice: its id under FamilyRelationID, from the pairs, and its wording,
  // such as Son, under FamilyRelation.
  return { ...Object.fromEntries(pairs), FamilyRelation: values.FamilyRelationID }
}

/**
 * From the TransType asked for to the master to read and, for a dependent list, the body field
 * that has the id chosen in the list above.
 */
const educationLists: Record<string, [master: string, above?: string]> = {
  GetCurriculum: ['schoolCurriculum'],
  GetSchoolByCurriculumId: ['school', 'CurriculumID'],
  EduStage: ['educationStage'],
  GetGradeByEduStageId: ['schoolGrade', 'EduStageId'],
}

/**
 * Counts the members with an education allowance, leaving out the one being saved. Where two
 * children claim, saving one of them again counts 1 and passes, while a third child counts 2 and
 * is refused.
 */
const claimsBeside = (company: Company, person: Person, familyId?: Id) =>
  withAdded(company, person, members).filter(
    ({ id, values }) => !isSameId(id, familyId) && values.IsEducationAllowance,
  ).length

export const core: Answers['core'] = {
  getFamilyDetails({ company, person }) {
    const all = withAdded(company, person, members)
    // Table1 has the members, Table3 their other bank accounts, tied to them by familyid, and
    // Table4 the allowance limits, with the ages packed as "4|18".
    return {
      Table1: all.map(({ id, values }) => ({
        FamilyId: Number(id),
        IsActionable: isActionable(company, person, members, id),
        ...written(company, values),
      })),
      Table3: all.flatMap(({ id, values }) =>
        banksOf(company, values).map(bank => ({ familyid: Number(id), ...bank })),
      ),
      Table4: [
        { type: 'EducationAllowanceAgeLimit', description: `${lowestAge}|${highestAge}` },
        { type: 'MaxAllowedEduAllowance', description: String(mostChildren) },
      ],
    }
  },
  getFamilyMaster: ({ company }) => ({
    Table1: entriesOf(company, 'CountryId').map(({ id, description }) => {
      // The same number serves as the least and the greatest length, so a PIN code has exactly six
      // digits, except for Nepal, where null sets no length.
      const digits = description === 'Nepal' ? null : '6'
      return { ID: id, Description: description, MaxPinCode: digits, MinPinCode: digits }
    }),
  }),
  generalDetails({ company, person, body }) {
    // The count has to be answered before the lookup below, which would refuse it as an unknown
    // list.
    if (body.TransType === 'GetEduAllowanceChildCount')
      return { Table1: [{ ChildCount: claimsBeside(company, person) }] }
    const [master, above] = educationLists[body.TransType] ?? refuse('There is no such list.')
    // A top list is given whole, a dependent one filtered by its parent: EduStageId 2 gives Grade
    // 6 to Grade 10. If the parent's id is not sent, Number yields NaN, which equals nothing, and
    // the list comes back empty.
    return {
      Table1: entriesOf(company, master)
        .filter(({ within }) => !above || within === Number(body[above]))
        .map(({ id, description }) => ({ ID: id, Description: description })),
    }
  },
}

/**
 * Refuses an allowance unless the member is a dependent son or daughter of 4 to 18 whose claim
 * keeps within the limit. It compares the relation by its wording and needs a date of birth, so it
 * runs after the values are read and found complete.
 */
function checkAllowance({ company, person, body }: Asking, values: Values) {
  const age = ageOf(String(values.DateofBirth), todayOf(company))
  const isChild = ['Son', 'Daughter'].includes(String(values.FamilyRelationID))
  if (!isChild || !values.IsDependant || age < lowestAge || age > highestAge)
    refuse('The education allowance is not due for this member.')
  if (claimsBeside(company, person, body.familyId) >= mostChildren)
    refuse('The education allowance is claimed for enough children.')
}

/**
 * The common end of a save and a delete, where null values stand for a delete. The approver is
 * checked first, so that a refusal leaves no change behind.
 */
function request({ company, person, body }: Asking, values: Values | null) {
  checkApproverType(person, members, body.approverTypeID)
  const waits = requestChange(company, person, members, { id: body.familyId, values })
  return { code: 1, sendForApproval: waits ? 'Yes' : 'No' }
}

export const microService: Answers['microService'] = {
  saveFamilyDetails(asking) {
    const { company, person, body } = asking
    const values = readKeyValue(company, person, members, body.keyValue)
    // Stops at the first field that is empty, in the order of alwaysAsked, and names it by its
    // code, as in "PinCode is missing."
    const lacking = alwaysAsked.find(code => !values[code])
    if (lacking) refuse(`${lacking} is missing.`)
    if (values.IsEducationAllowance) checkAllowance(asking, values)
    // The accounts are spread last and cover all three places, so a sent list replaces the stored
    // one entirely and an empty list clears it. When otherBanks is not sent, no bank field is
    // added here.
    return request(asking, { ...values, ...(body.otherBanks && readBanks(company, body.otherBanks)) })
  },
  deleteFamilyMemDetails: asking => request(asking, null),
  // Looks for the text in name and code joined by a space, ignoring case, so "e1002" finds the
  // employee with code E1002.
  getFamilyEmployeeList: ({ company, query: { searchText = '' } }) =>
    company.people
      .map(one => ({ employeeCode: one.code, employeeName: nameOf(one), designation: one.designation }))
      .filter(one =>
        `${one.employeeName} ${one.employeeCode}`.toLowerCase().includes(searchText.toLowerCase()),
      ),
}

/**
 * The name must stay equal to the UploadedDocument of the seeded spouse, or that record would
 * point to a document that isn't here.
 */
export const files = samples('marriage certificate.pdf')
