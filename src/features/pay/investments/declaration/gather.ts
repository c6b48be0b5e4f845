import { type Declaration, figureNames, housingLoan, type Lender } from '../records'
import { lendersOf, typesOf } from './draft'

const lenderFields = ['LenderName', 'LAmount', 'LenderPan', 'LenderType', 'LenderAddress'] as const

/** One text for each field, with the lenders' values between "^". */
export function lenderLists(typeId: string, lenders: Lender[]) {
  const fields = typeId === housingLoan ? [...figureNames, ...lenderFields] : lenderFields
  return Object.fromEntries(fields.map(field => [field, lenders.map(lender => lender[field]).join('^')]))
}

/** The declaration as the service takes it. */
export const gathered = (declaration: Declaration) => ({
  Declarations: typesOf(declaration)
    .filter(type => type.InvestmentTypeId)
    .map(({ InvestmentTypeId, sentId, SectionId, DeclaredAmount, OptionNo }) => ({
      InvestmentTypeId: sentId,
      SectionId,
      DeclaredAmount,
      OptionNo,
      ...lenderLists(InvestmentTypeId, lendersOf(declaration, InvestmentTypeId)),
    })),
  ...declaration.form12B,
})
