import { checkPan } from '#base/checks'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { figureNames, housingLoan, type InvestmentType, type Lender } from '../records'
import { isComputed, withFormulas } from './formula'

const lenderTypes: Record<string, string> = {
  0: 'Financial Institute (Other than Employer)',
  1: 'Employer',
  2: 'Others',
}

export const lenderTypeChoices = () =>
  Object.entries(lenderTypes).map(([value, label]) => ({ value, label: t(label) }))

export const lenderTypeName = ({ LenderType }: Lender) =>
  lenderTypeChoices().find(({ value }) => value === LenderType)?.label ?? ''

/** "^" stands between the lenders on their way to the service. */
const separatorFault = (typed: string) => typed.includes('^') && 'The character ^ cannot be used here.'

export const lenderFaults = ({ LenderName, LenderAddress, LenderPan, LenderType }: Lender) => ({
  LenderName: LenderName.trim() ? separatorFault(LenderName) : "Please enter the lender's name.",
  LenderAddress: LenderAddress.trim() ? separatorFault(LenderAddress) : "Please enter the lender's address.",
  LenderPan: checkPan(LenderPan).result && textMessages.messageSubject.ValidPanCard,
  LenderType: !Object.hasOwn(lenderTypes, LenderType) && "Please select the lender's type.",
})

/** The lender as it is kept: trimmed, and with the formula fields of these types computed. */
export function completed(typed: Lender, types: InvestmentType[] = []): Lender {
  const values = withFormulas(
    types,
    figureNames.map(name => typed[name]),
  )
  return {
    ...typed,
    ...Object.fromEntries(figureNames.map((name, index) => [name, values[index] ?? typed[name]])),
    LenderName: typed.LenderName.trim(),
    LenderAddress: typed.LenderAddress.trim(),
  }
}

/** What the section has already, for its first lender; the interest is each lender's own. */
export const rentAndTaxes = (types: InvestmentType[] = []): Partial<Lender> =>
  Object.fromEntries(
    figureNames.flatMap((name, index) => {
      const type = types[index]
      return type && !isComputed(type) && type.InvestmentTypeId !== housingLoan
        ? [[name, type.DeclaredAmount]]
        : []
    }),
  )
