/*
 * Estimates the way between two points given as "lat,lng" text, by arithmetic alone. Both handlers
 * check the key first, let legBetween work out the distance and time, and wrap its result, or the
 * lack of one, in their own kind of reply.
 */
import type { Answers, Asking } from '#suite/suite'
import { HttpError } from '#suite/suite'

// Stands in for the maps service's directions and distances.

interface Spot {
  lat: number
  lng: number
}

/**
 * Missing or incomplete text leaves NaN in the spot, which legBetween answers with no leg instead
 * of an error.
 */
function spotOf(text = ''): Spot {
  const [lat = Number.NaN, lng = Number.NaN] = text.split(',').map(Number)
  return { lat, lng }
}

const isOnIsland = ({ lat, lng }: Spot) => lng > 90 && lat < 15

/** A road is three tenths longer than the straight line, and is driven at 30 km/h. */
function legBetween(from: Spot, to: Spot) {
  // No road leads onto or off the island, but two spots that are both on it still get one.
  if (isOnIsland(from) !== isOnIsland(to)) return
  // A degree of longitude shrinks towards the poles: at 60 degrees north it is half as long as at
  // the equator.
  const east = (to.lng - from.lng) * Math.cos((from.lat * Math.PI) / 180)
  const kilometres = Math.hypot(to.lat - from.lat, east) * 111.2 * 1.3
  if (Number.isNaN(kilometres)) return
  // At 30 km/h a kilometre takes 2 minutes: 45 km make 90, written as "1 hours 30 mins". Even the
  // shortest way takes 1 minute.
  const minutes = Math.max(1, Math.round(kilometres * 2))
  // Under a kilometre the distance is rounded to 10 m: 0.456 km becomes 460 m.
  const distance =
    kilometres < 1
      ? `${Math.round(kilometres * 100) * 10} m`
      : `${kilometres.toLocaleString('en-US', { maximumFractionDigits: 1 })} km`
  const duration = `${minutes < 60 ? '' : `${Math.floor(minutes / 60)} hours `}${minutes % 60} mins`
  return { distance: { text: distance }, duration: { text: duration } }
}

function checkKey({ query }: Asking) {
  if (!query.key) throw new HttpError(403, '{"status":"REQUEST_DENIED"}')
}

export const portal: Answers['portal'] = {
  directions(asking) {
    checkKey(asking)
    const [from, to] = [spotOf(asking.query.origin), spotOf(asking.query.destination)]
    const leg = legBetween(from, to)
    if (!leg) return { status: 'ZERO_RESULTS', routes: [] }
    const middle = (from.lng + to.lng) / 2
    // The route turns twice: along to the middle longitude, across to the destination's latitude,
    // then on to the destination. A step gives only its end, so the start isn't among them.
    const turns = [{ lat: from.lat, lng: middle }, { lat: to.lat, lng: middle }, to]
    const steps = turns.map(end_location => ({ end_location }))
    return { status: 'OK', routes: [{ legs: [{ ...leg, steps }] }] }
  },

  distances(asking) {
    checkKey(asking)
    const leg = legBetween(spotOf(asking.query.origins), spotOf(asking.query.destinations))
    return { rows: [{ elements: [leg ? { status: 'OK', ...leg } : { status: 'NOT_FOUND' }] }] }
  },
}

export const open = ['directions', 'distances']
