import { apart, black, channels, contrast, enoughForText, mix, readColor, white } from '#base/colors'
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
  themeChanges: json(dictionary(text) as Reader<Partial<Record<ThemeColor, string>>>),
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
let isDark = false

/** The app's own colours, those of the style sheet. What the faintest text reads on is a surface for all others. */
const looks = {
  light: { card: white, ground: '#f4f6f7', text: '#15191e', faintest: '#59616c', tint: '#e3e8eb' },
  dark: { card: '#1a1e22', ground: '#0e1113', text: '#eceef1', faintest: '#a5adb8', tint: '#2d343b' },
}
const ownBrand = '#0d5c75'

/** The text that reads on a colour. */
export const textOn = (surface: string) =>
  contrast(white, surface) < enoughForText ? looks.light.text : white

/** A surface and the text on it. Where the company leaves the surface open, it is `own`, or `strong` under a text that `own` would hide. */
function pair(surface: string | undefined, text: string | undefined, own: string, strong: string) {
  const under = surface ?? (text && contrast(text, own) < enoughForText ? strong : own)
  const over = text ?? textOn(under)
  // White on a bright blue is almost enough: there the blue gives way, and the text stays white.
  return contrast(under, over) < 3
    ? { surface: under, text: apart(over, [under]) }
    : { surface: apart(under, [over]), text: over }
}

/** Older web views take the main colour as it is, under white text and as text. */
const isShaded = CSS.supports('color', 'oklch(from red l c h)')

/**
 * The colours that follow from a theme, under the names of its record. Each choice colours what it was made for, and
 * gives way as far as it must for all that stands there to be read.
 */
export function lookOf({ themeChanges = {}, ...frame }: ThemeRecord, inDark = false) {
  const chosen = (name: ThemeColor) => readColor(themeChanges[name])
  const cards = chosen('--card-color')
  const behind = chosen('--background-color')
  const isDark = inDark || textOn(cards ?? behind ?? white) === white
  const own = looks[isDark ? 'dark' : 'light']

  const card = cards ? apart(cards, [own.faintest]) : own.card
  const ground = behind ? apart(behind, [own.faintest]) : own.ground
  const written = (color: string | undefined, otherwise: string) =>
    color ? apart(color, [card, ground, own.tint]) : otherwise

  const primary = chosen('--primary') ?? ownBrand
  // A white button on a white card turns grey.
  const isSeen = contrast(primary, card) > 1.15 && contrast(primary, ground) > 1.15
  const seen = isSeen ? primary : apart(primary, [card, ground], 1.7)
  const brand = isShaded ? seen : apart(seen, isDark ? [white] : [white, card, ground])
  const icon = written(chosen('--icon-color') ?? chosen('--primary-fill'), brand)

  const [headerColor, headerText, menuColor, menuText, top] = [
    frame.headerColor,
    frame.HeaderFontColor,
    frame.MenuBGColor,
    frame.MenuFontColor,
    frame.MenuProfileBGColor,
  ].map(readColor)
  const menu = pair(menuColor, menuText, card, '#118cf5')
  // The entries' colour is for the head of the menu too, where it reads there.
  const topText = top && menuText && contrast(top, menuText) < enoughForText ? undefined : menuText
  return {
    isDark,
    colors: {
      '--primary': brand,
      '--icon-color': icon,
      '--primary-fill': icon,
      '--border-fill': chosen('--border-fill') ?? icon,
      '--text-color': written(chosen('--text-color'), own.text),
      '--caption-color': written(chosen('--caption-color'), own.faintest),
      '--card-color': card,
      '--background-color': ground,
    } satisfies Record<ThemeColor, string>,
    header: pair(headerColor, headerText, ground, brand),
    menu,
    top: pair(top ?? menuColor, topText, card, '#375472'),
  }
}

const set = (name: string, color = '') => root.style.setProperty(`--${name}`, color)

/** What sets a search box or a tile a little off its surface, and leaves the text as clear as it has to be. */
function tintOf({ surface, text }: { surface: string; text: string }) {
  const away = contrast(text, white) < contrast(text, black) ? black : white
  return (
    [0.14, 0.07]
      .flatMap(share => [mix(surface, away, share), mix(surface, text, share)])
      .find(tint => contrast(tint, surface) > 1.05 && contrast(tint, text) >= enoughForText) ?? surface
  )
}

/** Recolours the whole app; without a record, or with an empty one, the app's own colours come back. */
export function applyTheme(record: ThemeRecord = {}) {
  shown = record
  const { themeChanges: changes = {} } = record
  // Text and surfaces are chosen for the light look; the dark one keeps its own.
  const used: ThemeRecord = isDark ? { themeChanges: { '--primary': changes['--primary'] ?? '' } } : record
  const look = lookOf(used, isDark)
  root.dataset.bsTheme = look.isDark ? 'dark' : 'light'

  const chosen = (...names: ThemeColor[]) => {
    const name = names.find(name => readColor(used.themeChanges?.[name]))
    return name && look.colors[name]
  }
  set('brand', chosen('--primary'))
  set('icon', chosen('--icon-color', '--primary-fill'))
  set('icon-border', chosen('--border-fill'))
  set('bs-secondary-color', chosen('--caption-color'))
  set('ground', chosen('--background-color'))
  for (const [name, color] of [
    ['bs-body-color', chosen('--text-color')],
    ['bs-body-bg', chosen('--card-color')],
  ] as const) {
    set(name, color)
    set(`${name}-rgb`, color && channels(color).join())
  }

  const isOwnHeader = [used.headerColor, used.HeaderFontColor].some(readColor)
  const isOwnMenu = [used.MenuBGColor, used.MenuFontColor, used.MenuProfileBGColor].some(readColor)
  root.toggleAttribute('data-own-header', isOwnHeader)
  root.toggleAttribute('data-own-menu', isOwnMenu)
  const parts = {
    header: isOwnHeader ? look.header : undefined,
    menu: isOwnMenu ? look.menu : undefined,
    top: isOwnMenu ? look.top : undefined,
  }
  for (const [part, colors] of Object.entries(parts)) {
    set(`${part}-color`, colors?.surface)
    set(`${part}-font-color`, colors?.text)
    set(`${part}-tint`, colors && tintOf(colors))
  }
}

/** The company's theme, as it was last fetched or saved. */
export const storedTheme = () => sessionVars.appThemeConfiguration ?? readStored('ThemeConfig', themeRecord)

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

/** Whether the user has chosen it. A company's black cards look the same, and are no such choice. */
export const isDarkMode = () => isDark

/** Each employee of each company has a choice of their own on this phone. */
const darkModeKey = () => `${getCompanyCode().toLowerCase()}_${getEmployeeCode()}_isDarkModeSet`

export function setDarkMode(isOn: boolean) {
  localStorage.setItem(darkModeKey(), String(isOn))
  isDark = isOn
  applyTheme(shown)
}

/** Shows the known user's choice of dark or light, in the company's theme. */
export function resetAppTheme() {
  isDark = localStorage.getItem(darkModeKey()) === 'true'
  applyTheme(storedTheme())
}
