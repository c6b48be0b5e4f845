import type { Place } from '../src/device/places'
import type { Answers } from './suite'

const places: Place[] = [
  { latitude: 18.5204, longitude: 73.8567, address: 'Kelvo Textiles, Plant 2, Shivajinagar, Pune 411005' },
  { latitude: 18.5912, longitude: 73.7389, address: 'Rajiv Gandhi Infotech Park, Hinjawadi, Pune 411057' },
  { latitude: 18.5679, longitude: 73.9143, address: 'Viman Nagar, Pune 411014' },
  { latitude: 19.076, longitude: 72.8777, address: 'Bandra Kurla Complex, Mumbai 400051' },
  { latitude: 19.9975, longitude: 73.7898, address: 'MIDC Satpur, Nashik 422007' },
  { latitude: 12.9716, longitude: 77.5946, address: 'MG Road, Bengaluru 560001' },
]

const away = (place: Place, latitude: number, longitude: number) =>
  Math.hypot(place.latitude - latitude, place.longitude - longitude)

export const microService: Answers['microService'] = {
  getAddressForLatLong({ query }) {
    const [latitude, longitude] = [Number(query.latitude), Number(query.longitude)]
    const sorted = [...places].sort((a, b) => away(a, latitude, longitude) - away(b, latitude, longitude))
    return { address: sorted[0]!.address }
  },
  searchPlaces: ({ query }) =>
    places.filter(({ address }) => address.toLowerCase().includes(query.text!.toLowerCase())),
}

/** Punching and the quick PIN need an address before anybody has logged in. */
export const open = ['getAddressForLatLong']
