import type { SocialWallConfig } from '#features/company/wall/settings/settings.server'
import type { Person } from '#suite/company'

export interface Post {
  id: number
  /** None for a badge, which the wall posts by itself. */
  author?: Person
  time: number
  content: string | null
  categoryId: number | null
  group?: Group
  media: { type: 'IMG' | 'VDO'; fileName: string }[]
  documents: { name: string; fileName: string }[]
  event?: { name: string; day: string }
  isCommentOff: boolean
  status: 'Pending' | 'Approved' | 'Rejected'
  likes: Set<Person>
  bookmarks: Set<Person>
  reports: Set<Person>
  comments: { person: Person; text: string; time: number }[]
}

export interface Group {
  id: number
  name: string
  description: string | null
  image: string | null
  startDate: string
  /** Empty for one that stays. */
  endDate: string
  /** Whoever is, for each of these, in one of its units is a member too. */
  attributes: { attributeTypeId: string; attributeTypeUnitIDs: string }[]
  members: Person[]
  admins: Person[]
  approvers: Person[]
}

export interface Wall {
  /** The last id that was given to anything on the wall. */
  lastId: number
  posts: Post[]
  groups: Group[]
  categories: { categoryId: number; categoryDescription: string }[]
  config: SocialWallConfig
  /** The ids of the badges that have become posts. */
  postedBadges: Set<number>
}

export const newPost = (given: Pick<Post, 'id' | 'time'> & Partial<Post>): Post => ({
  content: null,
  categoryId: null,
  media: [],
  documents: [],
  isCommentOff: false,
  status: 'Approved',
  likes: new Set(),
  bookmarks: new Set(),
  reports: new Set(),
  comments: [],
  ...given,
})
