import type { FeedbackQuestion } from '../courses/course'

export interface Response {
  /** The question's. */
  id: string
  value: string
  comment?: string
}

export const optionsOf = ({ presentation }: FeedbackQuestion) =>
  presentation
    .split('|')
    .map(option => option.trim())
    .filter(Boolean)

/** A question of an unknown type, or a choice without options, is answered in words. */
export function questionKind(question: FeedbackQuestion) {
  if (question.que_type === 'rating') return 'rating'
  return question.que_type === 'multichoice' && optionsOf(question).length ? 'choice' : 'text'
}

export const hasCommentBox = (question: FeedbackQuestion, value: string) =>
  questionKind(question) === 'rating' && Number(value) > 3

/** A comment whose box is hidden isn't sent. */
export const responseTo = (
  question: FeedbackQuestion,
  { value, comment }: Omit<Response, 'id'>,
): Response => ({
  id: question.id,
  value,
  comment: (hasCommentBox(question, value) && comment) || undefined,
})

/** What a course's trainers are told. */
export function trainerNotice(
  course: string,
  { Salutation, FirstName, LastName }: Pick<User, 'Salutation' | 'FirstName' | 'LastName'>,
) {
  const name =
    `${Salutation ?? ''} ${FirstName ? ` ${FirstName} ` : ''}${LastName ? ` ${LastName}` : ''}`.trim()
  return `Feedback updated ${course && `for ${course}`}${name && ` by ${name}`}`
}
