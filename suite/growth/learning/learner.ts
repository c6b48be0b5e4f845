import { type Company, numberOf, type Person } from '#suite/company'
import type { Answer, Answers } from '#suite/suite'

export const invalidToken = { errorcode: 'invalidtoken', message: 'Invalid token' }

/** Answers for a learner whose token is good. They need no other login: name them in the file's `open`. */
export const forLearners = (answers: NonNullable<Answers['lms']>): Record<string, Answer> =>
  Object.fromEntries(
    Object.entries<Answer>(answers).map(([key, answer]) => [
      key,
      (asking => (asking.person ? answer(asking) : invalidToken)) satisfies Answer,
    ]),
  )

export const isTrainer = ({ code }: Person) => code === 'E1005'

export const userIdOf = (person: Person) => String(numberOf(person))

export const personOfUserId = ({ people }: Company, id: unknown) =>
  people.find(person => userIdOf(person) === String(id))

export const inSeconds = (time: number) => Math.floor(time / 1000)
