/*
 * Describes the feedback forms, tells whether one can be filled in, and stores what learners give.
 * Status and submission both go through `formOf`, which finds the form by module number and looks
 * up whether this learner has already given it. A submission is checked in full before it joins
 * the company's list of given feedback, and that list is what later status requests read.
 */
import type { Company, Person } from '#suite/company'
import { type Asking, refuse } from '#suite/suite'
import type { Module } from './catalogue'
import { forLearners, inSeconds } from './learner'
import { type GivenFeedback, givenFeedback } from './store'

interface Question {
  id: number
  kind: GivenFeedback['answers'][number]['kind']
  name: string
  options?: string
}

const useful: Question = {
  id: 3,
  kind: 'multichoice',
  name: 'Will it help you in your work?',
  options: 'Very much|A little|Not at all',
}
const better: Question = { id: 12, kind: 'textarea', name: 'What could be better?' }
const rating = (id: number, name: string): Question => ({ id, kind: 'rating', name })

/** By their modules; `opensIn` counts days from now. */
const forms: Record<number, { questions: Question[]; opensIn?: number; isOfSession?: boolean }> = {
  14: { questions: [rating(7, 'How was your induction?'), better] },
  1061: { questions: [useful, rating(7, 'How do you rate the course?'), better] },
  1062: { questions: [useful], opensIn: 90 },
  1161: {
    questions: [rating(7, 'How do you rate the trainer?'), rating(8, 'How do you rate the exercises?')],
    isOfSession: true,
  },
}

/**
 * Questions are keyed by id, and JavaScript walks such whole-number keys in ascending order: 3, 7,
 * 12 for module 1061. A module without a form, such as 1063, gets an empty object.
 */
export const feedbackRecord = ({ cmid }: Module) => ({
  cmid,
  feedback_question: Object.fromEntries(
    (forms[cmid]?.questions ?? []).map(({ id, kind, name, options }) => [
      id,
      {
        id: String(id),
        name,
        que_type: kind,
        presentation: options ?? null,
        dependitem: '0',
        dependvalue: '',
      },
    ]),
  ),
})

/**
 * The session is part of the match, so a learner may give the same form once per session.
 */
const hasAnswered = (company: Company, person: Person, cmid: number, sessionId = '') =>
  givenFeedback(company).some(
    one => one.learner === person.code && one.cmid === cmid && one.sessionId === sessionId,
  )

function formOf({ company, person, body }: Asking) {
  const cmid = Number(body.feedbackid)
  const form = forms[cmid] ?? refuse('There is no such feedback.')
  const sessionId: string = body.sessionid ?? ''
  if (form.isOfSession && !sessionId) refuse('Please choose the session first.')
  return { ...form, cmid, sessionId, isGiven: hasAnswered(company, person, cmid, sessionId) }
}

export const lms = forLearners({
  get_feedback_status(asking) {
    const { isGiven, opensIn } = formOf(asking)
    // `inSeconds` turns milliseconds into seconds, so a day adds 86,400. For module 1062 the
    // window runs from 90 to 104 days after the request.
    const inDays = (days: number) => String(inSeconds(asking.company.now()) + days * 86_400)
    return {
      feedbackstatus: isGiven,
      startTime: opensIn ? inDays(opensIn) : 0,
      endTime: opensIn ? inDays(opensIn + 14) : null,
    }
  },

  submit_feedback(asking) {
    const { cmid, sessionId, questions, isGiven, opensIn } = formOf(asking)
    if (isGiven) refuse('You have already given this feedback.')
    if (opensIn) refuse('This feedback is not open.')
    const responses: { id: string; value: string; comment?: string }[] = JSON.parse(asking.body.responses)
    // Goes by the form's questions, not by what was sent: extra responses are dropped, and a
    // missing one refuses the whole submission before anything is stored.
    const answers = questions.map(({ id, kind, name }) => {
      const { value, comment } =
        responses.find(one => one.id === String(id)) ?? refuse('An answer is missing.')
      return { question: name, kind, value, comment }
    })
    givenFeedback(asking.company).push({ learner: asking.person.code, cmid, sessionId, answers })
    return { status: true }
  },
})

export const open = Object.keys(lms)
