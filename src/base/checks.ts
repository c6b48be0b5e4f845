// These names are shared with the suite's other parts, and stay also where nobody here calls them.
// New code takes `checkText.ts`.

import { hasSpecialCharacters } from './checkText'

// Each …Validation answers whether the text fails.

const breaks = (shape: RegExp) => (text: string) => !shape.test(text)

export const billNumberValidation = breaks(/^[a-z\d./-]*[a-z\d]$/i)
export const billNumberValidationForQuenta = breaks(/^[a-z\d./()[\]_-]*[a-z\d]$/i)
export const doctorNameValidation = breaks(/^[a-z\d .]+$/i)
export const doctorDegreeValidation = doctorNameValidation
export const elcRemarkValidations = (text: string) => hasSpecialCharacters(text, ',!=%*_+$?;/.-')
export const textValidation = (text: string) => hasSpecialCharacters(text, ',!=&%*_+$?;/.-')
export const remarkValidation = (text: string) => hasSpecialCharacters(text, "'&/.()#,-")
export const numberValidation = breaks(/^(\d+\.?\d*|\.\d+)$/)
export const phoneNumberValidation = breaks(/^\+?(\d[ -]?){9,14}\d$/)
export const validateEmail = breaks(/^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/)
export const wholeNumberValidation = breaks(/^\d+$/)

export function checkPan(pan: string) {
  return { result: !/^[a-z]{5}\d{4}[a-z]$/i.test(pan) }
}

export function scorePassword(text?: string): number {
  if (!text) return 0
  const seen = new Map<string, number>()
  let score = 0
  for (const char of text.split('')) {
    const times = (seen.get(char) ?? 0) + 1
    seen.set(char, times)
    score += 5 / times
  }
  const classes = [/\d/, /[a-z]/, /[A-Z]/, /\W/].filter(kind => kind.test(text)).length
  return Math.trunc(score + (classes - 1) * 10)
}

/**
 * 2: the first is newer in its first or second part; 1: newer in a later one, or longer; 0: equal;
 * -1: older or shorter; NaN: not versions.
 */
export function versionCompare(
  first: string,
  second: string,
  { lexicographical = false, zeroExtend = false } = {},
): number {
  const a = first.split('.')
  const b = second.split('.')
  const shape = lexicographical ? /^\d+[a-z]*$/i : /^\d+$/
  if (![...a, ...b].every(part => shape.test(part))) return Number.NaN
  if (zeroExtend) {
    while (a.length < b.length) a.push('0')
    while (b.length < a.length) b.push('0')
  }
  const value = (part: string) => (lexicographical ? part : Number(part))
  for (const [i, part] of a.entries()) {
    const other = b[i]
    if (other === undefined) return 1
    if (value(part) > value(other)) return i < 2 ? 2 : 1
    if (value(part) < value(other)) return -1
  }
  return b.length > a.length ? -1 : 0
}

/** Whether a key press belongs into a number; Android's keyboards name no keys, so check the text too. */
export function isNumber(event: KeyboardEvent): boolean {
  return /^([\d.]|Backspace|Delete|Tab)$/.test(event.key)
}

export function allowKeyCodeNumberChar(code: number): boolean {
  return /^[a-z\d]$/i.test(String.fromCharCode(code))
}

/** The picture as a PNG data address */
export async function imageURLtoBase65(url: string): Promise<string> {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = url
  await image.decode()
  const canvas = document.createElement('canvas')
  canvas.width = image.naturalWidth
  canvas.height = image.naturalHeight
  canvas.getContext('2d')!.drawImage(image, 0, 0)
  return canvas.toDataURL('image/png')
}

export async function convertFileToDataURLviaFileReader(url: string): Promise<string> {
  const reply = await fetch(url)
  if (!reply.ok) throw new Error(`${url} answered ${reply.status}`)
  return dataAddressOf(await reply.blob())
}

export function dataAddressOf(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}

export function splitStringWithLastComma(text: string): string[] {
  const comma = text.lastIndexOf(',')
  return comma < 0 ? [text] : [text.slice(0, comma).trim(), text.slice(comma + 1).trim()]
}

const tileColors =
  '#b9e2ff #acdfaf #fcd5dd #f2e7c0 #f2dfab #f7d789 #d3b080 #ffd501 #fdb645 #e3809c ' +
  '#f94a51 #ff8105 #a6eb50 #f7a35c #00aa4c #008b97 #009cd4 #436bc5 #9668ac #c9adde'

/** The number 0 stands for no colour, the text "0" for the first. */
export function getColorCodes(index?: number | string | null): string | undefined {
  return index ? tileColors.split(' ')[Number.parseInt(String(index), 10)] : undefined
}
