/*
 * Gives the course pages a common row, a common progress display and one way to open a course. The
 * category page and the learning plan combine them: progress goes into the row, and openCourse
 * runs on a click.
 */
import { navigate } from '#frame/pages'
import { html, type TemplateResult, t } from '#frame/view'
import { progress } from '#ui/progress'
import { learningState } from '../learningState'
import type { LearningCourse } from './course'

export function openCourse(course: LearningCourse) {
  // Set before navigating, because the course's pages read it while they are constructed.
  learningState().currentCourseActivity = course
  navigate('showLmsCourseActivities')
}

/** How many of a course's activities are done. */
export function courseProgress({
  completedmodule,
  totalmodule,
}: Pick<LearningCourse, 'completedmodule' | 'totalmodule'>) {
  // With no activities there is nothing to measure against, so words replace the bar. Otherwise 3
  // done of 8 reads "3 / 8".
  if (!totalmodule) return html`<small>${t('No activities yet')}</small>`
  const text = `${completedmodule} / ${totalmodule}`
  return progress({ label: t('Activities completed'), value: completedmodule, max: totalmodule, text })
}

/** A course in a `list-group`. */
export const courseRow = (name: string, below: TemplateResult, onOpen: () => unknown) => html`
  <button class="list-group-item list-group-item-action" type="button" @click=${onOpen}>
    <span class="icon"><i class="bi bi-mortarboard"></i></span>
    <span><b>${name || t('Course')}</b>${below}</span>
    <i class="bi bi-chevron-right"></i>
  </button>`
