/*
 * Settles what a quiz needs without page or server: how long it lasts, how its result is told,
 * which questions take free text and how the time left reads. A page hands one of the `quizKinds`
 * to its `Quiz`, which reckons the deadline with it and passes it on to `resultAlert`.
 */
import { t } from '#base/translate'
import type { LmsAlert } from '../alerts'
import type { QuizTopic } from '../courses/course'
import { roundToTwo } from '../roundToTwo'
import type { QuizQuestion, QuizResult } from './quiz.server'

const tenMinutes = 600

/** What differs between the quiz of a course and that of the induction. */
export const quizKinds = {
  course: {
    // A limit of 0 or less counts as none and gives ten minutes.
    seconds: ({ timelimit }: QuizTopic) => (timelimit > 0 ? timelimit : tenMinutes),
    passed: (percent: number) =>
      t('You have successfully completed the quiz with {percent}%', { percent: roundToTwo(percent) }),
    failed: (percent: number) =>
      t('Your score is {percent}% please go through the quiz again', { percent: roundToTwo(percent) }),
  },
  induction: {
    seconds: () => tenMinutes,
    // Shows the figure as it came: 66.666 stays 66.666, where the course quiz writes 66.67.
    passed: (percent: number) =>
      t('You have successfully completed the quiz with {percent}%, please proceed to the dashboard', {
        percent,
      }),
    failed: (percent: number) =>
      t('Your score is {percent}%, please do the induction programme again', { percent }),
  },
}

export type QuizKind = (typeof quizKinds)[keyof typeof quizKinds]

export function resultAlert(kind: QuizKind, { status, percent, message }: QuizResult): LmsAlert {
  if (status === 'passed') return { title: 'Passed', message: kind.passed(percent), thumb: 'up' }
  if (status === 'failed') return { title: 'Failed', message: kind.failed(percent), thumb: 'down' }
  // A status that is neither passed nor failed shows the server's message, or the fixed text where
  // that is empty.
  return { message: message || 'Questions have not been configured!' }
}

/** What offers nothing to choose from is answered in the learner's own words, whatever it calls itself. */
export const isFreeAnswer = ({ qtype, options }: QuizQuestion) =>
  !options.length || ['shortanswer', 'longanswer', 'essay'].includes(qtype)

/**
 * The seconds are not padded: 599 gives 9 : 59, but 300 gives 5 : 0.
 */
export const countDownText = (seconds: number) => `${Math.floor(seconds / 60)} : ${seconds % 60}`
