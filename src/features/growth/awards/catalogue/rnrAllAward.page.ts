/*
 * Opens the shared catalogue on all awards, without the date filter.
 */
import { AwardCatalogue } from './awardCatalogue'

export default class RnrAllAward extends AwardCatalogue {
  protected readonly isWall = false
}
