/*
 * Talks to the scheme service for an enrolment: each function names an endpoint, the reader that
 * shapes its reply and, where needed, how failures are treated. The reads supply the member and
 * the lists that the forms offer. The writes build on one another: `enrollForPolicy` gives the
 * transaction's id, which choosing a plan, sending the password and finalizing then need. Nothing
 * is kept here between calls, so the caller has to hold that id.
 */
import { getEmployeeCode } from '#base/identity'
import { fetchFailed } from '#features/bank/pensioner/pensionerService'
import { dataIn, recordId } from '#features/bank/schemeReplies'
import { schemeService } from '#features/bank/schemeService'
import {
  first,
  type Id,
  keeping,
  messageOf,
  number,
  optional,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  whole,
} from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { addsTo, harmless, quiet } from '#server/servers'
import { masters } from '#ui/masterList'
import { branchProperties } from '../branchProperties'
import { dependant, getFullTransactionDetails, plan } from '../transactions/transactions.server'
import type { EnrolmentRecord } from './record'

/**
 * May be absent as a whole; otherwise its first row counts.
 */
const additionalData = optional(record({ employeeAdditionalData: first(record({ attributeId: text })) }))

/** What keeps the user from enrolling; nothing where the zonal office is on record. */
export async function getZonalOfficeFault(): Promise<{ message: string; isUnknown?: boolean } | undefined> {
  // `anyCode` lets a reply with another code than 1 come through, because the next lines turn it
  // into a message themselves.
  const { code, message, data, asCame } = await schemeService.get(
    'employeeAdditionalData',
    { EmployeeCode: getEmployeeCode() },
    whole(keeping(reply(additionalData))),
    { ...quiet, anyCode: true },
  )
  // A refusal or an empty reply gives the service's message, or the general one where that is
  // empty. `isUnknown` stays unset, so a caller can tell this from an office that isn't on record.
  if (code !== 1 || !data) return { message: message || fetchFailed }
  if (data.employeeAdditionalData?.attributeId) return undefined
  // A good reply's small `message` only says that it is good.
  return {
    message: text(asCame.Message) || 'ZO details not found, Please contact the HRMS team.',
    isUnknown: true,
  }
}

/**
 * The address is optional: a member without one on record can still be read, and so can still
 * enrol by typing it.
 */
const member = record({
  empDetail: record({ nameWithoutSalutation: text, dateOfBirth: day('YYYY-MM-DD') }),
  accountNumber: text,
  pensionPayingBranch: record({ attributeUnitDescription: text, attributeUnitCode: text }),
  masterProperties: branchProperties,
  address: optional(
    record({
      addressLine: text,
      country: text,
      countryId: text,
      state: text,
      stateId: text,
      city: text,
      cityId: text,
      pinCode: text,
    }),
  ),
  contact: record({ mobileNumber: text, alternativeEmergencyContact: text }),
})
export type PolicyMember = Read<typeof member>

/** Also an employee's, whose salary account stands in the place of the pension's. */
export const getPensionerDetails = (PolicyId: number) =>
  dataIn(schemeService.get('getPensionerDetails', { PolicyId }, reply(first(member)), quiet))

/**
 * Cities depend on both the country and the state, and get 30 seconds to arrive.
 */
export const getCitiesList = (CountryId: string, StateId: string) =>
  schemeService.get('getCityMaster', { CountryId, StateId }, masters('cityId', 'cityName'), {
    ...quiet,
    timeout: 30_000,
  })

/**
 * The description is the year as the user reads it, such as 2027-2028; the id is what requests
 * carry.
 */
const calendars = rowsWith('calenderId', record({ calenderId: number, calenderDescription: text }))
export type Calendar = Read<typeof calendars>[number]

/** The years that are open for enrolment. */
export const checkCalender = (PolicyId: number) =>
  schemeService.get('checkCalender', { PolicyId, ShowAfterCutOffDate: false }, calendars, needed)

/** The member stands first, so there is always somebody: a refusal never means an empty list. */
export const dependentData = (PolicyId: number) =>
  schemeService.get('dependentData', { PolicyId }, rowsWith('familyId', dependant), {
    ...quiet,
    zeroIsNone: false,
  })

/**
 * `Enrolment` calls this only where `hasVendor` is set, and uses an empty list otherwise.
 */
export const getEPharmacyVendorList = (PolicyId: number) =>
  schemeService.get('getEPharmacyVendorList', { PolicyId }, masters('vendorId', 'vendorName'), needed)

/**
 * Takes no policy id, unlike the other lists that an enrolment loads.
 */
export const getCategoryList = () =>
  schemeService.get('getCategory', undefined, masters('id', 'categoryDescription'), needed)

/**
 * Plans belong to a policy and a year together: in the tests the basic sum costs ₹16,500.00 in one
 * year and ₹17,000.00 in the next.
 */
export const getPlansForPolicy = (PolicyId: number, CalenderId: number) =>
  schemeService.get(
    'policyPlanAsPerCalenderQuery',
    { PolicyId, CalenderId },
    rowsWith('planId', plan),
    needed,
  )

/** The number that gets the one-time password, with most of its digits hidden. */
export const getContactDetail = (PolicyId: number) =>
  schemeService.get('getContactDetail', { PolicyId }, record({ mobileNumber: text }), quiet)

/** Its `data` is the transaction's id. */
export const enrollForPolicy = (enrolment: EnrolmentRecord) =>
  schemeService.post('enrollForPolicy', enrolment, whole(keeping(reply(recordId))))

/**
 * For replies of which the message is the only part that callers get.
 */
const told = whole(messageOf)

/**
 * The plan goes out as text, such as '12261'. The year may be null, as it is for the care policy
 * where several years are open.
 */
export const updateTransactionPlan = (choice: {
  planIds: string
  calenderId: number | null
  policyId: number
  transactionId: Id
}) => schemeService.post('UpdateTransactionPlan', choice, told, harmless)

/** Has the one-time password sent. */
export const preFinalize = (transactionId: Id) =>
  schemeService.post('preFinalizeTransaction', { inputSource: 'mobile', transactionId }, told)

/**
 * An empty `otp` object adds no fields to the request. Where the reply is lost, the transaction is
 * read again: if its status is `confirmed`, the request did its work and the fixed message stands
 * in for the lost one. That spares the user a second try with a password that is already used.
 */
export const finalizeTransaction = (transactionId: Id, otp: { otp?: string; syncVal?: string }) =>
  schemeService.post(
    'finalizedTransaction',
    { transactionId, inputSource: 'mobile', ...otp },
    told,
    addsTo(
      async () => (await getFullTransactionDetails(transactionId)).detail,
      { transactionStatus: 'confirmed' },
      () => 'Your details have been sent.',
    ),
  )
