import { expect, test, vi } from 'vitest'
import { type Face, type Visit, Visits } from './visits'

/**
 * A letter is a face that looks into the camera, and a small one the same face from the side; "." is nobody, and "-" nobody
 * for seconds. C stands further to the right, and L looks much like A. A digit is a face that the phone can only find, and where.
 */
const faceOf = (sign: string): Face | undefined => {
  if ('.-'.includes(sign)) return
  const place = { x: /c/i.test(sign) ? 2 : Number(sign) || 0, y: 0, width: 2 }
  if (/\d/.test(sign)) return { place }
  const isStraight = sign === sign.toUpperCase()
  const which = sign === 'L' ? 0 : sign.toUpperCase().charCodeAt(0) - 65
  const print = new Float32Array(50)
  if (sign === 'L') print[49] = 0.4
  print[which] = isStraight ? 1 : 0.8
  print[which + 20] = isStraight ? 0 : 0.55
  return { place, isStraight, print }
}

test.each([
  ['AAAA', 'AAAA', 'stays'],
  ['AA.A..A', 'AAAAAAA', 'is missed for a moment'],
  ['AA...A', 'AAAAAA', 'looks down'],
  ['AA...aA', 'AAAAAAA', 'looks down, and up again from the side'],
  ['AA...BB', 'AAAAAAB', 'is followed after a moment'],
  ['AA----LL', 'AAAAAAAB', 'is followed by somebody who looks much like them'],
  ['AABBLL', 'AAABBC', 'is followed by others, and one of them looks much like the first'],
  ['AA-----A', 'AAAAAAAA', 'is back for a forgotten bag'],
  ['AA---BB--AA', 'AAAAAABBBBA', 'is back after somebody else'],
  ['AA----------------A', 'AAAAAAAAAAAAAAAAABC', 'comes back a minute later'],
  ['00...0', 'AAAAAB', 'may be somebody else, for all that the phone can tell'],
  ['AABBB', 'AAABB', 'is followed at once'],
  ['AABACAA', 'AAAAAAA', 'looks like somebody else for one look'],
  ['AaaaaA', 'AAAAAA', 'turns to the side'],
  ['aaABB', 'AAAAB', 'comes from the side'],
  ['aaAAABB', 'AAAAAAB', 'looks up only then'],
  ['aaaBBB', 'AAAABB', 'never looks up, and is followed in the same place'],
  ['AAcccAA', 'AAABBBA', 'is followed by somebody who looks to the side'],
  ['AAbbbbbbbbbb', 'AAAAAAAAABBB', 'is followed in the same place by somebody who looks to the side'],
  ['001122', 'AABBCC', 'is told apart by the place alone'],
  ['AABBAABB', 'AAABBAAB', 'turns away, and who waits behind is seen before their turn'],
])('%s is %s for who %s', (looks, visits) => {
  let time = 0
  vi.spyOn(performance, 'now').mockImplementation(() => time)
  const seen = new Visits()
  const known: Visit[] = []
  const names = [...looks].map(sign => {
    time += sign === '-' ? 4000 : 300
    seen.see(faceOf(sign))
    if (!known.includes(seen.current)) known.push(seen.current)
    return String.fromCharCode(65 + known.indexOf(seen.current))
  })
  vi.mocked(performance.now).mockRestore()
  expect(names.join('')).toBe(visits)
  // A server may take a second mark with the same id for the first one.
  expect(new Set(known.map(({ id }) => id)).size).toBe(known.length)
})
