// What can be declared. Amounts are whole rupees.
import type { Person } from '#suite/company'

/**
 * One kind of amount that can be declared. Amounts, options and proofs refer to it by id alone.
 */
export interface InvestmentType {
  /**
   * Must be unique across all sections, because findType looks it up without knowing the section.
   */
  id: number
  /**
   * Some rules go by this text: isClosedTo looks for "LTCLTA", and the list of diseases comes only
   * with "medspedeis".
   */
  code: string
  name: string
  /**
   * Passed to the app as MaxLimit; declaredIn adds up amounts without applying it.
   */
  max?: number
  /** Computes the amount from other types of the section. */
  formula?: string
  /**
   * Either value makes the PAN compulsory. "lender" also asks for the lender form, and "landlord"
   * adds the declared landlord to the proof form's settings.
   */
  payee?: 'landlord' | 'lender'
  /** Numbered from 1. */
  options?: [text: string, value: number][]
  /** The optional fields of its proof form. */
  fields?: ('PolicyNumber' | 'PossesionDate' | 'SharePercentage' | 'paymentdate')[]
}

export interface Section {
  /**
   * Not the place in the list: the section with id 2 comes first. checkRegime names section 4 by
   * this id.
   */
  id: number
  name: string
  /**
   * Covers the section as a whole. It is passed on beside the declared sum, which may be higher.
   */
  limit?: number
  /** Its name in the tax simulator; a section without one doesn't lower the tax. */
  relief?: string
  types: InvestmentType[]
}

/**
 * Shared by the types for a dependant's and for one's own disability, so a change here affects
 * both.
 */
const disability: InvestmentType['options'] = [
  ['Disability of 40 % or more', 75_000],
  ['Severe disability, 80 % or more', 125_000],
]

/**
 * The app gets the sections in this order. Within house property, NetIncome must stay the last
 * type with a formula, since declaredIn takes that one as the section's result. Braces in a
 * formula hold the ids of other types. With rent of 200,000, taxes of 20,000 and interest of
 * 150,000, type 46 is 180,000, type 47 is 54,000, type 48 is 126,000 and type 73 is -24,000, which
 * reliefsOf reports as a loss of 24,000.
 */
export const sections: Section[] = [
  {
    id: 2,
    name: 'House rent paid',
    limit: 120_000,
    relief: 'HouseRent',
    types: [
      {
        id: 1,
        code: 'HRA',
        name: 'Rent paid in the year',
        payee: 'landlord',
        options: [
          ['Metro', 50],
          ['Non Metro', 40],
        ],
      },
    ],
  },
  {
    id: 1,
    name: 'Savings and insurance (80C)',
    limit: 150_000,
    relief: 'Section80C',
    types: [
      { id: 11, code: 'LIC', name: 'Life insurance premium', max: 150_000, fields: ['PolicyNumber'] },
      { id: 12, code: 'PPF', name: 'Public provident fund', max: 150_000 },
      { id: 13, code: 'Tuition', name: 'Tuition fees' },
      {
        id: 14,
        code: 'HLPrincipal',
        name: 'Housing loan principal',
        max: 150_000,
        fields: ['PossesionDate', 'SharePercentage'],
      },
    ],
  },
  {
    id: 3,
    name: 'Health insurance (80D)',
    limit: 25_000,
    relief: 'Section80D',
    types: [
      { id: 21, code: 'Mediclaim', name: 'Health insurance premium', max: 25_000, fields: ['PolicyNumber'] },
    ],
  },
  {
    id: 5,
    name: 'Disability and illness',
    limit: 350_000,
    relief: 'Disability',
    types: [
      {
        id: 31,
        code: 'MedHandDep',
        name: 'Dependant with a disability (80DD)',
        max: 75_000,
        options: disability,
      },
      { id: 32, code: 'PerPhyDis', name: 'Own disability (80U)', max: 75_000, options: disability },
      {
        id: 33,
        code: 'medspedeis',
        name: 'Treatment of a specified disease (80DDB)',
        max: 40_000,
        options: [
          ['Patient below 60', 40_000],
          ['Senior citizen', 100_000],
        ],
      },
    ],
  },
  {
    id: 6,
    name: 'Interest on loans',
    limit: 350_000,
    relief: 'LoanInterest',
    types: [
      { id: 51, code: '80eeb', name: 'Electric vehicle loan (80EEB)', max: 150_000, payee: 'lender' },
      { id: 52, code: 'ADD80EE', name: 'First home loan (80EE)', max: 50_000 },
      { id: 53, code: 'ADD80EEA', name: 'Affordable housing loan (80EEA)', max: 150_000 },
    ],
  },
  {
    id: 7,
    name: 'House property',
    limit: 200_000,
    relief: 'HouseProperty',
    types: [
      { id: 44, code: 'AnnualRent', name: 'Annual rent' },
      { id: 45, code: 'MunicipalTax', name: 'Municipal taxes' },
      { id: 46, code: 'GrossValue', name: 'Gross annual value', formula: '{44}|-|{45}' },
      { id: 47, code: 'Repairs', name: 'Repairs', formula: '{46}|*|30|/|100' },
      { id: 48, code: 'AnnualValue', name: 'Annual value', formula: '{46}|-|{47}' },
      { id: 72, code: 'HLInterest', name: 'Interest on the housing loan', payee: 'lender' },
      { id: 73, code: 'NetIncome', name: 'Net income or loss', formula: '{48}|-|{72}' },
    ],
  },
  {
    id: 8,
    name: 'Leave travel',
    limit: 36_000,
    relief: 'LeaveTravel',
    types: [{ id: 61, code: 'LTCLTA', name: 'Leave travel voucher', max: 36_000, fields: ['paymentdate'] }],
  },
  {
    id: 4,
    name: 'Previous employer',
    types: [{ id: 41, code: 'PrevEmp', name: 'Income from the previous employer' }],
  },
]

/**
 * Each type is a copy, but its section is the original object. Compare types by id, therefore,
 * while sections can be compared directly.
 */
export const allTypes = sections.flatMap(section => section.types.map(type => ({ ...type, section })))

/** E1002 has used up the leave travel scheme. */
export const isClosedTo = ({ code }: InvestmentType, person: Person) =>
  code === 'LTCLTA' && person.code === 'E1002'

/**
 * Ids are compared as text because requests may send either form: 41 and "41" find the same type.
 * An unknown or absent id gives undefined.
 */
export const findType = (id: unknown) => allTypes.find(type => String(type.id) === String(id))

/**
 * OptionNo is what a declaration stores, so 2 for type 1 means "Non Metro". OptionId is ten times
 * the type's id plus the index: type 33 has 330 and 331. With more than ten options, a type would
 * run into the ids of the next.
 */
export const optionsOf = ({ id, options = [] }: InvestmentType) =>
  options.map(([OptionText, OptionValue], index) => ({
    OptionId: 10 * id + index,
    OptionNo: index + 1,
    OptionValue,
    OptionText,
  }))

/**
 * The ID is the place in the list, so a new disease belongs at the end if the others are to keep
 * theirs.
 */
export const diseases = ['Cancer', 'Chronic kidney failure', 'Haemophilia', "Parkinson's disease"].map(
  (DiseaseName, index) => ({ ID: index + 1, DiseaseName }),
)

const notAllowed = 'This deduction is not open to you unless the answer is YES.'

/**
 * Numbers a type's questions from a hundred times its id: type 52 has 5200 to 5203. A yes-or-no
 * question carries the message above unless it is marked as being about the city; dates and
 * amounts carry none.
 */
const asked = (InvestmentTypeId: number, rows: [kind: string, text: string, isOfCity?: true][]) =>
  rows.map(([QuestionType, Question, isOfCity], index) => ({
    DQ_ID: 100 * InvestmentTypeId + index,
    InvestmentTypeId,
    ParentID: null,
    QuestionType,
    Question,
    PopUpMsg: QuestionType === 'RadioButton' && !isOfCity ? notAllowed : null,
  }))

/**
 * Inserting a question shifts the DQ_ID of those after it within the same type. The three amounts
 * of type 41 stand in the order in which previousPayOf reads a proof's figures: salary first, tax
 * deducted third.
 */
export const fieldsAndQuestions = [
  ...asked(52, [
    ['RadioButton', 'Is this the only house that you own?'],
    ['RadioButton', 'Is the loan at most ₹35 lakh?'],
    ['RadioButton', 'Is the house worth at most ₹50 lakh?'],
    ['Date', 'Date of the loan agreement'],
  ]),
  ...asked(53, [
    ['RadioButton', 'Is this the only house that you own?'],
    ['RadioButton', 'Is its stamp duty value at most ₹45 lakh?'],
    ['RadioButton', 'Is the house in a metro city?', true],
    ['Date', 'Date of the loan agreement'],
  ]),
  ...asked(41, [
    ['Amount', 'Gross salary'],
    ['Amount', 'Professional tax'],
    ['Amount', 'Income tax deducted'],
  ]),
]
