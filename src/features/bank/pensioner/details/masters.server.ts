/*
 * Supplies the choice lists for the pensioner forms, each read through `masters`, which is given
 * the reply's names for the id and the text. Blood groups and relations share one request and
 * differ in its `MasterType`; states need a country, cities a country and a state.
 */
import { quiet } from '#server/servers'
import { masters } from '#ui/masterList'
import { pensionerService } from '../pensionerService'

const getOtherMasterDetails = (MasterType: string) =>
  pensionerService.get('getOtherMasterDetails', { MasterType }, masters('id', 'description'), {
    ...quiet,
    fallback: 'Some error occurred while fetching data.',
  })

export const getBloodGroups = () => getOtherMasterDetails('bloodgroupid')

export const getRelations = () => getOtherMasterDetails('familyrelation')

export const getCountriesList = () =>
  pensionerService.get('getCountry', undefined, masters('countryId', 'countryName'), quiet)

export const getStatesList = (CountryId: string) =>
  pensionerService.get('getState', { CountryId }, masters('stateId', 'stateName'), quiet)

export const getCitiesList = (CountryId: string, StateId: string) =>
  pensionerService.get('getCity', { CountryId, StateId }, masters('cityId', 'cityName'), quiet)
