/**
 * Holds the learning catalogue as constants: the categories, their courses and the modules in
 * them, plus the four induction modules kept apart. Nothing a learner does is stored here;
 * enrolment and completion live in the store and refer back by course id and `cmid`. The small
 * helpers build a module from its common fields and an address, so an entry spells out just what
 * differs. Other code picks a course's modules by kind and escapes names before sending them.
 */
type Kind = 'file' | 'video' | 'scorm' | 'hvp' | 'quiz' | 'feedback' | 'assign' | 'facetoface'

export interface Module {
  kind: Kind
  /**
   * Learners' completed sets, quizzes, feedback forms and sessions refer to a module by this
   * number, so it has to be unique across the courses and the induction, and changing it means
   * changing those too.
   */
  cmid: number
  name: string | null
  /**
   * Left out where there is nothing to open by link, as with quizzes; the course record then sends
   * null for a file.
   */
  address?: string
  /**
   * Still listed to enrolled learners, but left out of progress, and `set_module_completed`
   * refuses it.
   */
  isRestricted?: boolean
  /** Nobody can complete it, so it doesn't count. */
  isUnfinished?: boolean
}

export interface DemoCourse {
  id: number
  categoryId: number
  fullname: string
  summary: string | null
  isILT?: boolean
  /** Nobody is enrolled in it unasked. */
  isByNomination?: boolean
  modules: Module[]
}

/**
 * `more` is spread last, so it can add an address or flags and would also override the fields
 * before it.
 */
const module = (kind: Kind, cmid: number, name: string | null, more: Partial<Module> = {}): Module => ({
  kind,
  cmid,
  name,
  ...more,
})

// The learning server leaves spaces in its links as they are.
const stored = (name: string) => ({ address: `/suite/files/stored/${name}` })
export const film = { address: '/suite/files/learning/Safety film.webm' }
const played = (name: string) => ({ address: `/suite/portal/learning/${name}` })

/**
 * Names are plain text and get escaped when sent, while descriptions are HTML already and go out
 * as they stand.
 */
export const categories = [
  { id: 1, name: 'Safety', description: '<p>How we <b>all</b> get home safe.</p>' },
  { id: 2, name: 'Quality', description: '<p>Right the first time.</p>' },
  { id: 3, name: 'Leadership', description: '<p>For those who lead, or want to.</p>' },
  { id: 4, name: 'Languages & writing', description: null },
]

/**
 * The order here is the order in answers. Of the 21 modules in course 101 four are restricted and
 * four unfinished, so progress counts 13; course 103 has none and therefore stays at `notstarted`.
 */
export const courses: DemoCourse[] = [
  {
    id: 101,
    categoryId: 1,
    fullname: 'Plant safety essentials',
    summary: 'What everybody on the shop floor has to know, with a day of first aid.',
    modules: [
      module('file', 1011, 'Safety handbook', stored('Safety handbook.pdf')),
      module('file', 1012, 'Tools & machines', stored('Tools & machines.pdf')),
      module('file', 1013, 'Incident reports', { ...stored('Safety handbook.pdf'), isRestricted: true }),
      module('file', 1014, null, { isUnfinished: true }),
      module('video', 1021, 'Wearing your protective gear', film),
      module('video', 1022, 'Lifting loads', film),
      module('video', 1023, 'Working at height', { ...film, isRestricted: true }),
      module('scorm', 1031, 'Spot the hazard', played('scorm')),
      module('scorm', 1032, 'Chemical handling', { isUnfinished: true }),
      module('scorm', 1033, 'Confined spaces', { ...played('scorm'), isRestricted: true }),
      module('hvp', 1041, 'Safety signs', played('interactive')),
      module('quiz', 1051, 'Safety basics'),
      module('quiz', 1052, 'Quick check'),
      module('quiz', 1053, 'One-minute drill'),
      module('quiz', 1054, 'Refresher', { isUnfinished: true }),
      module('feedback', 1061, 'Course feedback'),
      module('feedback', 1062, 'Three months on', { isUnfinished: true }),
      module('feedback', 1063, 'Feedback of supervisors', { isRestricted: true }),
      module('assign', 1071, 'Hazard report'),
      module('assign', 1072, 'Safety pledge'),
      module('facetoface', 1081, 'First aid in practice'),
    ],
  },
  {
    id: 102,
    categoryId: 1,
    fullname: 'Fire safety workshop',
    summary: 'Half a day with an instructor and a real extinguisher.',
    isILT: true,
    modules: [module('facetoface', 1181, 'Fire drill'), module('feedback', 1161, 'Workshop feedback')],
  },
  { id: 103, categoryId: 1, fullname: 'Machine guarding & lockout', summary: null, modules: [] },
  {
    id: 201,
    categoryId: 2,
    fullname: 'Quality at the source',
    summary: 'Finding a fault where it is made.',
    modules: [module('file', 2011, 'Quality manual', stored('Quality manual.pdf'))],
  },
  {
    id: 202,
    categoryId: 2,
    fullname: 'Reading control charts',
    summary: 'Tell a trend from noise.',
    modules: [
      module('file', 2111, 'Control charts', stored('Control charts.pdf')),
      module('hvp', 2141, 'Find the outlier', played('interactive')),
    ],
  },
  {
    id: 301,
    categoryId: 3,
    fullname: 'Leading a shift',
    summary: 'Handovers, briefings and difficult talks.',
    isByNomination: true,
    modules: [module('file', 3011, 'Shift handover', stored('Shift handover.pdf'))],
  },
]

/** It stands in no category and no plan. */
export const induction = {
  video: module('video', 11, 'Welcome', film),
  document: module('file', 12, 'Code of conduct', stored('Our code of conduct.pdf')),
  quiz: module('quiz', 13, 'Induction quiz'),
  feedback: module('feedback', 14, 'Your first days'),
}

/** The learning server writes names as HTML. */
export const asMarkup = (name: string | null) => name?.replaceAll('&', '&amp;')

export const modulesOf = ({ modules }: DemoCourse, kind: Kind) => modules.filter(one => one.kind === kind)
