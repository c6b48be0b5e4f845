import { settings } from '#base/settings'
import deployment from '#deployment'
import { RequestError } from '#server/errors'
import { first, inside, list, number, type Reader, record, text } from '#server/read'
import { getAppKeys } from './mapsKey'
import type { Point } from './places'

declare global {
  interface Settings {
    /** The key of the maps service's distances, in Base64. */
    geoKey: string
  }
}

/** In the service's words: "12.5 km", "25 mins". */
interface Leg {
  distance: string
  duration: string
}

export interface Road extends Leg {
  line: Point[]
}

const geoKey = () => atob(settings.geoKey ?? '')

const written = ({ latitude, longitude }: Point) => `${latitude},${longitude}`

async function askMaps<T>(address: string, query: Record<string, string>, reader: Reader<T>) {
  if (!address) return reader(undefined)
  const response = await fetch(`${address}?${new URLSearchParams(query)}`, {
    signal: AbortSignal.timeout(15_000),
  }).catch(() => undefined)
  if (!response?.ok) throw new RequestError('', response?.status)
  return reader(await response.json().catch(() => undefined))
}

const words = inside('text', text)
const step = record({ end_location: record({ lat: number, lng: number }) })
const leg = record({ status: text, distance: words, duration: words, steps: list(step) })

/** The way by car; none where no road leads there. */
export async function getRoute(from: Point, to: Point): Promise<Road | undefined> {
  const { status, routes } = await askMaps(
    deployment.directions,
    { origin: written(from), destination: written(to), mode: 'driving', key: getAppKeys() ?? geoKey() },
    record({ status: text, routes: first(record({ legs: first(leg) })) }),
  )
  if (status !== 'OK' || !routes?.legs?.distance) return
  const { distance, duration, steps } = routes.legs
  const turns = steps.flatMap(({ end_location: { lat, lng } }) =>
    lat === undefined || lng === undefined ? [] : { latitude: lat, longitude: lng },
  )
  return { distance, duration, line: [from, ...turns, to] }
}

/** How far and how long it is by road, where the service knows. */
export async function getDistanceForTwoLatLong(from: Point, to: Point): Promise<Leg | undefined> {
  const { rows } = await askMaps(
    deployment.distances,
    { origins: written(from), destinations: written(to), key: geoKey() },
    record({ rows: first(record({ elements: first(leg) })) }),
  )
  const found = rows?.elements
  return found?.status && found.status !== 'NOT_FOUND' && found.distance ? found : undefined
}
