import { pause } from '#base/scope'
import { settings } from '#base/settings'
import { readStored, writeStored } from '#base/store'
import deployment from '#deployment'
import { communication } from '#server/communication'
import { encryptPassword } from '#server/crypto'
import { aborted, isAborted } from '#server/errors'
import { both, count, inside, list, map, number, type Read, type Reader, record, text } from '#server/read'
import { microService, quiet } from '#server/servers'
import { loggerAnalyticsAPICall, whoAndWhen } from './analytics'
import { getAppKeys } from './mapsKey'
import { checkAllFakeLocationApps, checkAnyFakeLocation } from './mockLocation'

export interface Point {
  latitude: number
  longitude: number
}

export interface PlaceOnMap extends Point {
  address: string
}

/** In kilometres ("K"), nautical miles ("N") or statute miles. */
export function calculateDistanceBetweenLatLong(one: Point, other: Point, unit?: 'K' | 'N') {
  if (one.latitude === other.latitude && one.longitude === other.longitude) return 0
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const [from, to] = [radians(one.latitude), radians(other.latitude)]
  const cosine =
    Math.sin(from) * Math.sin(to) +
    Math.cos(from) * Math.cos(to) * Math.cos(radians(one.longitude - other.longitude))
  const miles = (Math.acos(Math.min(1, cosine)) * 180 * 60 * 1.1515) / Math.PI
  return miles * ({ K: 1.609344, N: 0.8684 }[unit!] ?? 1)
}

const limit = 200

const foundPlace = record({ latitude: number, longitude: number, address: text })

/** Without those that lie nowhere. */
const placesOf = <T extends Read<typeof foundPlace>>(place: Reader<T>) =>
  map(list(place), found =>
    found.filter((one): one is T & Point => one.latitude !== undefined && one.longitude !== undefined),
  )

const knownPlace = both(foundPlace, record({ timestamp: count }))

const knownPlaces = () => readStored('storedLocationByUser', placesOf(knownPlace)) ?? []

/** The place within 100 m whose address is known. */
const findKnown = (point: Point) =>
  knownPlaces().find(
    place => place.address && calculateDistanceBetweenLatLong(place, point, 'K') * 1000 < 100,
  )

/** Keeps an address on the phone, unless there is one so near. */
function storeValueInLocalStorage(place: PlaceOnMap) {
  if (findKnown(place)) return
  const places = [{ ...place, timestamp: Date.now() }, ...knownPlaces()]
  places.sort((a, b) => b.timestamp - a.timestamp)
  try {
    writeStored('storedLocationByUser', places.length > limit ? places.slice(0, -30) : places)
  } catch {
    // The storage is full: the address is asked for again.
  }
}

/** Lets the suite know an address that it had to get elsewhere. Its service decodes both values twice. */
async function saveLatLongAddress({ latitude, longitude, address }: PlaceOnMap) {
  if (!deployment.addressSaving || !latitude || !longitude || !address || !navigator.onLine) return
  const plain = JSON.stringify({ lat: latitude, long: longitude, addr: address })
  const { password, syncValue } = encryptPassword(plain)
  const query = `data=${encodeURIComponent(password!)}&syncValue=${encodeURIComponent(syncValue!)}`
  await communication({
    base: '_mService',
    key: 'savev2',
    address: encodeURI(`${deployment.addressSaving}?${query}`),
    header: 'setHeaderForNonKelvoAPIs',
    timeout: 10_000,
  }).catch(() => {})
}

/** How long each service may take, in ms. */
const patience = 8000

export const getLocationFromOurLocalServer = ({ latitude, longitude }: Point) =>
  microService.get('getAddressForLatLong', { latitude, longitude }, inside('address', text), {
    quiet: true,
    timeout: patience,
  })

const mapsResult = record({
  formatted_address: text,
  geometry: record({ location: record({ lat: number, lng: number }) }),
})
const mapsReply = record({ results: list(mapsResult) })

/** What the maps service has at a point, the best match first. */
export async function getLocationFromMaps({ latitude, longitude }: Point) {
  if (!deployment.geocoding) return []
  const key = getAppKeys()
  if (!key) {
    const EventLabel = whoAndWhen()
    loggerAnalyticsAPICall({ Event: 'MissingKey', EventCategory: 'Google key not found', EventLabel })
    return []
  }
  const query = new URLSearchParams({ latlng: `${latitude},${longitude}`, key })
  const response = await fetch(`${deployment.geocoding}?${query}`, { signal: AbortSignal.timeout(patience) })
  return mapsReply(await response.json()).results
}

/** The readable address of a point; empty where nobody knows one within `limit` ms. One that comes later is known the next time. */
export async function addressOf(point: Point, limit = 2 * patience): Promise<string> {
  await checkAnyFakeLocation()
  if (settings.mockLocationNotAllowed && !(await checkAllFakeLocationApps())) throw aborted()
  const { latitude, longitude } = point
  if (!Number(latitude)) throw new Error('Latitude is not valid')
  if (!Number(longitude)) throw new Error('Longitude is not valid')
  return findKnown(point)?.address ?? Promise.race([search(point), pause(limit).then(() => '')])
}

async function search(point: Point) {
  let address = await getLocationFromOurLocalServer(point).catch(error => {
    if (isAborted(error)) throw error
    return ''
  })
  if (!address) {
    address = (await getLocationFromMaps(point))[0]?.formatted_address ?? ''
    saveLatLongAddress({ ...point, address })
  }
  if (address) storeValueInLocalStorage({ ...point, address })
  return address
}

export interface PlaceLimits {
  isCitiesOnly?: boolean
  /** As "in". */
  country?: string
  /** Two corners of the area whose places come first. */
  bias?: [Point, Point]
}

/** Places whose name or address holds the text. */
export async function searchPlaces(
  typed: string,
  { isCitiesOnly, country, bias }: PlaceLimits = {},
): Promise<PlaceOnMap[]> {
  const bounds = bias?.map(({ latitude, longitude }) => `${latitude},${longitude}`).join('|')
  const question = { text: typed, types: isCitiesOnly ? '(cities)' : undefined, country, bounds }
  return microService.get('searchPlaces', question, placesOf(foundPlace), quiet)
}
