/*
 * Fits the shared lenders sheet to housing loans. The subject supplies the title, the type id and
 * the section's types as figures, and factsOf picks the amounts listed for a lender: rent,
 * municipal taxes and interest.
 */
import { t } from '#frame/view'
import { money } from '#ui/money'
import { housingLoan, type InvestmentSection, type Lender } from '../records'
import { lenderTypeName } from './lenders'
import { LendersSheet } from './lendersSheet'

declare global {
  interface Popups {
    addSecondLenderPopupView: AddSecondLender
  }
}

/** The lenders of a housing loan, each with the figures of the section. */
export default class AddSecondLender extends LendersSheet<{ dataModel: InvestmentSection }> {
  protected get subject() {
    return {
      title: t('Housing loan lenders'),
      typeId: housingLoan,
      figures: this.options.dataModel.investmentTypes,
    }
  }

  protected factsOf(lender: Lender) {
    return {
      Type: lenderTypeName(lender),
      'Annual Rent': money(lender.A),
      'Municipal taxes': money(lender.B),
      Interest: money(lender.F),
    }
  }
}
