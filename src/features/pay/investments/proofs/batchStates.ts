/*
 * Maps the status text of a batch to its look and to what may be done with it.
 */
import type { TemplateResult } from 'lit'
import type { Tone } from '#ui/badge'
import { icon } from '#ui/icon'

interface BatchState {
  tone: Tone
  icon: TemplateResult
  mayDiscard?: boolean
  isRefused?: boolean
}

const states = new Map<string, BatchState>([
  ['declared', { tone: 'secondary', icon: icon('pencil-square'), mayDiscard: true }],
  ['submitted', { tone: 'warning', icon: icon('send'), mayDiscard: true }],
  ['received', { tone: 'primary', icon: icon('inbox') }],
  ['partially verified', { tone: 'warning', icon: icon('circle-half') }],
  ['verified', { tone: 'success', icon: icon('check-circle') }],
  ['rejected', { tone: 'danger', icon: icon('x-circle'), isRefused: true }],
])

/**
 * Case and outer spaces don't matter: ' Verified ' finds 'verified'. An unknown status gets a
 * neutral look and counts as neither discardable nor refused.
 */
export const stateOf = (status: string): BatchState =>
  states.get(status.trim().toLowerCase()) ?? { tone: 'secondary', icon: icon('circle') }
