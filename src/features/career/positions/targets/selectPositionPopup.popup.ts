import { t } from '#frame/view'
import { Fetched } from '#ui/states'
import { PositionList, type PositionListOptions } from './positionList'
import { loadToPositionCode, type TargetQuestion } from './targets.server'

/** Opens at once, and reads the positions that a kind of assignment offers. */
export default class SelectPositionPopup extends PositionList<
  PositionListOptions & { question: TargetQuestion }
> {
  private positions = new Fetched(this, () => loadToPositionCode(this.options.question))

  override render() {
    return this.frame(
      t('Select position'),
      this.positions.show(all => this.rows(all)),
    )
  }
}
