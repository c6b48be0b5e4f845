/*
 * Puts an observation's kind of visit into words and its result into a coloured badge.
 */
import { t } from '#base/translate'
import { badge } from '#ui/badge'
import type { Observation } from './observations.server'

const visits: Record<string, string> = { a: 'Announced', u: 'Unannounced' }

/**
 * Letter case does not matter: 'U' gives 'Unannounced'. Any other code, even an empty one, counts
 * as a follow-up.
 */
export const kindOfVisit = ({ training_sub_type }: Observation) =>
  t(visits[training_sub_type.toLowerCase()] ?? 'Follow up')

/**
 * Only the start of the result counts, in either case: 'Passed' is green, 'fail' red, other text
 * 'primary'.
 */
export function resultBadge({ result }: Observation) {
  if (!result) return badge('warning', 'To do')
  return badge(/^pass/i.test(result) ? 'success' : /^fail/i.test(result) ? 'danger' : 'primary', result)
}
