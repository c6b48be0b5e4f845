import deployment from '#deployment'
import { isolated } from './lines'
import { settings } from './settings'
import { Shared } from './shared'
import { session, sessionVars } from './vars'

declare global {
  interface Session {
    /** Texts that the language in use lacks. */
    languageTranslationNotFoundObject: Map<string, MissingText>
  }
}

interface MissingText {
  count: number
  path: string
  languageCode: string
  appVersion?: string
  os: 'iOS' | 'Android'
}

/** The language in use and its texts; English needs none. */
export const language = new Shared({ code: 'english', texts: undefined as Map<string, string> | undefined })

type Values = Record<string, string | number>

const fill = (text: string, values?: Values) =>
  values ? text.replace(/\{(\w+)\}/g, (place, name) => isolated(String(values[name] ?? place))) : text

/** Sentences with their values in them. Who shows one may ask for its translation once more. */
const filled = new Set<string>()

/**
 * The text to show for an English text: `t('Please enter at most {count} characters.', { count })`.
 * Where one English word means two things, the other one says which: `t('Open', 'state')` is "Open (state)" in language files.
 */
function translateText(text: string, more?: Values | string): string {
  const values = typeof more === 'object' ? more : undefined
  const { texts } = language.value
  if (!texts || !text || filled.has(text)) return fill(text, values)
  const meant = typeof more === 'string' && texts.get(`${text} (${more})`)
  const shown = meant || texts.get(fill(text, values)) || fill(texts.get(text) || noteMissing(text), values)
  if (values || meant) filled.add(shown)
  return shown
}

function noteMissing(text: string) {
  session.languageTranslationNotFoundObject ??= new Map()
  const missing = session.languageTranslationNotFoundObject.get(text)
  if (missing) missing.count++
  else
    session.languageTranslationNotFoundObject.set(text, {
      count: 1,
      path: sessionVars.currentPage ?? 'login',
      languageCode: language.value.code,
      appVersion: settings.application_version,
      os: session.device.iOS ? 'iOS' : 'Android',
    })
  return text
}

export { translateText as t }

/** Puts a language in force; `file` is the JSON text of its map. A text that is no map is dropped. */
export function useLanguage(code: string, file: string | null) {
  let map: unknown
  try {
    map = JSON.parse(file ?? 'null')
  } catch {
    map = undefined
  }
  const isMap = typeof map === 'object' && map !== null && !Array.isArray(map)
  applyLanguage(code)
  language.set({ code, texts: isMap ? new Map(Object.entries(map as object)) : undefined })
}

/** Lets the style sheet, screen readers and the dates know the language. */
function applyLanguage(code: string) {
  const { languages } = deployment
  for (const known of languages) document.body.classList.toggle(known.class, known.language === code)
  document.documentElement.lang = languages.find(({ language }) => language === code)?.lang || 'en'
}

/** Reads the chosen language's texts, kept from an earlier download. */
export function readLanguage() {
  const code = localStorage.getItem('app-lang') || 'english'
  localStorage.setItem('app-lang', code)
  // Earlier versions kept the texts alone, which are those of the chosen language.
  const ofTexts = localStorage.getItem('languageFileCode') ?? code
  const isKept = code !== 'english' && ofTexts === code
  useLanguage(code, isKept ? localStorage.getItem('languageFile') : null)
}
