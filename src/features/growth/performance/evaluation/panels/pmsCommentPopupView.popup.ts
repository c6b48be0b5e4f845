/*
 * Shows the comments on a goal in a popup and lets the user add to them unless the sheet is
 * read-only. A stored comment goes into `added` at once, without loading the thread again, and the
 * caller hears of it through `onAdded`. Rendering joins `added`, the manager's remark and the
 * loaded comments.
 */
import { tell } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { comment, commentThread, type GoalComment } from '../../shared/comments'
import { isReadOnly } from '../../shared/container'
import { authenticateUserForPMS } from '../../shared/request'
import type { Goal } from '../../shared/sheet'
import { CommentBox } from './commentBox'
import { type Commented, getComments, tryToAddComment } from './comments.server'

/** The comments on one goal of an evaluation, to read and to add to. */
export default class GoalComments extends View<Commented & { goal: Goal; onAdded: () => void }> {
  /** Written since the popup opened, newest first. */
  @state() private added: GoalComment[] = []

  private earlier = new Fetched(
    this,
    async () => {
      // Remembers what was there before the request. The reply brings those comments itself, so
      // they are dropped to avoid showing them twice; one added while waiting stays. If loading
      // fails, nothing is dropped.
      const { added } = this
      const comments = await getComments(this.options)
      this.added = this.added.filter(one => !added.includes(one))
      return comments
    },
    { isAddedTo: true },
  )

  private box = new CommentBox(this, {
    store: async text => {
      const isStored = await tryToAddComment(this.options, text)
      if (!isStored) tell('Could not save the comment, please try again.', 'Error')
      return isStored
    },
    onStored: async Comments => {
      const { UserFullName } = await authenticateUserForPMS()
      this.added = [comment({ Comments, CreatedByName: UserFullName }), ...this.added]
      this.options.onAdded()
      tell('Your comment has been saved successfully.', 'Success')
    },
  })

  override render() {
    const { goal, container } = this.options
    const remark = goal.Remarks
      ? [comment({ Comments: goal.Remarks, CreatedByName: t('Returned Comment By Manager') })]
      : []
    const { value: earlier, isLoading } = this.earlier
    // `earlier` is undefined until a load succeeds, so the other two parts show without it.
    const all = [...this.added, ...remark, ...(earlier ?? [])]
    return sheet(this, {
      title: t('Comments'),
      body: html`<div class="form">
        <b>${goal.GoalName}</b>
        ${isReadOnly(container) ? nothing : this.box.show()} ${commentThread(all)}
        ${earlier && !all.length ? html`<p class="box">${t('No Comments to display')}</p>` : nothing}
        ${isLoading ? loadingRows(1) : failedLine(this.earlier, t('The comments did not load'))}
      </div>`,
    })
  }
}
