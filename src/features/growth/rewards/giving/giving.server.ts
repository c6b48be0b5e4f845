/*
 * Holds the requests for giving badges and reading badge requests, with the shapes their replies
 * are read into. Both ways of giving share the reply shape `awarded` and the options from `given`,
 * which let a badge be found again when the answer to the post is lost. That search reads the
 * user's own requests and activities, and uses the detail request at the end to learn who the
 * receiver is. The remaining reads fill the forms: badges, impacts, reaches, limits and nominees.
 */
import { ownRequests } from '#features/approvals/approvals.server'
import { refused } from '#server/errors'
import { formWith } from '#server/formWith'
import {
  type Id,
  id,
  idOrZero,
  list,
  map,
  named,
  oneOf,
  optional,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { isGoodNews } from '#server/reason'
import { addsTo, microService } from '#server/servers'
import { getMyActivities } from '../dashboard/dashboard.server'
import { inTimeOrNone, rewardedPerson, rnrPageSize, when } from '../rewards.server'

/**
 * Shared by the reads that run while a form is in use; a call may spread it and override a part,
 * as the badge details do with 30 seconds.
 */
const asked = { quiet: true, timeout: 20_000 } as const
const sending = { timeout: 35_000 }

/**
 * Kept apart from the record because `badgeRequest` spreads the same fields into its own.
 */
const badgeFields = { badgeId: id, badgeName: text, BadgeDescription: text, badgeImage: text }
const badge = record(badgeFields)
export type Badge = Read<typeof badge>

export const getBadgesList = () =>
  microService.get('rnrGetBadgesToGive', undefined, list(badge), inTimeOrNone)

/**
 * `code` is read from the server's `employeeCode`; the same list serves the badge details and the
 * badge request.
 */
const approvers = list(record({ name: text, code: named('employeeCode', text), photo: text, level: text }))

/** With a colleague, it names those who will decide. */
export const getSelectedBadgeDetails = (query: { badgeId: Id; AllocatedEmployeeCode?: string }) =>
  microService.get('rnrGetBadgeDetailsApi', query, record({ approvers }), { ...asked, timeout: 30_000 })

/** 0 where the server made no request, which it may write as null. Nothing where it doesn't name its requests. */
const requestId = (value: unknown) => (value === undefined ? undefined : idOrZero(value))

/**
 * A refusal needs a request id of 0 and a message that is not good news. `{ requestId: null,
 * outputMessage: 'No more badges are available.' }` becomes id 0 and is refused; `{ outputMessage:
 * 'Rahul has it.' }` has an undefined id, so it counts as given and the text is shown as the
 * success message.
 */
const awarded = map(reply(record({ requestId, outputMessage: text })), ({ data, message }) => ({
  isSaved: !!data.requestId,
  requestId: data.requestId,
  message: data.outputMessage || message,
  /** Why the badge was not given, which a reply of code 1 may say too. */
  refusal: data.requestId === 0 && !isGoodNews(data.outputMessage) ? data.outputMessage : '',
}))

interface Award {
  allocatedEmployeeCode: string
  description: string
  badgeId: Id
}

/** One that has to be approved first stands only among the user's requests, whose list doesn't say for whom it is. */
function given({ allocatedEmployeeCode: to, description }: Award) {
  // Trimmed, so that spaces typed around the reason don't keep it from being found in the server's
  // texts.
  const reason = description.trim()
  const waiting = async () => {
    const all = await ownRequests('badge')
    // Narrowed by the reason first, because each request that remains costs a further call for its
    // details.
    const its = all.filter(({ requestDescription, remarks }) =>
      `${requestDescription} ${remarks}`.includes(reason),
    )
    return Promise.all(
      its.map(async ({ id, requestId }) => {
        // One request that cannot be read must not fail the whole `Promise.all`; it just keeps an
        // undefined receiver, which equals no employee code.
        const request = await getBadgeDetailsWithApproverAndNominator(requestId).catch(() => undefined)
        return { id, to: request?.nominee.employeeCode, reason }
      }),
    )
  }
  // Covers the badges that needed no approval, in the same shape of id, receiver and reason as the
  // waiting ones.
  const received = async () => {
    const all = await getMyActivities({ givenOrReceived: '1' }, 1)
    return all.map(({ id, receiver, badge }) => ({
      id,
      to: receiver.employeeCode,
      reason: badge.description,
    }))
  }
  // The two lists are read side by side and joined, since the caller cannot know beforehand
  // whether the badge needs approval. An entry found with this receiver and reason is turned into
  // the result that a normal answer would have given.
  return addsTo(
    async () => (await Promise.all([received(), waiting()])).flat(),
    { to, reason },
    ({ id }) => ({ isSaved: true, requestId: id, message: '', refusal: '' }),
  )
}

/**
 * `given` only adds options here; its lists are read by functions, not while the options are being
 * built.
 */
export const assignBadgeToEmployee = (award: Award) =>
  microService.post('rnrAllocateBadge', award, awarded, { ...sending, ...given(award) })

/**
 * `value` and `label` are named as the form's choices need them, whatever the server calls the
 * fields.
 */
const businessImpact = record({
  value: named('businessImpactId', id),
  label: named('businessImpactDescription', text),
  shortDescription: text,
  /** The short description is to be shown. */
  isApplicable: yes,
})

export const getBusinessImpacts = () =>
  microService.get('rnrGetBusinessImpactMasterApi', undefined, list(businessImpact), inTimeOrNone)

/**
 * Reaches depend on the impact, so the list has to be asked for again when another impact is
 * picked.
 */
export const getReachOfImpactsList = (BusinessImpactId: Id) =>
  microService.get(
    'rnrGetReachOfImpactMasterApi',
    { BusinessImpactId },
    list(record({ value: named('reachOfImpactId', id), label: named('reachOfImpactDescription', text) })),
    { ...asked, fallback: 'Unable to fetch reach of impact data, please try again.' },
  )

/** The badge that the pair earns. */
export const getbadgeDetails = (pair: { BusinessImpactId: Id; ReachOfImpactId: Id }) =>
  microService.get('rnrGetRovanBadgeDetailsApi', pair, optional(badge), asked)

/** Says why the colleague may not get the badge; `refusal` is empty where nothing speaks against it. */
export const checkForAwardLimit = (query: { BadgeID: Id; ReceiverEmployeecode: string }) =>
  microService
    .get('rnrCheckIsValidReceiverLimitApi', query, reply(record({ message: text })), {
      ...asked,
      anyCode: true,
    })
    .then(({ code, data }) => ({
      refusal: code === 0 ? data.message || 'Nominee department limit exceeded' : '',
    }))

interface RovanAward extends Award {
  businessImpactId: Id
  reachOfImpactId: Id
  certificateDescription: string
}

/**
 * Sent as a form because of the files; `files` is added beside the award's own fields. The reply
 * and the search for a lost one are the same as for the plain badge.
 */
export const assignRovanBadge = (award: RovanAward, files: File[]) =>
  microService.post('rnrAllocateRovanBadge', formWith({ ...award, files }), awarded, {
    ...sending,
    ...given(award),
  })

const gemsNominee = record({
  code: named('employeeCode', text),
  name: text,
  photo: named('profilePic', text),
  designation: named('designationDescription', text),
  branchId: text,
  branchDescription: text,
})
export type GemsNominee = Read<typeof gemsNominee>

export interface NomineeQuery {
  searchText?: string
  attributeTypeIds: string
  attributeTypeUnitIds: string
}

/**
 * Pages count from 1, and the caller's filters go along with each page so that later pages match
 * the first.
 */
export const searchGemsNominees = (query: NomineeQuery, pageIndex = 1) =>
  microService.get(
    'rnrSearchGemsNomineeApi',
    { ...query, pageIndex, pageSize: rnrPageSize },
    rowsWith('code', gemsNominee),
    inTimeOrNone,
  )

/**
 * Used both when the request fails and when the reply holds no badge request, so the user reads
 * the same words.
 */
const notLoaded = 'Oops something went wrong, please try again'

const badgeRequest = record({
  ...badgeFields,
  nominator: rewardedPerson,
  nominee: rewardedPerson,
  reason: text,
  createdDate: when,
  status: oneOf('Pending', 'Approved', 'Rejected', 'Cancelled'),
  approverComment: text,
  approvers,
  businessImpact: text,
  reachOfImpact: text,
  certificateDescription: text,
  supportingDataURl: list(text),
})
export type BadgeRequest = Read<typeof badgeRequest>

/**
 * Gives a request or throws, never undefined; callers can rely on `nominee` once it resolves.
 */
export const getBadgeDetailsWithApproverAndNominator = (AllocatedBadgeId: string | number) =>
  microService
    .get('rnrGetNomineeDetailstoApprover', { AllocatedBadgeId }, optional(badgeRequest), {
      ...asked,
      fallback: notLoaded,
    })
    .then(request => {
      // An empty reply is turned into a failure, so the views show their failed state with a Retry
      // instead of a blank badge.
      if (!request) throw refused(notLoaded)
      return request
    })
