import { isSameId } from '#server/read'
import { isSameValue } from './sameValue'

export interface Choice {
  value: string | number
  label: string
  isDisabled?: boolean
}

/** Whether a choice is the one that is chosen: its id may have come as another type, a record have waited on the phone. */
export const isSameChoice = (value: unknown, chosen: unknown) =>
  value === chosen ||
  isSameId(value, chosen) ||
  (value instanceof Object && !!chosen && isSameValue(value, chosen))

/** Lists that were found to have all names: a form asks for them with each key. */
const named = new WeakSet<readonly unknown[]>()

/** Leaves out what has no name to choose it by, unless it is chosen already. Where no name came, the ids stand for them. */
export function withNames<T extends { value: unknown; label: string }>(
  choices: readonly T[],
  chosen: unknown,
): readonly T[] {
  if (named.has(choices)) return choices
  if (choices.every(({ label }) => label)) {
    named.add(choices)
    return choices
  }
  return choices.some(({ label }) => label)
    ? choices.filter(({ value, label }) => label || isSameChoice(value, chosen))
    : choices.map(choice => ({ ...choice, label: String(choice.value ?? '') })).filter(({ label }) => label)
}
