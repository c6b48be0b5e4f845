import { now } from '#base/clock'
import { dayOf } from '#base/days'
import { sessionVars } from '#base/vars'
import { first, type Id, inside, list, unread } from '#server/read'
import { addsTo } from '#server/servers'
import { comment, type GoalComment } from './comments'
import type { Container } from './container'
import { hasStatus, type PmsUser, pms } from './request'

const failing = { fallback: 'Error in add comment', failure: 'Error in add comment' }

const comments = inside('CommentList', list(comment))

/** Oldest first. `Status` false says that there are none. */
export const pmsGoalsComments = (GoalId: Id, frequencyCodeId: Id) =>
  pms.get('pmsGoalsComments', { GoalId, frequencyCodeId }, comments, { quiet: true, anyCode: true })

/** The goal that a comment is on, and the container from which it is written. */
export interface CommentedGoal {
  goalId: Id
  levelId: number
  type: number
  frequencyCodeId: Id
}

const stored = inside('CommentList', first(comment))

/** Knows a comment that the user has just written: others may have written the same. */
export const ownComment = (Comments: string) => ({
  Comments,
  CreatedById: sessionVars.pmsAuthenticationDetails?.EmployeeId,
})

/** Gives the comment as it was stored. */
export const pmsAddCommentInGoal = (
  { goalId, levelId, type, frequencyCodeId }: CommentedGoal,
  text: string,
) =>
  pms.post(
    'pmsAddCommentInGoal',
    { GoalId: goalId, Comments: text, LevelId: levelId, Type: type, FrequencyCodeId: frequencyCodeId },
    reply => stored(reply)!,
    {
      ...failing,
      isDone: reply => hasStatus(reply) && !!stored(reply),
      ...addsTo(
        () => pmsGoalsComments(goalId, frequencyCodeId),
        ownComment(text),
        one => one,
      ),
    },
  )

/** A goal's comment as `pmsV3AddComment` takes it. */
export const goalCommentBody =
  ({ LevelId, Type, FrequencyCodeId }: Container, GoalId: Id, Comments: string) =>
  (me: PmsUser) => ({
    GoalCommentDomainModel: {
      Id: '',
      GoalId,
      Comments,
      LevelId,
      Type,
      FrequencyCodeId,
      CreatedById: me.EmployeeId,
      CreatedByName: me.UserFullName,
      CreatedDate: `${dayOf(now())}T${new Date(now()).toTimeString().slice(0, 8)}`,
    },
  })

export interface PmsEvaluatedGoal extends Omit<CommentedGoal, 'type'> {
  goalStatus: unknown
  goalContainerId: unknown
  apTemplateId: unknown
  /** Who evaluates at this level. */
  employeeId: unknown
  /** Reads the evaluator's own comments. */
  earlier: () => Promise<Pick<GoalComment, 'Comments'>[]>
}

export const addCommentGoalEvaluation = (goal: PmsEvaluatedGoal, text: string) =>
  pms.post(
    'addCommentGoalEvaluation',
    me => ({
      Comment: text,
      GoalId: goal.goalId,
      GoalApproverUserId: goal.employeeId,
      GoalStatus: goal.goalStatus,
      EmployeeId: goal.employeeId,
      GoalContainerId: goal.goalContainerId,
      APTemplateId: goal.apTemplateId,
      LevelId: goal.levelId,
      FrequencyCodeId: goal.frequencyCodeId,
      CreatedByName: me.UserFullName,
    }),
    unread,
    { ...failing, ...addsTo(goal.earlier, { Comments: text }) },
  )
