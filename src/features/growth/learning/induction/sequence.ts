import type { Address } from '#frame/pages'
import { isModuleCompleted, markModuleAsComplete } from '../learning.server'
import { learningState } from '../learningState'
import { noteInducted } from './ahead'
import { getMandatoryCourse, type MandatoryCourse } from './induction.server'

declare global {
  interface LearningState {
    /** The induction course. */
    orientationData?: MandatoryCourse
  }
}

export interface InductionStep {
  route: Address
  /** Which of the course's lists holds its module. */
  list: 'url' | 'files' | 'quiz' | 'feedback'
  next: Address
  /** Where a check that failed leads; without it the page stays. */
  wayOut?: Address
  /** A reply that doesn't tell leaves the step to be done; else it is passed over. */
  isDueInDoubt?: boolean
}

export const steps = {
  video: { route: 'lmsWelcomePage', list: 'url', next: 'showDocument', wayOut: 'home', isDueInDoubt: true },
  document: { route: 'showDocument', list: 'files', next: 'lmsQuiz' },
  quiz: { route: 'lmsQuiz', list: 'quiz', next: 'lmsFeedback', wayOut: 'home' },
  feedback: { route: 'lmsFeedback', list: 'feedback', next: 'LMSDashBoard', wayOut: 'LMSDashBoard' },
} satisfies Record<string, InductionStep>

export const moduleOf = (course: MandatoryCourse, { list }: InductionStep) => course[list][0]?.cmid

/** The steps that count as done once the quiz is passed. */
const beforeQuiz: InductionStep[] = [steps.video, steps.document]

export const markPassed = (course: MandatoryCourse, passed = beforeQuiz) =>
  Promise.all(passed.flatMap(step => moduleOf(course, step) || []).map(markModuleAsComplete))

/** Gets the induction course, and gives the first step that is still to be done, else the dashboard. */
export async function firstOpenStep(): Promise<Address> {
  const course = await getMandatoryCourse()
  const given = Object.values<InductionStep>(steps).filter(step => moduleOf(course, step))
  const done = await Promise.all(given.map(step => isModuleCompleted(moduleOf(course, step)!)))
  learningState().orientationData = course
  const open = given.filter((_, index) => !done[index])
  const isPassed = done[given.indexOf(steps.quiz)]
  const unmarked = isPassed ? open.filter(step => beforeQuiz.includes(step)) : []
  await markPassed(course, unmarked)
  const next = open.find(step => !unmarked.includes(step))
  if (!next) noteInducted()
  return next?.route ?? 'LMSDashBoard'
}
