import { asGiven } from '#server/read'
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
    .map(({ InvestmentTypeId, sentId, SectionId, DeclaredAmount, OptionNo, OptionsList }) => ({
      InvestmentTypeId: sentId,
      SectionId,
      DeclaredAmount,
      OptionNo: asGiven(
        OptionNo,
        OptionsList.map(({ sentNo }) => sentNo),
      ),
      ...lenderLists(InvestmentTypeId, lendersOf(declaration, InvestmentTypeId)),
    })),
  ...declaration.form12B,
})
