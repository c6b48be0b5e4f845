import { induction } from './catalogue'
import { forLearners } from './learner'
import { newJoiners } from './store'

const { video, document, quiz, feedback } = induction

export const lms = forLearners({
  mandatory_course: ({ company }) => ({
    fullname: `Welcome to ${company.name}`,
    url: [{ id: video.cmid, externalurl: video.address }],
    files: [{ cmid: document.cmid, file: document.address }],
    quiz: [{ id: quiz.cmid }],
    feedback: [{ cmid: feedback.cmid }],
  }),

  update_mandatory_course_status({ company, person }) {
    newJoiners(company).delete(person.code)
    return { status: true }
  },
})

export const open = Object.keys(lms)
