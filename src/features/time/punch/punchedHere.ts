import { readStored, writeStored } from '#base/store'
import { companyTime } from '#features/time/attendance/companyClock'
import { record, text } from '#server/read'
import type { PunchType } from './punch.server'

const key = 'punchedHere'

const lastHere = record({ who: text, type: text, time: text })

const nameOf = (company: string, employee: string) => `${company} ${employee}`.toLowerCase()

/** Remembers a punch from the login page, which shows nobody's day. */
export const notePunch = (company: string, employee: string, type: PunchType) =>
  writeStored(key, { who: nameOf(company, employee), type, time: companyTime(company) })

/** When the same person has last punched here, the same way and today, by the company's clock. */
export function punchedHere(company: string, employee: string, type: PunchType) {
  const last = readStored(key, lastHere)
  const isSame = last?.who === nameOf(company, employee) && last.type === type
  return isSame && last.time.slice(0, 10) === companyTime(company).slice(0, 10) ? last.time : undefined
}
