import { html, type TemplateResult } from 'lit'

/** A text with its line breaks, also those written as `<br>`; everything else is shown as it stands. */
export const lines = (text: string): (string | TemplateResult)[] =>
  text.split(/<\/?br\s*\/?>|\r?\n/i).map((line, index) => (index ? html`<br />${line}` : line))

const rightToLeft = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/

/** Arabic or Hebrew within a line of the app's own: it keeps its direction to itself, or the date beside it would turn. */
export const isolated = (text: string) => (rightToLeft.test(text) ? `\u2068${text}\u2069` : text)

type Part = string | number | false | null | undefined

const joined = (parts: Part[], between: string) => {
  const given = parts.filter(Boolean).map(String)
  return given.length > 1 ? given.map(isolated).join(between) : given.join('')
}

/** Those of the parts that are given: "Quality · Pune". */
export const dotted = (...parts: Part[]) => joined(parts, ' · ')

/** The same with commas. */
export const inOneLine = (...parts: Part[]) => joined(parts, ', ')

/** The same with blanks: a person's whole name. */
export const joinNames = (...parts: Part[]) => parts.filter(Boolean).join(' ')

/** Each of the texts once, with how often it is there. */
export function counted(texts: string[]) {
  const times = new Map<string, number>()
  for (const text of texts) times.set(text, (times.get(text) ?? 0) + 1)
  return [...times]
}
