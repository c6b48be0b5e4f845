/*
 * Turns enrolments and completed modules into the plan, the dashboard figures and the team's
 * progress. `planOf` groups a person's courses by status, and `totalsOf` sums such plans over one
 * or more people, so one person and a whole team are counted alike. Marking a module completed
 * changes the learner's set in the store, and the figures are worked out anew from it at each
 * request.
 */
import { type Company, nameOf, type Person, reportsOf } from '#suite/company'
import { type Answers, refuse } from '#suite/suite'
import { asMarkup, courses } from './catalogue'
import { forLearners, invalidToken, isTrainer } from './learner'
import { complete, coursesOf, learnerOf, progressOf } from './store'

/** A person's courses by how far they are. */
export function planOf(company: Company, person: Person) {
  const entries = coursesOf(company, person).map(course => ({
    courseid: String(course.id),
    categoryid: String(course.categoryId),
    coursefullname: asMarkup(course.fullname),
    image: null,
    ...progressOf(company, person, course),
  }))
  const having = (status: string) => entries.filter(entry => entry.status === status)
  return {
    inprogress: having('inprogress'),
    notstarted: having('notstarted'),
    completed: having('completed'),
  }
}

function totalsOf(company: Company, people: Person[]) {
  // `progressOf` yields one of the three statuses, so flattening the groups brings back each
  // course once per person.
  const entries = people.flatMap(person => Object.values(planOf(company, person)).flat())
  // Nothing to count gives 0 instead of a division by zero. Percentages stay unrounded: with the
  // sample data E1002 has 5 of 18 modules, about 27.8, and 2 of 5 courses, 40.
  const percent = (part: number, all: number) => (all ? (100 * part) / all : 0)
  const TotalModule = entries.reduce((sum, entry) => sum + entry.totalmodule, 0)
  const TotalCompleteModule = entries.reduce((sum, entry) => sum + entry.completedmodule, 0)
  const TotalCompletedCourses = entries.filter(({ status }) => status === 'completed').length
  return {
    TotalModule,
    TotalCompleteModule,
    finalCompletionpercent: percent(TotalCompleteModule, TotalModule),
    TotalCourses: entries.length,
    TotalCompletedCourses,
    CoursesCompletionpercent: percent(TotalCompletedCourses, entries.length),
  }
}

export const lms: Answers['lms'] = {
  /** The plan's own script, which finds the token in its address. */
  'restapi/api_function.php'({ suite, query }) {
    // This entry isn't wrapped in `forLearners`, so it has to find the person by the token and
    // answer a bad one itself.
    const login = suite.logins.get(query.wstoken ?? '')
    if (!login) return invalidToken
    if (query.wsfunction !== 'dashboardcourses') refuse('There is no such function.')
    const { company, person } = login
    // Someone with no courses gets an object without `courses`, not three empty groups.
    return coursesOf(company, person).length ? { courses: { courses: planOf(company, person) } } : {}
  },

  ...forLearners({
    dashboard_stats({ company, person }) {
      const plan = planOf(company, person)
      const totals = totalsOf(company, [person])
      return {
        completed: plan.completed.length,
        inProgress: plan.inprogress.length,
        notStarted: plan.notstarted.length,
        totalModules: totals.TotalModule,
        completedModules: String(totals.TotalCompleteModule),
        unreadNotifications: learnerOf(company, person).notices.filter(({ readAt }) => !readAt).length,
        Trainer: isTrainer(person) ? 1 : null,
        hasTeam: reportsOf(company, person).length > 0,
      }
    },

    get_team_progress: ({ company, person }) => ({
      members: reportsOf(company, person).map(member => ({
        employee_code: member.code,
        name: nameOf(member),
        ...totalsOf(company, [member]),
      })),
    }),

    get_team_totals: ({ company, person }) => totalsOf(company, reportsOf(company, person)),

    check_module_completed: ({ company, person, body }) => ({
      message: learnerOf(company, person).completed.has(Number(body.coursemoduleid))
        ? 'Module is completed'
        : 'Module is not completed',
    }),

    set_module_completed({ company, person, body }) {
      const found = courses
        .flatMap(({ modules }) => modules)
        .find(({ cmid }) => cmid === Number(body.coursemoduleid))
      // Checked before storing. A number that no course holds, such as the induction's 11, has no
      // restriction and is recorded too.
      if (found?.isRestricted) refuse('This activity is restricted.')
      complete(company, person, body.coursemoduleid)
      return {}
    },
  }),
}

export const open = Object.keys(lms)
