import {
  asIs,
  both,
  count,
  id,
  keeping,
  list,
  map,
  named,
  optional,
  type Read,
  record,
  rowsWith,
  shownText,
  text,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { amount, zero } from '#ui/money'
import { amountText } from './service'

/** The sections that the app treats in a way of their own. */
export const sectionIds = { rent: 2, previousEmployer: 4, houseProperty: 7 }

/** The type whose lenders are those of a housing loan. */
export const housingLoan = '72'

/** The code of the type that is proved by a travel voucher. */
export const voucherCode = 'LTCLTA'

export const option = record({
  OptionNo: text,
  OptionValue: text,
  OptionText: text,
  /** Number and value as they came, for what is sent. */
  sentNo: named('OptionNo', id),
  sentValue: named('OptionValue', id),
})

/** Not every service tells these: what it leaves out is no empty value. */
const isTold = (name: string) => named(name, value => value !== undefined)

export const investmentType = record({
  InvestmentTypeId: text,
  sentId: named(
    'InvestmentTypeId',
    map(asIs, id => id ?? ''),
  ),
  SectionId: count,
  InvestmentDesc: shownText,
  Invest_Type_Code: text,
  /** "F": computed by `Formula`. "Z": takes no document, and `Formula` "1" says that the employee isn't eligible. */
  FieldType: map(text, kind => kind.toUpperCase()),
  Formula: text,
  LimitPanCompulsory: yes,
  /** Who is paid: "0" a landlord, "1" lenders. */
  LenderForm: text,
  DeclaredAmount: amountText,
  isAmountTold: isTold('DeclaredAmount'),
  MaxLimit: amount,
  OptionNo: text,
  isOptionTold: isTold('OptionNo'),
  OptionsList: rowsWith('OptionNo', option),
})
export type InvestmentType = Read<typeof investmentType>

const total = map(amount, value => value ?? zero)

const section = record({
  SectionId: count,
  SectionName: shownText,
  SectionTentativeLimit: amount,
  totalDeclaredValue: total,
  totalSubmittedValue: total,
  totalVerifiedValue: total,
  investmentTypes: list(investmentType),
})
export type InvestmentSection = Read<typeof section>

export const landlordFields = { LandlordName: text, LandlordAddress: text, LandlordPan: text }
const landlord = record(landlordFields)
export type Landlord = Read<typeof landlord>

/** A housing loan's lender holds the values of its section's types under these names, by position. */
export const figureNames = ['A', 'B', 'C', 'D', 'E', 'F', 'G'] as const

export const lender = record({
  InvestmentTypeId: text,
  LenderName: text,
  LenderAddress: text,
  LenderPan: text,
  LenderType: text,
  LAmount: amountText,
  A: amountText,
  B: amountText,
  C: amountText,
  D: amountText,
  E: amountText,
  F: amountText,
  G: amountText,
})
export type Lender = Read<typeof lender>

/** Only DD/MM/YYYY is a date here; '' for anything else. */
export const storedDay = map(text, written =>
  written.split('/').length === 3 ? (day('DD/MM/YYYY')(written) ?? '') : '',
)

const wholeNumber = map(text, written => written.match(/^\s*(-?\d+)/)?.[1] ?? '')

/** What the proof form lets the user enter, under the service's names. */
export const enteredProof = record({
  DeclaredAmount: amountText,
  PolicyNumber: text,
  PossesionDate: storedDay,
  LoanSanctionDate: storedDay,
  OptionNo: text,
  DiseaseID: text,
  SharePercentage: text,
  ...landlordFields,
  ReceiptNumber: text,
  InvoiceDate: storedDay,
  SupplierName: text,
  SupplierGSTno: text,
  Goodspurchased: text,
  Othersifany: text,
  BaseAmt: wholeNumber,
  GSTRate: wholeNumber,
  PaymentMode: text,
  PaymentDate: storedDay,
  noofperson: wholeNumber,
  AnnualRent: amountText,
  MunicipalTax: amountText,
  FirstLenderInterest: amountText,
  SecondLenderInterest: amountText,
  IsFlagged: yes,
})

const storedProof = keeping(
  record({
    ProofEntryId: text,
    sentId: named('ProofEntryId', asIs),
    InvestmentTypeId: text,
    InvestmentName: shownText,
    PreviousEmployerAmounts: text,
    Answers: list(record({ DQ_ID: text, Answer: text })),
    File_Path: text,
    RentedAddressPath: text,
  }),
)

export const proofEntry = both(
  storedProof,
  map(enteredProof, entered => ({ entered })),
)
export type ProofEntry = Read<typeof proofEntry>

const investmentBatch = record({
  BatchNo: text,
  Status: text,
  SubmittedOn: storedDay,
  Entries: list(proofEntry),
})
export type Batch = Read<typeof investmentBatch>

export const declaration = record({
  collectionData: list(section),
  EmployeeDetails: record({ EmpName: text, PanNo: text, Tax: text, NetSal: text, FinYear: text }),
  Lenders: list(lender),
  form12B: optional(landlord),
  allInvestmentTypesForDropDown: rowsWith(
    'InvestmentTypeId',
    record({ InvestmentName: shownText, InvestmentTypeId: text, SectionId: count }),
  ),
  savedProofEntry: rowsWith('ProofEntryId', proofEntry),
  Batches: list(investmentBatch),
  isNewTaxRegime: yes,
  /** The company's own words for refusing proofs under the new tax regime. */
  proofSubmissionMessage: text,
})
export type InvestmentDeclaration = Read<typeof declaration>
