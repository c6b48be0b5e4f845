/*
 * Lets a trainer observe people at work against a checklist, and shows the outcome to both. A
 * request names an observation by title, trainee and planned date, not by an id, and `asked`
 * matches all three. A submission writes the answers into the company's kept observation, from
 * which the list and the result then compute the score. It is accepted once, so `filled` marks the
 * end of an observation's course.
 */
import { addDays, daysBetween, writeDay } from '#base/days'
import { firstDayOf, todayOf } from '#suite/calendar'
import { type Company, nameOf, personOf } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Asking, kept, refuse } from '#suite/suite'
import { forLearners, isTrainer, userIdOf } from './learning/learner'

type Checklist = Record<string, { id: number; name: string }[]>

const safeWork: Checklist = {
  'Before the work': [
    { id: 1, name: 'Wears the protective gear' },
    { id: 2, name: 'Checks the guards of the machine' },
  ],
  'At the machine': [
    { id: 3, name: 'Keeps the aisle clear' },
    { id: 4, name: 'Stops the machine before cleaning it' },
  ],
}

interface Observation {
  name: string
  trainee: string
  /**
   * Counted from `firstDayOf`, so -12 is planned twelve days before that day.
   */
  inDays: number
  /**
   * When this is null, the list sends null for the category and training type too.
   */
  visit: string | null
  checklist: Checklist
  /**
   * Absent until the checklist is submitted; the answers are keyed by item id.
   */
  filled?: { answers: Record<string, string>; comments: string }
}

const observationsOf = kept((): Observation[] => [
  { name: 'Safe work at the loom', trainee: 'E1001', inDays: 0, visit: 'A', checklist: safeWork },
  { name: 'Handling dyes', trainee: 'E1006', inDays: 0, visit: null, checklist: {} },
  {
    name: 'Safe work on the night shift',
    trainee: 'E1001',
    inDays: 9,
    visit: 'f',
    checklist: safeWork,
  },
  {
    name: 'Safe work at the winder',
    trainee: 'E1001',
    inDays: -12,
    visit: 'u',
    checklist: safeWork,
    filled: {
      answers: { 1: 'Yes', 2: 'No', 3: 'No', 4: 'N/A' },
      comments: 'The guard was open. We will look again.',
    },
  },
])

/**
 * The first trainer among the people is named on each row, so a company needs at least one.
 */
const observer = ({ people }: Company) => people.find(isTrainer)!

/** The share of Yes among the items that apply. */
function scoreOf(answers: Record<string, string>) {
  // Items marked N/A leave both sides of the fraction: Yes, No, No and N/A make 1 of 3, so 33.
  // With nothing left to count the score is 100, which also avoids a division by zero.
  const counted = Object.values(answers).filter(answer => answer !== 'N/A')
  return counted.length
    ? Math.round((100 * counted.filter(answer => answer === 'Yes').length) / counted.length)
    : 100
}

const planned = (company: Company, inDays: number) => addDays(firstDayOf(company), inDays)

/**
 * The date is compared as text in the format that `get_soc_list` sends, so the two must change
 * together. A trainer finds anyone's observation, others only their own.
 */
const asked = ({ company, person, body }: Asking) =>
  observationsOf(company).find(
    ({ name, trainee, inDays }) =>
      name === body.soc_name &&
      userIdOf(personOf(company, trainee)) === body.emp_id &&
      writeDay(planned(company, inDays), 'DD MMM YYYY') === body.plan_date &&
      (isTrainer(person) || trainee === person.code),
  ) ?? refuse('There is no such observation.')

export const lms = forLearners({
  get_soc_list({ company, person, body }) {
    // The request chooses the view, not the role: a trainer who doesn't send '1' gets only
    // observations of themselves.
    const asTrainer = body.is_trainer === '1'
    if (asTrainer && !isTrainer(person)) refuse('This is for trainers only.')
    const result = observationsOf(company)
      .filter(
        ({ trainee, inDays }) =>
          (asTrainer || trainee === person.code) &&
          // 1 for past ones, 2 for today's, 3 for those to come.
          Math.sign(daysBetween(todayOf(company), planned(company, inDays))) + 2 === Number(body.value),
      )
      .map(({ name, trainee, inDays, visit, filled }) => {
        const observed = personOf(company, trainee)
        // A score of 60 is the lowest pass, so 33 is sent as 'Fail'; an observation not yet filled
        // has an empty result.
        return {
          course: 101,
          emp_id: Number(userIdOf(observed)),
          emp_name: nameOf(observed),
          designation: observed.designation,
          plan_date: writeDay(planned(company, inDays), 'DD MMM YYYY'),
          training_sub_type: visit,
          result: filled ? (scoreOf(filled.answers) >= 60 ? 'Pass' : 'Fail') : '',
          course_name: 'Plant safety essentials',
          category_name: visit && 'Safety',
          training_type: visit && 'On the job',
          soc_name: name,
          trainer_name: nameOf(observer(company)),
        }
      })
    return { status: result.length > 0, result }
  },

  get_soc_checklist: asking => ({ status: true, result: [{ List: inPart(asked(asking).checklist) }] }),

  get_soc_result(asking) {
    const { checklist, filled } = asked(asking)
    if (!filled) return inPart({ status: 0 })
    // Each item is copied with its answer, because several observations share the same checklist
    // object.
    const sections = Object.entries(checklist).map(([heading, items]) => [
      heading,
      items.map(item => ({ ...item, answer: filled.answers[item.id] })),
    ])
    const assessment = { score: String(scoreOf(filled.answers)), comments: filled.comments || null }
    return { status: 1, result: { assessment, List: Object.fromEntries(sections) } }
  },

  submit_soc_checklist(asking) {
    const { person, body } = asking
    if (!isTrainer(person)) refuse('This is for trainers only.')
    const observation = asked(asking)
    if (observation.filled) refuse('This checklist has already been submitted.')
    const answers: Record<string, string> = JSON.parse(body.answers)
    // An item in any section without an answer stops the submission; 'N/A' counts as an answer. An
    // empty checklist has nothing to miss, so `{}` passes and scores 100.
    if (
      Object.values(observation.checklist)
        .flat()
        .some(({ id }) => !answers[id])
    )
      refuse('An item has no answer.')
    // Set last, after the checks, since its presence alone blocks another submission.
    observation.filled = { answers, comments: body.comments }
    return { status: true }
  },
})

export const open = Object.keys(lms)
