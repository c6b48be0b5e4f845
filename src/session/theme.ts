import { microService } from '../server/servers'
import { getCompanyCode, getEmployeeCode } from './identity'
import { readStored, remembered, writeStored } from './store'
import { sessionVars } from './vars'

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
export interface ThemeRecord {
  headerColor?: string
  HeaderFontColor?: string
  MenuProfileBGColor?: string
  MenuBGColor?: string
  MenuFontColor?: string
  LogoImage?: string
  themeChanges?: Partial<Record<ThemeColor, string>>
}

declare global {
  interface SessionVars {
    appThemeConfiguration: ThemeRecord
  }
}

const root = document.documentElement

let shown: ThemeRecord = {}

/** A colour with its "#"; nothing where the text is none. */
export function readColor(text?: string) {
  const digits = text?.trim().match(/^#?([\da-f]{6}|[\da-f]{3})$/i)?.[1]
  return digits && `#${digits}`
}

/** Recolours the whole app; without a record, or with an empty one, the app's own colours come back. */
export function applyTheme(record: ThemeRecord = {}) {
  shown = record
  const { headerColor, themeChanges: changes = {} } = record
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
}

/** The company's theme, as it was last fetched or saved. */
export const storedTheme = () =>
  sessionVars.appThemeConfiguration ?? [readStored<ThemeRecord | ThemeRecord[]>('ThemeConfig')].flat()[0]

/** Keeps a theme for this and later runs and puts it in force. */
export function keepTheme(record: ThemeRecord | ThemeRecord[] | undefined) {
  sessionVars.appThemeConfiguration = [record].flat()[0]
  writeStored('ThemeConfig', record)
  applyTheme(sessionVars.appThemeConfiguration)
}

export const getAppThemeConfiguration = (SubscriptionName: string) =>
  microService.get<ThemeRecord | ThemeRecord[] | null>(
    'getAppThemeConfiguration',
    { SubscriptionName },
    { quiet: true },
  )

/** Puts a company's own theme in force, unless another company was chosen meanwhile. */
export async function fetchTheme(company: string) {
  const asked = company.toUpperCase()
  const { data } = await getAppThemeConfiguration(asked)
  if (data && asked === remembered('SelvaneRememberBLCompanyCode').toUpperCase()) keepTheme(data)
}

export const isDarkMode = () => root.dataset.bsTheme === 'dark'

function showDarkMode(isDark: boolean) {
  root.dataset.bsTheme = isDark ? 'dark' : 'light'
  applyTheme(shown)
}

/** Each employee of each company has a choice of their own on this phone. */
const darkModeKey = () => `${getCompanyCode().toLowerCase()}_${getEmployeeCode()}_isDarkModeSet`

export function setDarkMode(isDark: boolean) {
  localStorage.setItem(darkModeKey(), String(isDark))
  showDarkMode(isDark)
}

/** Shows the known user's choice of dark or light, in the company's theme. */
export function resetAppTheme() {
  showDarkMode(localStorage.getItem(darkModeKey()) === 'true')
  applyTheme(storedTheme())
}
