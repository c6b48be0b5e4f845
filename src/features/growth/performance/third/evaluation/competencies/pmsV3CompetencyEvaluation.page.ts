import { showPopup } from '#frame/popups'
import type { Id } from '#server/read'
import { Assessment } from '../../../competencies/assessment'
import { isAtAddress, openedSheet } from '../../openSheet'

/** The competencies as a step of their own, reached from the third generation's lists. */
export default class PmsV3CompetencyEvaluation extends Assessment {
  protected override readonly list = 'pmsV3dashboard'

  protected override opened() {
    return openedSheet(this, isAtAddress)
  }

  protected override async askForComment(competencyId: Id, comment: string | undefined) {
    return (await showPopup('pmsV3Comment', { source: 'competencyRating', competencyId, comment }))?.text
  }
}
