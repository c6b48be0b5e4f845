import { cdp, type Locator } from 'vitest/browser'
import { pause } from '#base/scope'

/** A finger, as the browser tells of it, which stays there for so many ms. */
export async function touch(target: Locator, time = 0) {
  // It may still be on its way.
  await target.click({ trial: true })
  const frame = window.frameElement!.getBoundingClientRect()
  const { x, y, width, height } = target.element().getBoundingClientRect()
  const point = { x: frame.x + x + width / 2, y: frame.y + y + height / 2 }
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] })
  await pause(time)
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
