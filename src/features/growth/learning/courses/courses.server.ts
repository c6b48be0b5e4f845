import { onceALogin } from '#base/once'
import { settings } from '#base/settings'
import { apisController } from '#server/addresses'
import { refused } from '#server/errors'
import {
  count,
  dictionary,
  inside,
  list,
  named,
  number,
  type Read,
  record,
  shownText,
  text,
  unread,
} from '#server/read'
import type { Asked } from '#server/servers'
import { harmless, quiet } from '#server/servers'
import { asLearner, learningServerRequest } from '../learning.server'
import { learningChange } from '../learningChange'
import { course } from './course'

declare global {
  interface Settings {
    /** The learning server's script that gives the learning plan. */
    lmsLearningPlanUrl: string
    /** Sent to that script; without one, the learner's own token is. */
    lmsLearningPlanToken: string
  }
  interface LearningState {
    /** The category whose courses are shown. */
    currentCourseCategory?: LearningCategory
  }
}

/** `name` and `description` are HTML. */
const category = record({
  id: text,
  name: text,
  plainName: named(['plain_name', 'name'], shownText),
  description: text,
  coursecount: number,
})
export type LearningCategory = Read<typeof category>

const categories = inside('categories', list(category))

export const fetchCategories = onceALogin(() =>
  learningServerRequest('get_categories', {}, categories, quiet),
)

const courseList = inside('coursedetails', list(course))

/** The courses of a category, with their activities. */
export const getAllCoursesNomination = (categoryid: string, asked?: Asked) =>
  learningServerRequest('get_all_courses_nomination', { categoryid }, courseList, asked)

export const nominateUser = (courseid: string) =>
  learningChange('self_nomination', { courseid }, unread, { ...harmless, mayBeSilent: true })

const planEntry = record({
  courseid: text,
  categoryid: text,
  coursefullname: shownText,
  totalmodule: count,
  completedmodule: count,
})
export type PlanEntry = Read<typeof planEntry>

const planReply = record({ courses: record({ courses: dictionary(list(planEntry)) }) })

/** The learner's courses by their status; no status at all where there is no plan. */
export async function fetchLearningPlanData() {
  const { lmsLearningPlanUrl, lmsLearningPlanToken } = settings
  if (!lmsLearningPlanUrl) throw refused()
  const wsfunction = apisController.path('dashboardcourses')
  const reply = await asLearner(
    wsfunction,
    token => ({
      method: 'POST',
      address: `${lmsLearningPlanUrl}?${new URLSearchParams({ wstoken: lmsLearningPlanToken || token, wsfunction })}`,
      headers: { 'Content-Type': 'application/json; charset=utf-8' },
    }),
    quiet,
  )
  return planReply(reply).courses.courses
}
