import { t } from './translate'

const special = {
  reff: `, " ? . ; / : = ' _ + -`,
  other: `@ , " $ ? . ; / : ! = & % ' _ * + -`,
}

/** Letters may be of any script, with the invisible joiners (Join_C) within words of Hindi and Marathi. */
export const hasSpecialCharacters = (text: string, allowed = special.other) =>
  [...text].some(char => !/[\p{L}\p{M}\p{Join_C}\p{Nd}\s،؛؟।]/u.test(char) && !allowed.includes(char))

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
