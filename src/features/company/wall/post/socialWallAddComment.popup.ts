/*
 * Shows one post in a sheet, with its links, its reactions, its comments and a box to write
 * another. The settings are awaited before the comments are fetched, and a company without
 * comments gets neither list nor box. After a comment is sent, the shared post object takes the
 * new count, postTouched tells the listeners, and the list is loaded again.
 */
import { lines } from '#base/lines'
import { openOutside } from '#device/browser'
import { html, nothing, t, View } from '#frame/view'
import { momentName } from '#ui/dayName'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { longList, showLast } from '#ui/longList'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { sheet } from '#ui/sheet'
import { Fetched, loadingRows } from '#ui/states'
import { postTouched } from '../news'
import { configDetails, hasComments } from '../wall.server'
import { postBody, postReactions } from './body'
import { linkedText } from './links'
import { addComment, getComment, type WallComment, type WallPost } from './post.server'

function openLink(event: Event) {
  // The tap may land on an element inside the link, so the search goes upwards; a tap on plain
  // text finds no link and is left alone.
  const link = (event.target as Element).closest<HTMLAnchorElement>('a[href]')
  if (!link) return
  // Without this the app's own page would follow the link as well.
  event.preventDefault()
  openOutside(link.href)
}

const commentRow = ({ employeeName, profilePic, comment, commentDate }: WallComment) => html`
  <div class="item align-items-start px-0">
    ${avatar(employeeName, profilePic, 'sm')}
    <span><b>${employeeName}</b>${lines(comment)}<small>${momentName(commentDate)}</small></span>
  </div>`

/** A post with its links and its comments. */
export default class SocialWallAddComment extends View<{ userData: WallPost }> {
  /** No value where the company has switched comments off. */
  private comments = new Fetched(
    this,
    async () => ((await configDetails()).commentForAll ? getComment(this.options.userData) : undefined),
    { isAddedTo: true },
  )

  /**
   * A comment of spaces alone counts as empty; a filled one yields false, which is no fault.
   */
  private form = new Form(this, { comment: '' }, ({ comment }) => ({
    comment: !comment.trim() && 'Please write a comment.',
  }))

  /** Its event may be moved. */
  override recordName() {
    return `post ${this.options.userData.postID}`
  }

  override init() {
    // The post is changed in place, so the view has to be told to draw again; the signal ends the
    // listening.
    postTouched.listen(() => this.requestUpdate(), this.signal)
  }

  private send = async () => {
    const post = this.options.userData
    // The steps below wait for this one: if it rejects, the text stays in the box and the count
    // stays as it was.
    await this.form.send(({ comment }) => addComment(post, comment.trim()))
    this.form.reset()
    // Raise the count before telling, so that listeners which draw at once find 5 and not 4.
    post.commentCount++
    postTouched.tell()
    // The next comment needn't wait for it.
    this.showLatest()
  }

  private async showLatest() {
    // The new row is in the page only after the load and the redraw that follows it; scrolling
    // earlier would stop at the older last comment.
    await this.comments.load()
    await this.updateComplete
    const list = this.querySelector('.long-list')
    if (list) showLast(list)
  }

  override render() {
    const post = this.options.userData
    const { value, error, isLoading } = this.comments
    return sheet(this, {
      title: t(post.isEvent ? 'Event' : 'Post'),
      body: html`
        <div class="wall-post">${postBody(post, html`<span @click=${openLink}>${linkedText(post.content)}</span>`)} ${postReactions(post)}</div>
        ${value || error || isLoading ? section({ title: t('Comments') }, this.commentList()) : nothing}`,
      // The box is there from the start: it would lift all that stands above it.
      foot: value || (isLoading && hasComments()) ? this.commentBox() : undefined,
    })
  }

  private commentList() {
    const { commentCount } = this.options.userData
    return this.comments.show(
      comments =>
        comments.length
          ? longList(comments, commentRow, { className: '' })
          : html`<p class="small">${t('No comments yet')}</p>`,
      {
        // The post's count sets the number of placeholder rows, 5 at most: 2 comments give 2 rows,
        // 12 give 5, and 0 gives a line of text.
        loading: () =>
          commentCount ? loadingRows(Math.min(commentCount, 5)) : html`<p class="small">${t('Loading')}</p>`,
      },
    )
  }

  /**
   * A closed post keeps its older comments in view; only the box gives way to this note.
   */
  private commentBox() {
    if (this.options.userData.isCommentOff) return html`<p class="box small">${t('Comments are closed.')}</p>`
    return field({
      label: t('Write a comment'),
      type: 'textarea',
      maxLength: 500,
      button: { label: t('Send'), icon: icon('send'), onClick: this.send },
      ...this.form.bind('comment'),
    })
  }
}
