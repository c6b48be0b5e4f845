import { html, type TemplateResult, t } from '#frame/view'
import { emptyState } from '#ui/states'
import { type ActivityRow, activityRow } from '../activityRow'
import { DoneActivities } from '../doneActivities'
import { LearningPage } from '../learningPage'
import { learningState } from '../learningState'
import type { Content, LearningCourse } from './course'

/** A page of the open course. */
export abstract class CoursePage extends LearningPage<LearningCourse> {
  protected readonly given = learningState().currentCourseActivity

  private done = new DoneActivities(this)

  protected isDone = ({ cmid, isRestricted }: Omit<Content, 'address'>) =>
    !isRestricted && this.done.has(cmid)

  /** An activity with the mark of what is done. */
  protected activityRow(activity: Omit<Content, 'address'>, row: ActivityRow) {
    return activityRow(activity, { ...row, isDone: this.isDone(activity) })
  }

  /** The course's name over a list of its activities. */
  protected activities(rows: TemplateResult[], none: string, above?: unknown) {
    return html`<main class="app-main stack">
      <h2 class="mb-1">${this.handed.fullname || t('Course')}</h2>
      ${above} ${rows.length ? html`<div class="list-group">${rows}</div>` : emptyState({ title: t(none) })}
    </main>`
  }
}
