import { isSameId } from '#server/read'
import { asRead } from '#ui/asRead'
import type { Fetched } from '#ui/states'
import { type Goal, goalsOf } from './sheet'

/** A matrix sheet's goals have their managers' parts. */
type ShownGoal = Goal & { managerGoals?: { comments: unknown }[] }

export type ShownGoals = Fetched<{ Perspectives: { Goals: ShownGoal[] }[] }>

/** Before goals are decided, all of a sheet unless told otherwise: none has changed since. Comments may have come. */
export const goalsAsRead = (sheet: ShownGoals, decided?: Pick<Goal, 'Id'>[]) =>
  asRead(sheet, shown =>
    goalsOf(shown)
      .filter(({ Id }) => !decided || decided.some(goal => isSameId(goal.Id, Id)))
      .map(({ CommentCount: _, managerGoals, ...goal }) => [
        goal,
        managerGoals?.map(({ comments: _, ...part }) => part),
      ]),
  )
