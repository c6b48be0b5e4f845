/*
 * Talks to the server for the separation forms: it gets their fields and reasons, asks whether a
 * request still waits, has dates checked, uploads a file and submits. Readers declared here turn
 * the replies into the shapes that the pages use, and types such as SeparationVerdict are derived
 * from them, so a change to a reader changes its type too. Uploads and submits share `send`, which
 * hands a refusal back as a value.
 */
import type { Day } from '#base/days'
import { onceALogin } from '#base/once'
import { textMessages } from '#base/texts'
import { decidesOn } from '#features/approvals/approvals.server'
import { formWith } from '#server/formWith'
import { insist } from '#server/insist'
import {
  asIs,
  count,
  type Id,
  id,
  isSameId,
  list,
  map,
  named,
  number,
  oneOf,
  optional,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { serverDay } from '#server/readDates'
import { type Asked, harmless, microService, orNone, own, type Request } from '#server/servers'

export type FormName = 'Resignation' | 'Initiation' | 'Review' | 'SelfRevoke' | 'HrRevoke' | 'RevokeApproval'

const option = record({ id, name: text })
export type Option = Read<typeof option>

const fieldRecord = record({
  name: text,
  label: text,
  fieldType: oneOf('sec', 'button', 'date', 'text', 'list', 'check', 'file', 'letter'),
  sepSequence: count,
  fieldView: yes,
  isMandatory: yes,
  isReadOnly: yes,
  /** Of a list other than those of the types and the reasons. */
  options: rowsWith('id', option),
})
export type FieldRecord = Read<typeof fieldRecord>

/**
 * The server's `fieldConfiguration` is called `fields` from here on; FormPage builds no form while
 * that list is empty.
 */
const configuration = record({
  fields: named('fieldConfiguration', rowsWith('name', fieldRecord)),
  intendedLWDConfigs: list(record({ keyName: text, keyValue: text })),
})
export type SeparationConfiguration = Read<typeof configuration>

export const getFieldConfigurationForESepRation = onceALogin((form: FormName) =>
  // It is kept for the login, which a refusal must not be.
  microService.get('getESeparationFieldConfiguration', { form }, configuration, {
    quiet: true,
    zeroIsNone: false,
  }),
)

export const getESeparationReasons = (separationType: string) =>
  microService.get('getESeparationReasons', { separationType }, rowsWith('id', option), orNone)

/**
 * Turns the answer round and keeps three results: approved or revoked gives false, neither gives
 * true, and a missing record or flag gives undefined. FormPage falls back to the card only on
 * undefined, so the last must not become false.
 */
const isOpen = map(optional(record({ isApprovedOrRevoked: optional(yes) })), found =>
  found?.isApprovedOrRevoked === undefined ? undefined : !found.isApprovedOrRevoked,
)

/** Whether the request still waits for the user's decision; undefined where the server doesn't say. */
export const isSeparationWaiting = (question: object) =>
  microService.get('isResignationApproved', question, isOpen, orNone)

/**
 * Any code but 1 is a refusal. With code 1, a status decides alone: 1 is valid even beside a
 * message, 0 is not. Without a status, an empty `msg` means valid and any text in it means
 * refused.
 */
const verdict = map(
  reply(record({ status: number, msg: text, nextValidDate: serverDay })),
  ({ code, data, message }) => ({
    // Only the check of the last working day is known to have a status.
    isValid: code === 1 && (data.status === undefined ? !data.msg : data.status === 1),
    message: data.msg || message,
    nextValidDate: data.nextValidDate,
  }),
)
export type SeparationVerdict = Read<typeof verdict>

/**
 * Holds a single date when the user has just picked one, and the form's date fields together
 * before a submit. Empty dates are among them only for kinds with `sendsEmpty`.
 */
export interface DateQuestion {
  employeeCode: string
  notificationId: number
  inputToBeValidated: { fieldName: string; dateValue: Day }[]
  isChanged?: boolean
}

/**
 * `verdict` judges the code itself, so a refusal has to arrive as a reply and not as an error;
 * hence `anyCode`.
 */
export const validateAllDate = (question: DateQuestion) =>
  microService.post('validateAllDate', question, verdict, { anyCode: true })

export const validateLastWorkingDay = (employeeCode: string, lastWorkingDay: Day) =>
  microService.get('validateLastWorkingDay', { employeeCode, lastWorkingDay }, verdict, { anyCode: true })

/** Gives a refusal to the caller; after a failure it offers to send the same again. */
const send: Request<object, Pick<Asked, 'timeout' | 'again'>> = (key, body, reader, asked) =>
  insist(
    () => microService.post(key, body, reader, { quiet: true, anyCode: true, ...harmless, ...asked }),
    textMessages.messages.eSepFiledConfigurationError1,
  )

const uploaded = reply(optional(record({ fileName: text, blobPath: text })))

export function uploadImageResignation(employeeCode: string, file: File, isManagerRevokeApproval = false) {
  // A flag of false is handed on as undefined, so only true is ever given as a value.
  const body = formWith({
    Empcode: employeeCode,
    FileObject: file,
    IsManagerRevokeApproval: isManagerRevokeApproval || undefined,
  })
  // Sixty seconds. `send` spreads these options last, so they win over its own.
  return send('uploadImageResignation', body, uploaded, { timeout: 60_000 })
}

const fieldError = record({ field: text, errorMessage: text })
export type FieldError = Read<typeof fieldError>

/**
 * The `data` is taken as it comes and then read in two ways, as a record with `msg` and as a list
 * of field errors. Only the first error is kept, so the user is told of one field at a time.
 */
const outcome = map(reply(asIs), ({ code, message, data }) => ({
  isSaved: code === 1,
  message,
  msg: record({ msg: text })(data).msg,
  fieldError: list(fieldError)(data).at(0),
}))

export type SubmitKey =
  | 'submitESeparation'
  | 'reviewESeparation'
  | 'submitSelfRevoke'
  | 'submitHrRevoke'
  | 'reviewESeparationRevoke'

/**
 * Only the two named members matter to submitForm; the rest goes to the server as it is.
 */
interface Filled {
  notificationId?: Id
  approvedStatus?: 1 | 2
  [name: string]: unknown
}

export function submitForm(key: SubmitKey, body: Filled) {
  const { notificationId, approvedStatus } = body
  // Somebody else of HR may have revoked it.
  const filed = key === 'submitHrRevoke' ? harmless : own
  // Recognises the decided request by the notification's id.
  const decided = ({ id }: { id: Id }) => isSameId(id, notificationId)
  // A status is 1 or 2 and never 0, so its truth tells a decision from a filing. Accepting
  // notification 42 gives decidesOn a test for id 42 and the text '1'; without a status, the
  // choice made above for the key applies.
  return send(key, body, outcome, approvedStatus ? decidesOn(decided, `${approvedStatus}`) : filed)
}
