import { header } from '#frame/header'
import { microService } from '#server/servers'

/** A request that waits for the user's decision. */
export interface PendingAction {
  requestId: string
  employeeName: string
  employeePhoto: string
  requestDescription: string
}

/** How many requests wait for the user, and the newest of them. */
export interface PendingActions {
  count: number
  latest: PendingAction[]
}

/** Counts anew what waits for the user; to be called after every decision and application. */
export async function updateNotificationCount() {
  const { data } = await microService.get<PendingActions>('getPendingActions', undefined, { quiet: true })
  header.set({ pendingActions: data.count })
  return data
}
