import { isSameId } from '#server/read'
import { asRead } from '#ui/asRead'
import type { Fetched } from '#ui/states'
import { type Goal, goalsOf } from './sheet'

/** Before goals are approved, all of a sheet unless told otherwise: none has changed since. Comments may have come. */
export const goalsAsRead = (
  sheet: Fetched<{ Perspectives: { Goals: Goal[] }[] }>,
  approved?: Pick<Goal, 'Id'>[],
) =>
  asRead(sheet, shown =>
    goalsOf(shown)
      .filter(({ Id }) => !approved || approved.some(goal => isSameId(goal.Id, Id)))
      .map(({ CommentCount: _, ...goal }) => goal),
  )
