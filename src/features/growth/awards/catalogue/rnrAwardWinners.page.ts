import { AwardCatalogue } from './awardCatalogue'

declare global {
  interface Pages {
    rnrAwardWinners: RnrAwardWinners
  }
}

/** The wall of fame. */
export default class RnrAwardWinners extends AwardCatalogue {
  protected readonly isWall = true
}
