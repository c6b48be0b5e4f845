/*
 * Takes in resignations and separations filed for others, the decisions on them, and their
 * revokes. A handler first finds the employee with personInCare, then valuesOf picks what the form
 * allows, and the outcome goes to addRequest or decide. Filing and reviewing share settle, which
 * checks the dates and works out the notice figures; both kinds of revoke share fileRevoke, and
 * both reviews get their request through inTurn. A revoke is a request of its own that points to
 * the resignation by id. The code after a refusal counts on refuse not returning.
 */
import { addDays, daysBetween, isDay } from '#base/days'
import type { DateQuestion, FieldError, FormName } from '#features/career/separation/form/forms.server'
import { dayInWords, holidayOn, todayOf } from '#suite/calendar'
import { type Company, isAdmin, personInCare } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { addRequest, decide, findRequest, type Request, waitsFor } from '#suite/requests'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { isWorkday } from '#suite/time/workDays'
import {
  fieldsOf,
  noticePeriodOf,
  reasonsOf,
  relievingField,
  settingsOf,
  typeOf,
  typesOf,
} from './configuration'
import { approversOf, rolesOf } from './details'
import {
  isFiledByOther,
  type Kept,
  keptIn,
  letterFor,
  openRevokeOf,
  type Paper,
  resignationCodes,
  revokeCodes,
  runningOf,
} from './records'
import { errorsOf } from './samples'

type Values = Kept['values']

const refuseFields = (errors: FieldError[]) => refuse('Some fields are not valid.', 0, errors)

/** What was sent for the fields that the form lets one fill; refuses where a mandatory one is empty. */
function valuesOf({ company, body }: Asking, form: FormName): Values {
  // Whatever is sent for a hidden or read-only field, or for one of these three types, gets no
  // further than this filter.
  const fields = fieldsOf(company, form).filter(
    ({ fieldType, fieldView, isReadOnly }) =>
      fieldView && !isReadOnly && !['sec', 'button', 'letter'].includes(fieldType),
  )
  // The waiver's attachment is demanded only when a waiver is asked for. This bears on the check
  // alone: its value is returned either way.
  const isShown = (name: string) => name !== 'WaiveOfAttachmentUpload' || body.RequestForWaivingOfNoticePeriod
  // Empty means falsy here, so 0 and false count as not filled, just like '' and undefined.
  const missing = fields.filter(({ name, isMandatory }) => isMandatory && isShown(name) && !body[name])
  if (missing.length)
    refuseFields(missing.map(({ name }) => ({ field: name, errorMessage: 'a value is required.' })))
  // A file field travels as two keys: RevokeAttachment, for instance, also brings
  // RevokeAttachmentUrl.
  const names = fields.flatMap(({ name, fieldType }) =>
    fieldType === 'file' ? [name, `${name}Url`] : [name],
  )
  // Fields that were not sent become '', so String() on them later gives '' and not 'undefined'.
  return Object.fromEntries(names.map(name => [name, body[name] ?? '']))
}

/**
 * The address is derived from the name, not taken from the Url key that was sent. An empty name
 * gives undefined, which lets callers fall back with ??.
 */
const paperOf = (name: unknown): Paper | undefined =>
  name ? { name: String(name), address: addressOf(String(name)) } : undefined

/** The days of notice, worked out anew: what the app sent for them doesn't count. */
function settle(company: Company, values: Values, condition?: number) {
  const [from, to] = [String(values.DateOfResignation), String(values[relievingField(company.code)])]
  // This has to come first: the days are compared as text further down, which needs both in the
  // form that isDay accepts.
  if (!isDay(from) || !isDay(to))
    refuseFields([{ field: 'DateOfResignation', errorMessage: 'both dates are needed.' }])
  const type = typeOf(values.SeparationType)
  // A reason must belong to the chosen type. Number lets an id match that arrives as text.
  if (!reasonsOf(type?.id).some(({ id }) => id === Number(values.ReasonForResignation)))
    refuseFields([{ field: 'ReasonForResignation', errorMessage: 'this reason does not fit the type.' }])
  if (type?.isNotAllowFutureLwd && to > todayOf(company))
    refuse('The last working day cannot be in the future.')
  const period = noticePeriodOf(company)
  // Both the first and the last day count: from 1 June to 30 June is 29 + 1 = 30 days. A last day
  // before the first gives 0, not a negative number.
  const served = Math.max(daysBetween(from, to) + 1, 0)
  // The reviewer's condition outranks the employee's request: 1 waives, another non-zero number
  // doesn't. Without one, or with 0, the request or the type Retirement decides.
  const isWaived = condition
    ? condition === 1
    : values.RequestForWaivingOfNoticePeriod || type?.name === 'Retirement'
  // With a period of 60 and 45 days served, 15 are to be recovered; with 75 served, 60 - 75 is
  // raised to 0. A waiver makes it 0 whatever was served.
  const figures = {
    NoticePeriod: period,
    NoticeDaysToBeServed: served,
    NoticeDaysToBeRecovered: isWaived ? 0 : Math.max(period - served, 0),
  }
  return { from, to, figures }
}

const done = (message: string) => good(null, { message })

/** The request on which the asker decides now. */
function inTurn({ company, person, body }: Asking, module: string) {
  const request = findRequest(company, body.requestId)
  // An unknown id, a request of another module and one of another employee all get the same
  // refusal.
  if (
    request?.module !== module ||
    request.employee !== personInCare(company, person, body.employeeCode).code
  )
    return refuse('This request does not exist any more.')
  return waitsFor(request) === person.code ? request : refuse('This request does not wait for you.')
}

/**
 * Anything but the number 1 rejects, including the text '1' and a missing status.
 */
const statusIn = ({ body }: Asking) => (body.approvedStatus === 1 ? 'Approved' : 'Rejected')

/**
 * On the last working day itself a revoke still goes through. It returns the message and doesn't
 * refuse, because validateLastWorkingDay reports it as an answer while fileRevoke refuses with it.
 */
const tooLate = (company: Company, { to }: Request) =>
  to < todayOf(company) ? 'A resignation cannot be revoked after the last working day.' : undefined

/**
 * Left out, approvers means that the employee asks; a list, even an empty one, means that HR acts.
 */
function fileRevoke(asking: Asking, form: FormName, approvers?: string[]) {
  const { company, person, body } = asking
  const { code } = personInCare(company, person, body.employeeCode)
  const resignation = runningOf(company, code) ?? refuse('There is no resignation to revoke.')
  const refusal = tooLate(company, resignation)
  if (refusal) refuse(refusal)
  // An empty list is truthy, so HR gets past this check and can revoke while the employee's own
  // revoke is still open.
  if (!approvers && openRevokeOf(company, resignation)) refuse('A revoke is waiting for a decision already.')
  // The letter is kept once, as a paper under details, so both of its keys are taken out of the
  // values.
  const { RevokeAttachment, RevokeAttachmentUrl: _, ...values } = valuesOf(asking, form)
  const [at, remark, letter] = [company.now(), String(values.RevokeReason), paperOf(RevokeAttachment)]
  const details = {
    description: 'Revoke of resignation',
    revokes: resignation.id,
    values,
    letter,
    steps: [{ action: 'Revoke requested', by: person.code, at, remark, letter }],
  } satisfies Kept
  // The revoke carries the same days as the resignation that it revokes.
  const { from, to } = resignation
  addRequest(company, {
    ...revokeCodes,
    employee: code,
    askedBy: person.code,
    applied: at,
    from,
    to,
    remark,
    approvers,
    details,
  })
}

export const microService: Answers['microService'] = {
  uploadImageResignation({ suite, company, person, body }) {
    personInCare(company, person, body.Empcode)
    // No file at all and a file of zero bytes are refused alike.
    if (!body.FileObject?.size) return refuse('This file is empty.')
    // The name is enough to find the file again: when the form is sent, paperOf builds the same
    // address from it.
    const fileName = keepFile(suite, body.FileObject)
    return { fileName, blobPath: addressOf(fileName) }
  },

  validateAllDate({ company, person, body }) {
    const { employeeCode, inputToBeValidated }: DateQuestion = body
    const employee = personInCare(company, person, employeeCode)
    // The field's name is matched in upper or lower case alike.
    const day = inputToBeValidated.find(({ fieldName }) => /^dateofresignation$/i.test(fieldName))?.dateValue
    const isFiled = day === runningOf(company, employee.code)?.from
    // An empty message means no objection: no day was sent, it is the day already filed, the
    // company doesn't check for days off, or it is a workday.
    if (!day || isFiled || !settingsOf(company).DORValidationOnWoH || isWorkday(company, employee, day))
      return inPart({ msg: '', nextValidDate: '' })
    let next = day
    // Here the day itself is known to be off, so this moves on by at least one day. With Saturday
    // and Sunday off, a Saturday leads to Monday. Nothing but a workday ends the loop.
    while (!isWorkday(company, employee, next)) next = addDays(next, 1)
    const msg = holidayOn(day) ? 'This day is a holiday. ' : 'This day is a weekly off. '
    return inPart({ msg, nextValidDate: `${next}T00:00:00` })
  },

  // Asks beforehand what fileRevoke checks again on submitting. The obstacle comes back as status
  // 0 with a message, not as a refusal.
  validateLastWorkingDay({ company, person, query }) {
    const resignation = runningOf(company, personInCare(company, person, query.employeeCode).code)
    const msg = resignation ? tooLate(company, resignation) : 'There is no resignation to revoke.'
    return { status: msg ? 0 : 1, msg: msg ?? null, nextValidDate: null }
  },

  submitESeparation(asking) {
    const { company, person, body } = asking
    const employee = personInCare(company, person, body.employeeCode)
    // Compares the objects themselves, so personInCare has to hand back the very same person for
    // the asker.
    const isOwn = employee === person
    const [closed] = errorsOf(employee) ?? []
    if (closed) refuse(closed)
    if (!isOwn && !rolesOf(company, person).isEnableManagerHrInitiation)
      refuse('Only the employee can resign.')
    if (runningOf(company, employee.code)) refuse('A separation has been filed already.')
    // The form depends on who files, and with it the fields that are accepted and mandatory.
    const {
      ResignationLetter,
      ResignationLetterUrl: _,
      ...values
    } = valuesOf(asking, isOwn ? 'Resignation' : 'Initiation')
    // The types on offer also differ between one's own resignation and a separation filed for
    // someone else.
    const type = typesOf(company, isOwn).find(({ id }) => id === Number(values.SeparationType))
    if (!type) return refuseFields([{ field: 'SeparationType', errorMessage: 'this type is not offered.' }])
    if (isOwn && settingsOf(company).ESepDisclaimer && !body.isDisclaimerAccepted)
      refuse('Please accept the disclaimer.')

    const { from, to, figures } = settle(company, values)
    const [at, remark] = [company.now(), String(values.Comments)]
    // An uploaded letter wins; without one, letterFor supplies it under the type's name.
    const letter =
      paperOf(ResignationLetter) ?? letterFor(company, employee.code, String(at), `${type.name} letter`)
    const waiver = paperOf(values.WaiveOfAttachmentUpload)
    // The figures come after the values and so replace any that were sent. fullNotice counts the
    // first day: 30 days from 1 June end on 30 June. askedDay keeps the day as filed, since an
    // approval may move the request's own last day.
    const details = {
      description: type.name,
      values: { ...values, ...figures, DateOfSuperannuation: body.DateOfSuperannuation },
      letter,
      fullNotice: addDays(from, figures.NoticePeriod - 1),
      askedDay: to,
      steps: [{ action: `${type.name} filed`, by: person.code, at, remark, letter, waiver }],
    } satisfies Kept
    // An admin's filing has no approvers. For others the filer is struck from the list, so that
    // nobody decides on what they filed.
    const approvers = isAdmin(person)
      ? []
      : approversOf(company, employee).filter(code => code !== person.code)
    addRequest(company, {
      ...resignationCodes,
      employee: employee.code,
      askedBy: person.code,
      applied: at,
      from,
      to,
      remark,
      approvers,
      details,
    })
    return done(isOwn ? 'Your resignation has been submitted.' : 'The separation has been filed.')
  },

  reviewESeparation(asking) {
    const { company, person, body } = asking
    const request = inTurn(asking, 'ESEP')
    const before = keptIn(request).values
    const { Remarks, ...sent } = valuesOf(asking, 'Review')
    const status = statusIn(asking)
    // A rejection needs its reason even if the form leaves the remark optional.
    if (status === 'Rejected' && !Remarks)
      refuseFields([{ field: 'Remarks', errorMessage: 'a value is required.' }])
    // Runs for a rejection too, so the dates and the reason must be valid whichever way the
    // decision goes.
    const { from, to, figures } = settle(company, sent, body.conditionApproval)
    // Missing, '', 0 and false count as the same, and so do 5 and '5'; a mere difference in type
    // is no change.
    const isChanged = (name: string) => String(sent[name] || '') !== String(before[name] || '')
    const grounds = [
      'DateOfResignation',
      relievingField(company.code),
      'SeparationType',
      'RequestForWaivingOfNoticePeriod',
    ]
    // Later parts win: what the reviewer sent over what was filed, and the new figures over both.
    // The figures are put in only if one of the grounds changed.
    const values = { ...before, ...sent, ...(grounds.some(isChanged) && figures) }
    // A paper is attached only if it differs from the one filed; a name that was cleared adds
    // nothing.
    const attached = ['WaiveOfAttachmentUpload', 'ApprovalNote', 'HandoverPlan']
      .filter(isChanged)
      .flatMap(name => paperOf(sent[name]) ?? [])
    const description = `${typeOf(sent.SeparationType)?.name}, last working day ${dayInWords(to)}`
    // After a rejection the values and the description stay as filed, and only the papers are
    // added.
    const edits = status === 'Approved' ? { values, attached, description } : { attached }
    // Done before decide, so that the request already holds the agreed days when the decision is
    // recorded.
    if (status === 'Approved') Object.assign(request, { from, to })
    decide(company, request.id, { status, by: person.code, remark: String(Remarks), edits })
    return done(`The separation has been ${status === 'Approved' ? 'accepted' : 'rejected'}.`)
  },

  submitSelfRevoke(asking) {
    const { company, person, body } = asking
    if (personInCare(company, person, body.employeeCode) !== person)
      refuse('Only the employee can ask for a revoke.')
    // A separation that someone else filed gets the same answer as none at all.
    if (isFiledByOther(runningOf(company, person.code))) refuse('There is no resignation to revoke.')
    fileRevoke(asking, 'SelfRevoke')
    return done('Your request to revoke has been submitted.')
  },

  submitHrRevoke(asking) {
    if (!isAdmin(asking.person)) refuse('Only HR can revoke a resignation for an employee.')
    fileRevoke(asking, 'HrRevoke', [])
    return { msg: 'The resignation has been revoked.' }
  },

  reviewESeparationRevoke(asking) {
    const { company, person, body } = asking
    const request = inTurn(asking, 'ER')
    // These two are read straight from the body, so they are demanded whatever the form's settings
    // say.
    const missing = ['approvalAttachment', 'approvalRemarks'].filter(name => !body[name])
    if (missing.length) refuseFields(missing.map(field => ({ field, errorMessage: 'a value is required.' })))
    const status = statusIn(asking)
    // The approval's fields are laid over those of the revoke, so the reason that was given stays
    // unless the approval has a field of the same name.
    const values = { ...keptIn(request).values, ...valuesOf(asking, 'RevokeApproval') }
    const edits = { values, attached: [paperOf(body.approvalAttachment)] }
    decide(company, request.id, { status, by: person.code, remark: body.approvalRemarks, edits })
    return done(`The revoke has been ${status === 'Approved' ? 'accepted' : 'rejected'}.`)
  },
}
