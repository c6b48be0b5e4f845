import { html, type TemplateResult } from 'lit'

/** A text with its line breaks, also those written as `<br>`; everything else is shown as it stands. */
export const lines = (text: string): (string | TemplateResult)[] =>
  text.split(/<\/?br\s*\/?>|\r?\n/i).map((line, index) => (index ? html`<br />${line}` : line))

type Part = string | number | false | null | undefined

/** Those of the parts that are given: "Quality · Pune". */
export const dotted = (...parts: Part[]) => parts.filter(Boolean).join(' · ')

/** The same with commas. */
export const inOneLine = (...parts: Part[]) => parts.filter(Boolean).join(', ')

/** The same with blanks: a person's whole name. */
export const joinNames = (...parts: Part[]) => parts.filter(Boolean).join(' ')
