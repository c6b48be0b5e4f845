import ShowEligibilityPopup from '../home/showEligibilityPopup.popup'

declare global {
  interface Popups {
    eligibilityDetails: EligibilityDetails
  }
}

/** What a claimant may claim of one type, for the approver. */
export default class EligibilityDetails extends ShowEligibilityPopup {}
