/*
 * Holds the rules of a referral apart from the page and the requests: how it starts, what is wrong
 * with it and how it is sent. The page gathers a Referral, referralFaults checks it against the
 * fields that were asked for, and submissionOf gives it the form that the server takes. The keys
 * of emptyReferral also settle which fields count as uploads.
 */
import { phoneNumberValidation, validateEmail } from '#base/checks'
import { type Day, writeDay } from '#base/days'
import { Strings } from '#base/texts'
import type { Choice } from '#ui/choices'
import type { Fault } from '#ui/form'
import type { FormField, ReferralSubmission } from './referrals.server'

export const emptyReferral = {
  firstname: '',
  lastname: '',
  age: '',
  gender: '',
  countrycode: '',
  mobilenumber: '',
  tags: [] as Choice[],
  email: '',
  currentctc: '',
  expectedctc: '',
  remarks: '',
}

type Values = typeof emptyReferral

export type FileKey = Exclude<FormField['key'], keyof Values>

/** What was entered, with the stored paths of what was uploaded. */
export type Referral = Values & Record<FileKey, string[]>

/** India's, as the form writes it; nothing where it doesn't ask. */
export function usualCountryCode(fields: FormField[]) {
  const field = fields.find(({ key }) => key === 'countrycode')
  if (field?.kind !== 'select') return field ? '+91' : ''
  // A select can hold only one of its own values, so the choice is returned as it is spelt: '91'
  // and '+91' both match. Without a match nothing is preset.
  return field.choices.find(({ value }) => value.replace(/\D/g, '') === '91')?.value ?? ''
}

/** In the order of the fields; a value that the form doesn't ask for has no fault. */
export function referralFaults(fields: FormField[], referral: Referral, today: Day) {
  const { email, mobilenumber, age } = referral
  // Worked out for empty values too, but faultOf looks here only when something was entered, so an
  // optional e-mail may stay empty. Days compare as text, and today itself is refused as a date of
  // birth.
  const wrong: Partial<Record<FormField['key'], Fault>> = {
    email: validateEmail(email.trim()) && 'Please enter a valid e-mail address.',
    mobilenumber: phoneNumberValidation(mobilenumber) && 'Please enter a valid mobile number.',
    age: (!writeDay(age, 'YYYY') || age >= today) && 'Please enter a day in the past.',
  }
  const faultOf = ({ key, isRequired }: FormField) => {
    const value = referral[key]
    // Texts and lists both have a length. A text is trimmed first, so a single space counts as
    // empty.
    const isEmpty = !(typeof value === 'string' ? value.trim() : value).length
    return isEmpty ? isRequired && Strings.thisFieldIsRequired : wrong[key]
  }
  return Object.fromEntries(fields.map(field => [field.key, faultOf(field)]))
}

export function submissionOf(
  referral: Referral,
  referrer: { name: string; code: string },
): ReferralSubmission {
  // '91' and '+91' both go out as '+91'. Without a digit the code stays empty instead of becoming
  // a lone plus.
  const diallingCode = referral.countrycode.replace(/\D/g, '')
  // The order of these keys is checked by a test. Several uploads go as one text, '/a' and '/b' as
  // '/a,/b'.
  return {
    firstname: referral.firstname.trim(),
    lastname: referral.lastname.trim(),
    age: writeDay(referral.age, 'YYYY/MM/DD 00:00:00'),
    gender: referral.gender,
    countrycode: diallingCode && `+${diallingCode}`,
    mobilenumber: referral.mobilenumber,
    personphoto_path: referral.personphoto_path.join(),
    tags: referral.tags.map(({ label }) => ({ name: label, flag: 1 })),
    email: referral.email.trim(),
    personvideo_path: referral.personvideo_path.join(),
    personresume_path: referral.personresume_path.join(),
    currentctc: referral.currentctc.trim(),
    expectedctc: referral.expectedctc.trim(),
    remarks: referral.remarks.trim(),
    referredbyname: referrer.name,
    referredbyempcode: referrer.code,
  }
}
