/** A person or a category that isn't chosen is missing; it is no text. */
export function emptied(value: unknown) {
  if (Array.isArray(value)) return []
  if (typeof value === 'boolean') return false
  return value === undefined || isPlain(value) ? undefined : ''
}

const isPlain = (value: unknown): value is Record<string, unknown> =>
  Array.isArray(value) || (value as object | undefined)?.constructor === Object

/** A list or an entry is empty, too, where all that it holds is. */
export const isEmpty = (value: unknown): boolean =>
  (value ?? '') === '' || (isPlain(value) && Object.values(value).every(isEmpty))

/** Lists and entries are the same where all that they hold is. */
export const isSameValue = (a: unknown, b: unknown): boolean =>
  a === b || (isEmpty(a) && isEmpty(b)) || (isPlain(a) && isPlain(b) && !differs(a, b) && !differs(b, a))

export const differs = (values: object, others: object) =>
  Object.entries(values).some(([name, value]) => !isSameValue(value, others[name as keyof typeof others]))
