import type {
  ClaimCategory,
  ClaimEligibility,
  TravelMode,
  TravelPurpose,
  Trip,
} from '#features/claims/trips/travelClaims.server'
import type { Sent } from '#suite/sent'
import { type Answers, kept } from '#suite/suite'

/** The trips of each employee, by the employee's code. */
export const tripsOf = kept(() => new Map<string, (Sent<Trip> & { TripStatus: 'Active' | 'Ended' })[]>())

const modes: Sent<TravelMode>[] = [
  { TravelModeID: 1, TravelModeDesc: 'Car', FuelRate: 12 },
  { TravelModeID: 2, TravelModeDesc: 'Bike', FuelRate: 5 },
  { TravelModeID: 3, TravelModeDesc: 'Auto', FuelRate: 15 },
]

const purposes: TravelPurpose[] = [
  { TRAVELPURPOSEID: 1, TRAVELPURPOSEDESC: 'Visit to a customer' },
  { TRAVELPURPOSEID: 2, TRAVELPURPOSEDESC: 'Visit to another plant' },
  { TRAVELPURPOSEID: 3, TRAVELPURPOSEDESC: 'Training' },
]

/** What a claimant agrees to. */
const disclaimers = [
  { id: 1, required: true, disclaimernote: 'I hold the original bills.' },
  { id: 2, required: false, disclaimernote: 'I paid in cash.' },
  { id: 3, required: false, disclaimernote: 'The bills are in my name.' },
]

export const microService: Answers['microService'] = {
  CDConsolidateClaimHomePage: (): { category: Sent<ClaimCategory>[] } => ({
    category: [
      { categoryId: 1, categoryDesc: 'CTC Claims', previousYearApplicable: '1' },
      { categoryId: 2, categoryDesc: 'Non CTC Claims' },
    ],
  }),
  CDGetClaimEligibilityDetails: (): Sent<ClaimEligibility>[] => [
    { claimCode: 'TRANSPORT_TRAVEL_CLAIM_TRIP', claimTypeID: 71, eligibleAmt: 5000 },
  ],
  claim_get_sub_type_ms: () => ({
    claimSubType: [{ claimSubTypeId: 711, claimSubDesc: 'Local trip', disclaimerList: disclaimers }],
  }),
}

export const core: Answers['core'] = {
  claim_travel_mode_master: () => ({ Table1: modes }),
  claim_travel_purpose: () => ({ Table1: purposes }),
  getTrips: ({ company, person, body }) => ({
    DO: {
      Response: [
        (tripsOf(company).get(person.code) ?? []).filter(trip => trip.TripStatus === body.TripStatus),
      ],
    },
  }),
}

export const files: Answers['files'] = {
  'travelclaims/abtesting.json': () =>
    new Blob(
      [
        JSON.stringify({
          claimTypeID: 71,
          eligibility: 5000,
          travelingMode: modes,
          travelPurpose: purposes,
          goodToGo: true,
        }),
      ],
      { type: 'application/json' },
    ),
}
