import { nothing } from '#frame/view'
import { badge, type Tone } from '#ui/badge'

const tones: [RegExp, Tone][] = [
  [/^approved/i, 'success'],
  [/^rejected/i, 'danger'],
  [/^(pending|returned)/i, 'warning'],
]

/** Where a claim stands, or what an approver made of it. */
export const claimStatusBadge = (status: string) =>
  status ? badge(tones.find(([word]) => word.test(status))?.[1] ?? 'secondary', status) : nothing
