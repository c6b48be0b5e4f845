/*
 * Provides a sample trip that waits for approval and answers the questions about a trip's
 * itinerary and general details. Both answers look up the request by its id and read one entry of
 * its details.
 */
import { addDays } from '#base/days'
import type { getGeneralTravelInfo, StoredLeg } from '#features/travel/travel.server'
import { requestOf } from '#suite/approvals/approvals'
import { waiting } from '#suite/approvals/waiting'
import { todayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import type { NewRequest } from '#suite/requests'
import type { Answer, Answers } from '#suite/suite'
import type { SentFor } from '#suite/wanted'

/**
 * The name has to be a key of the details that are stored with the request, here itinerary or
 * info.
 */
const ofTrip =
  (name: string): Answer =>
  ({ company, person, body }) =>
    requestOf({ company, person, body: { ID: body.TravelID } }).details[name]

export const travel: Answers['travel'] = {
  getItineraryDataForTravelDesk: ofTrip('itinerary'),
  getGeneralTravelInfo: ofTrip('info'),
}

export function requests(company: Company): NewRequest[] {
  const start = addDays(todayOf(company), 9)
  const itinerary: StoredLeg[] = [
    { from: 'Pune', to: 'Coimbatore', date: start, mode: 'Flight, ₹5,400' },
    { from: 'Coimbatore', to: 'Pune', date: addDays(start, 2), mode: 'Flight, ₹5,100' },
  ]
  const info: SentFor<typeof getGeneralTravelInfo> = {
    purpose: 'Inspection of the new ring frames before delivery',
    project: 'Line 5',
    advance: 12_000,
    stay: 'Two nights, company guest house, ₹3,200',
    cab: 'Taxi from the airport, 11 km, ₹300',
    sponsor: null,
  }
  // The title's total is the sum of the parts above: 5,400 + 5,100 for the flights, 3,200 for the
  // stay and 300 for the taxi make 14,000.
  return [
    waiting(
      company,
      'E1004',
      ['travel', 'Travel'],
      'Trip to Coimbatore, ₹14,000, advance ₹12,000',
      27,
      { itinerary, info },
      { from: start, to: addDays(start, 2) },
    ),
  ]
}
