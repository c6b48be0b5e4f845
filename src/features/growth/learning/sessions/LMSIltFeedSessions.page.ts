/*
 * Lists the course's sessions for feedback, the latest first, and opens the feedback page for the
 * one tapped. The course comes in as `handed`, the sessions are fetched by its id, and the chosen
 * session travels on through the shared `learningState`.
 */
import { navigate } from '#frame/pages'
import { html, t } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { momentName } from '#ui/dayName'
import { Fetched } from '#ui/states'
import { lmsToast } from '../alerts'
import { CoursePage } from '../courses/coursePage'
import { learningState } from '../learningState'
import { type ClassroomSession, getFeedbackSessions } from './sessions.server'

/**
 * A session without a start counts as 0 and so comes last.
 */
const latestFirst = (one: ClassroomSession, other: ClassroomSession) =>
  (other.timestart ?? 0) - (one.timestart ?? 0)

/** The learner chooses which of her sessions she rates. */
export default class LMSIltFeedSessions extends CoursePage {
  private sessions = new Fetched(this, () => getFeedbackSessions(this.handed.id))

  private loadFeedbacks(session: ClassroomSession) {
    // Without any feedback in the course there is nothing to open, so the learner stays here.
    if (!this.handed.feedback?.length)
      return lmsToast('No feedbacks are configured under this course.', 'ILT Feedbacks', 'warning')
    // Set before the change of page, so that the session is in place when `LMSFeedback` opens.
    learningState().iltSessionsIddentity = session
    navigate('LMSFeedback')
  }

  private row = (session: ClassroomSession) =>
    actionRow(
      html`<i class="bi bi-chat-square-text"></i>`,
      session.name || 'Session',
      momentName(session.timestart),
      () => this.loadFeedbacks(session),
    )

  override render() {
    return html`<main class="app-main">
      <h2 class="mb-3">${this.handed.fullname || t('Course')}</h2>
      ${this.sessions.show(
        all => html`<div class="list-group">${all.toSorted(latestFirst).map(this.row)}</div>`,
        {
          empty: {
            title: t('No sessions to rate'),
            text: t('A session that you signed up for appears here once it has begun.'),
          },
        },
      )}
    </main>`
  }
}
