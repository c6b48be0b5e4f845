import type { ConfirmOptions } from '#frame/confirm.popup'
import { recordOf } from '#frame/places'
import { lossUnder, unsentAt, waitingEntries } from '#frame/unsent'
import type { Id } from '#server/read'
import { type Container, isReadOnly, stepName } from './container'
import { stillOpen } from './stillOpen'

/** Under which a form keeps what was entered for a goal's evaluation, until it is saved. */
export const markName = (step: Container | undefined, goalId: Id | undefined) =>
  step && goalId && !isReadOnly(step) ? `mark ${goalId} ${stepName(step)}` : undefined

/** The same on the panels, which ask for other values than the board. */
export const achievementName = (step: Container | undefined, goalId: Id | undefined) => {
  const name = markName(step, goalId)
  return name && `achievement, ${name}`
}

export const isMarkUnsaved = (step: Container, goalId: Id, nameOf = markName) =>
  !!unsentAt(nameOf(step, goalId) ?? '')

/** Under which a goal's form keeps what was entered, until it is saved. */
export const draftName = (step: Container, goalId: Id | string) => `goal ${goalId} ${stepName(step)}`

/** The same for a comment on a goal. */
export const commentName = (step: Container, goalId: Id) => `comment on ${goalId} ${stepName(step)}`

/**
 * A question about a sheet, or a part of it. Where the phone has ended the app while a goal was being written or commented on,
 * it names that; a remark comes back in its own question.
 */
export function questionOf(step: Container, question: ConfirmOptions): ConfirmOptions {
  const names = [stepName(step), recordOf(step)]
  const isOfStep = (place: string) => names.some(name => place.includes(name)) && !place.endsWith(', remark')
  const left = isReadOnly(step) ? undefined : waitingEntries().find(({ places }) => places.some(isOfStep))
  const loss = lossUnder(left?.under || left?.title)
  const message = [question.message, loss].filter(Boolean).join('\n')
  return { about: `sheet ${stepName(step)}`, ...question, message }
}

export const toEvaluate = 'Please evaluate and save:'

/** What the user is told before the final step, where an evaluation was entered and not saved. */
export function unsavedMark(step: Container, goals: { id: Id; name: string }[]) {
  const open = goals.filter(({ id }) => isMarkUnsaved(step, id))
  return stillOpen(
    toEvaluate,
    open.map(({ name }) => name),
  )
}
