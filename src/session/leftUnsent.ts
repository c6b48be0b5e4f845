const prefix = 'unsent '

/** The windows that have left something. Known at once, while the rest is written in a while. */
export const windowsLeft = () =>
  Object.keys(localStorage)
    .filter(key => key.startsWith(prefix))
    .map(key => key.slice(prefix.length))

export const mark = (window: string, isLeft: boolean) =>
  isLeft ? localStorage.setItem(prefix + window, '') : localStorage.removeItem(prefix + window)
