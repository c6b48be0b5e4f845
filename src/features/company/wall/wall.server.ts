import { sessionVars } from '#base/vars'
import { count, inside, map, number, optional, type Read, record, rowsWith, text, yes } from '#server/read'
import { postsQuery, type WallFilter } from './filter'
import { type WallPost, wallPosts } from './post/post.server'
import { entriesIn } from './settings/contentTypes'
import { wallService } from './wallService'

declare global {
  interface SessionVars {
    socialWallData: { configDetails: WallConfig }
  }
}

const unlessDenied = map(optional(yes), isAllowed => isAllowed ?? true)

const wallConfig = record({
  commentForAll: yes,
  ImageUploadLimit: map(number, limit => limit || 5),
  maxTextLength: map(number, limit => limit || 1000),
  contentTypes: value => entriesIn(text(value ?? 'Image,Video')),
  /** The ids of those that are offered; none stands for all. */
  categories: map(text, entriesIn),
  canRead: unlessDenied,
  canPost: unlessDenied,
})
export type WallConfig = Read<typeof wallConfig>

export const getConfigApi = () =>
  wallService.get('getConfigApi', undefined, wallConfig).then(configDetails => {
    sessionVars.socialWallData = { configDetails }
    return configDetails
  })

/** The settings as the wall page last read them. */
export const configDetails = async () => sessionVars.socialWallData?.configDetails ?? getConfigApi()

/** Whether the company lets people comment, as far as the wall knows. */
export const hasComments = () => sessionVars.socialWallData?.configDetails.commentForAll ?? true

/** The first posts that fit the filter, or those that follow `last`. */
export const getSocialWallList = (filter: WallFilter, last?: WallPost) =>
  wallService.list('getSocialWallList', postsQuery(filter, last), wallPosts)

/** Of one group, or all that the user is invited to. */
export const getEvents = (GroupID = '') =>
  wallService.list(
    'getSocialWallList',
    { PostMaxDate: '', IsEvent: true, PostType: 'all', GroupID },
    wallPosts,
  )

const activeUser = record({ employeeCode: text, employeeName: text, profilePic: text })
export type ActiveUser = Read<typeof activeUser>

export const getMostActiveUsers = () =>
  wallService.list('mostActiveUser', undefined, rowsWith('employeeName', activeUser))

const counted = inside('count', count)

export const getMyPostCount = () => wallService.get('getMyPostCount', undefined, counted)

export const getApproverCount = () => wallService.get('getApproverCount', undefined, counted)
