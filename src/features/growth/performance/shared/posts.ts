import { id, list, type Read, record, rowsWith, text } from '#server/read'
import { moment } from '#server/readDates'

const reaction = record({ EmployeeCode: text, EmployeeName: text, ReactDescription: text })
export type AgileReaction = Read<typeof reaction>

export const agileReactions = list(reaction)

export const agilePosts = rowsWith(
  'CompetencyCommentDetailsID',
  record({
    CompetencyCommentDetailsID: id,
    Comments: text,
    CreateDate: moment('YYYY-MM-DD'),
    /** Who wrote it, and on what; told of colleagues' posts. */
    EmployeeCode: text,
    EmployeeName: text,
    CompetencyName: text,
    employeesListThoseLikePost: agileReactions,
  }),
)
export type AgilePost = Read<typeof agilePosts>[number]

/** A competency with what one employee has posted on it. */
export const agileFields = {
  tblCompetencyMasterID: id,
  CompetencyName: text,
  CompetencyDescription: text,
  CompetencyPosts: agilePosts,
}
