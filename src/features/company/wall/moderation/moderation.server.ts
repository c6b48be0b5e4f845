import type { Query } from '#server/addresses'
import { unread } from '#server/read'
import { harmless } from '#server/servers'
import { type Post, postsThatAre } from '../post/post.server'
import { wallService } from '../wallService'

export type Verdict = Exclude<Post['status'], 'Pending'>

/** The posts and events of the groups for which the user decides. */
export const getGroupApproverDetails = (query: Query, status: Post['status'] = 'Pending') =>
  wallService.list('getGroupApproverDetails', query, postsThatAre(status))

export const decidePosts = (decided: Post[], Status: Verdict) =>
  wallService.post('decidePosts', { PostIDs: decided.map(({ postID }) => postID), Status }, unread, harmless)
