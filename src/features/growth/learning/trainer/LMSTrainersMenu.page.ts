/*
 * Runs a training from one page: starting it, leading to attendance and photos, asking for
 * feedback and opening the journal. What can be done follows from whether the training is still to
 * start, is running or has ended. The training and its attendees are kept in `handed`, which
 * `start` and `openJournal` update in place for the pages that follow. The journal needs the id
 * that openJournal stores there, so it can't be reached before that request has succeeded.
 */
import { oneAtATime } from '#base/oneAtATime'
import { sessionVars } from '#base/vars'
import { loading } from '#frame/loader'
import { navigate } from '#frame/pages'
import { confirm } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, t } from '#frame/view'
import { insist } from '#server/insist'
import { actionRow } from '#ui/actionRow'
import { tabs } from '#ui/tabs'
import { type Average, fetchUserFeedBack } from './journal/journal.server'
import {
  type Attendee,
  fetchAttendeesData,
  getImages,
  notifyAttendees,
  openTrainingJournal,
  startTraining,
  trainingStatus,
} from './trainer.server'
import {
  hasEnded,
  isRunning,
  markedOf,
  photosFailed,
  TrainingPage,
  tellTrainer,
  trainingSummary,
} from './training'

/**
 * For a request that was answered but without success; both starting and opening the journal can
 * end here.
 */
const tellOfRefusal = () => tellTrainer('warning', "Can't start this training again.")

/** Those whom the trainer asks for feedback. */
const attended = (attendees: Attendee[]) =>
  attendees.filter(({ attendance }) => attendance && attendance.toLowerCase() !== 'absent')

/** Whose feedback the journal would lack; nothing where nobody can tell. */
function feedbackToCome(averages: Average[] | undefined, total: number) {
  // Takes the question with the most responses, and counts a question without a number as answered
  // by all. With 4 attendees and responses of 2 and 3, the count is 3 and the note says 3 of 4. An
  // empty list gives 0, while averages that couldn't be fetched stay undefined and give no note.
  const count = averages && Math.max(0, ...averages.map(({ responses }) => responses ?? total))
  if (count === undefined || count >= total) return
  return html`<p class="box d-block">
    <b>${t('Feedback')}: ${t('{count} of {total} given', { count, total })}</b><br />
    ${t('What they give after you submit it is not in the journal.')}
  </p>`
}

/** Where the trainer runs a training, from its start to its journal. */
export default class LMSTrainersMenu extends TrainingPage {
  /** Back from the gallery, the photos are on show again. */
  @state() private tab: 'training' | 'photos' =
    sessionVars.lastVisitedPage === 'lmsGalleryLayout' ? 'photos' : 'training'

  private get courseName() {
    // The training may come without its course name, so the first attendee who carries one
    // supplies it.
    const ofAttendee = this.handed.markAttendenceData.find(one => one.course_name)?.course_name
    return this.training.course_name || ofAttendee
  }

  /** What the trainees know the training by. */
  private get trainingName() {
    return this.training.name || this.courseName || t('Training')
  }

  private start = oneAtATime(async () => {
    const { training, handed } = this
    const hasStarted = await insist(
      () => startTraining(training),
      'Unable to start training please try again.',
    )
    if (!hasStarted) return tellOfRefusal()
    // Set on the object at hand instead of fetching the training again; requestUpdate then redraws
    // the page, because Lit doesn't watch this property.
    training.training_status = trainingStatus.started
    this.requestUpdate()
    tellTrainer('success', 'Training started successfully.')
    // Some sign up at the last minute; without the new list, those known before still hear of the start.
    handed.markAttendenceData = await fetchAttendeesData(training).catch(() => handed.markAttendenceData)
    // Comes after the list was renewed, so that late sign-ups are notified too.
    await notifyAttendees(
      handed.markAttendenceData,
      `${t('Your training has started:')} ${this.trainingName}`,
    )
  })

  private sendNotification = oneAtATime(async () => {
    // Leaves out those marked absent and those not marked yet. With nobody left there is no one to
    // ask, and nothing is sent.
    const present = attended(this.handed.markAttendenceData)
    if (!present.length) return tellTrainer('warning', 'Nobody is marked as present yet.')
    const wish = `${t('Please give your feedback on')} ${this.trainingName}`
    // Without a course name this is empty, and the message ends after the wish.
    const place =
      this.courseName &&
      `. ${t('You find it under My learning plan › {course} › Feedback.', { course: this.courseName })}`
    const isSent = await notifyAttendees(present, `${wish}${place || ''}`)
    if (isSent) tellTrainer('success', 'Notification sent successfully.')
    else tellTrainer('warning', 'None of them can be notified on a phone.')
  })

  private openJournal = oneAtATime(async () => {
    const id = await insist(
      () => openTrainingJournal(this.training),
      'Unable to open journal form please try again.',
    )
    if (!id) return tellOfRefusal()
    // Stored before the trainer confirms; if she cancels, the next attempt asks for an id again
    // and replaces it.
    this.handed.lmsendtrainingid = id
    // Both are fetched at once, but weigh differently: the photos decide which question is asked,
    // whereas feedback that fails merely drops the note. `loading()` runs right away, and what it
    // returns is called when the feedback request settles.
    const [pictures, averages] = await Promise.all([
      insist(() => getImages(this.training), photosFailed),
      fetchUserFeedBack(this.training)
        .catch(() => undefined)
        .finally(loading()),
    ])
    // The trainer may have left while the requests ran; the dialog must not open over another
    // page.
    if (!this.isConnected) return
    const question = pictures.length
      ? 'Are you sure that you want to submit the journal ?'
      : 'Are you sure that you want to submit the journal without taking photos ?'
    const { markAttendenceData: attendees } = this.handed
    const message = [
      t(question),
      t('Submitting it ends the training, and attendance can no longer be marked then.'),
      `${t('Attendance')}: ${markedOf(attendees)}`,
    ]
    const asked = { title: t('Confirm'), message: message.join('\n'), btnText: t('Write journal') }
    // The total is those marked as having come, not all who signed up, as sendNotification asks
    // the same people.
    const content = feedbackToCome(averages, attended(attendees).length)
    if (await confirm({ ...asked, content })) navigate('LMSGenerateJournal')
  })

  private steps() {
    const { training } = this
    // Neither running nor ended. An ended training therefore loses the introduction but keeps the
    // row for asking feedback.
    const isToStart = !isRunning(training) && !hasEnded(training)
    return html`${
      isToStart
        ? html`<p>
            ${t('Tap Start when your trainees are there. They are notified, and you can mark attendance and take photos.')}
          </p>`
        : nothing
    }<div class="list-group">
      ${actionRow(
        html`<i class="bi bi-person-check"></i>`,
        'Mark attendance',
        'Who is present, and who is absent',
        () => navigate('LMSMarkAttendence'),
      )}
      ${
        isToStart
          ? nothing
          : actionRow(
              html`<i class="bi bi-bell"></i>`,
              'Send notification',
              'Ask everybody who attended for feedback',
              this.sendNotification,
            )
      }
    </div>`
  }

  private nextStep() {
    // After the end there is nothing left to start or to write, so the bar at the bottom goes
    // away.
    if (hasEnded(this.training)) return nothing
    return html`<section class="app-actions">
      ${
        isRunning(this.training)
          ? html`<button class="btn btn-primary w-100" @click=${this.openJournal}><i class="bi bi-book"></i>${t('Write journal')}</button>`
          : html`<button class="btn btn-primary w-100" @click=${this.start}><i class="bi bi-play-fill"></i>${t('Start')}</button>`
      }
    </section>`
  }

  override render() {
    return html`
      <main class="app-main">
        <section class="card card-body mb-2">${trainingSummary(this.training)}</section>
        ${tabs({
          label: t("Trainer's menu"),
          value: this.tab,
          choices: [
            { value: 'training', label: t('Training') },
            { value: 'photos', label: t('Photos') },
          ],
          onChange: tab => (this.tab = tab),
        })}
        ${this.tab === 'photos' ? view('lmsPhotographView', { training: this.training }) : this.steps()}
      </main>
      ${this.nextStep()}`
  }
}
