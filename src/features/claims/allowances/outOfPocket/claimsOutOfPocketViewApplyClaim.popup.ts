import ClaimsOutOfPocketView from './claimsOutOfPocketView.popup'

declare global {
  interface Popups {
    claimsOutOfPocketViewApplyClaim: ClaimsOutOfPocketViewApplyClaim
  }
}

/** The same claim, as the list of out-of-pocket claims opens it. */
export default class ClaimsOutOfPocketViewApplyClaim extends ClaimsOutOfPocketView {
  protected override heading = 'Claims Details'
}
