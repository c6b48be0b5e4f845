import { formWith } from '#server/formWith'
import { oneOf, record } from '#server/read'
import { addsTo, harmless } from '#server/servers'
import { noWallFilter } from '../filter'
import type { WallPost } from '../post/post.server'
import { getEvents, getSocialWallList } from '../wall.server'
import { wallService } from '../wallService'
import type { WallDraft } from './draft'

const saved = record({ status: oneOf('Pending', 'Approved') })

/** Makes a new post, or changes this one. The media and documents that it has stay; those given are added. */
export function savePost(
  draft: WallDraft,
  GroupID: string | number | undefined,
  documents: File[],
  changed?: WallPost,
) {
  const { content, categoryId, allowsComments, isEvent, eventName, eventExpiryDate, media } = draft
  const form = formWith({
    PostID: changed?.postID,
    Content: content.trim(),
    CategoryId: categoryId,
    // Without it a changed post stays in its group.
    GroupID,
    IsCommentOff: !allowsComments,
    IsEvent: isEvent,
    EventName: isEvent ? eventName.trim() : '',
    EventExpiryDate: isEvent ? eventExpiryDate : '',
    Media: media,
    Documents: documents,
  })
  if (changed) return wallService.post('updatePost', form, saved, harmless)
  // It may stand nowhere until the group's approver has seen it: only its user can look.
  if (GroupID) return wallService.post('createPost', form, saved)
  // Events aren't among one's own posts.
  const listed = () => (isEvent ? getEvents() : getSocialWallList({ ...noWallFilter, postType: 'myPost' }))
  const added = addsTo(listed, isEvent ? { content, eventName } : { content }, ({ status }) => ({ status }))
  return wallService.post('createPost', form, saved, added)
}
