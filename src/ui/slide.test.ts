/*
 * Checks that a row's offset is read from its computed style, whether a class rule or an inline
 * transform set it.
 */
import { expect, onTestFinished, test } from 'vitest'
import { addCssClass, animateClose, animateTo, animateTo1, offsetOf } from './slide'

test('a row tells how far it was slid, by hand or by its class', () => {
  const row = document.body.appendChild(document.createElement('div'))
  onTestFinished(() => row.remove())
  expect(offsetOf(row)).toBe(0)
  addCssClass('slid', 'transform: translateX(5px)')
  addCssClass('slid', 'transform: translateX(7px)')
  row.className = 'slid'
  expect(offsetOf(row)).toBe(7)
  animateTo(row, -250)
  expect(offsetOf(row)).toBe(-250)
  animateTo1(row)
  expect(offsetOf(row)).toBe(-100)
  // Closing leaves an inline shift of 0, which still outranks the class's 7 pixels.
  animateClose(row)
  expect(offsetOf(row)).toBe(0)
})
