/*
 * Reads wall posts, their likes and their comments from the server's rows, and sends what people
 * do to a post. Rows pass through the readers built here, so the views get fields with settled
 * names and types. Each request takes a whole post but sends only its id, with the new state or
 * text where there is one.
 */
import { getEmployeeName } from '#base/identity'
import {
  count,
  map,
  named,
  number,
  oneOf,
  type Read,
  record,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day, moment } from '#server/readDates'
import { addsTo, harmless } from '#server/servers'
import { wallService } from '../wallService'

/**
 * Only the exact type VDO makes a video; a medium of another type counts as a picture.
 */
const medium = record({ isVideo: named('type', type => type === 'VDO'), fileName: text })

const post = record({
  /** The id and the date go back to the server as they came. */
  postID: id => (typeof id === 'number' ? id : text(id)),
  postDate: text,
  postedAt: named('postDate', moment('YYYY-MM-DD')),
  content: text,
  categoryID: text,
  /** Empty where the post is for everybody. */
  groupID: map(text, id => (id === '0' ? '' : id)),
  groupName: text,
  postURL: rowsWith('fileName', medium),
  documents: rowsWith('fileName', record({ name: text, fileName: text })),
  isEvent: yes,
  eventName: text,
  eventExpiryDate: day('YYYY-MM-DD'),
  isCommentOff: yes,
  status: oneOf('Pending', 'Approved', 'Rejected'),
  employeeCode: text,
  employeeName: text,
  profilePic: text,
  likeCount: number,
  commentCount: count,
  isLiked: yes,
  isBookmarked: yes,
  isReported: yes,
})
/**
 * A row may come without a status, but a WallPost has one: postsThatAre fills the gap with the
 * status that was asked for.
 */
type Status = NonNullable<Read<typeof post>['status']>
export type WallPost = Read<typeof post> & { status: Status }

/** Posts that were asked for by their status, which they needn't repeat. */
export const postsThatAre = (status: Status) =>
  rowsWith(
    'postID',
    map(post, (row): WallPost => ({ ...row, status: row.status ?? status })),
  )

export const wallPosts = postsThatAre('Approved')

/**
 * An event with an empty name goes by its content.
 */
export const eventNameOf = ({ eventName, content }: WallPost) => eventName || content

export const deletePost = ({ postID }: WallPost) =>
  wallService.post('deletePost', { PostID: postID }, unread, harmless)

export const reportSpam = ({ postID }: WallPost) =>
  wallService.post('reportSpam', { PostID: postID }, unread, harmless)

/**
 * Likes and bookmarks share these options, which turn the loader off.
 */
const inPlace = { loader: false, ...harmless }

/**
 * The caller passes the state that is wanted, not a toggle, so sending the same like twice asks
 * for the same result.
 */
export const likePost = ({ postID }: WallPost, IsLiked: boolean) =>
  wallService.post('likePost', { PostID: postID, IsLiked }, unread, inPlace)

export const bookmarkPost = ({ postID }: WallPost, IsBookmarked: boolean) =>
  wallService.post('bookmarkPost', { PostID: postID, IsBookmarked }, unread, inPlace)

const person = { employeeName: text, profilePic: text }

export const getLikeList = ({ postID }: WallPost) =>
  wallService.list(
    'getLikeList',
    { PostID: postID },
    rowsWith('employeeName', record({ ...person, designation: text })),
  )

const comment = record({ ...person, comment: text, commentDate: moment('YYYY-MM-DD') })
export type WallComment = Read<typeof comment>

export const getComment = ({ postID }: WallPost) =>
  wallService.list('getComment', { PostID: postID }, rowsWith('comment', comment))

/**
 * The text that is sent also goes to addsTo, together with the employee's name and a way to read
 * this post's comments; keep the two texts the same.
 */
export const addComment = (post: WallPost, Comment: string) =>
  wallService.post(
    'addComment',
    { PostID: post.postID, Comment },
    unread,
    addsTo(() => getComment(post), { comment: Comment, employeeName: getEmployeeName() }),
  )
