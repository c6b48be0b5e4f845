const name = 'unsent'

/** Whether an earlier run of the app has left something: most logins need not wait to find out. */
export const hasLeftUnsent = () => localStorage.getItem(name) !== null

export const mark = (isLeft: boolean) =>
  isLeft ? localStorage.setItem(name, 'left') : localStorage.removeItem(name)
