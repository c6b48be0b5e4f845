import { t } from '#frame/view'
import { money } from '#ui/money'
import type { Lender } from '../records'
import { lenderTypeName } from './lenders'
import { LendersSheet } from './lendersSheet'

declare global {
  interface Popups {
    addLenderPopupView: AddLender
  }
}

export default class AddLender extends LendersSheet<{ investmentTypeId: string }> {
  protected get subject() {
    return { title: t('Lenders'), typeId: this.options.investmentTypeId, figures: [] }
  }

  protected factsOf(lender: Lender) {
    return {
      'Loan amount': money(lender.LAmount),
      'Lender Type': lenderTypeName(lender),
    }
  }
}
