import type { Tapped } from '#device/notifications'

/** A feature's `notification.ts` opens its own notifications, and gives false for all others. */
export type OpenNotification = (tapped: Tapped) => boolean | Promise<boolean>

const openers = import.meta.glob<{ default: OpenNotification }>('../features/**/notification.ts')

export async function openNotification(tapped: Tapped) {
  for (const load of Object.values(openers)) if (await (await load()).default(tapped)) return
}
