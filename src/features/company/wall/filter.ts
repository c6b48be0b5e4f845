import type { WallPost } from './post/post.server'

export type PostType = 'all' | 'myPost' | 'bookmark' | 'ApprovalTab'

/** What the wall is narrowed to. An empty text narrows nothing. */
export interface WallFilter {
  categoryId: string
  postType: PostType
  userEmployeeCode: string
  groupID: string
}

export const noWallFilter: WallFilter = { categoryId: '', postType: 'all', userEmployeeCode: '', groupID: '' }

/** The wall pages by the date and the id of the last post on show. */
export const postsQuery = (filter: WallFilter, last?: Pick<WallPost, 'postDate' | 'postID'>) => ({
  PostMaxDate: last?.postDate ?? '',
  CategoryId: filter.categoryId,
  IsEvent: false,
  PostType: filter.postType,
  PostID: last?.postID,
  UserEmpCode: filter.userEmployeeCode,
  GroupID: filter.groupID,
})

/** Posts and events alike, in one piece. */
export const approvalQuery = (filter: WallFilter) => ({
  PostMaxDate: '',
  CategoryId: filter.categoryId,
  IsEvent: '',
  PostType: '',
  UserEmpCode: filter.userEmployeeCode,
  GroupID: filter.groupID || undefined,
})
