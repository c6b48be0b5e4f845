/**
 * What a field lets in: `field({ …, typing: numeric({ max: 300 }) })`. A rule is given the whole text after an edit,
 * be it typed, pasted or dictated, and the text before it, and gives the text that stands.
 */
export type Typing = (text: string, before: string) => string

/** Drops the forbidden characters, wherever they stand: `without(/[<>|]/)`. */
export function without(forbidden: RegExp): Typing {
  const everywhere = new RegExp(forbidden, `${forbidden.flags.replace('g', '')}g`)
  return text => text.replace(everywhere, '')
}

/** Refuses an edit unless the whole text fits: `only(/^[A-Z]{0,4}$/)`. A stored text that doesn't can be shortened. */
export function only(shape: RegExp | ((text: string) => boolean)): Typing {
  const fits = (text: string) => !text || (shape instanceof RegExp ? shape.test(text) : shape(text))
  return (text, before) => (fits(text) || (!fits(before) && text.length < before.length) ? text : before)
}

/** For phone and account numbers. A quantity takes `numeric`, since "12.5" must not turn into 125. */
export const digits = without(/\D/)

export const capitals: Typing = text => text.toUpperCase()

/** A number that isn't negative, with at most so many digits before and after its point. */
export function numeric({ whole = 15, decimals = 2, max = Number.POSITIVE_INFINITY } = {}): Typing {
  const shape = new RegExp(`^\\d{0,${whole}}${decimals ? `(\\.\\d{0,${decimals}})?` : ''}$`)
  const rule = only(text => shape.test(text) && Number(`0${text}`) <= max)
  return (text, before) => rule(text.trim(), before)
}

/** Several rules, one after the other. */
export const inTurn =
  (...rules: Typing[]): Typing =>
  (text, before) =>
    rules.reduce((typed, rule) => rule(typed, before), text)
