/*
 * Draws the pictures of badges and reactions as SVG and serves them by name. Other code gets an
 * address from pictureOf; the handler in images takes the name back out of the requested key and
 * looks it up in drawings. A name without an entry there still gets an address, but its request
 * ends in a 404.
 */
import { type Answers, HttpError } from '#suite/suite'

export const svg = (box: string, content: string) =>
  new Blob([`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${box}">${content}</svg>`], {
    type: 'image/svg+xml',
  })

const signs = {
  star: 'm24 12 3.5 7.6 8.3 1-6.1 5.7 1.6 8.2-7.3-4.1-7.3 4.1 1.6-8.2-6.1-5.7 8.3-1z',
  bolt: 'm27 11-12 15h8l-2 11 12-15h-8z',
  shield: 'm24 12 10 4v8c0 6-4 10-10 13-6-3-10-7-10-13v-8z',
  heart: 'M24 35c-17-11-9-25 0-17 9-8 17 6 0 17z',
  thumb: 'M13 23h4v11h-4zm6 0 5-10c3 0 4 2 3 5l-1 3h7c2 0 3 2 2 4l-2 7c0 1-1 2-3 2H19z',
}

/**
 * The corner is a radius on a square of 48: 14 gives rounded corners, while 24, half the side,
 * makes the full circle of the reactions.
 */
const medal = (colour: string, sign: keyof typeof signs, corner = 14) =>
  `<rect width="48" height="48" rx="${corner}" fill="${colour}"/><path d="${signs[sign]}" fill="#fff"/>`

const gem = (colour: string) =>
  `<path d="M13 8h22l10 12-21 22L3 20z" fill="${colour}"/><path d="M3 20h42M13 8l4 12 7 22 7-22 4-12M17 20l7-12 7 12" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="1.5"/>`

/**
 * The last four keys must equal the reaction names of feed.ts in lower case.
 */
const drawings: Record<string, string> = {
  star: medal('#d98a0b', 'star'),
  bolt: medal('#6b4fd0', 'bolt'),
  shield: medal('#1b8a56', 'shield'),
  heart: medal('#d6456b', 'heart'),
  pearl: gem('#7f9bb3'),
  emerald: gem('#1b9a62'),
  ruby: gem('#cf2f4d'),
  like: medal('#2b7de0', 'thumb', 24),
  love: medal('#e0395f', 'heart', 24),
  bravo: medal('#e59b13', 'star', 24),
  wow: medal('#7a5be0', 'bolt', 24),
}

export const pictureOf = (name: string) => `/suite/images/badges/${name}.svg`

export const images: Answers['images'] = {
  'badges/*'({ key }) {
    // Turns 'badges/star.svg' into 'star'. Without the g flag only the front part would be cut
    // off.
    const drawing = drawings[key.replace(/^badges\/|\.svg$/g, '')]
    if (!drawing) throw new HttpError(404, 'There is no such picture')
    return svg('48 48', drawing)
  },
}
