/*
 * Shows the thread of one objective above the form that adds to it. Comments arrive in pages with
 * the newest first and are turned round for display, so older pages come in at the top. Sending
 * and deleting don't touch the rows themselves; both end by loading the list again. Around each
 * redraw willUpdate and updated work as a pair, the first measuring a card and the second
 * scrolling by the distance it has moved.
 */
import { ref } from 'lit/directives/ref.js'
import { repeat } from 'lit/directives/repeat.js'
import { chooseFiles } from '#device/chosenFiles'
import { tell } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { standing } from '#ui/entry'
import { faultText } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { icon } from '#ui/icon'
import { Paged } from '#ui/paged'
import { failedLine } from '#ui/states'
import type { Okr } from '../okr.server'
import { okrTitle } from '../parts'
import { okrState } from '../state'
import { commentCard } from './commentCard'
import {
  addOkrComment,
  commentPageSize,
  type Deleted,
  deleteCommentOrAttachment,
  getOKRComment,
} from './comments.server'

/** An objective's comments, the newest at the bottom; older ones come at the top. */
export default class OkrCommentsLayout extends HandedPage<Okr> {
  protected readonly given = okrState().commented
  protected readonly list = 'okrDashboard'
  /**
   * Spaces alone count as no text, but a file is enough without any. The key from keepAs carries
   * the objective's id, so each thread has its own.
   */
  private form = new Form(
    this,
    { text: '', files: [] as File[] },
    ({ text, files }) => ({
      text: !text.trim() && !files.length && 'Please write a comment or choose a file.',
    }),
    { keepAs: () => this.given && `comment on objective ${this.given.id}` },
  )
  /**
   * Keys of the deletions under way. A second tap on the same bin is ignored meanwhile, while
   * other bins go on working.
   */
  private readonly deleting = new Set<string>()
  /** The oldest comment on show, and where it stood before the page was drawn again. */
  private anchor?: { card: Element; top: number }

  private comments = new Paged(this, page => getOKRComment(this.handed.id, page), {
    size: commentPageSize,
    first: 1,
    isAddedTo: true,
  })

  /**
   * Lit calls this before it renders, so the card is measured where the old drawing put it.
   * Without any card there is no anchor.
   */
  protected override willUpdate() {
    const card = this.querySelector('article')
    this.anchor = card ? { card, top: card.getBoundingClientRect().top } : undefined
  }

  /**
   * If the first card stood at 120 and is at 900 once older ones have come in above it, the page
   * scrolls by 780 and the card seems not to move. This needs the card's element to survive the
   * redraw, which the keyed repeat in thread sees to. With no card measured, as when the first
   * comments arrive, or when the measured one was removed, the page goes to the bottom, where the
   * newest comment is.
   */
  protected override updated() {
    const { anchor } = this
    if (anchor?.card.isConnected) scrollBy(0, anchor.card.getBoundingClientRect().top - anchor.top)
    else if (this.comments.rows.length) scrollTo(0, document.documentElement.scrollHeight)
  }

  private onFileChange = async () => {
    const files = await chooseFiles({ most: Infinity })
    // Choosing nothing keeps the files chosen before; any other choice replaces them all.
    if (files.length) this.form.set({ files })
  }

  private removeLocalAttachment(file: File) {
    // Compares the File objects and not their names, so one of two files with the same name can be
    // removed.
    this.form.set({ files: this.form.values.files.filter(other => other !== file) })
  }

  /**
   * If the form's send rejects, the lines after it are skipped, and the text and files stay for
   * another try.
   */
  private send = async () => {
    await this.form.send(({ text, files }) => addOkrComment(this.handed.id, text.trim(), files))
    this.form.reset()
    // The next one needn't wait for it.
    this.comments.load()
  }

  private delete = async (deleted: Deleted) => {
    // The key's name is part of the string, so a comment 7 and an attachment 7 don't block each
    // other.
    const key = JSON.stringify(deleted)
    if (this.deleting.has(key)) return
    this.deleting.add(key)
    const source = 'commentId' in deleted ? 'comment' : 'attachment'
    const tellRefusal = () => tell(`Error in ${source} delete, please try again`)
    // The key is freed on failure too, or the bin would stay dead until the page is opened again.
    // A rejection then skips the loading below.
    await deleteCommentOrAttachment(deleted, tellRefusal).finally(() => this.deleting.delete(key))
    this.comments.load()
  }

  /**
   * Without rows, show draws the state the list is in, and its callback has nothing to add. With
   * rows, an error becomes a line above them, so the comments already loaded stay readable. The
   * Map keeps one row for each commentId: 9, 8, 8, 7 becomes 9, 8, 7 and is then reversed to 7, 8,
   * 9.
   */
  private thread() {
    const { rows, error, hasMore, next, spinner } = this.comments
    if (!rows.length)
      return this.comments.show(() => html``, { empty: { icon: icon('chat'), title: t('No comments yet') } })
    // A comment written meanwhile pushes one of a page into the next.
    const oldestFirst = [...new Map(rows.map(row => [row.commentId, row])).values()].reverse()
    return html`${failedLine({ error, load: async () => next() }, t('Older comments did not load'))}
    ${
      hasMore
        ? html`<div class="text-center p-3" role="status" ${ref(spinner)}>
            <span class="spinner-border spinner-border-sm"></span><span class="visually-hidden">${t('Loading')}</span>
          </div>`
        : nothing
    }
    ${repeat(
      oldestFirst,
      ({ commentId }) => commentId,
      comment => commentCard(comment, this.delete),
    )}`
  }

  private chosenFile = (file: File) => html`<div class="box">
    <span class="text-truncate">${file.name}</span>
    <button class="btn btn-icon" type="button" aria-label=${`${t('Remove')} ${file.name}`} @click=${() => this.removeLocalAttachment(file)}>
      <i class="bi bi-x-lg"></i>
    </button>
  </div>`

  override render() {
    const { text, files } = this.form.values
    const { id, error } = this.form.mark('text')
    // Stores the text as typed; trimming is left to the check and to send, so a space at the end
    // doesn't vanish while somebody is writing.
    const type = (event: Event) => this.form.set({ text: (event.target as HTMLTextAreaElement).value })
    return html`<main class="app-main stack"><h2 class="mb-2">${okrTitle(this.handed)}</h2>${this.thread()}</main>
      <form class="app-actions okr-composer" novalidate @submit=${submitting(this.send)}>
        ${files.length ? html`<div class="strip mb-2">${files.map(this.chosenFile)}</div>` : nothing}
        <div class="d-flex align-items-center gap-2">
          <button class="btn btn-icon" type="button" aria-label=${t('Attach files')} @click=${this.onFileChange}>
            <i class="bi bi-paperclip"></i>
          </button>
          <textarea
            class="form-control py-3 ${error ? 'is-invalid' : ''}"
            id=${id}
            aria-describedby=${error ? `${id}_error` : nothing}
            rows="1"
            aria-label=${t('Comment')}
            placeholder=${t('Write a comment')}
            .value=${standing(text)}
            @input=${type}
          ></textarea>
          <button class="btn btn-primary btn-icon" aria-label=${t('Send')}><i class="bi bi-send"></i></button>
        </div>
        ${faultText(error, id)}
      </form>`
  }
}
