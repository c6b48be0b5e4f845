import { png } from './png'
import type { Answers } from './suite'

/** The same number from 0 to 1 for the same street, so that tiles fit together. */
const draw = (...seeds: number[]) => {
  const sine = Math.sin(seeds.reduce((sum, seed, index) => sum + seed * (12.9898 + 65.2 * index), 1)) * 43758
  return sine - Math.floor(sine)
}

const size = 256

/** Ground, street, pond and park. */
const colours = ['eceeea', 'ffffff', 'c3dcec', 'd3e8cd']

/** The pictures of a made-up town: streets run straight across the tiles, parks and ponds lie between them. */
function townPlan(zoom: number, x: number, y: number) {
  const streets = (place: number, direction: number) =>
    [0, 1, 2].map(index => ({
      at: Math.round(((index + 0.2 + 0.5 * draw(zoom, place, direction, index)) / 3) * size),
      width: index ? 5 : 7 + Math.round(7 * draw(place, direction)),
    }))
  const across = streets(x, 1)
  const down = streets(y, 2)
  const ground = draw(x, y)
  const block = ground < 0.08 ? 2 : ground < 0.3 ? 3 : 0
  const isStreet = (streets: typeof across, point: number) =>
    streets.some(({ at, width }) => Math.abs(point + 0.5 - at) < width / 2)
  const isInBlock = ([from, to]: typeof across, point: number) => point >= from!.at && point < to!.at
  return png(size, size, colours, (left, top) => {
    if (isStreet(across, left) || isStreet(down, top)) return 1
    return isInBlock(across, left) && isInBlock(down, top) ? block : 0
  })
}

export const images: Answers['images'] = {
  'tiles/*'({ key }) {
    const [zoom = 0, x = 0, y = 0] = key.split('/').slice(1).map(Number)
    return townPlan(zoom, x, y)
  },
}
