/*
 * Shows the approver's posts or events, narrowed by group and by status. `approval` holds both
 * choices, and `posts` builds its query from it. Drawing the cards and deciding is left to
 * `Moderation`, whose verdicts come back as `postsChanged` and reload the list.
 */
import { trackView } from '#device/analytics'
import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { longList } from '#ui/longList'
import { coming, Fetched } from '#ui/states'
import { groupStrip } from '../groups/groupStrip'
import { getGroupList } from '../groups/groups.server'
import { postsChanged, postTouched } from '../news'
import type { WallPost } from '../post/post.server'
import { Moderation } from './moderation'
import { getGroupApproverDetails } from './moderation.server'

/** A status, and whether events are meant. */
const kinds = {
  Pending_false: 'Pending posts',
  Pending_true: 'Pending events',
  Approved_false: 'Approved posts',
  Approved_true: 'Approved events',
  Rejected_false: 'Rejected posts',
  Rejected_true: 'Rejected events',
}

/** The posts and events of the groups for which the user decides. */
export default class SocialWallApprovalLayout extends View {
  /**
   * Starts with waiting posts of all groups, as an empty `groupID` names none.
   */
  @state() private approval = { groupID: '', kind: 'Pending_false' }

  /** Where nobody says for which groups the user decides, the posts may be of any. */
  private groups = new Fetched(this, async () =>
    (await getGroupList()).filter(({ isApprover }) => isApprover !== false),
  )
  private moderation = new Moderation(this)
  private posts = new Following(
    this,
    () => this.approval,
    ({ groupID, kind }) => {
      // The key carries both halves of the query: "Approved_true" splits into the status
      // "Approved" and the `IsEvent` text "true". The status is given twice, once for the server
      // and once for reading the answer.
      const [status, IsEvent] = kind.split('_') as [WallPost['status'], string]
      return getGroupApproverDetails({ GroupID: groupID, IsEvent, status }, status)
    },
  )

  override init() {
    trackView('approvals')
    // A touched post has changed in place, so drawing again is enough. A changed list must be
    // fetched anew, and its ticks are dropped first. Both listeners are bound to the view's
    // signal.
    postTouched.listen(() => this.requestUpdate(), this.signal)
    postsChanged.listen(() => {
      this.moderation.forget()
      this.posts.load()
    }, this.signal)
  }

  /**
   * A new object is assigned so that the state counts as changed, and the other choice is kept:
   * narrowing to group 7 leaves `kind` alone. Ticks are dropped because ticked posts may not be in
   * the next list.
   */
  private narrow(change: Partial<typeof this.approval>) {
    this.approval = { ...this.approval, ...change }
    this.moderation.forget()
  }

  override render() {
    const { groupID, kind } = this.approval
    // The group chips wait until the groups have loaded. Before the posts arrive, the bar is given
    // an empty list.
    return html`
      <main class="app-main">
        <div class="mb-2">
          ${select({
            id: 'approvalStatusFilter',
            label: t('Show'),
            value: kind,
            choices: Object.entries(kinds).map(([value, label]) => ({ value, label: t(label) })),
            onChange: kind => this.narrow({ kind }),
          })}
        </div>
        ${this.groups.isLoading ? coming : groupStrip(this.groups, groupID, groupID => this.narrow({ groupID }))}
        ${this.posts.show(
          posts => longList(posts, post => this.moderation.card(post), { className: 'stack' }),
          {
            empty: {
              icon: icon('check2-circle'),
              title: t(kind.startsWith('Pending') ? 'Nothing is waiting for your approval' : 'No posts here'),
            },
          },
        )}
      </main>
      ${this.moderation.bar(this.posts.value ?? [])}`
  }
}
