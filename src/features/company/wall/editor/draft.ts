import { type Day, isDay } from '#base/days'
import type { Choice } from '#ui/choices'
import type { Faults } from '#ui/form'
import { eventNameOf, type WallPost } from '../post/post.server'

/** A post as the editor shows it: a new one starts without a group, a change with the post's own. */
export const draftOf = (post?: WallPost) => ({
  content: post?.content ?? '',
  categoryId: post?.categoryID ?? '',
  group: post?.groupID || post?.groupName ? { value: post.groupID, label: post.groupName } : undefined,
  allowsComments: !post?.isCommentOff,
  isEvent: !!post?.isEvent,
  eventName: post?.isEvent ? eventNameOf(post) : '',
  eventExpiryDate: post?.eventExpiryDate ?? '',
  /** The pictures, or the one video, chosen in this editor. */
  media: [] as File[],
})

export type WallDraft = ReturnType<typeof draftOf>

/** A post may come with its group's name alone. */
export const wallGroupId = (group: Choice, known: { groupID: string; groupName: string }[] = []) =>
  group.value || known.find(({ groupName }) => groupName === group.label)?.groupID

export const isVideo = (file: File) => file.type.startsWith('video/')

/** What the post will hold: the media that it has, and those chosen. */
export const mediaOf = ({ media }: WallDraft, post?: WallPost) => {
  const present = post?.postURL ?? []
  return {
    count: present.length + media.length,
    hasVideo: present.some(medium => medium.isVideo) || media.some(isVideo),
  }
}

interface Around {
  /** The post that is being changed. */
  post?: WallPost
  categories: Choice[]
  today: Day
}

export function draftFaults(draft: WallDraft, { post, categories, today }: Around): Faults<WallDraft> {
  const { content, categoryId, isEvent, eventName, eventExpiryDate: date } = draft
  const { count, hasVideo } = mediaOf(draft, post)
  const isPast = date < today && date !== post?.eventExpiryDate
  // Where the list didn't come, a post can still stay in its category.
  const isOffered = categories.length
    ? categories.some(({ value }) => value === categoryId)
    : categoryId === post?.categoryID
  return {
    content: !content.trim() && !count && 'Please write a text, or add a picture or a video.',
    categoryId: !isOffered && 'Please select a category.',
    isEvent: isEvent && hasVideo && 'An event cannot have a video.',
    eventName: isEvent && !eventName.trim() && 'Please enter the name of the event.',
    eventExpiryDate:
      isEvent && (isDay(date) ? isPast && 'The date cannot be in the past.' : 'Please choose the date.'),
  }
}
