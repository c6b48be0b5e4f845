/**
 * Draws a person as an SVG string from fixed path fragments. drawPortrait takes a Look, picks
 * hair, garment and extras by their keys, and layers them from back to front, so that later shapes
 * cover earlier ones. The fragments share one coordinate system, with the face around the origin
 * and y growing downwards, so a new fragment has to be drawn to those measures to fit. Nothing is
 * kept between calls.
 */
const skins = { fair: '#edc09a', light: '#d9a176', tan: '#bf8257', brown: '#9c613d', dark: '#774628' }

/** What lies behind the head, and what frames the face. */
const hairs = {
  long: [
    '<path d="M-38 2C-44-54 44-54 38 2L45 70C22 80-22 80-45 70Z"/>',
    '<path d="M2-41C-26-42-37-20-33 8C-27-6-12-14 2-32C12-16 27-8 33 8C37-20 28-42 2-41Z"/>',
  ],
  bob: [
    '<path d="M-39 2C-46-54 46-54 39 2L41 34C28 42-28 42-41 34Z"/>',
    '<path d="M-12-40C-34-36-37-16-33 10C-29-4-20-16-10-26C8-16 26-12 33 10C39-28 20-46-12-40Z"/>',
  ],
  bun: [
    '<circle cx="0" cy="-42" r="13"/>',
    '<path d="M0-42C-30-42-38-18-33 6C-28-10-14-18 0-30C14-18 28-10 33 6C38-18 30-42 0-42Z"/>',
  ],
  short: ['', '<path d="M-33 0C-42-57 42-57 33 0C31-12 28-19 21-24C6-20-10-20-21-24C-28-19-31-12-33 0Z"/>'],
  parted: [
    '',
    '<path d="M-33 0C-40-36-24-46-10-44C30-54 42-26 33 0C31-10 28-17 22-20C4-15-8-20-16-31C-19-20-30-14-33 0Z"/>',
  ],
  curly: [
    '',
    '<path d="M-34 0C-44-10-40-26-31-29C-30-42-14-48-6-43C4-52 22-46 25-36C38-34 42-14 34 0C32-10 28-16 22-19C14-14 6-24-2-19C-10-15-16-24-23-19C-29-15-32-10-34 0Z"/>',
  ],
  thin: ['', '<path d="M-33 6C-40-8-36-24-27-29C-30-16-30-6-33 6ZM33 6C40-8 36-24 27-29C30-16 30-6 33 6Z"/>'],
} as const

/**
 * Drawn over the cloth and the neck but before the head. Kurta and sari run down to y 300, so that
 * they still reach the lower edge of a tall picture.
 */
const collars = {
  shirt: (colour: string) =>
    `<path d="M-15 48L0 70L15 48L25 56L10 84L0 70L-10 84L-25 56Z" fill="${colour}"/>`,
  jacket: (colour: string) =>
    `<path d="M-17 47L0 92L17 47Z" fill="#fff"/><path d="M-4 66H4L7 110H-7Z" fill="${colour}"/>`,
  kurta: (colour: string) =>
    `<path d="M-16 48C-12 66 12 66 16 48L23 52C20 78-20 78-23 52Z" fill="${colour}"/><path d="M-3 72H3V300H-3Z" fill="${colour}"/>`,
  sari: (colour: string) =>
    `<path d="M17 49C50 56 72 70 72 96V300H-74C-60 190-20 120 17 49Z" fill="${colour}"/>`,
}

export interface Look {
  hair: keyof typeof hairs
  skin: keyof typeof skins
  /** A garment, its colour and the colour of its collar. */
  wears: [keyof typeof collars, string, string]
  /**
   * Also colours the brows, the beard and the moustache.
   */
  hairColour?: string
  has?: ('beard' | 'moustache' | 'glasses' | 'bindi')[]
}

/**
 * Each is handed the hair colour, though only the beard and the moustache use it.
 */
const extras = {
  beard: (hair: string) =>
    `<path d="M-32 4C-30 34-18 44 0 44C18 44 30 34 32 4C26 16 18 14 11 12C4 9-4 9-11 12C-18 14-26 16-32 4Z" fill="${hair}"/>`,
  moustache: (hair: string) =>
    `<path d="M0 13C-7 10-14 13-16 19C-10 20-4 20 0 17C4 20 10 20 16 19C14 13 7 10 0 13Z" fill="${hair}"/>`,
  glasses: () =>
    '<path d="M-4-1H4M-22-1H-32M22-1H32" stroke="#2d3038" stroke-width="2.5"/><g fill="#fff2" stroke="#2d3038" stroke-width="2.5"><rect x="-23" y="-9" width="19" height="16" rx="6"/><rect x="4" y="-9" width="19" height="16" rx="6"/></g>',
  bindi: () => '<circle cx="0" cy="-15" r="2.6" fill="#b3262e"/>',
}

/** A picture of so many points, before a wall of that colour, or before none. */
export function drawPortrait(
  { hair, skin, wears: [garment, cloth, collar], hairColour = '#2a211f', has = [] }: Look,
  [width, height]: [number, number],
  wall = 'none',
) {
  const [behind, front] = hairs[hair]
  // Goes by the order of the names passed here, not by that in `has`, so the layers stay fixed and
  // a name that `has` lists twice is drawn once.
  const add = (...names: (keyof typeof extras)[]) =>
    names.map(name => (has.includes(name) ? extras[name](hairColour) : '')).join('')
  // Drawing units for one point of the picture: the shorter side spans 150 units at any size, and
  // the longer side shows more of the surroundings. For 300 by 200 the unit is 0.75, and the frame
  // starts at -112.5 and -61 and is 225 by 150. Both sides must be above zero.
  const unit = 150 / Math.min(width, height)
  // The head stands a little above the middle.
  const frame = [(-width * unit) / 2, 14 - (height * unit) / 2, width * unit, height * unit]
  // The wall is a square wider than the usual frame, and the fill "none" leaves it transparent.
  // The front hair comes last, so it lies over the forehead, the brows and the glasses.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${frame.map(Math.round).join(' ')}">
<path d="M-999-999H999V999H-999Z" fill="${wall}"/><g fill="${hairColour}">${behind}</g>
<path d="M-74 999V98C-74 68-44 60-14 50H14C44 60 74 68 74 98V999Z" fill="${cloth}"/>
<path d="M-14 20H14V50C8 62-8 62-14 50Z" fill="${skins[skin]}"/><path d="M-14 28C-6 42 6 42 14 28V40C6 50-6 50-14 40Z" fill="#0002"/>
${collars[garment](collar)}
<g fill="${skins[skin]}"><circle cx="-32" cy="2" r="6"/><circle cx="32" cy="2" r="6"/><path d="M-32-6C-32-50 32-50 32-6C32 22 18 40 0 40C-18 40-32 22-32-6Z"/></g>
${add('beard')}<g fill="#2b2322"><circle cx="-13" cy="0" r="3.2"/><circle cx="13" cy="0" r="3.2"/></g>
<g fill="none" stroke-linecap="round" stroke-width="2.6"><path d="M-19-10Q-13-14-7-11M19-10Q13-14 7-11" stroke="${hairColour}"/><path d="M0 2Q4 9-1 10" stroke="#0003"/><path d="M-9 22Q0 30 9 22" stroke="#8e3b35"/></g>
${add('moustache', 'glasses', 'bindi')}<g fill="${hairColour}">${front}</g></svg>`
}
