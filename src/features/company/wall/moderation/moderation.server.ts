/*
 * Fetches the posts on which the user may decide, and sends a verdict for one or several of them.
 */
import type { Query } from '#server/addresses'
import { unread } from '#server/read'
import { seenBy } from '#server/servers'
import { postsThatAre, type WallPost } from '../post/post.server'
import { wallService } from '../wallService'

export type WallVerdict = Exclude<WallPost['status'], 'Pending'>

/** The posts and events of the groups for which the user decides. */
export const getGroupApproverDetails = (query: Query, status: WallPost['status'] = 'Pending') =>
  wallService.list('getGroupApproverDetails', query, postsThatAre(status))

/** Another one may have decided otherwise. */
async function areDecided(decided: WallPost[], status: WallVerdict) {
  // Empty `GroupID` and `IsEvent` leave the search open to every group, and to posts and events
  // alike. A single post missing under the verdict makes the answer false.
  const found = await getGroupApproverDetails({ GroupID: '', IsEvent: '', status }, status)
  return decided.every(post => found.some(({ postID }) => postID === post.postID))
}

export const decidePosts = (decided: WallPost[], Status: WallVerdict) =>
  wallService.post(
    'decidePosts',
    { PostIDs: decided.map(({ postID }) => postID), Status },
    unread,
    seenBy(() => areDecided(decided, Status)),
  )
