import { sendOtp, takeOtp } from '#suite/account/account'
import type { Person } from '#suite/company'
import { type Asking, kept, refuse } from '#suite/suite'

/** What each person's latest one-time password was sent for. */
const purposesOf = kept(() => new Map<Person, string>())

/** Sends a one-time password that serves for this purpose alone, such as "booking 12", and gives the reply's message. */
export function sendOtpFor({ company, person }: Asking, purpose: string) {
  purposesOf(company).set(person, purpose)
  return sendOtp(company, person)
}

/** Uses up the password in the request's `otp` and `syncVal`; refuses a missing, wrong or used one, and another purpose's. */
export function takeOtpFor({ company, person, body, decrypt }: Asking, purpose: string) {
  if (!body.otp) refuse('Please enter the one-time password.')
  if (purposesOf(company).get(person) !== purpose)
    refuse('This has changed since the one-time password was sent. Please look at it again.')
  takeOtp(company, person, decrypt(body.otp, body.syncVal))
}
