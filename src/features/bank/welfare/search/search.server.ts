import { recordId } from '#features/bank/schemeReplies'
import { map, named, number, type Read, record, rowsWith, text } from '#server/read'
import { needed } from '#server/reason'
import { orNone } from '#server/servers'
import { amount } from '#ui/money'
import { welfareServices } from '../welfare.server'
import type { StaySearch } from './search'

/** What has no name can't be chosen, and isn't asked for. */
const entries = (kind: string) =>
  map(
    rowsWith('value', record({ value: named(`${kind}Id`, number), label: named(`${kind}Name`, text) })),
    all => all.filter(({ label }) => label),
  )

export type StayEntry = Read<ReturnType<typeof entries>>[number]

const getList = (key: string, kind: string, query?: object) =>
  welfareServices.get(key, query, entries(kind), needed)

export const getStates = (HouseTypeId: number) =>
  getList('getStates', 'state', { HouseTypeId, IsReport: false })

export const getCities = (HouseTypeId: number, StateId: number) =>
  getList('getCities', 'city', { HouseTypeId, IsReport: false, StateId })

export const getLocations = (HouseTypeId: number, StateId: number, CityId: number) =>
  getList('getLocations', 'location', { HouseTypeId, IsReport: false, StateId, CityId })

export const getPurposes = () => getList('getPurposes', 'purpose')

export const getReasons = (PurposeId: number) => getList('getReasons', 'reason', { PurposeId })

const houses = rowsWith(
  'guestHouseId',
  record({
    guestHouseId: recordId,
    stateId: recordId,
    cityId: recordId,
    locationId: recordId,
    guestHouseName: text,
    address: text,
    availableRooms: number,
    pricePerday: amount,
  }),
)
export type House = Read<typeof houses>[number]

export const getGuestHouseList = (search: StaySearch) =>
  welfareServices.get(
    'getGuestHouseList',
    {
      HouseTypeId: search.houseTypeId,
      StateId: search.stateId,
      CityId: search.cityId,
      LocationId: search.locationId,
      PurposeId: search.purposeId,
      ReasonId: search.reasonId,
      CheckInDate: search.checkinDate,
      CheckOutDate: search.checkoutDate,
    },
    houses,
    orNone,
  )
