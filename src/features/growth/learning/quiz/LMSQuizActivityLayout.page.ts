/*
 * Lists a course's quizzes and gives the whole page to a question while `quiz.question()` returns
 * one. A course without quizzes is sent on to `LMSCategories`.
 */
import { lmsAlert } from '../alerts'
import { CoursePage } from '../courses/coursePage'
import { notConfigured, Quiz } from './quiz'
import { quizKinds } from './rules'

/** A course's quizzes. */
export default class LMSQuizActivityLayout extends CoursePage {
  private quiz = new Quiz(this, quizKinds.course, { skipped: () => this.leaveFor('back') })

  override async init() {
    if (this.handed.quizes?.length) return
    // Awaited, so that the page changes only after the alert is done.
    await lmsAlert(notConfigured)
    this.leaveFor('LMSCategories')
  }

  override render() {
    return (
      this.quiz.question() ??
      this.activities(this.quiz.topics(this.handed.quizes ?? [], this.isDone), 'No quizzes')
    )
  }
}
