import { settings } from '#base/settings'
import { prefetch } from './screens'

const next = {
  PMS: [],
  DEV: ['AppFeedbackLayout'],
  PRODUCTION: ['approvals'],
} satisfies Record<string, (keyof Pages)[]>

/** Gets what a user is likely to need next. */
export function fetchNext() {
  for (const page of next[settings.temlatingMode ?? 'PRODUCTION']) prefetch('page', page)
}
