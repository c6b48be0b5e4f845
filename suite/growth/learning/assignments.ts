/*
 * Takes a learner's assignments from the list through drafts and files to submission and comments.
 * assignmentsOf joins the modules of the learner's courses with fixed terms and stored attempts,
 * and calls that name an assignment reach it through asked or stillOpen. The ongoing attempt it
 * hands out is the stored object, so a call saves by changing it in place. A file is uploaded
 * first, under its owner, and enters an attempt when save_assignment names its id.
 */
import type { Company, Person } from '#suite/company'
import { addressOf, keepFile, samples } from '#suite/files'
import { type Asking, kept, refuse } from '#suite/suite'
import { modulesOf } from './catalogue'
import { forLearners, inSeconds } from './learner'
import { coursesOf } from './store'

const day = 86_400_000

interface Terms {
  /**
   * Counted from the store's since; when it is left out, the list sends 0 as the due date.
   */
  dueInDays?: number
  intro: string | null
  hasDrafts?: boolean
  hasStatement?: boolean
  /**
   * Compared with text.length, so it counts characters.
   */
  limit?: number
}

const terms: Record<number, Terms> = {
  1071: {
    dueInDays: 5.5,
    intro:
      '<p>Walk through your area and report <b>one hazard</b>: where it is, and what you would do about it.</p>',
    hasDrafts: true,
    hasStatement: true,
    limit: 250,
  },
  1072: { intro: null },
}

interface StoredFile {
  itemid: number
  filename: string
  url: string
}

interface Attempt {
  /**
   * stillOpen bars 'submitted' alone, so a 'reopened' attempt takes a new text just as a 'new' one
   * does.
   */
  status: 'new' | 'draft' | 'submitted' | 'reopened'
  savedAt?: number
  text: string | null
  files: StoredFile[]
  /** The latest first. */
  comments: { id: number; content: string; at: number }[]
  graded?: { by: string; grade: number; at: number; comment: string }
}

const firstPhotos = 'Hazard photos & notes.PDF'

export const files = samples(firstPhotos)

/** Priya's first report was graded and handed back. */
function sampleAttempts(now: number): Attempt[] {
  // Index 0 becomes id 2, ten days old, and index 8 becomes id 10, two days old; reversing then
  // puts the latest first.
  const notes = [
    'Started on the second report.',
    'Walked through the dye house.',
    'The drain by vat 3 overflows.',
    'Asked maintenance about it.',
    'They clean it once a month.',
    'It needs cleaning every week.',
    'Took measurements.',
    'Spoke to the night shift.',
    'Photos will follow.',
  ]
  return [
    {
      status: 'submitted',
      savedAt: now - 20 * day,
      text: 'A cable lies across the aisle by loom 4.',
      files: [
        { itemid: 1, filename: firstPhotos, url: `/suite/files/stored/${firstPhotos}?forcedownload=1` },
      ],
      comments: [{ id: 1, content: 'My first report.', at: now - 20 * day }],
      graded: {
        by: 'Lakshmi Iyer',
        grade: 55,
        at: now - 15 * day,
        comment: '<p>Well seen. Now say how to mend it.</p>',
      },
    },
    {
      status: 'reopened',
      text: null,
      files: [],
      comments: notes
        .map((content, index) => ({ id: index + 2, content, at: now - (10 - index) * day }))
        .reverse(),
    },
  ]
}

/**
 * Keeping since stops the due dates from sliding along with the clock. lastId starts above the ids
 * of the samples and numbers files and comments alike.
 */
const storeOf = kept((company: Company) => ({
  since: company.now(),
  lastId: 100,
  /** By learner and module; the last attempt is the ongoing one. */
  attempts: new Map([['E1001/1071', sampleAttempts(company.now())]]),
  /** Uploaded, and in no submission yet. */
  uploads: [] as { owner: Person; file: StoredFile }[],
}))

const assignmentsOf = (company: Company, person: Person) =>
  coursesOf(company, person).flatMap(course =>
    modulesOf(course, 'assign').map(({ cmid, name }) => {
      const { attempts } = storeOf(company)
      const key = `${person.code}/${cmid}`
      // The first look at an assignment creates its attempt, so the list is not empty and at(-1)
      // finds one.
      if (!attempts.has(key)) attempts.set(key, [{ status: 'new', text: null, files: [], comments: [] }])
      const all = attempts.get(key)!
      return { cmid, name, course, ...terms[cmid]!, earlier: all.slice(0, -1), ongoing: all.at(-1)! }
    }),
  )

/**
 * Searches the learner's own courses, so an assignment of another course is refused like an
 * unknown one.
 */
const asked = ({ company, person, body }: Asking) =>
  assignmentsOf(company, person).find(({ cmid }) => cmid === Number(body.assignmentid)) ??
  refuse('There is no such assignment.')

function stillOpen(asking: Asking) {
  const assignment = asked(asking)
  return assignment.ongoing.status === 'submitted'
    ? refuse('This assignment has already been submitted.')
    : assignment
}

const flag = (isOn?: unknown) => (isOn ? '1' : '0')

/**
 * Attempts are numbered from 0: map passes its index for the earlier ones, and the ongoing one
 * gets earlier.length, which is 1 after one earlier attempt. A grade of 55 goes out as '55.00000'.
 */
const sent = ({ status, savedAt, text, files, comments, graded }: Attempt, attemptnumber: number) => ({
  status,
  attemptnumber: String(attemptnumber),
  attempt_time: savedAt ? String(inSeconds(savedAt)) : null,
  onlinetext: text,
  student_comments: comments.map(({ id, content, at }) => ({ id, content, timecreated: inSeconds(at) })),
  // An attempt that is over gives the addresses of its files alone.
  file_url: graded ? files.map(({ url }) => url) : files,
  stud_file: graded ? files[0]?.url : null,
  formated_onlinetext: null,
  grader: graded?.by ?? null,
  grade: graded?.grade.toFixed(5) ?? null,
  outoff: graded ? '100' : null,
  grade_time: graded ? String(inSeconds(graded.at)) : null,
  teacher_comment: graded?.comment ?? null,
  stud_comment: null,
})

export const lms = forLearners({
  get_assignments: ({ company, person, body }) => ({
    assignments: assignmentsOf(company, person)
      .filter(({ course }) => !body.courseid || course.id === Number(body.courseid))
      .map(({ cmid, name, course, dueInDays, intro, hasDrafts, hasStatement, ongoing }) => ({
        id: cmid,
        name,
        CourseTitle: course.fullname,
        duedate: dueInDays ? inSeconds(storeOf(company).since + dueInDays * day) : 0,
        status: ongoing.status === 'reopened' ? 'Reopened' : ongoing.status,
        alwaysshowdescription: flag(intro),
        unformatted_intro: intro,
        requiresubmissionstatement: flag(hasStatement),
        submissiondrafts: flag(hasDrafts),
      })),
  }),

  get_assignment_details(asking) {
    const { cmid, limit, ongoing, earlier } = asked(asking)
    return {
      cmid,
      wordlimit: limit ? String(limit) : null,
      onlinetext_enabled: 1,
      ongoingAssignment: sent(ongoing, earlier.length),
      prevSubmittedAssignment: earlier.map(sent),
    }
  },

  upload_assignment_file(asking) {
    const { suite, company, person, body } = asking
    // Called for its refusal alone, before the file is kept; the upload is stored by owner and not
    // bound to this assignment.
    stillOpen(asking)
    // The bound is 5,242,880 bytes, and a file of just that size passes.
    if (body.file.size > 5 * 1024 * 1024) refuse('The file is too large.')
    const store = storeOf(company)
    const file = {
      itemid: ++store.lastId,
      filename: body.file.name,
      url: addressOf(keepFile(suite, body.file)),
    }
    store.uploads.push({ owner: person, file })
    return { status: true, file }
  },

  delete_assignment_file({ company, person, body }) {
    const store = storeOf(company)
    // Owner and id must both match, so another person's file stays. Files in an attempt are not
    // touched, and an unknown id still answers true.
    store.uploads = store.uploads.filter(
      ({ owner, file }) => owner !== person || file.itemid !== Number(body.itemid),
    )
    return { status: true }
  },

  save_assignment(asking) {
    const { company, person, body } = asking
    const { ongoing, hasDrafts, limit = Infinity } = stillOpen(asking)
    // A form sends every line end as two characters.
    const text = body.onlinetext.replaceAll('\r\n', '\n')
    if (!text) refuse('The submission is empty.')
    if (text.length > limit) refuse('The text is too long.')
    const uploaded = storeOf(company).uploads.flatMap(({ owner, file }) => (owner === person ? file : []))
    const ids: string[] = body.itemids.split(',').filter(Boolean)
    // The ids give the whole new list: a file of the draft that is left out drops from it, and no
    // ids mean no files. The attempt's own files are searched too, so that saving again can name
    // them.
    const files = ids.map(
      id =>
        [...ongoing.files, ...uploaded].find(({ itemid }) => itemid === Number(id)) ??
        refuse('There is no such file.'),
    )
    // This comes after the checks, so a refusal leaves the attempt as it was. Assignment 1071
    // becomes a draft; 1072, without hasDrafts, is submitted at once.
    Object.assign(ongoing, { status: hasDrafts ? 'draft' : 'submitted', savedAt: company.now(), text, files })
    return { status: true }
  },

  submit_assignment(asking) {
    const { ongoing } = stillOpen(asking)
    if (ongoing.status !== 'draft') refuse('There is no draft to submit.')
    Object.assign(ongoing, { status: 'submitted', savedAt: asking.company.now() })
    return { status: true }
  },

  add_stud_comment(asking) {
    const { company, body } = asking
    // Going through asked and not stillOpen lets a submitted attempt take comments too; unshift
    // keeps the latest first.
    asked(asking).ongoing.comments.unshift({
      id: ++storeOf(company).lastId,
      content: body.content,
      at: company.now(),
    })
    return { status: true }
  },

  delete_stud_comment({ company, person, body }) {
    const isIt = ({ id }: { id: number }) => id === Number(body.comment_id)
    // The comment is found by its id alone, among the learner's ongoing attempts. One that belongs
    // to an earlier attempt is not found, stays, and gives a status of false.
    const attempt = assignmentsOf(company, person).find(({ ongoing }) => ongoing.comments.some(isIt))?.ongoing
    if (attempt) attempt.comments = attempt.comments.filter(comment => !isIt(comment))
    return { status: !!attempt }
  },
})

export const open = Object.keys(lms)
