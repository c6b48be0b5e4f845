import { t } from './translate'

const special = {
  reff: `, " ? . ; / : = ' _ + -`,
  other: `@ , " $ ? . ; / : ! = & % ' _ * + -`,
}

/** Phones type curly apostrophes and quotes by themselves; rules know the straight ones. */
export const straightQuotes = (text: string) => text.replace(/[‘’]/g, "'").replace(/[“”]/g, '"')

/** They also make a long dash of two short ones. */
export const plainSigns = (text: string) => straightQuotes(text).replace(/[–—]/g, '-')

const isDigit = (code: number) => /\p{Nd}/u.test(String.fromCodePoint(code))

/** ٣٫٥ and ३.५ are 3.5. The digits of each script stand in a row, from its 0 to its 9. */
export const plainDigits = (text: string) =>
  text
    .replace(/(?!\d)\p{Nd}/gu, digit => {
      const code = digit.codePointAt(0)!
      let before = 0
      while (isDigit(code - before - 1)) before++
      return String(before % 10)
    })
    .replaceAll('٫', '.')
    .replaceAll('٬', ',')

export const hasSpecialCharacters = (text: string, allowed = special.other) =>
  [...text].some(char => !/[\p{L}\p{M}\p{Nd}\s،؛؟।]/u.test(char) && !allowed.includes(char))

/** What is wrong with a text that the user typed; empty where it is valid. References may hold less than other texts. */
export function checkValidTextEnteredByUser(
  text: string,
  name: string,
  kind: 'reff' | 'other' = 'other',
  { needsNoLetter = false } = {},
) {
  const allowed = special[kind]
  if (!text.trim()) return t('Please enter {name}.', { name: t(name) })
  if (hasSpecialCharacters(text, allowed))
    return t('Please enter valid {name} and allowed special characters are: {allowed}', {
      name: t(name),
      allowed,
    })
  return needsNoLetter || /\p{L}/u.test(text)
    ? ''
    : t('Please enter at least one alphabet in the {name}.', { name: t(name) })
}
