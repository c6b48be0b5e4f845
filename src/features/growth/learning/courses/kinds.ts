/*
 * Turns a course into the entries of its activity menu, each with a label, a sign, an address and
 * a count. `entriesOf` lists the kinds in a fixed order and drops the hidden ones at the end; `of`
 * works out count and visibility for the kinds that come as lists.
 */
import type { Address } from '#frame/pages'
import type { TemplateResult } from '#frame/view'
import { text } from '#server/read'
import { icon } from '#ui/icon'
import type { LearningCourse } from './course'

interface Entry {
  label: string
  sign: TemplateResult
  route: Address
  /**
   * Text, because face to face fills it from `f2f` and leaves it blank where that is missing. Only
   * '0' hides that entry.
   */
  count: string
  isHidden: boolean
}

/** A kind whose list the server left out keeps its entry. */
const of = (list?: unknown[]) => ({ count: String(list?.length ?? 0), isHidden: list?.length === 0 })

/** The kinds of activity that a course's menu offers. */
export function entriesOf(course: LearningCourse) {
  // `assign` alone defaults to an empty list, so a course without it hides Assignments, while one
  // without `videos` still shows Videos with "0".
  const { files, assign = [], videos, quizes, feedback, f2f, scorm, hvp, isILT } = course
  const entries: Entry[] = [
    {
      label: 'Documents',
      sign: icon('file-earmark-text'),
      route: 'LMSPresentationActivityLayout',
      ...of(files),
    },
    { label: 'Assignments', sign: icon('pencil-square'), route: 'assignmentList', ...of(assign) },
    { label: 'Videos', sign: icon('play-btn'), route: 'LMSVideoActivityLayout', ...of(videos) },
    { label: 'Quizzes', sign: icon('patch-question'), route: 'LMSQuizActivityLayout', ...of(quizes) },
    {
      label: 'Feedback',
      sign: icon('chat-square-text'),
      route: isILT ? 'LMSIltCoursesFeedback' : 'LMSFeedback',
      ...of(feedback),
    },
    {
      label: 'Face to face',
      sign: icon('easel'),
      route: 'f2fSessionLayout',
      count: f2f ? text(f2f) : '',
      isHidden: f2f === '0',
    },
    { label: 'Exercises', sign: icon('box-seam'), route: 'LMSScormActivityLayout', ...of(scorm) },
    { label: 'Interactive content', sign: icon('hand-index-thumb'), route: 'LMSHvpLayout', ...of(hvp) },
  ]
  return entries.filter(({ isHidden }) => !isHidden)
}
