/*
 * Offers the induction's quiz and leads on by its outcome: a pass to the feedback, a failure back
 * to the video, a skipped quiz to the dashboard. While a question is open it takes the place of
 * the start page.
 */
import { loading } from '#frame/loader'
import { html, t } from '#frame/view'
import { Quiz } from '../quiz/quiz'
import { quizKinds } from '../quiz/rules'
import { InductionPage } from './inductionPage'
import { markPassed, steps } from './sequence'

/** The induction's third step. Who fails it starts again with the video. */
export default class LMSQuizLayout extends InductionPage {
  protected readonly step = steps.quiz

  private quiz = new Quiz(this, quizKinds.induction, {
    passed: async () => {
      // Awaited before leaving: if the marks fail, the learner isn't led on.
      await this.whenComplete().finally(loading())
      this.leaveFor(this.step.next)
    },
    failed: () => this.leaveFor(steps.video.route),
    skipped: () => this.leaveFor('LMSDashBoard'),
  })

  /**
   * Runs after a pass, and also when the inherited check finds the quiz already complete, so that
   * marks lost earlier are made up for.
   */
  protected override whenComplete() {
    return markPassed(this.handed)
  }

  protected content() {
    const topics = this.handed.quiz
    return (
      this.quiz.question() ??
      html`
        <main class="app-main stack">
          <section class="card state">
            <span class="icon"><i class="bi bi-patch-question"></i></span>
            <h2>${t('What have you learnt?')}</h2>
            <p>${t('Answer a few questions on the video and the code of conduct.')}</p>
          </section>
          <div class="list-group">${this.quiz.topics(topics)}</div>
        </main>
        <section class="app-actions">
          <button class="btn btn-primary w-100" @click=${() => this.quiz.start(topics[0]!)}>${t('Start the quiz')}</button>
        </section>`
    )
  }
}
