import { t } from '#base/translate'

/**
 * What a field lets in: `field({ …, typing: numeric({ max: 300 }) })`. A rule is given the whole text after an edit,
 * be it typed, pasted or dictated, and the text before it, and gives the text that stands. It drops what can mean
 * nothing there. Whatever else doesn't fit stands, and is a fault that the form's check names: a refused point would
 * turn 8.5 into 85.
 */
export interface Typing {
  (text: string, before: string): string
  /** The value that the text stands for, where it is written in another way: "1,50,000" for 150000. */
  read?: (text: string) => string
  /** What is wrong with a value that was let in. */
  fault?: (value: string) => string
}

/** Drops the forbidden characters, wherever they stand: `without(/\s/)`. For such as nobody misses. */
export function without(forbidden: RegExp): Typing {
  const everywhere = new RegExp(forbidden, `${forbidden.flags.replace('g', '')}g`)
  return text => text.replace(everywhere, '')
}

/** Lets in what isn't allowed, for the check to name it: `allowing(/[a-z' -]/i)` for a name. */
export function allowing(allowed: Pick<RegExp, 'test'>): Typing {
  const fault = (text: string) => {
    const others = new Set(
      [...text].filter(char => !allowed.test(char)).map(char => char.trim() || t('a space')),
    )
    return others.size ? `${t('These characters cannot be used here:')} ${[...others].join(' ')}` : ''
  }
  return Object.assign((text: string) => text, { fault })
}

/** A longer text, such as a pasted one, isn't cut. */
export const atMost = (length: number): Typing =>
  Object.assign((text: string) => text, {
    fault: (text: string) =>
      text.length > length ? t('Please enter at most {length} characters.', { length }) : '',
  })

/** For phone and account numbers, without the signs that part them. A quantity takes `numeric`. */
export const digits: Typing = Object.assign(without(/[\s()+-]/), {
  fault: (text: string) => (/\D/.test(text) ? t('Please enter digits only.') : ''),
})

export const capitals: Typing = text => text.toUpperCase()

/** Several rules, one after the other. */
export const inTurn = (...rules: Typing[]): Typing =>
  Object.assign((text: string, before: string) => rules.reduce((typed, rule) => rule(typed, before), text), {
    read: (text: string) => rules.reduce((typed, { read }) => read?.(typed) ?? typed, text),
    fault: (text: string) => rules.map(({ fault }) => fault?.(text)).find(Boolean) ?? '',
  })
