/*
 * Shows a person's courses as one list with a progress bar for each. `Following` gets the
 * employee's code as a function, so the view's current option is read whenever it is called and
 * not fixed at creation.
 */
import { html, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { progress } from '#ui/progress'
import { section } from '#ui/section'
import { getUserLearningDetails, type TalentCourse } from './talent.server'

function row({ coursefullname, completedmodule, totalmodule }: TalentCourse) {
  // A course without a name is called "Course", both in the row and on its bar.
  const label = coursefullname || t('Course')
  return html`<li class="list-group-item">
    <span><b>${label}</b>${progress({ label, value: completedmodule, max: totalmodule })}</span>
  </li>`
}

/** The courses that a person has begun, the finished ones last. */
export default class LmsProgressDetails extends View<{ employeeCode: string }> {
  private courses = new Following(
    this,
    () => this.options.employeeCode,
    async employeeCode => {
      // The reply keeps the two groups apart; joining them in this order is all the sorting there
      // is.
      const { inprogress, completed } = await getUserLearningDetails(employeeCode)
      return [...inprogress, ...completed]
    },
  )

  override render() {
    return section(
      { title: t('Courses') },
      this.courses.show(courses => html`<ul class="list-group">${courses.map(row)}</ul>`, {
        empty: { icon: icon('mortarboard'), title: t('Sorry, no data found for the selected user.') },
      }),
    )
  }
}
