import { toastrMessage } from '#frame/toast'
import { html, t } from '#frame/view'
import { badge, type Tone } from '#ui/badge'
import { momentName } from '#ui/dayName'
import { LearningPage } from '../learningPage'
import { learningState } from '../learningState'
import { type Attendee, type Training, trainingStatus } from './trainer.server'

declare global {
  interface LearningState {
    trainerMenuData?: OpenTraining
  }
}

/** All that belongs to the training that the trainer has opened, and ends with it. */
export interface OpenTraining {
  currentTrainingData: Training
  markAttendenceData: Attendee[]
  /** The id under which it is ended. */
  lmsendtrainingid?: string
}

/** A page of the open training. */
export abstract class TrainingPage extends LearningPage<OpenTraining> {
  protected readonly given = learningState().trainerMenuData

  protected get training() {
    return this.handed.currentTrainingData
  }
}

export const isRunning = ({ training_status }: Training) => training_status === trainingStatus.started
export const hasEnded = ({ training_status }: Training) => training_status === trainingStatus.ended

/** How many of those who signed up are marked as present or absent. */
export const markedOf = (attendees: Attendee[]) =>
  t('{count} of {total} marked', {
    count: attendees.filter(({ attendance }) => attendance).length,
    total: attendees.length,
  })

export const tellTrainer = (type: 'success' | 'warning', message: string) =>
  toastrMessage({ type, title: t("Trainer's menu"), message: t(message) })

export const photosFailed = 'Unable to fetch photos, please try again.'

const badges: [Tone, string][] = [
  ['warning', 'Not started'],
  ['primary', 'Started'],
  ['success', 'Ended'],
]

/** What a training is, when and where, and how far it is. */
export const trainingSummary = ({ name, course_name, timestart, venue, training_status }: Training) => html`
  <div>
    <div class="d-flex align-items-start justify-content-between gap-2">
      <h2>${name || t('Training')}</h2>
      ${badge(...badges[training_status]!)}
    </div>
    ${[course_name, momentName(timestart), venue].map(line => html`<small class="d-block">${line}</small>`)}
  </div>`
