import { t } from '#frame/view'
import { type ListOptions, PositionList } from './positionList'
import type { TargetPosition } from './targets.server'

declare global {
  interface Popups {
    positionCodeTransferVacantPos: PositionCodeTransferVacantPos
  }
}

export default class PositionCodeTransferVacantPos extends PositionList<
  ListOptions & { positions: TargetPosition[] }
> {
  override render() {
    return this.frame(t('Vacant positions'), this.rows(this.options.positions))
  }
}
