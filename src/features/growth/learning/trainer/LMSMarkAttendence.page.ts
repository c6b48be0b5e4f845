/*
 * Shows a card for each trainee with the choices Present and Absent, and sends a tapped mark to
 * the server. The cards come from the list handed over by the trainer's menu, filtered once when
 * the page is made, so a card marked here stays on show. The attendee objects are shared with that
 * list, which is how marks set here reach the code that counts them.
 */
import './trainer.css'
import { html, t } from '#frame/view'
import { avatar } from '#ui/person'
import { emptyState } from '#ui/states'
import { learningState } from '../learningState'
import { type Attendee, markAttendence } from './trainer.server'
import { hasEnded, isRunning, markedOf, TrainingPage, tellTrainer } from './training'

/** The trainer marks who has come. */
export default class LMSMarkAttendence extends TrainingPage {
  /** The trainer's own card is left out once it is marked. */
  private readonly attendees = (this.given?.markAttendenceData ?? []).filter(
    ({ user_id, attendance }) => !attendance || user_id !== learningState().userId,
  )

  /**
   * The server is asked first and the attendee changed afterwards, so a request that fails leaves
   * the former mark on the card.
   */
  private async manageMarkingAttendance(attendee: Attendee, mark: string) {
    // Tested before isRunning, so that a trainer whose training is over isn't told to start it.
    if (hasEnded(this.training))
      return tellTrainer('warning', "Training has ended now you can't mark attendance.")
    if (!isRunning(this.training))
      return tellTrainer('warning', 'Please start the training before you mark attendance.')
    await markAttendence(this.training, attendee, mark)
    attendee.attendance = mark
    // Changing a property of a plain object doesn't make Lit draw again, so the page asks for it.
    this.requestUpdate()
  }

  private card = (attendee: Attendee) => {
    const name = attendee.name || t('Trainee')
    const choice = (mark: string, chosenLook: string) => {
      // Case is ignored, so 'present' and 'Present' light up the same button; an empty mark lights
      // up neither.
      const isChosen = attendee.attendance.toLowerCase() === mark.toLowerCase()
      return html`<button
        class="btn btn-sm flex-fill px-1 ${isChosen ? chosenLook : 'btn-light'}"
        aria-pressed=${isChosen}
        @click=${() => this.manageMarkingAttendance(attendee, mark)}
      >
        ${t(mark)}
      </button>`
    }
    return html`<article class="card align-items-center gap-2 p-2 pt-3 text-center" aria-label=${name}>
      ${avatar(name, '', 'lg')}
      <b class="flex-fill">${name}</b>
      <div class="d-flex gap-1 w-100">${choice('Present', 'btn-primary')} ${choice('Absent', 'btn-danger')}</div>
    </article>`
  }

  override render() {
    const { attendees } = this
    return html`<main class="app-main">
      ${
        attendees.length
          ? html`<div class="head mt-0">
                <h2>${this.training.name || t('Training')}</h2>
                <small role="status">${markedOf(attendees)}</small>
              </div>
              <div class="training-grid">${attendees.map(this.card)}</div>`
          : emptyState({ icon: html`<i class="bi bi-people"></i>`, title: t('Nobody has signed up') })
      }
    </main>`
  }
}
