import { navigate } from '#frame/pages'
import { html, t } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { emptyState } from '#ui/states'
import type { Course } from '../courses/course'
import { LearningPage } from '../learningPage'
import { learningState } from '../learningState'
import type { FaceToFace } from './sessions.server'

declare global {
  interface Pages {
    f2fLayout: F2fLayout
  }
}

/** What a course teaches in a classroom. */
export default class F2fLayout extends LearningPage<Course> {
  protected readonly given = learningState().currentCourseActivity

  private row = (activity: FaceToFace) =>
    actionRow(
      html`<i class="bi bi-people"></i>`,
      activity.name || 'Classroom training',
      'See the sessions and sign up',
      () => {
        learningState().currentF2FSession = activity
        navigate('f2fSessionLayout')
      },
    )

  override render() {
    const { fullname, facetoface } = this.handed
    return html`<main class="app-main">
      <h2 class="mb-3">${fullname || t('Course')}</h2>
      ${facetoface.length ? html`<div class="list-group">${facetoface.map(this.row)}</div>` : emptyState({ title: t('Sessions unavailable.') })}
    </main>`
  }
}
