/*
 * Checks the rules of several kinds of case as plain functions, without a page: which actions a
 * call or an appeal offers, where a notice leads, how GST is rounded and what happens to contact
 * data that can't be deciphered. The two tables turn the flags they get into one string through
 * `offered`, so a row reads as the list of what is allowed.
 */
import { expect, test } from 'vitest'
import { type AppealPlace, appealParts } from './appeals/appealRules'
import { callerActions } from './calls/callRules'
import { deciphered } from './calls/contact'
import { caseNoticed } from './caseNoticed'
import { totalsOf } from './jubilee/gst'

/**
 * Keeps the names whose flag is truthy, in the order of the object's keys: { mayWithdraw: true,
 * mayClose: false } gives 'mayWithdraw'. The expected strings therefore depend on the order in
 * which the rules list their flags.
 */
const offered = (flags: object) =>
  Object.entries(flags)
    .flatMap(([name, is]) => (is ? [name] : []))
    .join(' ')

// The first two rows lie ten minutes apart on either side of midnight. At 11:00 on the 26th a call
// that expired at 00:05 that day isn't overdue yet, but one from 23:55 the day before is: the day
// counts, not the hour.
test.each([
  ['Initiated', '2026-12-26T00:05', 'mayWithdraw'],
  ['Initiated', '2026-12-25T23:55', 'isOverdue mayWithdraw mayClose'],
  ['Extension Requested', '2026-12-30T10:00', 'mayDecide mayWithdraw'],
  ['Reply Submitted', '2026-12-01T10:00', 'mayClose'],
  ['Withdrawn', '2026-12-01T10:00', ''],
  ['Under Inquiry', '2026-12-01T10:00', 'mayWithdraw mayClose'],
])('on 26 December a call that is %s and expires at %s: %s', (status, expiry, actions) => {
  // The time is passed in, so the result doesn't depend on the clock. Neither text names a zone,
  // so both are read as local time and the rows hold in any zone.
  const at = Date.parse('2026-12-26T11:00')
  expect(offered(callerActions({ status, expiryDate: Date.parse(expiry), extensionRequests: [] }, at))).toBe(
    actions,
  )
})

const own: AppealPlace = { tab: 'appealReview', office: 'lho' }
const admin: AppealPlace = { tab: 'adminAppealReview' }
const at = (office: string): AppealPlace => ({ tab: 'viewAppealReview', office })

// The same status gives different parts in different places: 'REJECTED BY ADMIN' may be edited and
// submitted in the own list, only shows the offices at 'cc', and offers nothing to the admin.
test.each<[AppealPlace, string, boolean, string]>([
  [own, 'Drafted Request', false, 'mayEdit maySubmit'],
  [own, 'REJECTED BY ADMIN', false, 'mayEdit maySubmit hasReport'],
  [own, 'PENDING WITH LHO', true, 'hasReport'],
  [at('lho'), 'RETURN TO LHO', true, 'actingOffice maySubmit showsOffices'],
  [at('lho'), 'PENDING WITH LHO', false, 'showsOffices'],
  [at('da'), 'SUBMITTED TO DA HUB', false, 'actingOffice maySubmit showsOffices'],
  [at('da'), 'SUBMITTED TO CC', true, 'showsOffices'],
  [at('cc'), 'REJECTED BY ADMIN', false, 'showsOffices'],
  [admin, 'SUBMITTED TO CC', false, 'mayReject'],
  [admin, 'Drafted Request', false, 'maySubmit'],
  [admin, 'DECIDED AT CORPORATE CENTRE', false, ''],
  [admin, 'REJECTED BY ADMIN', false, ''],
])('an appeal in %o that is %s (diverting: %s): %s', (place, status, isDiverting, parts) => {
  expect(offered(appealParts(place, { status, isDiverting }))).toBe(parts)
})

// The remark speaks of an explanation, which is another kind of case; the title's "Review" has to
// win. A notice that fits no kind gives undefined.
test('a notice leads to the kind of case in its title, whatever its remark says', () => {
  expect(caseNoticed('Review 303 was rejected. “An explanation is missing.”')).toMatch(/appealReview$/)
  expect(caseNoticed('Canteen closed for cleaning')).toBeUndefined()
})

// 5% of 100.10 is 5.005, rounded to 5.01 on each line, so two lines make 10.02; rounding the sum
// would give 10.01. The line with an empty slab adds its 50 without GST: 250.20 + 10.02 = 260.22.
test('GST is rounded for each line, not for their sum', () => {
  const line = { price: '100.10', gstSlab: '5' }
  const { gst, total } = totalsOf([line, line, { price: '50', gstSlab: '' }])
  expect([gst.toFixed(2), total.toFixed(2)]).toEqual(['10.02', '260.22'])
})

// A failing value stays as it came. In the second case `mobileNo` could be deciphered but is left
// alone, because `emailId` before it has failed.
test('deciphering stops at the first value that fails', () => {
  // Made outside the app: AES-256-CBC, the demo's key filled up with zeros, the vector in front.
  const good = 'W0vehHDRqj23wvMgyzfY04Wm5mGIGgk4CWBsLnQzEX4='
  expect(deciphered({ emailId: good, mobileNo: 'bad' })).toEqual({ emailId: 'a@b.example', mobileNo: 'bad' })
  expect(deciphered({ emailId: 'bad', mobileNo: good })).toEqual({ emailId: 'bad', mobileNo: good })
})
