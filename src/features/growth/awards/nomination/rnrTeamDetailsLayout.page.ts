import { NominationDetails } from './nominationDetails'

declare global {
  interface Pages {
    rnrTeamDetailsLayout: RnrTeamDetailsLayout
  }
}

export default class RnrTeamDetailsLayout extends NominationDetails {}
