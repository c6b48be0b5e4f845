import { AwardCatalogue } from './awardCatalogue'

/** The wall of fame. */
export default class RnrAwardWinners extends AwardCatalogue {
  protected readonly isWall = true
}
