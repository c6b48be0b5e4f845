/*
 * Runs `pageBreaks` on rows of which the last, 250 high, needs cutting.
 */
import { expect, test } from 'vitest'
import { pageBreaks } from './pageBreaks'

test('pages end between rows, and within a row only where it is higher than a page', () => {
  // From 130 no row ends by 230, so cuts come at 230 and 330.
  expect(pageBreaks([40, 90, 130, 380], 100)).toEqual([90, 130, 230, 330, 380])
})
