import { isAborted } from '#server/errors'
import deployment from '#deployment'
import { communication } from '#server/communication'
import { encryptPassword } from '#server/crypto'
import { microService } from '#server/servers'
import { loggerAnalyticsAPICall, whoAndWhen } from '#session/analytics'
import { getAppKeys } from '#session/mapsKey'
import { readStored, writeStored } from '#session/store'
import { checkAnyFakeLocation } from './mockLocation'

export interface Point {
  latitude: number
  longitude: number
}

export interface Place extends Point {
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

type Known = Place & { timestamp: number }

const limit = 200

const knownPlaces = () => readStored<Known[]>('storedLocationByUser') ?? []

/** The place within 100 m whose address is known. */
const findKnown = (point: Point) =>
  knownPlaces().find(
    place => place.address && calculateDistanceBetweenLatLong(place, point, 'K') * 1000 < 100,
  )

/** Keeps an address on the phone, unless there is one so near. */
function storeValueInLocalStorage(place: Place) {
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
export async function saveLatLongAddress({ latitude, longitude, address }: Place) {
  if (!latitude || !longitude || !address || !navigator.onLine) return
  const text = JSON.stringify({ lat: latitude, long: longitude, addr: address })
  const { password, syncValue } = encryptPassword(text)
  const query = `data=${encodeURIComponent(password!)}&syncValue=${encodeURIComponent(syncValue!)}`
  await communication({
    base: '_mService',
    key: 'savev2',
    address: encodeURI(`${deployment.addressSaving}?${query}`),
    header: 'setHeaderForNonKelvoAPIs',
    timeout: 10_000,
  }).catch(() => {})
}

/** Nobody's punch waits long for an address, in ms. */
const patience = 8000

const getLocationFromOurLocalServer = async ({ latitude, longitude }: Point) =>
  (
    await microService.get<{ address: string }>(
      'getAddressForLatLong',
      { latitude, longitude },
      { quiet: true, timeout: patience },
    )
  ).data.address

interface MapsResult {
  formatted_address: string
  geometry: { location: { lat: number; lng: number } }
}

/** What the maps service has at a point, the best match first. */
export async function getLocationFromMaps({ latitude, longitude }: Point): Promise<MapsResult[]> {
  const key = getAppKeys()
  if (!key) {
    const EventLabel = whoAndWhen()
    loggerAnalyticsAPICall({ Event: 'MissingKey', EventCategory: 'Google key not found', EventLabel })
    return []
  }
  const query = new URLSearchParams({ latlng: `${latitude},${longitude}`, key })
  const response = await fetch(`${deployment.geocoding}?${query}`, { signal: AbortSignal.timeout(patience) })
  return ((await response.json()) as { results?: MapsResult[] }).results ?? []
}

/** The readable address of a point; empty where nobody knows one. */
export async function addressOf(point: Point): Promise<string> {
  await checkAnyFakeLocation()
  const { latitude, longitude } = point
  if (!Number(latitude)) throw new Error('Latitude is not valid')
  if (!Number(longitude)) throw new Error('Longitude is not valid')
  const known = findKnown(point)
  if (known) return known.address
  let address = await getLocationFromOurLocalServer(point).catch(error => {
 if (isAborted(error)) throw error
 return ''
})
  if (!address) {
    address = (await getLocationFromMaps(point))[0]?.formatted_address ?? ''
    saveLatLongAddress({ latitude, longitude, address })
  }
  if (address) storeValueInLocalStorage({ latitude, longitude, address })
  return address
}

/** Places whose name or address holds the text. */
export async function searchPlaces(text: string): Promise<Place[]> {
  return (await microService.get<Place[]>('searchPlaces', { text }, { quiet: true })).data
}
