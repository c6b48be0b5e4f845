import { expect, test, vi } from 'vitest'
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
  const load = vi.fn()
  const decide = (change: Partial<typeof goal>) =>
    asRead({ value: goal, latest: () => ({ ...goal, ...change }), load })
  await decide({ file: 'https://files.example/1.pdf?key=b', asCame: { at: 2 } })
  expect(load).not.toHaveBeenCalled()

  const refused = decide({ name: 'Measure every loom' }).catch(isAborted)
  await told(/It has changed since you opened it/)
  expect(await refused).toBe(true)
  expect(load).toHaveBeenCalledOnce()
})
