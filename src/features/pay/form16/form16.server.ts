/*
 * Makes the requests for Form 16 and for tax returns, each with a reader that shapes its reply.
 * The types Filer and Itr are derived from their readers, so a field added to a reader appears in
 * its type as well. A return takes several steps: sendOtp and verifyOtp confirm a contact,
 * createItr makes the return, and redirectToTax2Win and updateItrStatus then refer to it by its
 * id.
 */
import {
  type Id,
  id,
  inside,
  outcome,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { microService, quiet } from '#server/servers'

/** Gives the document's address. */
export const getForm16 = (FinYear: string) =>
  microService.post('get_form_16_m_service', { FinYear }, text, { zeroIsNone: true, timeout: 22_000 })

// The tax-filing service is reached through the micro-services.

const filer = record({
  employeeName: text,
  mobileNumber: text,
  emailId: text,
  isMobileVerified: yes,
  isEmailVerified: yes,
})

/** The employee as the filing service knows them. */
export type Filer = Read<typeof filer>

const itr = record({ itrId: id, financialYear: text, itrStatus: text })

export type Itr = Read<typeof itr>

/**
 * One reply brings both the employee and the returns.
 */
const filing = record({ employee: filer, itrs: rowsWith('itrId', itr) })

export const getEmployeeItrs = () => microService.get('tax2win/getEmployeeItrs', undefined, filing, quiet)

export interface Form16Contact {
  channel: 'mobile' | 'email'
  value: string
}

export const sendOtp = (contact: Form16Contact) =>
  microService.post('tax2win/sendOtp', contact, reply(unread))

/**
 * The caller tells a wrong password by the outcome's isSaved and shows its message, so a refusal
 * has to arrive as a reply.
 */
export const verifyOtp = (contact: Form16Contact, otp: string) =>
  microService.post('tax2win/verifyOtp', { ...contact, otp }, outcome, { anyCode: true })

/** The address of a return on the service's own pages. */
const address = inside('url', text)

/**
 * Only the number and the address are sent; the flags of the filer stay behind.
 */
export const createItr = (financialYear: string, { mobileNumber, emailId }: Filer) =>
  microService.post('tax2win/createItr', { financialYear, mobileNumber, emailId }, address)

export const redirectToTax2Win = (ItrId: Id) =>
  microService.get('tax2win/redirectToTax2Win', { ItrId }, address)

export const updateItrStatus = (itrId: Id) =>
  microService.post(
    'tax2win/updateItrStatus',
    { itrId: `${itrId}` },
    record({ itrId: id, itrStatus: text }),
    { timeout: 30_000 },
  )
