/*
 * Reads and adds the comments of a goal, with a separate pair of requests for stretch goals. Both
 * ways of adding take their request key and body from the same helpers, and both name getComments
 * for the same goal as the list that the new comment joins. They differ in the reply:
 * addCommentInGoal leaves it unread, while tryToAddComment turns it into a boolean for its caller.
 */
import { type Id, list, map, unread } from '#server/read'
import { addsTo, quiet } from '#server/servers'
import { comment } from '../../shared/comments'
import { goalCommentBody, ownComment } from '../../shared/comments.server'
import type { Container } from '../../shared/container'
import { pms, pmsRefusal } from '../../shared/request'

/** A goal whose comments are wanted. Those of stretch goals are kept apart. */
export interface Commented {
  container: Container
  goal: { Id: Id }
  isStretch: boolean
}

/** Newest first. */
export const getComments = ({ container, goal, isStretch }: Commented) =>
  pms.get(
    isStretch ? 'getStretchComments' : 'getComments',
    { GoalId: goal.Id, FrequencyCodeId: container.FrequencyCodeId },
    map(list(comment), all => all.toReversed()),
    quiet,
  )

/**
 * Has to branch on isStretch just as getComments does, or a comment would be stored in one list
 * and looked for in the other.
 */
const keyOf = ({ isStretch }: Commented) => (isStretch ? 'addStretchComment' : 'pmsV3AddComment')

const bodyOf = ({ container, goal }: Commented, text: string) => goalCommentBody(container, goal.Id, text)

const failure = 'Error in add comment'

const traced = (commented: Commented, text: string) => addsTo(() => getComments(commented), ownComment(text))

export const addCommentInGoal = (commented: Commented, text: string) =>
  pms.post(keyOf(commented), bodyOf(commented, text), unread, {
    fallback: 'Error in commenting. Please try again',
    failure,
    ...traced(commented, text),
  })

/** The same for a caller that has its own words for a refusal: gives whether it was stored. */
export const tryToAddComment = (commented: Commented, text: string) =>
  pms.post(
    keyOf(commented),
    bodyOf(commented, text),
    reply => !pmsRefusal(reply, { fallback: failure, isChange: true }),
    {
      anyCode: true,
      failure,
      ...addsTo(
        () => getComments(commented),
        ownComment(text),
        () => true,
      ),
    },
  )
