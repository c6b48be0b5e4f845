/*
 * Lets one employee of the AMBRA company opt out of a promotion exercise, once and for good. setUp
 * announces the exercise; the handlers then tell whether opting out is still open, record it, and
 * print it as a PDF. They share a map from employee code to the time of opting out, and its entry
 * decides all three answers.
 */
import { financialYear } from '#base/days'
import { dayInWords, todayOf } from '#suite/calendar'
import { nameOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { pdf } from '#suite/pdf'
import { dayFirst, slashed } from '#suite/sent'
import { type Answers, type Asking, good, HttpError, kept, refuse } from '#suite/suite'

const transactionId = 7041
const exerciseName = 'Promotion to Scale II'
const declaration =
  'I do not wish to be considered in this promotion exercise. I know that I can take part again only in the next one.'

/** When each employee opted out, by their code. */
const optedOut = kept(() => new Map<string, number>())

/**
 * setUp repeats this condition, as it has no asking person; the two must stay in step.
 */
const isCandidate = ({ company, person }: Asking) => company.code === 'AMBRA' && person.code === 'E1001'

export const setUp: Answers['setUp'] = company => {
  // The company's code is tested inside the search, so elsewhere no one is found and no one is
  // notified.
  const candidate = company.people.find(({ code }) => company.code === 'AMBRA' && code === 'E1001')
  if (!candidate) return
  const last = dayInWords(financialYear(todayOf(company)).last)
  notify(
    candidate,
    `You are considered: ${exerciseName}`,
    `Whoever does not want it can opt out until ${last}, at the end of the home page.`,
    company.now() - 2 * 86_400_000,
  )
}

export const microService: Answers['microService'] = {
  getPromotionOptOutData(asking) {
    const { company, person } = asking
    // Null tells the client that there is no exercise for this person.
    if (!isCandidate(asking)) return { promotionExercise: null }
    const lastDate = slashed(financialYear(todayOf(company)).last)
    const canOptOut = !optedOut(company).has(person.code)
    return { promotionExercise: { canOptOut, transactionId, exerciseName, lastDate, declaration } }
  },

  optOutOfPromotion(asking) {
    const { company, person, body } = asking
    if (!isCandidate(asking) || Number(body.transactionId) !== transactionId)
      refuse('You are not part of this promotion exercise.')
    // Keeps the first time in place, which the report prints.
    if (optedOut(company).has(person.code)) refuse('You have opted out already.')
    optedOut(company).set(person.code, company.now())
    notify(person, `You have opted out: ${exerciseName}`, declaration, company.now())
    return good(null, { message: 'Your opt-out has been recorded.' })
  },

  generatePromotionOptOutReport({ company, person, query }) {
    const time = optedOut(company).get(person.code)
    // Without a recorded opt-out there is nothing to print, so this answers 404.
    if (!time || Number(query.transactionId) !== transactionId) throw new HttpError(404, 'No such opt-out')
    const who = `${nameOf(person)} (${person.code}), ${dayFirst(time)}`
    return pdf('Opt-out of promotion', [company.name, exerciseName, declaration, who])
  },
}
