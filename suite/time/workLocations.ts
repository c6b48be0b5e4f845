/*
 * Keeps the places where an employee may be assigned to punch: the plant, which everybody has from
 * the day of joining, and those the employee asked for. A location is stored as a GeoConfig
 * request with all its fields in the details, and locationsOf spreads them out again, with the
 * request's current status put last so that it wins.
 */
import { dayOf } from '#base/days'
import type { WorkLocation } from '#features/time/punch/location.server'
import { todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { addRequest, type NewRequest, requestsOf } from '#suite/requests'
import { type Answers, refuse } from '#suite/suite'

const plant = {
  latitude: 18.5204,
  longitude: 73.8567,
  address: 'Plant 2, Shivajinagar, Pune 411005',
}

/**
 * A request needs an end, so one without toDate ends on its first day. The details keep the
 * location as it was sent, and there toDate stays open.
 */
const toRequest = (company: Company, employee: string, location: WorkLocation): NewRequest => ({
  employee,
  module: 'GeoConfig',
  subModule: 'LocationMapping',
  applied: company.now(),
  from: location.fromDate,
  to: location.toDate ?? location.fromDate,
  remark: location.remark,
  details: { ...location },
})

/** The plant, and what the employee asked for. */
export const locationsOf = (company: Company, { code, joined }: Person) => [
  {
    ...plant,
    status: 'Approved',
    fromDate: joined,
    toDate: undefined,
    punchInRestriction: false,
    punchOutRestriction: false,
    radius: 250,
    remark: '',
  },
  ...requestsOf(company)
    .filter(({ module, employee }) => module === 'GeoConfig' && employee === code)
    .map(({ details, status }) => ({ toDate: undefined, ...(details as unknown as WorkLocation), status })),
]

export const microService: Answers['microService'] = {
  getAssignedLocations: ({ company, person }) => ({ locationRequest: locationsOf(company, person) }),
  raiseLocationRequest({ company, person, body }) {
    const { latitude, longitude, address, fromDate } = body as WorkLocation
    // Number.isFinite converts nothing: a coordinate sent as text is refused, while 0 passes,
    // which a plain test for truth would reject.
    if (![latitude, longitude].every(Number.isFinite) || !address || !fromDate)
      return refuse('The location is not complete.')
    addRequest(company, toRequest(company, person.code, body))
  },
}

export const requests = (company: Company): NewRequest[] => [
  toRequest(company, 'E1004', {
    latitude: 18.5912,
    longitude: 73.7389,
    address: 'Rajiv Gandhi Infotech Park, Hinjawadi, Pune 411057',
    fromDate: todayOf(company),
    toDate: dayOf(company.now() + 30 * 86_400_000),
    punchInRestriction: true,
    punchOutRestriction: false,
    radius: 150,
    remark: 'Installing the new looms at the customer’s site',
  }),
]
