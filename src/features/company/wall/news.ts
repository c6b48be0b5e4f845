import { Happening } from '#base/happening'

/** A post on show was liked, bookmarked, commented on or reported: whoever shows it draws it again. */
export const postTouched = new Happening()

/** The lists of posts are out of date. A new post may be for a group. */
export const postsChanged = new Happening<
  [how: 'added' | 'changed' | 'deleted' | 'decided', groupID?: string]
>()
