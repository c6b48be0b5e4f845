/*
 * Answers requests for the categories, for the courses in one of them and for enrolling oneself. A
 * course record joins the fixed catalogue entry with the learner's own state from the store:
 * enrolment, progress and, through the quiz and feedback helpers, details by module. Enrolling
 * adds to the same set that later records read, so the next listing shows the modules.
 */
import type { Company, Person } from '#suite/company'
import { refuse } from '#suite/suite'
import { asMarkup, categories, courses, type DemoCourse, type Module, modulesOf } from './catalogue'
import { feedbackRecord } from './feedback'
import { forLearners, isTrainer } from './learner'
import { quizRecord } from './quizzes'
import { learnerOf, playerIdOf, progressOf } from './store'

function courseRecord(company: Company, person: Person, course: DemoCourse) {
  const isEnrolled = learnerOf(company, person).enrolled.has(course.id)
  // Somebody not enrolled gets empty lists, yet progress still counts the modules: course 301 then
  // shows no files but a `totalmodule` of 1.
  const rows = <More extends object>(kind: Module['kind'], fields: (module: Module) => More) =>
    (isEnrolled ? modulesOf(course, kind) : []).map(module => ({
      name: asMarkup(module.name),
      is_restricted: String(!!module.isRestricted),
      ...fields(module),
    }))
  return {
    id: String(course.id),
    fullname: asMarkup(course.fullname),
    summary: course.summary,
    is_enrolled: isEnrolled,
    isILT: course.isILT ? 1 : 0,
    trainer_playerid: course.isILT
      ? company.people.filter(isTrainer).map(one => playerIdOf(company, one))
      : null,
    ...progressOf(company, person, course),
    files: rows('file', ({ cmid, address }) => ({ cmid, file: address ?? null })),
    videos: rows('video', ({ cmid, address }) => ({ cmid, externalurl: address })),
    scorm: rows('scorm', ({ cmid, address = '' }) => ({ module_id: cmid, url: address })),
    hvp: rows('hvp', ({ cmid, address }) => ({ id: cmid, url: address })),
    quizes: rows('quiz', quizRecord),
    feedback: rows('feedback', feedbackRecord),
    assign: rows('assign', ({ cmid }) => ({ id: cmid, cmid })),
    f2f: String(isEnrolled ? modulesOf(course, 'facetoface').length : 0),
  }
}

/**
 * Ids may arrive as text, hence `Number`; a missing one becomes NaN, which equals no category, and
 * the list is empty.
 */
const coursesIn = (id: unknown) => courses.filter(({ categoryId }) => categoryId === Number(id))

export const lms = forLearners({
  get_categories: () => ({
    categories: categories.map(category => ({
      ...category,
      id: String(category.id),
      name: asMarkup(category.name),
      plain_name: category.name,
      coursecount: String(coursesIn(category.id).length),
    })),
  }),

  get_all_courses_nomination: ({ company, person, body }) => ({
    coursedetails: coursesIn(body.categoryid).map(course => courseRecord(company, person, course)),
  }),

  self_nomination({ company, person, body }) {
    // `refuse` has to end the request by throwing, since the destructuring needs a course.
    const { id } =
      courses.find(({ id }) => id === Number(body.courseid)) ?? refuse('There is no such course.')
    const { enrolled } = learnerOf(company, person)
    if (enrolled.has(id)) refuse('You are already enrolled in this course.')
    // This is the stored set itself, not a copy, so adding here is all that enrolling takes.
    enrolled.add(id)
    return { status: true }
  },
})

export const open = Object.keys(lms)
