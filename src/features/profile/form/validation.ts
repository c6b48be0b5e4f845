import { t } from '#base/translate'
import { capitals, type Typing, without } from '#ui/typing'

/** What a text field takes. */
interface Validation {
  minLength?: number
  maxLength?: number
  /** The whole text must match it. */
  pattern?: RegExp
  /** One of the characters that the text may hold. */
  character?: RegExp
  typing?: Typing
  isNumeric?: boolean
  /** What the field takes, in words: said before it refuses anything. */
  note?: string
}

/** A point stays: 5.5 must not turn into 55, and the pattern refuses it. */
const figures = without(/[^\d.,]/)

const letters = 'a-zA-Z\\s'

/** The characters that each kind of text is made of. */
const kinds = new Map([
  ['numeric', '0-9'],
  ['phone', '0-9+() -'],
  ['alphanumeric', 'a-zA-Z0-9'],
  ['alpha', letters],
  ['onlyalpha', letters],
  ['alphanumericwithspecialcharbracket', `${letters}0-9/.,_()`],
])

const anyOther = "^!%&*'|"

/** A pattern that can't be read forbids nothing. */
function wholeText(pattern: string) {
  try {
    return new RegExp(`^(?:${pattern})$`)
  } catch {
    return undefined
  }
}

/** A text that the pattern takes, where that is made of counted capitals and figures, as in a bank's or a tax number. */
export function exampleOf(pattern: RegExp) {
  let [letter, figure] = [0, 2]
  const text = pattern.source
    .replace(/\(\?:|[)$]|^\^|(?<=:)\^|\\s\?/g, '')
    .replace(/\\s/g, ' ')
    .replace(/(\[[^\]]+\]|\\d)(?:\{(\d+)\})?/g, (_, kind: string, count = '1') =>
      Array.from({ length: Number(count) }, () =>
        /[A-Z]/.test(kind) && !kind.includes('0-9') ? 'ABCDEFGHIJ'[letter++ % 10] : figure++ % 10,
      ).join(''),
    )
  return /^[A-Z0-9 ]+$/.test(text) && pattern.test(text)
    ? t('Such as {example}', { example: text })
    : undefined
}

/** Lengths that nobody would guess. */
export function lengthNote(min = 0, max = 0, isNumeric = false) {
  if (min < 2 || max < min) return undefined
  const count = min === max ? min : `${min}–${max}`
  return isNumeric ? t('{count} digits', { count }) : t('{count} letters and digits', { count })
}

/** Whether no small letter can match, as in a bank's or a tax number. */
const isInCapitals = (pattern: string) =>
  /[A-Z]/.test(pattern) && !/[a-z.\\]|\[\^/.test(pattern.replace(/\\[ds]/g, ''))

/** The commas within a pattern's braces and brackets don't part rules. */
const rulesOf = (fieldValidation: string) =>
  fieldValidation.split(/,(?![^{[]*[}\]])/).map(rule => rule.trim())

/** Reads rules such as "Min(2),Max(10),numeric". A kind of text is bound by the lengths that stand before it. */
export function readValidation(fieldValidation: string): Validation {
  const found: Validation = {}
  let [min, max] = [0, 50]
  for (const rule of rulesOf(fieldValidation)) {
    const [first, second] = rule.match(/\d+/g)?.map(Number) ?? []
    const allowed = kinds.get(rule.toLowerCase())
    if (rule.includes('regex')) {
      const pattern = rule.slice(rule.indexOf('regex') + 'regex'.length)
      found.pattern = wholeText(pattern)
      found.character = undefined
      found.note = found.pattern && exampleOf(found.pattern)
      if (found.pattern && isInCapitals(pattern)) found.typing = capitals
    } else if (rule.includes('Min')) found.minLength = min = first ?? min
    else if (rule.includes('Max')) found.maxLength = max = first ?? max
    else if (rule.includes('length')) {
      min = first ?? min
      found.maxLength = max = second ?? first ?? max
      if (second !== undefined) found.minLength = min
    } else {
      found.character = new RegExp(`[${allowed ?? anyOther}]`)
      found.pattern = wholeText(`${found.character.source}{${min},${max}}`)
      if (allowed)
        Object.assign(found, {
          typing: allowed === '0-9' ? figures : undefined,
          isNumeric: allowed.startsWith('0-9'),
          note: allowed.endsWith('0-9') ? lengthNote(min, max, allowed === '0-9') : undefined,
        })
      else Object.assign(found, { minLength: min, maxLength: max })
    }
  }
  return found
}

export const fits = (text: string, { minLength = 0, maxLength = Infinity, pattern }: Validation) =>
  text.length >= minLength && text.length <= maxLength && (pattern?.test(text) ?? true)
