import { track, whoAndPhone } from '#device/analytics'

/** Tells that a dialog was opened, by whom and on which phone. */
export const trackInitialized = async (category: string) =>
  track(category, 'INITIALIZED', `Employee Details${await whoAndPhone()}`)
