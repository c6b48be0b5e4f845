import { settings } from '#base/settings'
import { fetchSurroundings } from './pages'
import { prefetch } from './screens'

/** Gets what stands on the first page after the login. */
export function fetchAhead() {
  fetchSurroundings().catch(() => {})
  prefetch('page', 'home')
}

const next = {
  PMS: [],
  DEV: ['AppFeedbackLayout'],
  PRODUCTION: ['approvals'],
} satisfies Record<string, (keyof Pages)[]>

/** Gets what a user is likely to need next. */
export function fetchNext() {
  for (const page of next[settings.temlatingMode ?? 'PRODUCTION']) prefetch('page', page)
}
