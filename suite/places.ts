/*
 * Finds addresses for coordinates, and places for a text, in a list kept for the company. What
 * kelvogeocoder/savev2 adds to that list is found by later look-ups and searches. The geocoding
 * answer stands apart: it is made from the coordinates alone and reads no list.
 */
import type { PlaceOnMap } from '#device/places'
import { type Answers, kept } from './suite'

/** The addresses that the company knows; the app adds those that it had to get elsewhere. */
export const placesOf = kept((): PlaceOnMap[] => [
  { latitude: 18.5204, longitude: 73.8567, address: 'Plant 2, Shivajinagar, Pune 411005' },
  { latitude: 18.5912, longitude: 73.7389, address: 'Rajiv Gandhi Infotech Park, Hinjawadi, Pune 411057' },
  { latitude: 18.5679, longitude: 73.9143, address: 'Viman Nagar, Pune 411014' },
  { latitude: 19.076, longitude: 72.8777, address: 'Bandra Kurla Complex, Mumbai 400051' },
  { latitude: 19.9975, longitude: 73.7898, address: 'MIDC Satpur, Nashik 422007' },
  { latitude: 12.9716, longitude: 77.5946, address: 'MG Road, Bengaluru 560001' },
  { latitude: 18.5263, longitude: 73.8567, address: 'District Court, Sangam Bridge 411005' },
  { latitude: 11.6234, longitude: 92.7265, address: 'Aberdeen Bazaar, Port Blair 744101' },
])

/**
 * Searched instead of the company's places when a request names types. The country has to end each
 * address, since the filter for India goes by that ending.
 */
const cities: PlaceOnMap[] = [
  { latitude: 18.5204, longitude: 73.8567, address: 'Pune, India' },
  { latitude: 19.9975, longitude: 73.7898, address: 'Nashik, India' },
  { latitude: 11.1085, longitude: 77.3411, address: 'Tiruppur, India' },
  { latitude: 53.4808, longitude: -2.2426, address: 'Manchester, United Kingdom' },
  { latitude: 53.796, longitude: -1.7594, address: 'Bradford, United Kingdom' },
  { latitude: 47.5615, longitude: -52.7126, address: "St John's, Canada" },
]

export const microService: Answers['microService'] = {
  getAddressForLatLong({ company, query }) {
    // A coordinate that is not a number makes every distance NaN, which is not below 0.1, so the
    // address is empty.
    const [latitude, longitude] = [Number(query.latitude), Number(query.longitude)]
    // The distance is in degrees, not kilometres; 0.1 is about 11 km from north to south.
    const away = (place: PlaceOnMap) => Math.hypot(place.latitude - latitude, place.longitude - longitude)
    // Sorting works in place, so a copy keeps the company's list in its order. Of two places
    // equally near, the earlier entry wins, so an address added for a known spot doesn't replace
    // the first.
    const [nearest] = [...placesOf(company)].sort((a, b) => away(a) - away(b))
    return { address: away(nearest!) < 0.1 ? nearest!.address : '' }
  },
  searchPlaces({ company, query }) {
    const all = query.types ? cities : placesOf(company)
    const within =
      query.types && query.country === 'in' ? all.filter(({ address }) => address.endsWith('India')) : all
    // Case doesn't matter, and an empty text finds every place.
    return within.filter(({ address }) => address.toLowerCase().includes(query.text!.toLowerCase()))
  },
  'kelvogeocoder/savev2'({ company, query, decrypt }) {
    const { lat, long, addr } = JSON.parse(
      decrypt(decodeURIComponent(query.data!), decodeURIComponent(query.syncValue!)),
    )
    placesOf(company).push({ latitude: lat, longitude: long, address: addr })
  },
}

/** Stands in for the maps service. */
export const portal: Answers['portal'] = {
  geocoding({ query }) {
    // Latitude comes first: "18.5,73.8" gives lat 18.5 and lng 73.8.
    const [lat, lng] = query.latlng!.split(',').map(Number)
    const geometry = { location: { lat, lng } }
    return {
      results: [`Near ${query.latlng}`, `Around ${query.latlng}`].map(formatted_address => ({
        formatted_address,
        geometry,
      })),
    }
  },
}

/** Punching and the quick PIN need an address before anybody has logged in. */
export const open = ['getAddressForLatLong', 'kelvogeocoder/savev2', 'geocoding']
