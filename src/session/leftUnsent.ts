const prefix = 'unsent '

/** The windows that have left something, and nothing after `before`. Known at once, while the rest is written in a while. */
export const windowsLeft = (before = Number.POSITIVE_INFINITY) =>
  Object.keys(localStorage)
    .filter(key => key.startsWith(prefix) && Number(localStorage.getItem(key)) < before)
    .map(key => key.slice(prefix.length))

export function mark(window: string, isLeft: boolean) {
  if (isLeft) return localStorage.setItem(prefix + window, String(Date.now()))
  localStorage.removeItem(prefix + window)
}
