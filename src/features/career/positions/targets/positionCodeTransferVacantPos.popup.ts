import { t } from '#frame/view'
import { PositionList, type PositionListOptions } from './positionList'
import type { TargetPosition } from './targets.server'

/** The vacant positions to which an employee can be transferred. */
export default class PositionCodeTransferVacantPos extends PositionList<
  PositionListOptions & { positions: TargetPosition[] }
> {
  override render() {
    return this.frame(t('Vacant positions'), this.rows(this.options.positions))
  }
}
