/*
 * Draws people's photos from a table of looks, keyed by the person's code. The same drawing is
 * offered inline, as a data address from photoOf, and as a file under a stored path, whose name
 * photoFileOf works out. Snapshots use the table too, but at a fixed size and with a wall colour
 * made from the given shade, so they also work for people who have no photo.
 */
import type { Answers } from './features'
import { drawPortrait, type Look } from './portraits'

/**
 * It extends Look so that an entry can be handed to drawPortrait whole. The size also tells
 * whether there is a photo at all: leave it out, and photoOf finds no picture to draw, however
 * complete the look is.
 */
interface Pictured extends Look {
  /** The width and the height of the photo, as phones, scanners and studios make them. */
  photo?: [number, number]
  /** Missing where the background was cut out. */
  wall?: string
}

/** What people look like. Some have no photo yet. */
const looks: Record<string, Pictured> = {
  E1001: {
    hair: 'long',
    skin: 'tan',
    wears: ['shirt', '#2f7f86', '#e9f4f4'],
    photo: [900, 1200],
    wall: '#dfe7ec',
  },
  M1001: {
    hair: 'parted',
    skin: 'brown',
    wears: ['jacket', '#2c3a52', '#a8443c'],
    hairColour: '#4a4645',
    has: ['moustache', 'glasses'],
    photo: [640, 640],
    wall: '#e8ddcd',
  },
  H1001: {
    hair: 'bun',
    skin: 'light',
    wears: ['sari', '#f0d9b0', '#a53860'],
    has: ['bindi'],
    photo: [1280, 800],
    wall: '#d7e4d6',
  },
  E1002: {
    hair: 'short',
    skin: 'brown',
    wears: ['shirt', '#e6eaf0', '#fff'],
    has: ['beard'],
    photo: [6000, 8000],
    wall: '#c9d6e6',
  },
  E1003: {
    hair: 'bob',
    skin: 'tan',
    wears: ['kurta', '#d77a3d', '#f6e3c4'],
    has: ['glasses'],
    photo: [480, 600],
  },
  E1004: {
    hair: 'curly',
    skin: 'dark',
    wears: ['shirt', '#556b3f', '#6f8754'],
    photo: [600, 1300],
    wall: '#eadfc9',
  },
  E1005: {
    hair: 'long',
    skin: 'brown',
    wears: ['kurta', '#7a4a8c', '#e8c95c'],
    has: ['bindi'],
    photo: [400, 400],
    wall: '#e9e1ef',
  },
  E1006: { hair: 'parted', skin: 'light', wears: ['shirt', '#8b5e3c', '#efe2d3'] },
  E1007: { hair: 'thin', skin: 'dark', wears: ['shirt', '#4f6d7a', '#dbe7ec'] },
  E1008: {
    hair: 'bun',
    skin: 'fair',
    wears: ['kurta', '#c24d5c', '#f7d9c8'],
    photo: [700, 1000],
    wall: '#dbe6ee',
  },
  E1009: {
    hair: 'parted',
    skin: 'tan',
    wears: ['shirt', '#3f6fa3', '#dfe9f4'],
    has: ['beard', 'glasses'],
    photo: [1600, 900],
    wall: '#efe6d8',
  },
  E1010: { hair: 'long', skin: 'light', wears: ['shirt', '#5b6fa8', '#e4e8f5'] },
  E1011: {
    hair: 'short',
    skin: 'light',
    wears: ['shirt', '#7c8794', '#eceff2'],
    has: ['moustache'],
    photo: [300, 420],
    wall: '#dfe8dc',
  },
  E1012: {
    hair: 'bob',
    skin: 'light',
    wears: ['jacket', '#39404f', '#39404f'],
    photo: [800, 800],
    wall: '#eddada',
  },
  'KT/0042': {
    hair: 'bun',
    skin: 'dark',
    wears: ['sari', '#f3dfa2', '#2e7d5b'],
    has: ['bindi'],
    photo: [413, 531],
    wall: '#e4e9f2',
  },
  '0012345': {
    hair: 'bob',
    skin: 'fair',
    wears: ['jacket', '#5a2a3c', '#e8c9a0'],
    hairColour: '#5a3a28',
    has: ['glasses'],
    photo: [1080, 1350],
    wall: '#dde5da',
  },
  'KT-0044': {
    hair: 'short',
    skin: 'tan',
    wears: ['shirt', '#39506b', '#c9d5e3'],
    has: ['moustache'],
    photo: [1200, 675],
    wall: '#e9e4da',
  },
  P1001: {
    hair: 'thin',
    skin: 'tan',
    wears: ['shirt', '#ece7dc', '#fff'],
    hairColour: '#d9d8d6',
    has: ['moustache', 'glasses'],
    photo: [500, 700],
    wall: '#c8d3dc',
  },
  P1004: {
    hair: 'bun',
    skin: 'brown',
    wears: ['sari', '#e7e0f0', '#3d6e8f'],
    hairColour: '#b9b6b4',
    has: ['bindi', 'glasses'],
    photo: [413, 531],
    wall: '#e6dccb',
  },
}

/**
 * Gives undefined both for a code that isn't in the table and for a look without a size, and
 * photoOf turns either into an empty text. A missing wall doesn't prevent the drawing: E1003 has a
 * size but no wall.
 */
const pictureOf = (code: string) => {
  const look = looks[code]
  return look?.photo && drawPortrait(look, look.photo, look.wall)
}

/** Where a person's photo is read; empty where there is none. */
export function photoOf(code: string) {
  // The file was lost in a move from another server.
  if (code === 'E1006') return 'imran_sheikh_2021.jpg'
  // btoa throws on characters above 255, so a drawing must not contain any, such as Hindi letters.
  const picture = pictureOf(code)
  return picture ? `data:image/svg+xml;base64,${btoa(picture)}` : ''
}

/** The name of the photo's file, for those who ask the store for it. */
export const photoFileOf = ({ code, photo }: { code: string; photo: string }) =>
  photo.startsWith('data:') ? `${code}.svg` : photo.split('/').pop()!

/**
 * A Blob has an empty type unless one is given, and whoever receives it could not tell from the
 * type that the text is a picture.
 */
const svg = (picture: string) => new Blob([picture], { type: 'image/svg+xml' })

/**
 * Each path leads to a function, so a picture is drawn when its file is asked for and not when the
 * table is loaded. The code goes into the path unchanged: "KT/0042" gives "stored/KT/0042.svg",
 * slash included, and photoFileOf must build the name in the same way.
 */
export const files: Answers['files'] = Object.fromEntries(
  Object.keys(looks).map(code => [`stored/${code}.svg`, () => svg(pictureOf(code)!)]),
)

/** A person before the kiosk's camera; no two pictures are alike. */
export const snapshotOf = (code: string, shade: number) =>
  svg(drawPortrait(looks[code] ?? looks.E1006!, [480, 480], `hsl(${shade % 360} 24% 84%)`))
