import { count, text } from '#server/read'

/** What names one date of a face-to-face session, and how far it is. */
export const trainingFields = {
  facetofaceid: text,
  facetofacesession: text,
  facetofacesessiondates: text,
  user_id: text,
  training_status: count,
}

export function trainingState({ training_status }: { training_status: number }) {
  if (!training_status) return 'notStarted'
  return training_status === 1 ? 'started' : 'ended'
}
