/*
 * Shows a box for a comment above the comments already there, and `source` decides what submitting
 * does. Without it, the goal's comments are fetched, the new one is sent and joins them, and the
 * sheet stays open for another. With it, the sheet closes and gives the text to whoever opened it;
 * only `goal_evaluation` sends the text to the server before that.
 */
import { oneAtATime } from '#base/oneAtATime'
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { html, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { field } from '#ui/field'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { commentForm } from './commentForm'
import { commentThread, type GoalComment } from './comments'
import {
  addCommentGoalEvaluation,
  type CommentedGoal,
  type PmsEvaluatedGoal,
  pmsAddCommentInGoal,
  pmsGoalsComments,
} from './comments.server'
import { mayChange, stepOf } from './guard'

type Options = {
  /** What the box starts with. */
  comment?: string
} & (
  | ({ source?: undefined; onAdded?: () => void } & CommentedGoal)
  | ({ source: 'goal_evaluation' } & PmsEvaluatedGoal)
  | { source: 'overall_goal_evaluation'; comments: GoalComment[] }
  | { source: 'competencyRating'; competencyId: Id }
)

/** A goal's comments, to which it adds; with a `source`, one comment, whose text it gives. */
export default class PmsComment extends View<Options, string> {
  private form = commentForm(this)
  /**
   * Only a goal without a `source` asks the server. The overall evaluation brings its comments in
   * the options, and the other two sources have none to show.
   */
  private comments = new Fetched(
    this,
    () => {
      const { options } = this
      if (options.source) return options.source === 'overall_goal_evaluation' ? options.comments : undefined
      return pmsGoalsComments(options.goalId, options.frequencyCodeId)
    },
    { isAddedTo: true },
  )

  override init() {
    this.form.reset({ text: this.options.comment ?? '' })
  }

  /**
   * The step must be open and the form in order before anything is sent. If sending rejects, the
   * lines after it don't run, so the sheet isn't closed and the box isn't emptied here.
   */
  private submit = oneAtATime(async () => {
    const { options, form } = this
    if (!mayChange(options.source ? 'evaluation' : stepOf(options.type)) || !form.check()) return
    const { text } = form.values
    if (!options.source) {
      const added = await form.send(() => pmsAddCommentInGoal(options, text))
      const earlier = this.comments.value
      // The new comment is appended only to a list that has arrived. Otherwise it would pass for
      // the whole thread, so the list is loaded instead.
      if (earlier) this.comments.value = [...earlier, added]
      else this.comments.load()
      form.reset()
      return options.onAdded?.()
    }
    if (options.source === 'goal_evaluation') {
      await form.send(() => addCommentGoalEvaluation(options, text))
      await tell(textMessages.messages.commentSuccessMsg, 'Success')
    }
    // For an overall evaluation or a competency rating nothing has been sent by now: the caller
    // gets the text and has to keep it.
    this.close(text)
  })

  /**
   * An empty list says that there are no comments, while a list that never came doesn't claim so.
   * `toReversed` copies, so the stored order stays and a comment appended last is drawn first.
   */
  private thread() {
    const { value, isLoading } = this.comments
    if (isLoading && !this.options.source) return loadingRows(1)
    return html`${failedLine(this.comments, t('The comments did not load'))}
    ${value?.length === 0 ? html`<p class="small text-center">${t('No Comments to display')}</p>` : commentThread(value?.toReversed() ?? [])}`
  }

  override render() {
    const { source } = this.options
    const isRating = source === 'competencyRating'
    return sheet(this, {
      title: t(isRating ? 'Rating Comment' : 'Comments'),
      body: html`
        ${field({
          label: t('Your comment'),
          type: 'textarea',
          note: source === 'overall_goal_evaluation' ? t('For those who evaluate after you.') : undefined,
          ...this.form.bind('text'),
        })}
        ${this.thread()}`,
      foot: html`<button class="btn btn-primary w-100">${t(isRating ? 'Submit rating' : 'Save')}</button>`,
      onSubmit: this.submit,
    })
  }
}
