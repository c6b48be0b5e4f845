/*
 * Checks the rules of the learning pages without a browser page or a server: which entries a
 * course offers, what restricts a file, how the viewer's link is built, how far a video may be
 * dragged, and how figures, results and notices are worded. Most cases stand in tables, one row
 * for each input with what must come of it.
 */
import { expect, test } from 'vitest'
import { course, feedbackActivity } from './courses/course'
import { entriesOf } from './courses/kinds'
import { trainerNotice } from './feedback/rules'
import { SeekLock } from './media/seekLock'
import { countDownText, quizKinds, resultAlert } from './quiz/rules'
import { roundToTwo } from './roundToTwo'
import { viewerAddress } from './viewer'

/**
 * Offers nothing as it stands, so each row below shows the effect of its own fields alone.
 */
const empty = { files: [], assign: [], videos: [], quizes: [], feedback: [], scorm: [], hvp: [], f2f: '0' }

// The odd rows matter: missing files still give an entry with 0, while missing assignments give
// none, and the number 0 for `f2f` gives an entry where the text "0" doesn't.
test.each([
  [{}, []],
  [{ assign: undefined }, []],
  [{ files: undefined }, ['Documents 0']],
  [{ f2f: 0 }, ['Face to face ']],
  [{ f2f: '2', assign: [{}, {}, {}] }, ['Assignments 3', 'Face to face 2']],
])('an empty course but for %j offers %j', (fields, offered) => {
  const entries = entriesOf(course({ ...empty, ...fields }))
  expect(entries.map(({ label, count }) => `${label} ${count}`)).toEqual(offered)
})

test('only the text "true" restricts', () => {
  const { files } = course({ files: ['true', 'TRUE', true, null].map(is_restricted => ({ is_restricted })) })
  expect(files!.map(({ isRestricted }) => isRestricted)).toEqual([true, false, false, false])
})

test('the viewer gets the whole link, with its spaces encoded', () => {
  const address = viewerAddress('https://viewer.example', 'https://files.example/a & b.pdf?x=1&y=2')
  // The space is encoded twice: reading the parameter undoes one round, and the link inside still
  // has its %20.
  expect(address).toContain('%2520')
  expect(new URL(address).searchParams.get('url')).toBe('https://files.example/a%20&%20b.pdf?x=1&y=2')
})

// A drag ahead ends at 29.75, a drag back is let through. After going back to 10, a drag to 20
// ends at 10 again. Only the last drag of a row is compared.
test.each([
  [[90], 29.75],
  [[90, 90], 29.75],
  [[29.75], 29.75],
  [[10], 10],
  [[10, 20], 10],
])('from 30 s, drags to %j end at %d', (targets, position) => {
  const lock = new SeekLock()
  lock.played(29.75)
  lock.played(30)
  expect(targets.map(target => lock.seek(target)).at(-1)).toBe(position)
})

test('figures are written as the learner knows them', () => {
  // 1.005 becomes 100.5, rounds to 101 and gives 1.01; times 100 it would fall just short of 100.5
  // and give 1.
  expect([1.005, 33.333, 66.666, 80].map(roundToTwo)).toEqual([1.01, 33.33, 66.67, 80])
  expect([599, 300, 7].map(countDownText)).toEqual(['9 : 59', '5 : 0', '0 : 7'])
})

test.each([
  ['course', 'passed', '', 'with 66.67%'],
  ['induction', 'passed', '', 'with 66.666%, please proceed'],
  ['course', 'error', '', 'Questions have not been configured!'],
  ['induction', 'error', 'Closed', 'Closed'],
] as const)('the %s quiz tells of the status %s', (kind, status, message, told) => {
  expect(resultAlert(quizKinds[kind], { status, percent: 66.666, message }).message).toContain(told)
})

test('feedback questions come by their numbers, then as they were sent', () => {
  // JavaScript lists whole-number keys first, in rising order, and the others as they were put in:
  // 3, 7, 12, then z and a. The ids come out as texts.
  const feedback_question = JSON.parse(
    '{"z":{"id":"z"},"12":{"id":12},"3":{"id":3},"a":{"id":"a"},"7":{"id":7}}',
  )
  const { questions } = feedbackActivity({ feedback_question })
  expect(questions.map(({ id }) => id)).toEqual(['3', '7', '12', 'z', 'a'])
})

// The doubled spaces belong to the expected text, also where the name of the feedback is empty.
test.each([
  [
    'Drill',
    { Salutation: 'Ms', FirstName: 'Priya', LastName: 'Nair' },
    'Feedback updated for Drill by Ms  Priya  Nair',
  ],
  ['', { FirstName: 'Priya' }, 'Feedback updated  by Priya'],
  ['Drill', {}, 'Feedback updated for Drill'],
])('the notice to the trainers of "%s"', (name, learner, notice) => {
  expect(trainerNotice(name, learner)).toBe(notice)
})
