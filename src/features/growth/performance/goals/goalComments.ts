/*
 * Draws the comments under a goal and names the goal and step that a comment request is about.
 */
import { html, nothing, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { section } from '#ui/section'
import { type Fetched, failedLine } from '#ui/states'
import { commentThread, type GoalComment } from '../shared/comments'
import type { CommentedGoal } from '../shared/comments.server'
import type { Container } from '../shared/container'
import type { Goal } from '../shared/sheet'

/**
 * Level, type and frequency come from the container, so the same goal opened at another step gives
 * another key.
 */
export const commentedGoal = (
  { LevelId, Type, FrequencyCodeId }: Container,
  { Id }: Goal,
): CommentedGoal => ({
  goalId: Id,
  levelId: LevelId,
  type: Type,
  frequencyCodeId: FrequencyCodeId,
})

interface Shown {
  authorLine?: (one: GoalComment) => unknown
  onAdd?: () => void
}

/** The comments under a goal, oldest first; nothing where there are none and none can be added. */
export function goalComments(
  comments: Fetched<GoalComment[] | undefined>,
  { authorLine, onAdd }: Shown,
): TemplateResult | typeof nothing {
  // While loading there is no value, which counts as an empty list. With no comments, a failed
  // load still draws the section to tell of it, and so does onAdd, to offer its button.
  const { value = [], error } = comments
  if (!value.length && !error && !onAdd) return nothing
  return section(
    { title: t('Comments'), all: onAdd && { label: t('Add comment'), onClick: onAdd } },
    html`${failedLine(comments, t('The comments did not load'))}${commentThread(value, authorLine)}`,
  )
}
