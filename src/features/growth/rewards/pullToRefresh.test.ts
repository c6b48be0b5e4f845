/*
 * Plays the gesture on a bare element with touch events made by hand: a short pull does nothing, a
 * long one refreshes once, and after the controller aborts the same long pull no longer counts.
 */
import { expect, test, vi } from 'vitest'
import { pullToRefreshSetup } from './pullToRefresh'

test('refreshes after a long pull from the top, and no more once its page has ended', () => {
  window.scrollTo(0, 0)
  const list = document.body.appendChild(document.createElement('div'))
  const refresh = vi.fn()
  const page = new AbortController()
  pullToRefreshSetup(list, refresh, page.signal)
  const pull = (by: number) => {
    const touch = (clientY: number) => new Touch({ identifier: 1, target: list, clientY })
    list.dispatchEvent(new TouchEvent('touchstart', { touches: [touch(100)] }))
    list.dispatchEvent(new TouchEvent('touchmove', { touches: [touch(100 + by)] }))
    list.dispatchEvent(new TouchEvent('touchend'))
  }
  // 60 pixels move the element by 30, short of the 72 it takes.
  pull(60)
  expect(refresh).not.toHaveBeenCalled()
  pull(200)
  expect(refresh).toHaveBeenCalledTimes(1)
  page.abort()
  pull(200)
  expect(refresh).toHaveBeenCalledTimes(1)
  list.remove()
})
