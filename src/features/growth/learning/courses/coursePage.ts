import { html, type TemplateResult, t } from '#frame/view'
import { emptyState } from '#ui/states'
import { LearningPage } from '../learningPage'
import { learningState } from '../learningState'
import type { LearningCourse } from './course'

/** A page of the open course. */
export abstract class CoursePage extends LearningPage<LearningCourse> {
  protected readonly given = learningState().currentCourseActivity

  /** The course's name over a list of its activities. */
  protected activities(rows: TemplateResult[], none: string, above?: unknown) {
    return html`<main class="app-main stack">
      <h2 class="mb-1">${this.handed.fullname || t('Course')}</h2>
      ${above} ${rows.length ? html`<div class="list-group">${rows}</div>` : emptyState({ title: t(none) })}
    </main>`
  }
}
