const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789'

/** A name that no other document has. */
export const randomName = () =>
  Array.from(crypto.getRandomValues(new Uint32Array(16)), number => letters[number % letters.length]).join('')
