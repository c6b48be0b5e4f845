/*
 * Shows the comments on a task with a field for a new one, and offers the options to change or
 * delete on the user's own. Two forms keep the drafts apart: one holds the new text, the other a
 * copy of the comment being changed, so the list keeps the stored version until the update has
 * gone through. After a successful call the loaded list is mended through `change`. It is asked
 * for again only where no list is there or adding gave no comment back.
 */
import { isOwnCode } from '#base/identity'
import { joinNames, lines } from '#base/lines'
import { oneAtATime } from '#base/oneAtATime'
import { textMessages } from '#base/texts'
import { askToLose, confirm, showPopup } from '#frame/popups'
import { toastAlert, toastrMessage } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { type Attachment, attachmentRow } from '#ui/attachments'
import { momentName } from '#ui/dayName'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { refusedIn } from '../shared/comments'
import { pmsFile } from '../shared/files'
import { mayChange } from '../shared/guard'
import {
  addCommentInTask,
  deleteComment,
  getTaskComments,
  type TaskComment,
  updateTaskComment,
} from './taskComments.server'

/**
 * During an edit `files` shrinks while `fileNames` keeps the stored names; the difference tells
 * which files to remove.
 */
interface Comment extends TaskComment {
  files: Attachment<string>[]
}

const { messageTitle } = textMessages

const withFiles = (comment: TaskComment): Comment => ({
  ...comment,
  files: comment.fileNames.map(name => pmsFile('TASK', name)),
})

/**
 * Gives the message for blank text or refused characters, and something falsy where there is no
 * fault.
 */
const faultOf = (text: string) => {
  if (!text.trim()) return 'Enter comment text.'
  // Taken out before the check, so that @ and : are never refused here.
  const refused = refusedIn(text.replace(/[@:]/g, ''))
  return refused && joinNames(t('Comment should not have special character except @;$:-_'), refused)
}

export default class TaskComments extends View<{ taskId: Id }> {
  // The task's own fields take this view's place while they are changed.
  private form = new Form(this, { text: '' }, ({ text }) => ({ text: text && faultOf(text) }), {
    // The key holds the task's id, so that a draft for one task doesn't turn up at another.
    keepAs: () => `comment on task ${this.options.taskId}`,
  })
  /** A copy of the one comment that is being changed. */
  private editing = new Form(
    this,
    { comment: undefined as Comment | undefined },
    ({ comment }) => ({ comment: comment && faultOf(comment.Comments) }),
    { keepAs: () => `edited comment on task ${this.options.taskId}` },
  )

  private comments = new Fetched(
    this,
    async () => (await getTaskComments(this.options.taskId)).map(withFiles),
    { isAddedTo: true },
  )

  /**
   * `made` gets the list as it stands after the server's answer, not as it was when the call
   * began, so changes made in between are kept. Where no list has loaded there is nothing to mend,
   * and it is asked for instead.
   */
  private change(made: (comments: Comment[]) => Comment[]) {
    if (!this.comments.value) return this.comments.load()
    this.comments.value = made(this.comments.value)
    this.requestUpdate()
  }

  /**
   * Both the form's submit and the Send button lead here; without oneAtATime, a second press
   * during the call could send the same text twice.
   */
  private add = oneAtATime(async () => {
    const { text } = this.form.values
    // Blank text ends here without a message, as the form's own rule lets an empty field pass.
    if (!text.trim() || !mayChange() || !this.form.check()) return
    const ended = toastrMessage({ message: t('Adding new comment...') })
    // The progress message ends on failure too, but then nothing below runs and the text stays in
    // the field.
    const added = await this.form.send(() => addCommentInTask(this.options.taskId, text)).finally(ended)
    // Whatever was typed during the call is kept: the field is emptied only if it still holds the
    // text that was sent.
    if (this.form.values.text === text) this.form.reset()
    toastAlert(t('Comment added'))
    if (added) this.change(comments => [...comments, withFiles(added)])
    else this.comments.load()
  })

  private saveEdit = async () => {
    const edited = this.editing.values.comment
    if (!edited || !this.editing.check()) return
    const kept = edited.files.map(({ name }) => name)
    // With `fileNames` a, b, c and `files` a and c, `kept` is a, c and `removed` is b.
    const removed = edited.fileNames.filter(name => !kept.includes(name))
    await this.editing.send(() => updateTaskComment(this.options.taskId, edited, removed))
    this.editing.reset()
    toastAlert(t('Comment updated successfully.'))
    // The copy takes the stored comment's place with `fileNames` cut to those kept; otherwise the
    // next edit would name the removed files again.
    this.change(all =>
      all.map(one => (isSameId(one.CommentId, edited.CommentId) ? { ...edited, fileNames: kept } : one)),
    )
  }

  private async deleteSelectedComment({ CommentId }: Comment) {
    const question = {
      title: t(messageTitle.errorTitle),
      message: t('Are you sure you want to delete this comment?'),
    }
    if (!(await confirm({ ...question, btnText: t('Delete'), isDanger: true }))) return
    await deleteComment(this.options.taskId, CommentId)
    toastAlert(t('Comment deleted successfully.'))
    // Reached only once the deletion has gone through, so after a failure the comment stays in the
    // list.
    this.change(all => all.filter(one => !isSameId(one.CommentId, CommentId)))
  }

  private async showOptions(comment: Comment) {
    if (!mayChange()) return
    const chosen = await showPopup('quickActions', {
      title: t('Your comment'),
      actions: [
        { label: t('Edit'), icon: icon('pencil'), run: () => this.editInstead(comment) },
        { label: t('Delete'), icon: icon('trash'), run: () => this.deleteSelectedComment(comment) },
      ],
    })
    // The popup answers with the chosen action, which runs only now; without a choice nothing
    // runs.
    await chosen?.run()
  }

  private edit(comment?: Comment) {
    // Without a comment this ends the edit, as `comment` is then undefined.
    this.editing.set({ comment })
  }

  /** Ends the present edit, for another or none. It leaves the comment alone that is being written below. */
  private async editInstead(comment?: Comment) {
    const edited = this.editing.values.comment
    const stored = edited && this.comments.value?.find(one => isSameId(one.CommentId, edited.CommentId))
    // An edit can take files away but not add any, so a smaller number is enough to show a change.
    // A comment that is no longer in the list counts as unchanged, and its edit ends without a
    // question.
    const isChanged =
      stored && (edited.Comments !== stored.Comments || edited.files.length < stored.files.length)
    // The question comes only where changes would be lost; if the user declines, the present edit
    // stays open.
    if (!isChanged || (await askToLose())) this.edit(comment)
  }

  override render() {
    return section(
      { title: t('Comments') },
      html`<div class="stack">
        ${this.comments.show(comments =>
          comments.length
            ? html`${comments.map(comment => this.card(comment))}`
            : html`<p class="box">${t('Be the first to comment.')}</p>`,
        )}
        <form novalidate @submit=${submitting(this.add)}>
          ${field({
            label: t('Add a comment'),
            maxLength: 1000,
            enterKeyHint: 'send',
            ...this.form.bind('text'),
            button: { label: t('Send'), icon: icon('send'), onClick: this.add },
          })}
        </form>
      </div>`,
    )
  }

  private card(comment: Comment) {
    const changed = this.editing.values.comment
    // Set for the one comment being changed: its card then shows the editor with the copy, and the
    // options button is left out, so that a second edit of it can't be started.
    const edited = isSameId(changed?.CommentId, comment.CommentId) ? changed : undefined
    const isOwn = isOwnCode(comment.CommentedByCode)
    return html`
      <article class="card" aria-label=${comment.Comments || t('Comment')}>
        <div class="item">
          ${avatar(comment.CommentedByName, faceOf(comment.CommentedByCode), 'sm')}
          <span><b>${comment.CommentedByName}</b><small>${momentName(comment.CreatedDate)}</small></span>
          ${
            isOwn && !edited
              ? html`<button class="btn btn-icon" aria-label=${t('Options')} @click=${() => this.showOptions(comment)}>
                  <i class="bi bi-three-dots-vertical"></i>
                </button>`
              : nothing
          }
        </div>
        <div class="card-body pt-0 stack">
          ${edited ? this.editor(edited) : html`<p class="m-0">${lines(comment.Comments)}</p>${comment.files.map(file => attachmentRow(file))}`}
        </div>
      </article>`
  }

  /**
   * Each input and each removal puts a new copy into the form and leaves the list's own comment as
   * it was, which editInstead needs to tell whether anything changed.
   */
  private editor(edited: Comment) {
    // Takes the file out of the copy only; its name reaches the server when saveEdit runs, so
    // Cancel brings it back.
    const remove = (file: Attachment<string>) =>
      this.edit({ ...edited, files: edited.files.filter(other => other !== file) })
    return html`
      ${field({
        ...this.editing.mark('comment'),
        label: t('Comment'),
        type: 'textarea',
        maxLength: 1000,
        value: edited.Comments,
        onInput: Comments => this.edit({ ...edited, Comments }),
      })}
      ${edited.files.map(file => attachmentRow(file, () => remove(file)))}
      <div class="d-flex gap-2">
        <button class="btn btn-light btn-sm flex-fill" @click=${() => this.editInstead()}>${t('Cancel')}</button>
        <button class="btn btn-primary btn-sm flex-fill" @click=${this.saveEdit}>${t('Update')}</button>
      </div>`
  }
}
