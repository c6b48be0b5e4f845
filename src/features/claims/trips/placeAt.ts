import { addressOf, getLocationFromMaps, type PlaceOnMap, type Point } from '#device/places'

/**
 * The place at a point, under the maps' second match: the address by which people know it.
 * It lies at the best match, or for a point tapped on the map at the match that names it.
 */
export async function placeAt(point: Point, { isTapped = false } = {}): Promise<PlaceOnMap | undefined> {
  const [best, known = best] = await getLocationFromMaps(point).catch(() => [])
  const address = known?.formatted_address || (await addressOf(point).catch(() => ''))
  const { lat = point.latitude, lng = point.longitude } = (isTapped ? known : best)?.geometry.location ?? {}
  return address ? { latitude: lat, longitude: lng, address } : undefined
}
