/*
 * Adds up a badge's reaction rows by kind and in total, and finds the user's own.
 */
import type { Id } from '#server/read'
import type { RewardReaction } from '../rewards.server'

/** One entry for each kind, where its first one stood. */
export function reactionSummary(reactions: RewardReaction[]) {
  const kinds = new Map<Id, RewardReaction>()
  for (const { reactionId, count, isYourReaction } of reactions) {
    const before = kinds.get(reactionId)
    // Setting a key that a Map already has keeps its place: Love 2, Wow 1, Love 3 become Love 5,
    // Wow 1, with a total of 6.
    kinds.set(reactionId, {
      reactionId,
      count: count + (before?.count ?? 0),
      isYourReaction: isYourReaction || !!before?.isYourReaction,
    })
  }
  return {
    kinds: [...kinds.values()],
    totalCount: reactions.reduce((sum, { count }) => sum + count, 0),
    own: reactions.find(({ isYourReaction }) => isYourReaction)?.reactionId,
  }
}
