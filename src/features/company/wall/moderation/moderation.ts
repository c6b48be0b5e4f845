/*
 * Gives the approval page its cards and the bar for several posts at once. Ticks live in one
 * `Selection` keyed by post id, which cards and bar share. Both lead to `#decide`, which confirms
 * a rejection, goes through `asRead`, sends the verdict and then tells `postsChanged`.
 */
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { type AnyView, html, nothing, t } from '#frame/view'
import { asRead } from '#ui/asRead'
import { Selection } from '#ui/selection'
import { postsChanged } from '../news'
import { postCount } from '../post/body'
import { postCard } from '../post/card'
import type { WallPost } from '../post/post.server'
import { decidePosts, getGroupApproverDetails, type WallVerdict } from './moderation.server'

const isWaiting = ({ status }: WallPost) => status === 'Pending'

/** What an approver reads of a post. */
const partsOf = (post?: WallPost) =>
  post && [post.groupID, post.content, post.eventName, post.eventExpiryDate, post.postURL, post.documents]

/** These posts as they wait by now, for `asRead`. */
const waiting = (posts: WallPost[]) => ({
  value: posts,
  // Asks for no more than is needed. Three events give one value in the set, so `IsEvent` is
  // "true"; a post and an event give two, so it is left empty to fetch both kinds.
  latest() {
    const [isEvent, ...others] = new Set(posts.map(post => !!post.isEvent))
    const IsEvent = others.length ? '' : String(isEvent)
    return getGroupApproverDetails({ GroupID: '', IsEvent, status: 'Pending' })
  },
  load: () => postsChanged.tell('decided'),
})

/** Lets an approver decide on the posts of a list, singly or several at once. */
export class Moderation {
  readonly #ticked: Selection<WallPost>

  constructor(host: AnyView) {
    this.#ticked = new Selection(host, ({ postID }) => postID)
  }

  /** The ticks end with the list in which they were made. */
  forget() {
    this.#ticked.choose([])
  }

  /**
   * Only a waiting post gets a tick box and buttons; one already decided is drawn as a plain card.
   */
  card(post: WallPost) {
    if (!isWaiting(post)) return postCard(post)
    return postCard(post, {
      tick: this.#ticked.box(post, `${t('Select')}: ${post.employeeName}`),
      buttons: html`<div class="d-flex gap-2 mb-2">
        <button class="btn btn-light btn-sm flex-fill" @click=${() => this.#decide([post], 'Rejected')}>${t('Reject')}</button>
        <button class="btn btn-light btn-sm flex-fill" @click=${() => this.#decide([post], 'Approved')}>${t('Approve')}</button>
      </div>`,
    })
  }

  /**
   * Without a tick there is no bar. Posts already decided are kept out of what the bar can select.
   */
  bar(posts: WallPost[]) {
    const { rows } = this.#ticked
    if (!rows.length) return nothing
    const waiting = posts.filter(isWaiting)
    return this.#ticked.bar(
      waiting,
      waiting.length,
      html`
        <button class="btn btn-light" @click=${() => this.#decide(rows, 'Rejected')}>${t('Reject')}</button>
        <button class="btn btn-primary" @click=${() => this.#decide(rows, 'Approved')}>${t('Approve')}</button>`,
    )
  }

  /**
   * Only a rejection is confirmed, since approving goes ahead at once.
   */
  async #decide(posts: WallPost[], verdict: WallVerdict) {
    const these = postCount(posts.length, 'post', 'posts')
    const question = { title: `${t('Reject')} ${these}?`, btnText: t('Reject'), isDanger: true }
    if (verdict === 'Rejected' && !(await confirm(question))) return
    // Each post is looked up by id in `all`, keeping the order of `posts`. One that is no longer
    // waiting yields undefined in place of its parts.
    await asRead(waiting(posts), all =>
      posts.map(({ postID }) => partsOf(all.find(post => post.postID === postID))),
    )
    await decidePosts(posts, verdict)
    // The verdict is written to the posts only after the server has taken it, so a failed request
    // leaves them pending on screen.
    for (const post of posts) post.status = verdict
    postsChanged.tell('decided')
    toastrMessage({ type: 'success', message: `${t(verdict)}: ${these}` })
  }
}
