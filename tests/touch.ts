import { cdp, type Locator } from 'vitest/browser'
import { pause } from '#base/scope'

/** A finger, as the browser tells of it, which stays there for so many ms, and goes so many px before it leaves. */
export async function touch(target: Locator, time = 0, { right = 0, up = 0 } = {}) {
  // It may still be on its way.
  await target.click({ trial: true })
  const frame = window.frameElement!.getBoundingClientRect()
  const { x, y, width, height } = target.element().getBoundingClientRect()
  const point = { x: frame.x + x + width / 2, y: frame.y + y + height / 2 }
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] })
  await pause(time)
  for (let step = 1; step <= 10 && (right || up); step++) {
    const touchPoints = [{ x: point.x + (right * step) / 10, y: point.y - (up * step) / 10 }]
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints })
  }
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
