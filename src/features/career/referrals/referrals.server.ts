/*
 * Makes the requests behind the referral pages: the candidates referred so far, the setup of the
 * form, the uploads and the submission. Answers are read through records that name the expected
 * fields. The setup decides what the page asks for, uploadFile turns each chosen file into a path,
 * and uploadCandidate sends those paths along with the rest.
 */
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import {
  asIs,
  inside,
  json,
  list,
  map,
  named,
  oneOf,
  type Read,
  record,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { type Asked, coreService, quiet } from '#server/servers'
import { uploadImgPdfFile } from '#server/storedFiles'

/**
 * A function and not a constant, so that the company and the employee are read at the time of each
 * request.
 */
const asker = () => ({ SubscriptionName: getCompanyCode(), EmployeeCode: getEmployeeCode() })

/** Somebody whom the employee recommended. */
const candidate = record({
  FirstName: text,
  LastName: text,
  FullName: text,
  EMAILID: text,
  CountryCode: text,
  Mobile: text,
  Tags: text,
  ApplicantPhoto: text,
  CreatedDate: text,
})
export type Candidate = Read<typeof candidate>

/**
 * Sent with the request and also given to Paged by the list; both must agree on how long a full
 * page is.
 */
export const referralsPageSize = 10

/**
 * Pages count from 1, and both numbers go as text. What the caller passes in asked is spread last,
 * so it adds to the setting here or overrides it.
 */
export const getReferredCandidates = (PageIndex: number, asked?: Asked, EmailID = '') =>
  coreService.post(
    'getReferredCandidates',
    {
      ...asker(),
      PageIndex: String(PageIndex),
      PageSize: String(referralsPageSize),
      FirstName: '',
      LastName: '',
      MobileNumber: '',
      EmailID,
      ReferredByName: '',
    },
    inside('Candidatelist', json(list(candidate))),
    { zeroIsNone: true, ...asked },
  )

/** Whom the user has recommended already under this e-mail address. */
export async function candidateWith(email: string) {
  const isSame = ({ EMAILID }: Candidate) => EMAILID.toLowerCase() === email.toLowerCase()
  return (await getReferredCandidates(1, quiet, email)).find(isSame)
}

/**
 * Everything is text except the tags. The three paths hold what uploadFile returned, joined by
 * commas where there are several, and not the files themselves.
 */
export interface ReferralSubmission {
  firstname: string
  lastname: string
  /** The date of birth: YYYY/MM/DD HH:MM:SS. */
  age: string
  gender: string
  countrycode: string
  mobilenumber: string
  personphoto_path: string
  tags: { name: string; flag: 0 | 1 }[]
  email: string
  personvideo_path: string
  personresume_path: string
  currentctc: string
  expectedctc: string
  remarks: string
  referredbyname: string
  referredbyempcode: string
}

/**
 * The keys that the form can deal with. A new one also needs its place in ReferralSubmission and
 * submissionOf, and in emptyReferral unless it is an upload.
 */
const fieldKey = oneOf(
  'firstname',
  'lastname',
  'age',
  'gender',
  'countrycode',
  'mobilenumber',
  'personphoto_path',
  'tags',
  'email',
  'personvideo_path',
  'personresume_path',
  'currentctc',
  'expectedctc',
  'remarks',
)

/** An entry without a key of the submission has nowhere to go, and is left out. */
const formFields = rowsWith(
  'key',
  record({
    key: named('FieldKey', fieldKey),
    label: named('FieldLabel', text),
    kind: named('FieldType', oneOf('textarea', 'select', 'date', 'email', 'tel')),
    choices: named('Options', rowsWith('value', record({ value: text, label: named('Text', text) }))),
    isRequired: named('IsMandatory', yes),
  }),
)
export type FormField = Read<typeof formFields>[number]

/**
 * Makes an entry in the shape that formFields reads. It has no choices, so it doesn't suit a
 * select.
 */
const usual = (key: FormField['key'], label: string, kind?: FormField['kind'], isRequired = false) => ({
  key,
  label,
  kind,
  isRequired,
  choices: [],
})

/** For a company whose fields come in a form that nobody here knows. */
const usualFields: FormField[] = [
  usual('firstname', 'First name', undefined, true),
  usual('lastname', 'Last name'),
  usual('age', 'Date of birth', 'date'),
  usual('countrycode', 'Country code', 'tel'),
  usual('mobilenumber', 'Mobile number', 'tel'),
  usual('email', 'E-mail', 'email'),
  usual('personresume_path', 'Resumes'),
  usual('remarks', 'Remarks', 'textarea'),
]

/**
 * An empty setup stays empty, and the page then says that there is no form. The usual fields step
 * in only when entries came and none has a known key, as with [{ Caption: 'Name' }]. A single
 * known entry among strange ones is enough to keep them out, and then it is the whole form.
 */
const fieldConfiguration = map(record({ FieldConfig: json(list(asIs)) }), ({ FieldConfig }) => {
  const known = formFields(FieldConfig)
  return FieldConfig.length && !known.length ? usualFields : known
})

const timeout = 40_000

export const getFieldConfiguration = () =>
  coreService.post('getReferCandidateFiledConfiguration', { ...asker(), FormID: 1 }, fieldConfiguration, {
    quiet: true,
    timeout,
  })

/** Gives the stored path. */
export async function uploadFile(file: File) {
  // The name serves only where the address is empty.
  const { name, address } = await uploadImgPdfFile(file, { folder: 'Recruitment/Referral' })
  return address || name
}

/** Gives the server's message. */
export const uploadCandidate = (submission: ReferralSubmission) =>
  coreService.post('uploadCandidate', submission, inside('Message', text), { timeout })
