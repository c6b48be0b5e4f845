import { t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { money } from '#ui/money'
import { Fetched } from '#ui/states'
import type { ProofEntry } from '../records'
import { getEmployerAmounts } from './proofs.server'

/** What a proof declares of the previous employer: the entry has only the figures, in the order of their names. */
export default class EmployerAmounts extends View<{ entry: ProofEntry }> {
  private names = new Fetched(this, getEmployerAmounts)

  override render() {
    const { PreviousEmployerAmounts, InvestmentTypeId } = this.options.entry
    const names = this.names.value?.filter(one => one.InvestmentTypeId === InvestmentTypeId)
    return facts(
      PreviousEmployerAmounts.split(',').map((figure, at) => [
        names?.[at]?.Question || `${t('Amount')} ${at + 1}`,
        money(figure),
      ]),
    )
  }
}
