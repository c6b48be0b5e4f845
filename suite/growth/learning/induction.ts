/*
 * Hands a new joiner the welcome film, code of conduct, quiz and feedback form in a single answer,
 * built from the catalogue's induction modules. When the learner reports the induction done, their
 * code leaves the company's set of new joiners.
 */
import { inPart } from '#suite/sent'
import { induction } from './catalogue'
import { feedbackRecord } from './feedback'
import { forLearners } from './learner'
import { quizRecord } from './quizzes'
import { newJoiners } from './store'

const { video, document, quiz, feedback } = induction

export const lms = forLearners({
  mandatory_course: ({ company }) =>
    inPart({
      fullname: `Welcome to ${company.name}`,
      url: [{ id: video.cmid, externalurl: video.address }],
      files: [{ cmid: document.cmid, file: document.address }],
      quiz: [{ id: quiz.cmid, name: quiz.name, timelimit: quizRecord(quiz).timelimit }],
      feedback: [{ ...feedbackRecord(feedback), name: feedback.name }],
    }),

  update_mandatory_course_status({ company, person }) {
    // A second report finds no code to delete and still succeeds.
    newJoiners(company).delete(person.code)
    return { status: true }
  },
})

export const open = Object.keys(lms)
