import { expect, test } from 'vitest'
import { type Face, Visits } from './visits'

/** A letter is a face that looks into the camera, and a small one the same face from the side; "." is nobody. */
const faceOf = (sign: string): Face | undefined => {
  if (sign === '.') return
  const isStraight = sign === sign.toUpperCase()
  const which = sign.toUpperCase().charCodeAt(0) - 65 + (isStraight ? 0 : 20)
  return { isStraight, print: new Float32Array(50).fill(0).fill(1, which, which + 1) }
}

test.each([
  ['AAAA', 'AAAA', 'stays'],
  ['AA.A..A', 'AAAAAAA', 'is missed for a moment'],
  ['AA...A', 'AAAAAB', 'comes back'],
  ['AABBB', 'AAABB', 'is followed at once'],
  ['AABACAA', 'AAAAAAA', 'looks like somebody else for one look'],
  ['AaaaaA', 'AAAAAA', 'turns to the side'],
  ['aaABB', 'AAAAB', 'comes from the side'],
  ['AABBAABB', 'AAABBAAB', 'turns away, and who waits behind is seen before their turn'],
])('%s is %s for who %s', (looks, visits) => {
  const seen = new Visits()
  const known: unknown[] = []
  const names = [...looks].map(sign => {
    seen.see(faceOf(sign))
    if (!known.includes(seen.current)) known.push(seen.current)
    return String.fromCharCode(65 + known.indexOf(seen.current))
  })
  expect(names.join('')).toBe(visits)
})
