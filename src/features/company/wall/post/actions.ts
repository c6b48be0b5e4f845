/*
 * Holds what a user can do to a post: open, like, bookmark, edit, delete or report it. Changes go
 * to the server first and are then written to the same `WallPost` object that is on show.
 * `postTouched` asks for a redraw after a small change, `postsChanged` announces a deletion.
 */
import { isOwnCode } from '#base/identity'
import { t } from '#base/translate'
import type { QuickAction } from '#frame/pages'
import { confirm, popupsClose, showPopup, showSecondPopup } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { checkRole } from '#session/roles'
import { icon } from '#ui/icon'
import { postsChanged, postTouched } from '../news'
import { bookmarkPost, deletePost, likePost, reportSpam, type WallPost } from './post.server'

export const runsTheWall = () => checkRole(['admin'])

export const openPost = (post: WallPost) => showPopup('socialWallAddComment', { userData: post })

/** A second tap does nothing while the first is on its way. */
function onceAtATime(change: (post: WallPost) => Promise<void>) {
  // Held by object, so different posts do not block each other, and weakly, so it keeps no post
  // alive.
  const busy = new WeakSet<WallPost>()
  return async (post: WallPost) => {
    if (busy.has(post)) return
    busy.add(post)
    // The post is released even when the request fails, so the user can try again; the error still
    // reaches the caller and no redraw is announced.
    await change(post).finally(() => busy.delete(post))
    postTouched.tell()
  }
}

export const toggleLike = onceAtATime(async post => {
  await likePost(post, !post.isLiked)
  post.isLiked = !post.isLiked
  // An unknown count stays unknown. A count of 4 becomes 5 on a like and 3 when it is taken back,
  // and it never falls below 0.
  if (post.likeCount !== undefined) post.likeCount = Math.max(0, post.likeCount + (post.isLiked ? 1 : -1))
})

export const toggleBookmark = onceAtATime(async post => {
  await bookmarkPost(post, !post.isBookmarked)
  post.isBookmarked = !post.isBookmarked
})

/**
 * Popups are closed after the deletion, as one of them may still show the post.
 */
async function askBeforeDelete(post: WallPost) {
  const title = t(post.isEvent ? 'Delete this event?' : 'Delete this post?')
  if (!(await confirm({ title, btnText: t('Delete'), isDanger: true }))) return
  await deletePost(post)
  popupsClose()
  postsChanged.tell('deleted')
  toastrMessage({ type: 'success', message: t('Deleted.') })
}

async function askBeforeSpam(post: WallPost) {
  const title = t('Are you sure you want to report this post as spam')
  if (!(await confirm({ title, btnText: t('Report'), isDanger: true }))) return
  await reportSpam(post)
  post.isReported = true
  postTouched.tell()
  toastrMessage({ type: 'success', message: t('Thank you. The post has been reported.') })
}

/** The author may edit and delete, an administrator delete, and the others report. */
export function actionsFor(post: WallPost): QuickAction[] {
  const edit = () => showPopup('socialWallCreatePopup', { post })
  const remove = { label: t('Delete'), icon: icon('trash'), run: () => askBeforeDelete(post) }
  // Authorship is checked before the role, so an administrator can still edit a post of their own.
  if (isOwnCode(post.employeeCode)) return [{ label: t('Edit'), icon: icon('pencil'), run: edit }, remove]
  if (runsTheWall()) return [remove]
  // An empty list also makes the heading on the card leave out its menu button.
  if (post.isReported || post.status !== 'Approved') return []
  return [{ label: t('Report as spam'), icon: icon('flag'), run: () => askBeforeSpam(post) }]
}

/**
 * Closing the menu without a choice yields no action, and nothing runs.
 */
export async function showMenu(post: WallPost) {
  const title = t(post.isEvent ? 'Event' : 'Post')
  const action = await showSecondPopup('quickActions', { title, actions: actionsFor(post) })
  await action?.run()
}
