import { oneAtATime } from '#base/oneAtATime'
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { facts } from '#ui/facts'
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

declare global {
  interface Popups {
    pmsComment: PmsComment
  }
}

type Options = {
  empName?: string
  empCode?: string
  /** What the box starts with. */
  comment?: string
} & (
  | ({ source?: undefined; onAdded?: () => void } & CommentedGoal)
  | ({ source: 'goal_evaluation' } & PmsEvaluatedGoal)
  | { source: 'overall_goal_evaluation'; comments: GoalComment[] }
  | { source: 'competencyRating' }
)

/** A goal's comments, to which it adds; with a `source`, one comment, whose text it gives. */
export default class PmsComment extends View<Options, string> {
  private form = commentForm(this)
  @state() private added: GoalComment[] = []

  private earlier = new Fetched(
    this,
    async () => {
      const { options } = this
      if (options.source) return options.source === 'overall_goal_evaluation' ? options.comments : undefined
      const { added } = this
      const comments = await pmsGoalsComments(options.goalId, options.frequencyCodeId)
      this.added = this.added.filter(one => !added.includes(one))
      return comments
    },
    { isAddedTo: true },
  )

  override init() {
    this.form.reset({ text: this.options.comment ?? '' })
  }

  private submit = oneAtATime(async () => {
    const { options, form } = this
    if (!mayChange(options.source ? 'evaluation' : stepOf(options.type)) || !form.check()) return
    const { text } = form.values
    if (!options.source) {
      const added = await form.send(() => pmsAddCommentInGoal(options, text))
      this.added = [...this.added, added]
      form.reset()
      return options.onAdded?.()
    }
    if (options.source === 'goal_evaluation') {
      await form.send(() => addCommentGoalEvaluation(options, text))
      await tell(textMessages.messages.commentSuccessMsg, 'Success')
    }
    this.close(text)
  })

  private thread() {
    const { value, isLoading } = this.earlier
    if (isLoading && !this.options.source) return loadingRows(1)
    const all = [...(value ?? []), ...this.added].reverse()
    return html`${failedLine(this.earlier, t('The comments did not load.'))}
    ${value && !all.length ? html`<p class="small text-center">${t('No Comments to display')}</p>` : commentThread(all)}`
  }

  override render() {
    const { source, empName, empCode } = this.options
    const isRating = source === 'competencyRating'
    return sheet(this, {
      title: t(isRating ? 'Rating Comment' : 'Comments'),
      body: html`
        ${empName || empCode ? facts({ Name: empName, 'Employee code': empCode }) : nothing}
        ${field({ label: t('Your comment'), type: 'textarea', ...this.form.bind('text') })}
        ${this.thread()}`,
      foot: html`<button class="btn btn-primary w-100">${t(isRating ? 'Submit rating' : 'Submit')}</button>`,
      onSubmit: this.submit,
    })
  }
}
