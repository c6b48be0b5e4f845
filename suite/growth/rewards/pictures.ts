import { png } from '#suite/png'
import { type Answers, HttpError } from '#suite/suite'

export const svg = (box: string, content: string) =>
  new Blob([`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${box}">${content}</svg>`], {
    type: 'image/svg+xml',
  })

const signs = {
  star: 'm24 12 3.5 7.6 8.3 1-6.1 5.7 1.6 8.2-7.3-4.1-7.3 4.1 1.6-8.2-6.1-5.7 8.3-1z',
  bolt: 'm27 11-12 15h8l-2 11 12-15h-8z',
  heart: 'M24 35c-17-11-9-25 0-17 9-8 17 6 0 17z',
  thumb: 'M13 23h4v11h-4zm6 0 5-10c3 0 4 2 3 5l-1 3h7c2 0 3 2 2 4l-2 7c0 1-1 2-3 2H19z',
}

const medal = (colour: string, sign: keyof typeof signs) =>
  `<circle cx="24" cy="24" r="24" fill="${colour}"/><path d="${signs[sign]}" fill="#fff"/>`

/** The corners of the same signs, for the badges: companies upload photos of theirs, not drawings. */
const outlines = {
  star: '24,12 27.5,19.6 35.8,20.6 29.7,26.3 31.3,34.5 24,30.4 16.7,34.5 18.3,26.3 12.2,20.6 20.5,19.6',
  bolt: '27,11 15,26 23,26 21,37 33,22 25,22',
  shield:
    '24,12 34,16 34,24 33.5,27.4 32.2,30.3 30.1,32.9 27.3,35.1 24,37 20.7,35.1 17.9,32.9 15.8,30.3 14.5,27.4 14,24 14,16',
  heart:
    '24,35 18.8,30.8 15.6,26.6 14.2,22.7 14.2,19.4 15.6,17 17.8,15.7 20.7,16 24,18 27.3,16 30.2,15.7 32.4,17 33.8,19.4 33.8,22.7 32.4,26.6 29.2,30.8',
}

type Point = [x: number, y: number]

function isWithin([x, y]: Point, corners: Point[]) {
  const crossed = corners.filter(([x1, y1], index) => {
    const [x2, y2] = corners.at(index - 1)!
    return y1 > y !== y2 > y && x < ((x2 - x1) * (y - y1)) / (y2 - y1) + x1
  })
  return crossed.length % 2 === 1
}

const size = 96
const steps = [0, 1, 2, 3, 4]
const hex = (share: number, from: number, to: number) =>
  Math.round(from + (to - from) * share)
    .toString(16)
    .padStart(2, '0')

/** A white sign on a rounded square. Each point is looked at in four places, so that its edges are smooth. */
function badge(colour: string, sign: keyof typeof outlines) {
  const corners = outlines[sign].split(' ').map(pair => pair.split(',').map(Number) as Point)
  const parts = [0, 2, 4].map(at => Number.parseInt(colour.slice(at, at + 2), 16))
  const towardsWhite = steps.map(step => parts.map(part => hex(step / 4, part, 255)).join(''))
  const fading = steps.map(step => colour + hex(step / 4, 0, 255))
  const isInside = ([x, y]: Point) =>
    Math.hypot(Math.max(14 - x, x - 34, 0), Math.max(14 - y, y - 34, 0)) < 14
  return png(size, size, [...towardsWhite, ...fading], (x, y) => {
    const places = [0.25, 0.75].flatMap(right =>
      [0.25, 0.75].map((down): Point => [((x + right) * 48) / size, ((y + down) * 48) / size]),
    )
    const inside = places.filter(isInside).length
    return inside < 4 ? 5 + inside : places.filter(place => isWithin(place, corners)).length
  })
}

const badges: Record<string, () => Promise<Blob>> = {
  star: () => badge('d98a0b', 'star'),
  bolt: () => badge('6b4fd0', 'bolt'),
  shield: () => badge('1b8a56', 'shield'),
  heart: () => badge('d6456b', 'heart'),
}

const gem = (colour: string) =>
  `<path d="M13 8h22l10 12-21 22L3 20z" fill="${colour}"/><path d="M3 20h42M13 8l4 12 7 22 7-22 4-12M17 20l7-12 7 12" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="1.5"/>`

const drawings: Record<string, string> = {
  pearl: gem('#7f9bb3'),
  emerald: gem('#1b9a62'),
  ruby: gem('#cf2f4d'),
  like: medal('#2b7de0', 'thumb'),
  love: medal('#e0395f', 'heart'),
  bravo: medal('#e59b13', 'star'),
  wow: medal('#7a5be0', 'bolt'),
}

export const pictureOf = (name: string) => `/suite/images/badges/${name}.${badges[name] ? 'png' : 'svg'}`

export const images: Answers['images'] = {
  'badges/*'({ key }) {
    const name = key.replace(/^badges\/|\.\w+$/g, '')
    if (badges[name]) return badges[name]()
    const drawing = drawings[name]
    if (!drawing) throw new HttpError(404, 'There is no such picture')
    return svg('48 48', drawing)
  },
}
