import './facts.css'
import { html, nothing, type TemplateResult } from 'lit'
import { unbroken } from '#base/days'
import { t } from '#base/translate'
import { mailText } from './mailText'

/** By their labels; as pairs where a server names them, and may name two alike. */
type Facts = Record<string, unknown> | (readonly unknown[])[]

const isMissing = (value: unknown) => value === nothing || (!value && value !== 0)

/** A text of more characters takes a line of its own, as an e-mail address does. */
const longText = 28

const isLong = (value: unknown) =>
  typeof value === 'string' && (value.length > longText || value.includes('@'))

/** How many characters a column must hold: nobody can compare an account number that breaks. */
const longestWord = (values: unknown[]) =>
  Math.max(
    0,
    ...values
      .filter(value => typeof value === 'string' && !isLong(value))
      .flatMap(value => String(value).split(/\s/))
      .map(({ length }) => length),
  )

/** Values to read, each under its label. One that is missing is left out, unless `missing` stands for it. */
export function facts(
  values: Facts,
  { missing, isInPairs }: { missing?: string; isInPairs?: boolean } = {},
): TemplateResult {
  const pairs = Array.isArray(values) ? values : Object.entries(values)
  const longest = longestWord(pairs.map(([, given]) => given))
  return html`<dl class="facts ${isInPairs ? 'is-in-pairs' : ''}" style="--longest: ${longest}">
    ${pairs.map(([label, given]) => {
      const isGiven = !isMissing(given)
      const value = isGiven ? given : missing
      if (value === undefined) return nothing
      return html`<div class=${isLong(value) ? 'is-long' : nothing}><dt>${t(String(label))}</dt><dd class=${isGiven ? nothing : 'is-missing'}>${typeof value === 'string' ? mailText(unbroken(value)) : value}</dd></div>`
    })}
  </dl>`
}
