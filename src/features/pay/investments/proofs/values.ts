import { writeDay } from '#base/days'
import type { Read } from '#server/read'
import { enteredProof, type ProofEntry, storedDay } from '../records'
import { houseFields, houseProperty, positive } from './houseProperty'
import type { Shape } from './shape'
import { gstTotals, otherGoods } from './voucher'

/** What the proof form holds. `OptionNo` is the option's number, also for rent. */
export interface ProofValues extends Read<typeof enteredProof> {
  /** By the question's id. */
  answers: Record<string, string>
  previousEmployer: string[]
  /** The GST percent that the totals on the screen stand for: a wrong or cleared one leaves them as they were. */
  shownRate: string
}

/** The stored paths of an entry's documents; '' for none. */
export interface ProofDocuments {
  proof: string
  address: string
}

export const emptyProof: ProofValues = {
  ...enteredProof({}),
  answers: {},
  previousEmployer: [],
  shownRate: '',
}

/** For rent the service keeps the option's value in the place of its number. */
const optionKey = ({ kind }: Shape) => (kind === 'rent' ? 'OptionValue' : 'OptionNo')

/** What was left empty is kept as 0; to type into that 0 would add to it. */
const typedAgain = (figure: string) => (Number(figure) === 0 ? '' : figure)

/** A choice that the type no longer offers is none. */
const declaredOption = ({ type, options }: Shape) => ({
  OptionNo: options.find(({ OptionNo }) => OptionNo === type.OptionNo)?.OptionNo ?? '',
})

/** What the form starts with, for a new entry or a stored one. */
export function proofValues(shape: Shape, entry?: ProofEntry): ProofValues {
  if (!entry)
    return {
      ...emptyProof,
      ...shape.knownRent,
      ...(shape.kind === 'rent' && declaredOption(shape)),
      ...(shape.kind === 'previousEmployer' && { previousEmployer: [shape.type.DeclaredAmount] }),
    }
  const { entered, Answers, PreviousEmployerAmounts } = entry
  const known = shape.knownRent ?? emptyProof
  const option = shape.options.find(one => one[optionKey(shape)] === entered.OptionNo)
  const answers = shape.questions.map(({ DQ_ID, QuestionType }) => {
    const answer = Answers.find(one => one.DQ_ID === DQ_ID)?.Answer ?? ''
    return [DQ_ID, QuestionType === 'date' ? storedDay(answer) : answer]
  })
  return {
    ...entered,
    DeclaredAmount: (shape.isAmountReadOnly && option?.OptionValue) || entered.DeclaredAmount,
    OptionNo: option?.OptionNo ?? '',
    LandlordName: entered.LandlordName || known.LandlordName,
    LandlordAddress: entered.LandlordAddress || known.LandlordAddress,
    LandlordPan: entered.LandlordPan || known.LandlordPan,
    ...Object.fromEntries(houseFields.map(name => [name, typedAgain(entered[name])])),
    answers: Object.fromEntries(answers),
    previousEmployer: PreviousEmployerAmounts.split(',').map(typedAgain),
    shownRate: entered.GSTRate,
  }
}

const sentDay = (day: string) => writeDay(day, 'DD/MM/YYYY')

function voucherFields(values: ProofValues) {
  const { SupplierGSTno, Goodspurchased, BaseAmt, GSTRate, PaymentMode, noofperson } = values
  const { gst, total } = gstTotals(BaseAmt, GSTRate)
  return {
    DeclaredAmount: total.toFixed(),
    ReceiptNumber: values.ReceiptNumber.trim(),
    InvoiceDate: sentDay(values.InvoiceDate),
    SupplierName: values.SupplierName.trim(),
    SupplierGSTno,
    Goodspurchased,
    Othersifany: Goodspurchased === otherGoods ? values.Othersifany.trim() : '',
    BaseAmt,
    GSTRate,
    GSTAmt: gst.toFixed(),
    PaymentMode,
    PaymentDate: sentDay(values.PaymentDate),
    noofperson,
  }
}

function fieldsOfKind(shape: Shape, values: ProofValues, documents: ProofDocuments) {
  switch (shape.kind) {
    case 'voucher':
      return voucherFields(values)
    case 'previousEmployer':
      return {
        PreviousEmployerAmounts: shape.previousEmployerFields
          .map((_, at) => values.previousEmployer[at] || '0')
          .join(','),
      }
    case 'houseProperty':
      return {
        DeclaredAmount: houseProperty(values).net.toFixed(),
        ...Object.fromEntries(houseFields.map(name => [name, positive(values[name]).toFixed()])),
      }
    case 'rent':
      return {
        DeclaredAmount: values.DeclaredAmount,
        LandlordName: values.LandlordName.trim(),
        LandlordAddress: values.LandlordAddress.trim(),
        LandlordPan: values.LandlordPan.trim(),
        RentedAddressPath: documents.address,
      }
    case 'plain':
      return { DeclaredAmount: values.DeclaredAmount }
  }
}

/** The entry as the service takes it: only what its form shows. */
export const proofEntryOf = (shape: Shape, values: ProofValues, documents: ProofDocuments) => ({
  InvestmentTypeId: shape.type.sentId,
  SectionId: shape.section,
  ...fieldsOfKind(shape, values, documents),
  PolicyNumber: shape.hasPolicyNumber ? values.PolicyNumber.trim() : undefined,
  PossesionDate: shape.hasPossessionDate ? sentDay(values.PossesionDate) : undefined,
  LoanSanctionDate: shape.hasLoanSanctionDate ? sentDay(values.LoanSanctionDate) : undefined,
  SharePercentage: shape.hasShare ? String(Number.parseFloat(values.SharePercentage)) : undefined,
  OptionNo: shape.options.find(option => option.OptionNo === values.OptionNo)?.[
    shape.kind === 'rent' ? 'sentValue' : 'sentNo'
  ],
  DiseaseID: shape.diseases.find(disease => disease.ID === values.DiseaseID)?.sentId,
  Answers: shape.questions.map(({ DQ_ID, sentId, QuestionType }) => {
    const answer = values.answers[DQ_ID] ?? ''
    return { DQ_ID: sentId, Answer: QuestionType === 'date' ? sentDay(answer) : answer }
  }),
  File_Path: documents.proof,
  IsFlagged: values.IsFlagged,
})
