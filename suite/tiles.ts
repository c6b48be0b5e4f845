import type { Answers } from './suite'

/** The same number from 0 to 1 for the same street, so that tiles fit together. */
const draw = (...seeds: number[]) => {
  const sine = Math.sin(seeds.reduce((sum, seed, index) => sum + seed * (12.9898 + 65.2 * index), 1)) * 43758
  return sine - Math.floor(sine)
}

const size = 256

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
  const block =
    ground < 0.3
      ? `<rect x="${across[0]!.at}" y="${down[0]!.at}" width="${across[1]!.at - across[0]!.at}" height="${down[1]!.at - down[0]!.at}" fill="${ground < 0.08 ? '#c3dcec' : '#d3e8cd'}"/>`
      : ''
  const roads = [
    ...across.map(({ at, width }) => `<path d="M${at} 0v${size}" stroke-width="${width}"/>`),
    ...down.map(({ at, width }) => `<path d="M0 ${at}h${size}" stroke-width="${width}"/>`),
  ].join('')
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}"><rect width="100%" height="100%" fill="#eceeea"/>${block}<g stroke="#fff">${roads}</g></svg>`
}

export const images: Answers['images'] = {
  'tiles/*'({ key }) {
    const [zoom = 0, x = 0, y = 0] = key.split('/').slice(1).map(Number)
    return new Blob([townPlan(zoom, x, y)], { type: 'image/svg+xml' })
  },
}
