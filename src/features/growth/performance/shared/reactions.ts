import { icon } from '#ui/icon'

export const reactionKinds = ['Like', 'Clap', 'Insightful'] as const
export type AgileReactionKind = (typeof reactionKinds)[number]

/** A kind that the app doesn't know looks like "Like". */
export function agileReactionIcon(kind: string) {
  if (kind === 'Clap') return icon('stars')
  return kind === 'Insightful' ? icon('lightbulb') : icon('hand-thumbs-up')
}
