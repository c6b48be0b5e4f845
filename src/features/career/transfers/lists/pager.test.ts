/*
 * Checks which page numbers the pager offers around the current page.
 */
import { expect, test } from 'vitest'
import { pagesOffered } from './pager'

// Five at most, with the current page in the middle where possible: for page 2 of 9 that would
// start at 0, so the row shifts to 1 to 5.
test.each([
  [1, 3, [1, 2, 3]],
  [2, 9, [1, 2, 3, 4, 5]],
  [5, 9, [3, 4, 5, 6, 7]],
  [9, 9, [5, 6, 7, 8, 9]],
])('page %i of %i offers %j', (page, last, offered) => {
  expect(pagesOffered(page, last)).toEqual(offered)
})
