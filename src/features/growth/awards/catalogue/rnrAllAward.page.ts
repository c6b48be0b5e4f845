import { AwardCatalogue } from './awardCatalogue'

declare global {
  interface Pages {
    rnrAllAward: RnrAllAward
  }
}

export default class RnrAllAward extends AwardCatalogue {
  protected readonly isWall = false
}
