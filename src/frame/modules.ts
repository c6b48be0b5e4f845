import { settings } from '#base/settings'
import { fetchSurroundings } from './pages'
import { prefetch } from './screens'

const ahead = {
  PMS: [],
  DEV: ['forgotPassword', 'AppFeedbackLayout'],
  PRODUCTION: ['forgotPassword', 'approvals'],
} satisfies Record<string, (keyof Pages)[]>

/** Gets what a user is likely to need next. */
export function fetchAhead() {
  fetchSurroundings().catch(() => {})
  for (const page of ahead[settings.temlatingMode ?? 'PRODUCTION']) prefetch('page', page)
}
