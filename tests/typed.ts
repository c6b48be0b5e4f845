import type { Typing } from '#ui/typing'

/** What a typing rule makes of a text: its value, with a "!" where the form's check would name a fault. */
export function typed(rule: Typing, text: string, before = '') {
  const stands = rule(text, before)
  const value = rule.read?.(stands) ?? stands
  return stands && rule.fault?.(value || stands) ? `${value} !` : value
}
