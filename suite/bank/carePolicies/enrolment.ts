/*
 * Takes a member through enrolling in a care policy: details first, then a plan, then a one-time
 * code and the confirmation. The state is the stored transaction, which the handlers change in
 * place; each later step fetches it again and refuses if an earlier one hasn't been done. The
 * elite policy skips these steps and is confirmed as soon as the details are accepted.
 */
import type { EnrolmentRecord } from '#features/bank/carePolicies/enrolment/record'
import { sendOtpFor, takeOtpFor } from '#suite/bank/passwords'
import { todayOf } from '#suite/calendar'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { familyOf } from './members'
import {
  calendarOf,
  categoriesOf,
  elite,
  openYearOf,
  type Policy,
  plansOf,
  policyOf,
  vendorsOf,
} from './offers'
import { isEnrolled, ownTransaction, type Stored, transactionsOf, yearsLeft } from './records'

/**
 * Returns the stored object itself, so that assigning to it is what saves a change.
 */
function ownDraft(asking: Asking) {
  const draft = ownTransaction(asking, asking.body.transactionId)
  return draft.status === 'Draft' ? draft : refuse('This enrolment is confirmed and can not be changed.')
}

/**
 * Drafts don't count as enrolled, so two drafts for the same policy and year can exist. That is
 * why the check is repeated before the confirmation.
 */
function refuseSecond(asking: Asking, { policy, year }: Pick<Stored, 'policy' | 'year'>) {
  if (isEnrolled(asking, policy, year)) refuse('You are already enrolled in this policy for this year.')
}

function checkEntered({ company, person }: Asking, policy: Policy, record: EnrolmentRecord) {
  const family = familyOf(company, person).map(({ familyId }) => String(familyId))
  // An empty list means that the policy has no such choice, and then any value passes.
  const isAmong = (ids: number[], id?: string) => !ids.length || ids.includes(Number(id))
  const vendorIds = vendorsOf(policy).map(({ vendorId }) => vendorId)
  const categoryIds = categoriesOf(policy).map(({ id }) => id)
  // An empty choice is refused too: splitting an empty string gives one empty id, which no family
  // member has.
  if (!record.familyIds.split(',').every(id => family.includes(id)))
    refuse('Please choose whom the policy covers.')
  if (!record.nomineeName || !record.nomineeRelationship) refuse('The nominee is missing.')
  if (!record.address.userinputaddressline || !record.address.alternateCityId)
    refuse('The address is incomplete.')
  if (!isAmong(vendorIds, record.vendorId)) refuse('Please choose an e-pharmacy vendor.')
  if (!isAmong(categoryIds, record.categoryId)) refuse('Please choose a category.')
}

function draftWithPlan(asking: Asking) {
  const draft = ownDraft(asking)
  refuseSecond(asking, draft)
  return draft.planId ? draft : refuse('Please choose a plan first.')
}

export const microService: Answers['microService'] = {
  checkCalender(asking) {
    const policy = policyOf(asking, asking.query.PolicyId)
    return yearsLeft(asking, policy).map(calendarOf)
  },

  enrollForPolicy(asking) {
    const record: EnrolmentRecord = asking.body
    // The three ids are taken off because the transaction holds its policy, year and id itself.
    const { policyId, calenderId, transactionId, ...entered } = record
    const policy = policyOf(asking, policyId)
    const year = openYearOf(asking, policy, calenderId)
    const draft = transactionId ? ownDraft(asking) : undefined
    // Compares the objects, which works because policyOf hands out the shared policy constants.
    if (draft && draft.policy !== policy) refuse('This draft belongs to another policy.')
    refuseSecond(asking, { policy, year })
    checkEntered(asking, policy, record)
    if (draft) {
      // Plan ids contain the year, so a plan chosen for another year must go and be chosen again.
      Object.assign(draft, { year, entered, planId: draft.year === year ? draft.planId : undefined })
      return good(draft.id, { message: 'Your details have been saved.' })
    }
    const all = transactionsOf(asking.company)
    // Relies on the last transaction having the highest id. The list isn't empty here, as policyOf
    // has already refused companies without policies.
    const added = { id: all.at(-1)!.id + 1, member: asking.person, policy, year, entered }
    const isElite = policy === elite
    all.push(
      isElite
        ? {
            ...added,
            status: 'Confirmed',
            planId: plansOf(elite, year)[0]!.planId,
            paid: todayOf(asking.company),
          }
        : { ...added, status: 'Draft' },
    )
    return good(added.id, {
      message: isElite ? 'Your enrolment is confirmed.' : 'Your details have been saved.',
    })
  },

  UpdateTransactionPlan(asking) {
    const { planIds, calenderId } = asking.body
    const draft = ownDraft(asking)
    const plan = plansOf(draft.policy, draft.year).find(({ planId }) => String(planId) === planIds)
    // Only null stands for no year given; a calenderId that is left out counts as another year.
    const isOtherYear = calenderId !== null && calenderId !== calendarOf(draft.year).calenderId
    if (!plan || isOtherYear) return refuse('This plan is not one of the year that you enrol for.')
    draft.planId = plan.planId
    return good(null, { message: 'Your plan has been saved.' })
  },

  preFinalizeTransaction: asking =>
    good(null, { message: sendOtpFor(asking, `policy ${draftWithPlan(asking).id}`) }),

  finalizedTransaction(asking) {
    const draft = draftWithPlan(asking)
    // The label must equal the one in preFinalizeTransaction, as it ties the code to this draft.
    // The code is taken before the status changes, so a failure here leaves the draft open.
    takeOtpFor(asking, `policy ${draft.id}`)
    Object.assign(draft, { status: 'Confirmed', paid: todayOf(asking.company) })
    return good(null, { message: 'Your enrolment is confirmed.' })
  },
}
