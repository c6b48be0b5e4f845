/*
 * Lets the learner add, read and delete comments on one assignment. The comments come from the
 * parent, which is told through onAdded when there is a new one; deletions are only remembered
 * here, as ids to leave out. Both lists meet in render, which also decides how many rows are
 * shown.
 */
import { lines } from '#base/lines'
import { html, nothing, state, t, View } from '#frame/view'
import { momentName } from '#ui/dayName'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { section } from '#ui/section'
import { lmsToast } from '../alerts'
import { addComment, deleteComment, type LearnerComment } from './assignments.server'

const atATime = 4

interface Options {
  assignmentId: string
  comments: LearnerComment[]
  onAdded: () => unknown
}

/** The learner's comments on her submission. */
export default class AssignmentComments extends View<Options> {
  @state() private shown = atATime
  /**
   * The list in the options is the parent's and isn't changed here, so a deleted comment may still
   * be in it.
   */
  @state() private removed: string[] = []
  private form = new Form(
    this,
    { comment: '' },
    ({ comment }) => ({ comment: !comment.trim() && 'Please enter a comment.' }),
    { keepAs: () => `comment on assignment ${this.options.assignmentId}` },
  )

  /**
   * If sending throws, neither the reset nor onAdded runs, and the text stays in the form.
   */
  private add = async () => {
    await this.form.send(({ comment }) => addComment(this.options.assignmentId, comment.trim()))
    this.form.reset()
    // The next comment needn't wait for it.
    this.options.onAdded()
  }

  private async removeComment({ id }: LearnerComment) {
    await deleteComment(id)
    // Reached only once the server has deleted the comment, so a failure leaves the row standing.
    // A new array is assigned because a push would not change the field itself.
    this.removed = [...this.removed, id]
    lmsToast('Comment deleted successfully.', 'Assignment', 'success')
  }

  private loadMoreComments() {
    this.shown += atATime
  }

  private row = (comment: LearnerComment) => html`<li class="item px-0">
    <span>${lines(comment.content)}<small>${momentName(comment.timecreated)}</small></span>
    <button class="btn btn-icon" aria-label="${t('Delete')} ${comment.content}" @click=${() => this.removeComment(comment)}>
      <i class="bi bi-trash"></i>
    </button>
  </li>`

  override render() {
    // Deleted ones go before the list is cut, so the next comment moves up: with 9 comments and 4
    // shown, deleting one still shows 4, now out of 8.
    const comments = this.options.comments.filter(({ id }) => !this.removed.includes(id))
    return section(
      { title: t('Comments') },
      html`<div class="card card-body gap-2">
        <form class="form" novalidate @submit=${submitting(this.add)}>
          ${field({ label: t('Comment'), type: 'textarea', ...this.form.bind('comment') })}
          <button class="btn btn-light">${t('Add comment')}</button>
        </form>
        ${comments.length ? html`<ul class="list-unstyled m-0">${comments.slice(0, this.shown).map(this.row)}</ul>` : nothing}
        ${
          comments.length > this.shown
            ? html`<button class="btn btn-link" @click=${this.loadMoreComments}>${t('Load more')}</button>`
            : nothing
        }
      </div>`,
    )
  }
}
