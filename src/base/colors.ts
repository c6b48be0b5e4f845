/** A colour as "#" and six digits; nothing where the text is none. */
export function readColor(text?: string) {
  const digits = text?.trim().match(/^#?([\da-f]{6}|[\da-f]{3})$/i)?.[1]
  return digits && `#${digits.length === 3 ? digits.replace(/./g, '$&$&') : digits}`
}

export const black = '#000000'
export const white = '#ffffff'

/** Red, green and blue, up to 255. */
export const channels = (color: string) => [1, 3, 5].map(at => Number.parseInt(color.slice(at, at + 2), 16))

/** The colour with so much of another one: 0 none, 1 that alone. */
export function mix(color: string, other: string, share: number) {
  const added = channels(other)
  const mixed = channels(color).map((part, index) => Math.round(part + (added[index]! - part) * share))
  return `#${mixed.map(part => part.toString(16).padStart(2, '0')).join('')}`
}

function luminance(color: string) {
  const [red, green, blue] = channels(color)
    .map(part => part / 255)
    .map(part => (part > 0.04045 ? ((part + 0.055) / 1.055) ** 2.4 : part / 12.92)) as [
    number,
    number,
    number,
  ]
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** From 1, for the same colour, to 21, for black and white. */
export function contrast(color: string, other: string) {
  const [dark, light] = [luminance(color), luminance(other)].sort((a, b) => a - b) as [number, number]
  return (light + 0.05) / (dark + 0.05)
}

/** The contrast that a text needs. */
export const enoughForText = 4.5

/** The colour, made darker or lighter only as far as it takes to stand out from all the others. */
export function apart(color: string, others: string[], needed = enoughForText) {
  const least = (tried: string) => Math.min(...others.map(other => contrast(tried, other)))
  const end = least(white) > least(black) ? white : black
  let found = color
  for (let step = 1; least(found) < needed && step <= 20; step++) found = mix(color, end, step / 20)
  return found
}
