import { NominationDetails } from './nominationDetails'

declare global {
  interface Pages {
    rnrNomineeDetailsLayout: RnrNomineeDetailsLayout
  }
}

export default class RnrNomineeDetailsLayout extends NominationDetails {}
