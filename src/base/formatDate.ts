const formats = new Map<string, Intl.DateTimeFormat>()

/**
 * A date or time to be shown, in the chosen language, or in English where the browser doesn't know that one.
 * "28 December 2026" and "8:56 am" never break across lines. Making a format is slow, so each is kept for its time zone.
 */
export function formatDate(date: Date, parts: Intl.DateTimeFormatOptions) {
  if (Number.isNaN(date.getTime())) return ''
  const { lang } = document.documentElement
  const key = JSON.stringify([lang, date.getTimezoneOffset(), parts])
  if (!formats.has(key)) {
    const locales = lang === 'en' ? 'en-GB' : [lang, 'en-GB']
    formats.set(key, new Intl.DateTimeFormat(locales, { ...parts, numberingSystem: 'latn' }))
  }
  const text = formats
    .get(key)!
    .format(date)
    .replace(/\bSept\b/, 'Sep')
  return text.replace(/(?<=\d) (?=\D)|(?<=[^\d\s,]) (?=\d{4})/g, '\u00a0')
}
