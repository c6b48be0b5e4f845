import { asGiven } from '#server/read'
import {
  figureNames,
  housingLoan,
  type InvestmentDeclaration,
  type InvestmentType,
  type Lender,
} from '../records'
import { lendersOf, typesOf } from './draft'
import { isComputed } from './formula'

const lenderFields = ['LenderName', 'LAmount', 'LenderPan', 'LenderType', 'LenderAddress'] as const

/** One text for each field, with the lenders' values between "^". */
export function lenderLists(typeId: string, lenders: Lender[]) {
  const fields = typeId === housingLoan ? [...figureNames, ...lenderFields] : lenderFields
  return Object.fromEntries(fields.map(field => [field, lenders.map(lender => lender[field]).join('^')]))
}

/** An amount that is neither told nor entered stays as the service has it. */
function sentAmount(type: InvestmentType) {
  const { DeclaredAmount, isAmountTold } = type
  const isEntered = isComputed(type) ? Number(DeclaredAmount) : DeclaredAmount
  return isAmountTold || isEntered ? DeclaredAmount : undefined
}

function sentOption({ OptionNo, OptionsList, isOptionTold }: InvestmentType) {
  const offered = OptionsList.map(({ sentNo }) => sentNo)
  return isOptionTold || OptionNo ? asGiven(OptionNo, offered) : undefined
}

/** The declaration as the service takes it. */
export const gathered = (declaration: InvestmentDeclaration) => ({
  Declarations: typesOf(declaration)
    .filter(type => type.InvestmentTypeId)
    .map(type => ({
      InvestmentTypeId: type.sentId,
      SectionId: type.SectionId,
      DeclaredAmount: sentAmount(type),
      OptionNo: sentOption(type),
      ...lenderLists(type.InvestmentTypeId, lendersOf(declaration, type.InvestmentTypeId)),
    })),
  ...declaration.form12B,
})
