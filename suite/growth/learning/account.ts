/*
 * Signs a learner in to the learning service and handles that learner's notifications.
 * getLmsServerUrls hands out a user name that login/token takes apart again to find the person and
 * give a token. The notification calls share the notices in each learner's store: one adds them
 * for other people, the others list them or mark them read.
 */
import { findPerson, nameOf } from '#suite/company'
import { type Answers, refuse } from '#suite/suite'
import { forLearners, inSeconds, userIdOf } from './learner'
import { learnerOf, notify, playerIdOf } from './store'

export const microService: Answers['microService'] = {
  getLmsServerUrls: ({ company, person }) => ({
    url: 'login/token',
    common_url: 'webservice/server',
    common_trainer_url: 'webservice/trainer',
    courses_url: 'course/view',
    userName: `${company.code}-${person.code}`.toLowerCase(),
    password: 'learns',
    userId: userIdOf(person),
    isCtna: null,
  }),
}

export const lms: Answers['lms'] = {
  'login/token'({ suite, body }) {
    // Undoes the user name made above: 'abc-e1001' gives ABC and E1001, so neither code may hold a
    // hyphen.
    const [companyCode, code] = body.username.toUpperCase().split('-')
    const company = suite.company(companyCode)
    const person = findPerson(company, code)
    return person && body.password === 'learns'
      ? { token: suite.login(company, person, true) }
      : { error: 'Invalid login' }
  },

  ...forLearners({
    get_cookie: ({ person }) => [`LearningSession=session-${userIdOf(person)}`],

    add_notification_details({ company, person, body }) {
      const learner = learnerOf(company, person)
      // A missing id, or the one already stored, changes nothing and answers false.
      const isNew = !!body.player_id && learner.playerId !== body.player_id
      if (isNew) learner.playerId = body.player_id
      return { status: isNew }
    },

    /** There is no push service here: the notice stands among the learner's notifications. */
    send_push_notification({ company, person, body }) {
      const phones: string[] = JSON.parse(body.player_ids)
      // 'Course due. Open it. Soon.' gives the subject 'Course due' and the text 'Open it. Soon.';
      // with no '. ' in the message the text is null.
      const [subject, ...more] = body.message.split('. ')
      for (const one of company.people)
        if (phones.includes(playerIdOf(company, one)))
          notify(company, one, { from: nameOf(person), subject, text: more.join('. ') || null })
      return { status: true }
    },

    // A read of '1' picks the notices with a readAt, anything else the unread ones. As filter
    // makes a new array, reverse leaves the stored order alone.
    get_notifications: ({ company, person, body }) => ({
      messages: learnerOf(company, person)
        .notices.filter(({ readAt }) => !!readAt === (body.read === '1'))
        .reverse()
        .map(({ id, from, subject, text, at, readAt }) => ({
          id,
          subject,
          smallmessage: null,
          fullmessage: null,
          fullmessagehtml: text && `<p>${text}</p>`,
          userfromfullname: from,
          timecreated: inSeconds(at),
          timeread: readAt ? inSeconds(readAt) : null,
        })),
    }),

    mark_notification_read({ company, person, body }) {
      const notice =
        learnerOf(company, person).notices.find(({ id }) => id === Number(body.notificationid)) ??
        refuse('There is no such notification.')
      // Marking it again keeps the time of the first reading.
      notice.readAt ??= company.now()
      return { status: true }
    },
  }),
}

export const open = Object.keys(lms)
