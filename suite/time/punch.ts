/*
 * Keeps the punches of the demo company in memory and answers the calls that add to them, read the
 * last one and store a selfie. Calls without a login get their person from identify or, in
 * MobilePunchInOut, from the code and password in the body; the calls after login receive company
 * and person ready. Every punch ends in record, which appends to the one list that
 * lastPunchOnLogin searches from its end.
 */
import type { Punch as SentPunch, StoredSelfie } from '#features/time/punch/punch.server'
import { boundDevices } from '#suite/account/account'
import { type Company, findPerson, type Person } from '#suite/company'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'

/** One punch, by whichever way it came. */
export interface Punch {
  /** The employee's code, as the company writes it. */
  employee: string
  type: 'PUNCHIN' | 'PUNCHOUT'
  /** When the server got it, in ms. */
  time: number
  /** 0, 0 and "not_required" where it came without a position. */
  latitude: number
  longitude: number
  address: string
  /** The stored selfie's file name. */
  selfie?: string
}

/** Every punch since the demo company opened, the earliest first. */
export const punchesOf = kept(() => [] as Punch[])

/**
 * A position may come as a number or as text, so both are let in here and record converts them.
 */
type Fields = Pick<SentPunch, 'Type' | 'formattedAddress' | 'selfiePath'> &
  Record<'latitude' | 'longitude', number | string>

function record(company: Company, person: Person, fields: Fields) {
  const { Type, latitude, longitude, formattedAddress, selfiePath } = fields
  if (Type !== 'PUNCHIN' && Type !== 'PUNCHOUT') return refuse('The punch has no direction.')
  // The time comes from company.now() and not from the request, so appending keeps the earliest
  // punch first.
  punchesOf(company).push({
    employee: person.code,
    type: Type,
    time: company.now(),
    latitude: Number(latitude),
    longitude: Number(longitude),
    address: formattedAddress,
    selfie: selfiePath,
  })
}

const wrong = 'The employee code or the password is wrong.'

const whoPunches = (company: Company, code?: string) => findPerson(company, code) ?? refuse(wrong)

/** Who asks without being logged in, by the encrypted fields. */
function identify({ suite, body, decrypt }: Asking) {
  // The decrypted text is the inside of a JSON object without its braces, so they are put around
  // it before parsing.
  const fields = JSON.parse(`{${decrypt(body.input ?? body.Input, body.syncVal ?? body.SyncVal)}}`)
  const company = suite.company(fields.SubscriptionName)
  // The last binding of a device wins, and it only counts when no employee code was sent.
  const bound = boundDevices(company).findLast(({ DeviceId }) => DeviceId === fields.DeviceId)
  const person = whoPunches(company, fields.EmployeeCode ?? bound?.employee)
  // A PIN, if sent, decides alone; an empty or missing one leaves the decision to the password.
  if (fields.QuickPin && fields.QuickPin !== person.pin) return refuse('The PIN is wrong.')
  if (!fields.QuickPin && fields.Password !== person.password) return refuse(wrong)
  return { company, person, fields }
}

const store = (company: Company, picture: unknown): StoredSelfie =>
  picture instanceof File
    ? { fileName: picture.name, blobPath: `selfies/${company.code}/${picture.name}` }
    : refuse('There is no picture.')

const storeFor = (asking: Asking) => store(identify(asking).company, asking.body.FileObject)

export const microService: Answers['microService'] = {
  punchInOutAfterLogin: ({ company, person, body }) => record(company, person, body),
  MobilePunchInOut({ suite, body, decrypt }) {
    const company = suite.company(body.subscription)
    const person = whoPunches(company, body.employeeCode)
    const password = body.syncVal ? decrypt(body.password, body.syncVal) : body.password
    if (password !== person.password) return refuse(wrong)
    return record(company, person, body)
  },
  quickpin_punch_out(asking) {
    const { company, person, fields } = identify(asking)
    // These three fields are capitalised in the decrypted text, while record reads them in lower
    // case; Type and selfiePath pass through the spread under their own names.
    const { Latitude, Longitude, FormattedAddress } = fields
    return record(company, person, {
      ...fields,
      latitude: Latitude,
      longitude: Longitude,
      formattedAddress: FormattedAddress,
    })
  },
  uploadSelfieAfterLogin: ({ company, body }) => store(company, body.FileObject),
  uploadSelfieOnLogin: storeFor,
  uploadSelfieOnQuickPin: storeFor,
  lastPunchOnLogin(asking) {
    const { company, person } = identify(asking)
    const last = punchesOf(company).findLast(({ employee }) => employee === person.code)
    return last && { Type: last.type, Time: new Date(last.time).toISOString() }
  },
}

export const open: Answers['open'] = [
  'MobilePunchInOut',
  'quickpin_punch_out',
  'uploadSelfieOnLogin',
  'uploadSelfieOnQuickPin',
  'lastPunchOnLogin',
]
