import { t } from '#base/translate'

/** Before a final step: what the user has yet to do, and with what; nothing where it is all done. */
export const stillOpen = (task: string, names: string[]) =>
  names.length ? `${t(task)} ${names.join(', ')}` : undefined

/** All that is open, in one message. */
export const inLines = (...open: (string | undefined)[]) => open.filter(Boolean).join('\n') || undefined
