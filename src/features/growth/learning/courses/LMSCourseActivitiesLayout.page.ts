/*
 * Shows the open course as a menu, with one link and its count for each entry that entriesOf
 * finds. CoursePage lays out the rows under the course's name, or shows the given text if there
 * are none.
 */
import { html, nothing, t } from '#frame/view'
import { learningState } from '../learningState'
import { CoursePage } from './coursePage'
import { entriesOf } from './kinds'

/** A course's menu: the kinds of activity that it holds. */
export default class LMSCourseActivitiesLayout extends CoursePage {
  override init() {
    // Forgets the session picked for rating, so that it isn't carried over from an earlier visit.
    learningState().iltSessionsIddentity = undefined
  }

  override render() {
    const { summary } = this.handed
    const rows = entriesOf(this.handed).map(
      ({
        label,
        sign,
        route,
        count,
      }) => html`<a class="list-group-item list-group-item-action" href="#${route}">
        <span class="icon">${sign}</span>
        <span><b>${t(label)}</b></span>
        <small>${count}</small>
        <i class="bi bi-chevron-right"></i>
      </a>`,
    )
    const about = summary ? html`<p class="text-body-secondary mb-2">${summary}</p>` : nothing
    return this.activities(rows, 'This course has no activities yet', about)
  }
}
