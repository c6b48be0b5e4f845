import { isDay } from '#base/days'
import type { AnyView } from './view'

/** Some servers write `cmid`; `isPaid` and `isValid` name nothing. */
const isId = /(?<![pP]a|[vV]al)id$|(I[dD]|No|[cC]ode)$|^beneficiary$/

/** A name of the app's own, such as `checkIn`: it tells what is done with the record. */
const isOwnName = /^[a-zA-Z]*[a-z][A-Z][a-zA-Z]*$/

/** What may come late, or be another by the next start: who decides, what is on record, how far it has come. */
const isOfNow =
  /^(approval|comments|invites|values|asCame|bounds|preset|[a-z]+Document|(status|priority|last).*)$/i

/**
 * What names the record that a screen was opened for, and its days: "goal id 5" of `{ goal: { id: 5, statusId: 2, name: 'Sell' } }`.
 * Of what has methods only its own ids count.
 */
export function recordOf(given: unknown, depth = 0): string {
  if (!(given instanceof Object) || depth > 3) return ''
  const isPlain = [Object, Array].includes(given.constructor as typeof Array)
  const parts = Object.entries(given).map(([name, value]) => {
    // What belongs to a record, such as a goal's tasks, comes and goes.
    if (isOfNow.test(name) || (depth && Array.isArray(value))) return ''
    const inner = isPlain && recordOf(value, depth + 1)
    // A new part of a record is not the record itself.
    if (value instanceof Object) return inner && `${name} ${inner}`
    const isName = isId.test(name) || isDay(value) || (!depth && isOwnName.test(value))
    return value && isName ? `${name} ${value}` : ''
  })
  return parts.filter(Boolean).join(' ')
}

/** The page on show; what it works on may be all that tells whom it is about. */
export const pageOnShow = () => document.querySelector<AnyView & { given?: unknown }>('#bodyRegion > *')

/** Where a view, or what it draws, stands: its page or popup and their records, and the way down to it. */
export function placeOfView(view: Element) {
  const way: string[] = []
  for (let element: Element | null = view; element; element = element.parentElement) {
    if (!('isBroken' in element)) continue
    const { options, given } = element as AnyView & { given?: unknown }
    const name = (element as AnyView).recordName?.()
    if (name) return [name, ...way].join(' > ')
    way.unshift([element.localName, recordOf(given), recordOf(options)].filter(Boolean).join(' '))
    if (!element.matches('[role*="dialog"]')) continue
    return [recordOf(pageOnShow()?.given), ...way].filter(Boolean).join(' > ')
  }
  return [location.hash, ...way].join(' > ')
}
