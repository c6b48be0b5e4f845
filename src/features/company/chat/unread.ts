import { Shared } from '#base/shared'

/** How many messages the user has not seen yet. */
export const unreadMessages = new Shared({ count: 0 })
