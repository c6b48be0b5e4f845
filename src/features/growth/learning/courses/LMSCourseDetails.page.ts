/*
 * Lists the courses of the chosen category in two kinds of row. An open course shows its progress
 * and leads to its activities; another carries a badge and opens the nomination popup. After a
 * nomination the popup calls the list's load, so the rows are built again from fresh data.
 */
import { showPopup } from '#frame/popups'
import { richText } from '#frame/richText'
import { html, nothing, t } from '#frame/view'
import { quiet } from '#server/servers'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { LearningPage } from '../learningPage'
import { learningState } from '../learningState'
import type { LearningCourse } from './course'
import { courseProgress, courseRow, openCourse } from './courseRow'
import { getAllCoursesNomination, type LearningCategory } from './courses.server'
import { entriesOf } from './kinds'

/** Where the server doesn't say so, activities that are counted but not listed wait for the learner's nomination. */
const isOpen = (course: LearningCourse) =>
  course.isEnrolled ?? (!course.totalmodule || entriesOf(course).length > 0)

/** The courses of a category. */
export default class LMSCourseDetails extends LearningPage<LearningCategory> {
  protected readonly given = learningState().currentCourseCategory
  private courses = new Fetched(this, () => getAllCoursesNomination(this.handed.id, quiet))

  private nominate(course: LearningCourse) {
    // The popup gets the load function itself, and so can refresh this list without knowing the
    // page.
    showPopup('LMSSelfNominationView', { course, onNominated: this.courses.load })
  }

  private row = (course: LearningCourse) => {
    const about = course.summary ? html`<small>${course.summary}</small>` : nothing
    // A stated isEnrolled decides alone, even if it is false and activities are listed. Without
    // it, 4 counted activities and no entries lead to nomination, while a course that counts none
    // opens.
    return isOpen(course)
      ? courseRow(course.fullname, html`${about}${courseProgress(course)}`, () => openCourse(course))
      : courseRow(course.fullname, html`${about}${badge('primary', 'Open to nomination')}`, () =>
          this.nominate(course),
        )
  }

  override render() {
    // Both are HTML, hence richText; the category's plainName is for places that show bare text.
    const { name, description } = this.handed
    return html`<main class="app-main">
      <h2>${name ? richText(name) : t('Category')}</h2>
      <div class="text-body-secondary mt-1 mb-3">${richText(description)}</div>
      ${this.courses.show(all => html`<div class="list-group">${all.map(this.row)}</div>`, {
        empty: { icon: icon('mortarboard'), title: t('This category has no courses yet') },
      })}
    </main>`
  }
}
