import { mayDiscard } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { field } from '#ui/field'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { commentForm } from '../../shared/commentForm'
import { commentList, type ListedComment } from './commentList'
import { flowOf, type GoalOfSheet } from './flows'

/** Only a text is wanted; the box starts with `comment`. */
type Collecting = { comment?: string } & (
  | { source: 'competencyRating'; competencyId: Id }
  | { source: 'overall_goal_evaluation'; comments: ListedComment[] }
)

interface Result {
  /** The comment that was collected. */
  text?: string
  /** How many comments the goal has, where one was added or deleted. */
  commentCount?: number
}

/** A goal's comments, to which it adds; with a `source`, one comment, whose text it gives. */
export default class PmsV3Comment extends View<GoalOfSheet | Collecting, Result> {
  private form = commentForm(this)
  private commentCount?: number

  private comments = new Fetched(
    this,
    async () => {
      const { options } = this
      if (!('source' in options)) return flowOf(options).load()
      return 'comments' in options ? options.comments : undefined
    },
    { isAddedTo: true },
  )

  private get flow() {
    return 'source' in this.options ? undefined : flowOf(this.options)
  }

  override init() {
    if ('source' in this.options) this.form.reset({ text: this.options.comment ?? '' })
  }

  /** With a result it closes at once. */
  override async close(result?: Result) {
    const { commentCount } = this
    if (result || commentCount === undefined) super.close(result)
    else if (await mayDiscard(this)) super.close({ commentCount })
  }

  /** The count is right also where the list doesn't come again in time. */
  private async changed(by: 1 | -1) {
    this.commentCount = (this.commentCount ?? this.comments.value?.length ?? 0) + by
    await this.comments.load()
    if (!this.comments.error) this.commentCount = this.comments.value?.length
  }

  private okCallback = async () => {
    const { form, flow } = this
    if (!flow) return form.check() && this.close({ text: form.values.text })
    await form.send(({ text }) => flow.add?.(text))
    form.reset()
    this.changed(1)
  }

  private list() {
    const { value, error, isLoading } = this.comments
    const remove = this.flow?.remove
    if (error) return failedLine(this.comments, t('The comments did not load'))
    if (!value) return isLoading && this.flow ? loadingRows(1) : nothing
    return commentList(value.toReversed(), remove && (id => remove(id).then(() => this.changed(-1))))
  }

  override render() {
    const { options, flow } = this
    const isRating = 'source' in options && options.source === 'competencyRating'
    const canWrite = !flow || !!flow.add
    return sheet(this, {
      title: t(isRating ? 'Rating Comment' : 'Comments'),
      body: html`
        ${'goalName' in options ? html`<h2>${options.goalName}</h2>` : nothing}
        ${
          canWrite
            ? field({ label: t('Your comment'), type: 'textarea', ...this.form.bind('text') })
            : nothing
        }
        ${this.list()}`,
      foot: canWrite ? html`<button class="btn btn-primary w-100">${t('Save')}</button>` : undefined,
      onSubmit: this.okCallback,
    })
  }
}
