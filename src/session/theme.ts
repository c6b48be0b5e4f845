import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { readStored, remembered, writeStored } from '#base/store'
import { sessionVars } from '#base/vars'
import {
  dictionary,
  first,
  json,
  keeping,
  map,
  optional,
  type Read,
  type Reader,
  record,
  text,
} from '#server/read'
import { microService, quiet } from '#server/servers'

/** The colours that a theme may change, under the names that stored themes use. */
export type ThemeColor =
  | '--primary'
  | '--icon-color'
  | '--text-color'
  | '--caption-color'
  | '--card-color'
  | '--background-color'
  | '--primary-fill'
  | '--border-fill'

/** A company's theme. Its colours are hex digits, with or without "#". */
const theme = record({
  headerColor: optional(text),
  HeaderFontColor: optional(text),
  MenuProfileBGColor: optional(text),
  MenuBGColor: optional(text),
  MenuFontColor: optional(text),
  LogoImage: optional(text),
  themeChanges: json<Partial<Record<ThemeColor, string>>>(dictionary(text)),
})
export type ThemeRecord = Partial<Read<typeof theme>>

/** The record goes back to the server when it is edited, with whatever else it holds. */
export const themeRecord: Reader<ThemeRecord | undefined> = first(
  map(keeping(theme), ({ asCame, ...read }) => ({ ...asCame, ...read })),
)

declare global {
  interface SessionVars {
    appThemeConfiguration: ThemeRecord
  }
}

const root = document.documentElement

let shown: ThemeRecord = {}

/** A colour as "#" and six digits; nothing where the text is none. */
export function readColor(text?: string) {
  const digits = text?.trim().match(/^#?([\da-f]{6}|[\da-f]{3})$/i)?.[1]
  return digits && `#${digits.length === 3 ? digits.replace(/./g, '$&$&') : digits}`
}

/** The same as "red,green,blue". */
function channels(text?: string) {
  const color = Number.parseInt(readColor(text)?.slice(1) ?? '', 16)
  return Number.isNaN(color) ? '' : [color >> 16, (color >> 8) & 255, color & 255].join()
}

/** The text that reads on a colour, or on the app's own white. */
export function textOn(surface?: string) {
  const [red, green, blue] = (channels(surface) || '255,255,255')
    .split(',')
    .map(part => (Number(part) / 255) ** 2.2) as [number, number, number]
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue < 0.183 ? '#ffffff' : '#15191e'
}

/** Colours the header or the menu; what the company leaves open there follows from what it chose. */
function paint(part: 'header' | 'menu', ...chosen: (string | undefined)[]) {
  const [surface, text, top] = chosen.map(readColor)
  const isOwn = !!(surface || text || top)
  const own = part === 'header' ? 'var(--ground)' : 'var(--bs-body-bg)'
  const set = (name: string, color: string) => root.style.setProperty(`--${part}-${name}`, isOwn ? color : '')
  root.toggleAttribute(`data-own-${part}`, isOwn)
  set('color', surface ?? own)
  set('font-color', text ?? (surface ? textOn(surface) : 'var(--bs-body-color)'))
  set('profile-color', top ?? surface ?? own)
  set('profile-font-color', text ?? (top ? textOn(top) : 'var(--menu-font-color)'))
}

/** Recolours the whole app; without a record, or with an empty one, the app's own colours come back. */
export function applyTheme(record: ThemeRecord = {}) {
  shown = record
  const { headerColor, themeChanges: changes = {} } = record
  const frame = isDarkMode() ? {} : record
  paint('header', frame.headerColor, frame.HeaderFontColor)
  paint('menu', frame.MenuBGColor, frame.MenuFontColor, frame.MenuProfileBGColor)
  // Text and surfaces are chosen for the light look; the dark one keeps its own.
  const light = isDarkMode() ? {} : changes
  const colors = {
    '--brand': changes['--primary'] || headerColor,
    '--ink': light['--border-fill'],
    '--bs-body-color': light['--text-color'],
    '--bs-secondary-color': light['--caption-color'],
    '--bs-body-bg': light['--card-color'],
    '--ground': light['--background-color'],
  }
  for (const [name, color] of Object.entries(colors)) root.style.setProperty(name, readColor(color) ?? '')
  root.style.setProperty('--bs-body-color-rgb', channels(light['--text-color']))
  root.style.setProperty('--bs-body-bg-rgb', channels(light['--card-color']))
}

/** The company's theme, as it was last fetched or saved. */
export const storedTheme = () => sessionVars.appThemeConfiguration ?? themeRecord(readStored('ThemeConfig'))

/** Keeps a theme for this and later runs and puts it in force. */
export function keepTheme(record: ThemeRecord | undefined) {
  sessionVars.appThemeConfiguration = record
  writeStored('ThemeConfig', record)
  applyTheme(record)
}

const getAppThemeConfiguration = (SubscriptionName: string) =>
  microService.get('getAppThemeConfiguration', { SubscriptionName }, themeRecord, quiet)

/** Puts a company's own theme in force, unless another company was chosen meanwhile. */
export async function fetchTheme(company: string) {
  const asked = company.toUpperCase()
  const fetched = await getAppThemeConfiguration(asked)
  if (fetched && asked === remembered('SelvaneRememberBLCompanyCode').toUpperCase()) keepTheme(fetched)
}

export const isDarkMode = () => root.dataset.bsTheme === 'dark'

const showDarkMode = (isDark: boolean) => {
  root.dataset.bsTheme = isDark ? 'dark' : 'light'
}

/** Each employee of each company has a choice of their own on this phone. */
const darkModeKey = () => `${getCompanyCode().toLowerCase()}_${getEmployeeCode()}_isDarkModeSet`

export function setDarkMode(isDark: boolean) {
  localStorage.setItem(darkModeKey(), String(isDark))
  showDarkMode(isDark)
  applyTheme(shown)
}

/** Shows the known user's choice of dark or light, in the company's theme. */
export function resetAppTheme() {
  showDarkMode(localStorage.getItem(darkModeKey()) === 'true')
  applyTheme(storedTheme())
}
