/*
 * Stores and sends the comments on sheets, goals, parts of goals and check-ins. Whatever has a
 * `comments` list can hold them, so one path serves all: a request is resolved to a sheet and a
 * holder, commentOn makes sure that the sheet is open and the text isn't blank, and addComment
 * stores it. Deleting goes the other way, from the comment's id to the sheet that holds it. Two
 * shapes are sent, one by sentMatrixComment and one by sentWithId.
 */
import { inPart } from '#suite/sent'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { isThird } from '../policies'
import { sentComment } from '../views'
import { firstGeneration } from './firstGeneration'
import {
  addComment,
  type Comment,
  findSheet,
  type Goal,
  goalOf,
  mustBeOpen,
  partOf,
  type Sheet,
  sheetOf,
} from './store'

export function sentMatrixComment(comment: Comment) {
  const { CreatedById, CreatedByName, CreatedDate } = sentComment(comment)
  return inPart({
    commentId: comment.id,
    comment: comment.text,
    commentBy: CreatedById,
    commentByName: CreatedByName,
    createdDate: CreatedDate,
    levelId: comment.level,
    type: comment.type,
  })
}

/** Those of the evaluation, or those written before it. */
export const commentsOfType = ({ comments }: { comments: Comment[] }, type: unknown) =>
  comments.filter(one => one.type >= 3 === Number(type) >= 3)

/**
 * Held apart from the goal's own comments, one list per goal. holdersOf doesn't name it, so these
 * never turn up among the sheet's holders.
 */
const checkInsOf = kept((_: Goal) => ({ comments: [] as Comment[] }))

const holdersOf = (sheet: Sheet) => [sheet, ...sheet.goals, ...sheet.goals.flatMap(({ parts }) => parts)]

function deleteComment(asking: Asking, id: unknown) {
  // Ids are compared strictly below, so text such as '7' would match nothing.
  if (typeof id !== 'number') refuse('A comment is named by its number.')
  const holdsIt = ({ comments }: { comments: Comment[] }) => comments.some(one => one.id === id)
  const sheet = findSheet(asking, one => holdersOf(one).some(holdsIt), 'comment')
  // There is one for sure, as findSheet picked the sheet by the same test.
  const holder = holdersOf(sheet).find(holdsIt)!
  mustBeOpen(sheet)
  if (holder.comments.find(one => one.id === id)?.author !== asking.person)
    refuse('This comment is not yours.')
  holder.comments = holder.comments.filter(one => one.id !== id)
}

type Given = Parameters<typeof addComment>[2]

function commentOn(asking: Asking, sheet: Sheet, holder: { comments: Comment[] }, given: Given) {
  mustBeOpen(sheet)
  if (typeof given.text !== 'string' || !given.text.trim()) refuse('A comment needs a text.')
  addComment(asking, holder, given)
}

/** The sheet for an overall comment, else the part. */
function matrixHolder(asking: Asking, sent: Record<string, unknown>) {
  const sheet = sheetOf(asking, sent.goalForWhom, sent.apTemplateId, sent.frequencyCodeId)
  // May come as text or as a boolean; both end up as 'true'.
  if (String(sent.isOverAllComment) === 'true') return { sheet, holder: sheet }
  const found = partOf(asking, sent.matrixGoalId)
  // partOf is given the goal id alone, so its sheet has to be compared with the one named in the
  // request; else a comment could land on another sheet.
  return found.sheet === sheet ? { sheet, holder: found.part } : refuse('This goal is of another sheet.')
}

const sentWithId = (comment: Comment) => inPart({ Id: comment.id, ...sentComment(comment) })

export function addGoalComment(asking: Asking) {
  const { GoalId, Comments, Type, LevelId } = asking.body.GoalCommentDomainModel
  const { sheet, goal } = goalOf(asking, GoalId)
  commentOn(asking, sheet, goal, { text: Comments, type: Type, level: LevelId })
  // Takes the last entry for the one just added, so it needs addComment to append.
  return sentWithId(goal.comments.at(-1)!)
}

export const pms: Answers['pms'] = {
  pmsV3getGoalsComments: asking =>
    commentsOfType(goalOf(asking, asking.query.GoalId).goal, asking.query.Type).map(sentWithId),
}

export const microService: Answers['microService'] = {
  addCommentInGoalEval(asking) {
    const { goalId, comments, type, levelId } = asking.body
    const { sheet, goal } = goalOf(asking, goalId)
    commentOn(asking, sheet, goal, { text: comments, type, level: levelId })
  },

  deleteCommentInGoalEval: asking => deleteComment(asking, asking.body.id),

  getMatrixGoalsComments: asking => matrixHolder(asking, asking.query).holder.comments.map(sentMatrixComment),

  addMatrixGoalComment(asking) {
    const { comment, type, levelId } = asking.body
    const { sheet, holder } = matrixHolder(asking, asking.body)
    commentOn(asking, sheet, holder, { text: comment, type, level: levelId })
  },

  deleteMatrixGoalComment: asking => deleteComment(asking, asking.body.commentId),

  getGoalCheckInComments: asking =>
    (isThird(asking)
      ? checkInsOf(goalOf(asking, asking.query.goalId).goal).comments
      : firstGeneration.comments(asking)
    ).map(sentMatrixComment),

  addGoalCheckInComment(asking) {
    if (!isThird(asking)) return firstGeneration.addComment(asking)
    const { sheet, goal } = goalOf(asking, asking.body.goalId)
    // Type and level aren't read from the request but fixed at 0.
    commentOn(asking, sheet, checkInsOf(goal), { text: asking.body.comment, type: 0, level: 0 })
  },
}
