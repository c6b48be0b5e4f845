/*
 * Shows, for a feedback that was already given, a note saying so and the names of its questions,
 * without the answers. A missing feedback or question name is replaced by a general word.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { FeedbackActivity } from '../courses/course'

/** The questions of a feedback that was given. */
export default class GenericFeedbackView extends View<FeedbackActivity> {
  override render() {
    const { name, questions } = this.options
    return sheet(this, {
      title: name || t('Feedback'),
      body: html`
        <p class="box mb-3"><i class="bi bi-check-circle"></i>${t('You have already given this feedback.')}</p>
        <ol class="stack mb-0">
          ${questions.map(question => html`<li>${question.name || t('Question')}</li>`)}
        </ol>`,
    })
  }
}
