/*
 * Answers the referral requests from a list held in memory: a person's own candidates, the
 * description of the form and the filing of a new candidate. The list comes from referralsOf,
 * starts with twelve samples and is changed in place by uploadCandidate, so a new referral reaches
 * getReferredCandidates as long as kept hands back the same array. The fields table serves twice,
 * as the form that is sent out and as the check for missing values when the form comes back.
 */
import type { getReferredCandidates, ReferralSubmission } from '#features/career/referrals/referrals.server'
import { type Company, isSameCode } from '#suite/company'
import { dayFirst, pageAt } from '#suite/sent'
import { type Answers, kept, refuse } from '#suite/suite'
import type { SentFor } from '#suite/wanted'

type Referred = NonNullable<SentFor<typeof getReferredCandidates>['Candidatelist']>[number] & {
  ReferredByEmpCode: string
} & Record<string, unknown>

const skills = ['Production', 'Quality', 'Maintenance', 'Finance', 'Fresher']

const names =
  `Ritu Bansal, Karthik Subramanian, Sneha Patil, Aditya Verma, Zoya Khan, Manish Tiwari, Pooja Hegde,
  Rohan Naik, Divya Shah, Nikhil Bose, Swati Kale, Harish Gowda`.split(/,\s+/)

/**
 * Both the id and the date follow from the index, which runs from newest to oldest: index 0 gets
 * id 112 and a date 14 days back, index 11 gets id 101 and a date 168 days back.
 */
function sample(company: Company, FullName: string, index: number): Referred {
  const [FirstName, LastName] = FullName.split(' ')
  // The oldest came before the form asked for more than a name.
  const isBare = index === names.length - 1
  return {
    CandidateID: 100 + names.length - index,
    FirstName,
    LastName,
    FullName: isBare ? null : FullName,
    EMAILID: isBare ? null : `${FirstName}.${LastName}@mail.example`.toLowerCase(),
    CountryCode: '+91',
    Mobile: isBare ? null : String(9_822_012_345 + index * 1111),
    Tags: isBare ? null : skills[index % skills.length],
    ApplicantPhoto: null,
    ReferredByEmpCode: 'E1001',
    CreatedDate: dayFirst(company.now() - (index + 1) * 14 * 86_400_000),
  }
}

/** The newest first. */
const referralsOf = kept(company => names.map((name, index) => sample(company, name, index)))

/**
 * Options is null, not an empty list, for a field that offers no choice.
 */
const entry = (
  FieldKey: string,
  FieldLabel: string,
  FieldType: string,
  IsMandatory = 0,
  options?: string[][],
) => ({
  FieldKey,
  FieldLabel,
  FieldType,
  IsMandatory,
  Options: options?.map(([Value, Text]) => ({ Value, Text })) ?? null,
})

const genders = [
  ['1', 'Male'],
  ['2', 'Female'],
  ['3', 'Other'],
]

const countries = [
  ['+91', 'India (+91)'],
  ['+971', 'United Arab Emirates (+971)'],
]

const fields = [
  entry('personphoto_path', 'Photo', 'photo'),
  entry('firstname', 'First name', 'text', 1),
  entry('lastname', 'Last name', 'text', 1),
  entry('age', 'Date of birth', 'date'),
  entry('gender', 'Gender', 'select', 0, genders),
  entry('countrycode', 'Country code', 'select', 1, countries),
  entry('mobilenumber', 'Mobile number', 'tel', 1),
  entry('email', 'E-mail', 'email', 1),
  entry(
    'tags',
    'Tags',
    'tags',
    0,
    skills.map((name, index) => [String(index + 1), name]),
  ),
  entry('currentctc', 'Current CTC', 'text'),
  entry('expectedctc', 'Expected CTC', 'text'),
  entry('personresume_path', 'Resumes', 'file', 1),
  entry('personvideo_path', 'Video', 'video'),
  entry('remarks', 'Remarks', 'textarea'),
]

export const core: Answers['core'] = {
  getReferredCandidates({ company, person, body }) {
    // Filtering comes before paging, so the pages count the person's own matches. An empty EmailID
    // lets all of them through.
    const own = referralsOf(company).filter(
      ({ ReferredByEmpCode, EMAILID }) =>
        ReferredByEmpCode === person.code && (!body.EmailID || isSameCode(EMAILID, body.EmailID)),
    )
    return { Candidatelist: pageAt(own, body.PageIndex, body.PageSize) }
  },

  getReferCandidateFiledConfiguration: ({ body }) =>
    body.FormID === 1
      ? { FieldConfig: [...fields.slice(0, 8), {}, ...fields.slice(8)] }
      : refuse('No such form'),

  uploadCandidate({ company, person, body }) {
    const sent: ReferralSubmission = body
    const all = referralsOf(company)
    // The checks here have no return of their own, so they rely on refuse throwing to keep a bad
    // candidate off the list.
    if (!isSameCode(sent.referredbyempcode, person.code)) refuse('You can refer only in your own name.')
    if (fields.some(({ FieldKey, IsMandatory }) => IsMandatory && !body[FieldKey]))
      refuse('A required field is missing.')
    // Empty passes, as the field is optional; a filled one must look like 1998/04/30 00:00:00.
    if (!/^(\d{4}\/\d\d\/\d\d \d\d:\d\d:\d\d)?$/.test(sent.age)) refuse('The date of birth is not valid.')
    // Looks through the whole company's list, so a candidate referred by a colleague counts too.
    if (all.some(({ EMAILID }) => isSameCode(EMAILID, sent.email)))
      refuse('A candidate with this e-mail address has been referred already.')
    // Put in front to keep the newest first. With twelve samples the id is 101 + 12 = 113, one
    // above the newest, which holds while nothing is taken off the list. Tags keeps the flagged
    // names, joined by commas.
    all.unshift({
      CandidateID: 101 + all.length,
      FirstName: sent.firstname,
      LastName: sent.lastname,
      FullName: `${sent.firstname} ${sent.lastname}`,
      Age: sent.age,
      Gender: sent.gender,
      EMAILID: sent.email,
      CountryCode: sent.countrycode,
      Mobile: sent.mobilenumber,
      Tags: sent.tags.flatMap(({ name, flag }) => (flag ? name : [])).join(),
      ApplicantPhoto: sent.personphoto_path,
      ApplicantVideo: sent.personvideo_path,
      UploadResume: sent.personresume_path,
      Current_CTC: sent.currentctc,
      Expected_CTC: sent.expectedctc,
      Remarks: sent.remarks,
      ReferredByName: sent.referredbyname,
      ReferredByEmpCode: person.code,
      CreatedDate: dayFirst(company.now()),
    })
    return { Message: 'Thank you. Your candidate has been referred.' }
  },
}
