/*
 * Serves the lists from which a pensioner's form is filled, all read from the profile's masters.
 * Countries come whole, while states and cities are narrowed to the entry above them. The kind
 * names the keys of each row, so a state goes out with stateId and stateName.
 */
import type { Company } from '#suite/company'
import { entriesOf } from '#suite/profile/masters'
import type { Answers } from '#suite/suite'

/** The places of the profile's lists, under the names that the pensioners' service gives them. */
const places = (company: Company, kind: 'country' | 'state' | 'city', above?: string) =>
  entriesOf(company, `${kind}Id`)
    .filter(({ within }) => kind === 'country' || within === Number(above))
    .map(({ id, description }) => ({ [`${kind}Id`]: id, [`${kind}Name`]: description, isoCode: null }))

export const microService: Answers['microService'] = {
  getOtherMasterDetails: ({ company, query }) => entriesOf(company, query.MasterType ?? ''),
  getCountry: ({ company }) => places(company, 'country'),
  // Without a CountryId the number compared is NaN, which equals nothing, so the list is empty.
  getState: ({ company, query }) => places(company, 'state', query.CountryId),
  getCity: ({ company, query }) => places(company, 'city', query.StateId),
  getCityMaster: ({ company, query }) => places(company, 'city', query.StateId),
}
