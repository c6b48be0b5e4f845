import { AwardCatalogue } from './awardCatalogue'

declare global {
  interface Pages {
    rnrAwardWinners: RnrAwardWinners
  }
}

export default class RnrAwardWinners extends AwardCatalogue {
  protected readonly isWall = true
}
