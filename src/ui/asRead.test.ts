/*
 * Runs `asRead` on a hand-made value whose `latest` gives whatever `stored` holds at that time.
 * The first call finds nothing new and returns quietly; the second loads, tells the user and ends
 * as aborted.
 */
import { expect, test, vi } from 'vitest'
import { pause } from '#base/scope'
import { isAborted } from '#server/errors'
import { openApp } from '#tests/openApp'
import { told } from '#tests/taps'
import { asRead } from './asRead'

const goal = {
  name: 'Measure loom cycle times',
  file: 'https://files.example/1.pdf?key=a',
  asCame: { at: 1 },
}

test('a decision waits only for what has really changed, and not for what each answer writes anew', async () => {
  await openApp({ as: 'M1001' })
  // Only the part after "?" and `asCame` differ, and both are dropped before comparing.
  let stored = { ...goal, file: 'https://files.example/1.pdf?key=b', asCame: { at: 2 } }
  const load = vi.fn(async () => {
    await pause(500)
    shown.value = stored
  })
  const shown = { value: goal, latest: () => stored, load }
  await asRead(shown)
  expect(load).not.toHaveBeenCalled()

  stored = { ...goal, name: 'Measure every loom' }
  // Not awaited here, because it settles only after the message that the next line deals with.
  const refused = asRead(shown).catch(isAborted)
  await told(/It has changed since you opened it/)
  expect(await refused).toBe(true)
  // Who decides again has seen it.
  expect(shown.value).toBe(stored)
})
