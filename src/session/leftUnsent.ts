const prefix = 'unsent '

/** The windows that have left something, and nothing after `before`. Known at once, while the rest is written in a while. */
export const windowsLeft = (before = Number.POSITIVE_INFINITY) =>
  Object.keys(localStorage)
    .filter(key => key.startsWith(prefix) && Number(localStorage.getItem(key)) < before)
    .map(key => key.slice(prefix.length))

export function mark(window: string, isLeft: boolean) {
  if (isLeft) return localStorage.setItem(prefix + window, String(Date.now()))
  localStorage.removeItem(prefix + window)
  setLastWords(window)
}

const lastWordsOf = (window: string) => `lastWords ${window}`

/** What a window wrote as it closed, enciphered: nothing slower would have been done in time. */
export const lastWords = (window: string) => localStorage.getItem(lastWordsOf(window))

export function setLastWords(window: string, words?: string) {
  if (words) localStorage.setItem(lastWordsOf(window), words)
  else localStorage.removeItem(lastWordsOf(window))
}
