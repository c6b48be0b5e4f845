/*
 * Takes life certificates from submission to decision. Pensioners upload a video or a face
 * capture, or staff record a branch visit; either way `handIn` makes the certificate pending and
 * the staff who handle certificates are notified. Another member of staff then approves or rejects
 * it, which changes the same register object and notifies the pensioner. The file also serves the
 * sample clip, the portrait and a blank PDF form that belong to these pages.
 */
import { nameOf, type Person } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { notify } from '#suite/home/notifications'
import { pdf } from '#suite/pdf'
import { portrait } from '#suite/png'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { webPage } from '#suite/webPage'
import {
  certificatesOf,
  clipName,
  currentOf,
  handIn,
  heldBy,
  holderOf,
  type Mode,
  portraitName,
  status,
  written,
} from './certificateRegister'
import { pensionOf } from './pensioners'
import { sampleClip } from './sampleClip'

/**
 * Wraps a handler so that the flag is checked on each request before the handler runs. The
 * pensioners' own handlers go without it and work on the asking person's certificates.
 */
const forStaff =
  <Given>(answer: (asking: Asking) => Given) =>
  (asking: Asking) =>
    asking.person.flags.LifeCertificate === 'Y'
      ? answer(asking)
      : refuse('You may not handle life certificates.')

/** Staff type only the digits of a pensioner's code. */
const pensionerByDigits = ({ company }: Asking, digits: unknown) =>
  company.people.find(person => pensionOf(company, person) && person.code.slice(1) === digits) ??
  refuse('No pensioner has this code.')

/**
 * A pending certificate has a submission, since `handIn` and the samples set both together; that
 * is why `submission!` holds. `filter` makes a new array, so sorting it leaves the register's
 * order alone. The newest request comes first.
 */
const waiting = ({ company }: Asking, modes: Mode[]) =>
  certificatesOf(company)
    .filter(one => one.status === status.pending && modes.includes(one.submission!.mode))
    .sort((a, b) => b.submission!.registrationId - a.submission!.registrationId)

const pending = (...modes: Mode[]) =>
  forStaff(asking => {
    // Staff don't see the branch visits they have entered themselves, as they may not decide on
    // them.
    const all = waiting(asking, modes).filter(({ seenBy }) => seenBy !== asking.person)
    const size = Number(asking.query.pageSize)
    // Pages count from 1: page 2 with a size of 10 starts at index 10. `recordCount` is the number
    // before paging.
    const from = (Number(asking.query.pageIndex) - 1) * size
    return { transactions: all.slice(from, from + size).map(written), recordCount: all.length }
  })

/**
 * The modes limit what a handler can decide on: a branch visit can't be approved through the
 * handler for videos and face captures.
 */
const decision = (...modes: Mode[]) =>
  forStaff(asking => {
    const { registrationId, isApproved, comment } = asking.body
    // The search covers pending requests of these modes, so a second decision on the same request
    // finds nothing and is refused. The number is compared strictly, so a string of digits
    // wouldn't match.
    const certificate =
      waiting(asking, modes).find(({ submission }) => submission!.registrationId === registrationId) ??
      refuse('This request has been decided already.')
    if (!comment) refuse('A remark is needed.')
    // The list hides such requests already, but a number can still be sent directly, so the rule
    // is checked here too.
    if (certificate.seenBy === asking.person) refuse('You have submitted it: a colleague decides on it.')
    certificate.status = isApproved ? status.approved : status.rejected
    certificate.decision = { approverName: nameOf(asking.person), comment }
    const message = `The life certificate was ${isApproved ? 'approved' : 'rejected'}.`
    const { company } = asking
    // The sample requests belong to pensioners who aren't among the company's people; for those
    // there is nobody to notify.
    const pensioner = company.people.find(({ code }) => code === certificate.holder.employeeCode)
    if (pensioner) notify(pensioner, message, comment, company.now())
    return good(null, { message })
  })

/** Whoever may decide on it hears of it, but for the one who has handed it in. */
function tellStaff({ company, person }: Asking, pensioner: Person, registrationId: number, tab = '') {
  const title = `Life certificate of ${nameOf(pensioner)}`
  const message = `Request ${registrationId} waits under Life certificate${tab}.`
  for (const one of company.people)
    if (one.flags.LifeCertificate === 'Y' && one !== person) notify(one, title, message, company.now())
}

/**
 * Makes the handler for one kind of upload. `part` names the body's field with the file, and
 * `field` the place in the submission where its address goes.
 */
const upload = (part: string, mode: Mode, field: 'blobFileName' | 'capturedPicture') => (asking: Asking) => {
  const { suite, company, person, body } = asking
  const file = body[part]
  // An empty file, with size 0, counts as missing.
  if (!(file instanceof File && file.size)) refuse('The file is missing.')
  const address = addressOf(keepFile(suite, file))
  const registrationId = handIn(company, person, body.Beneficiary, { mode, [field]: address })
  tellStaff(asking, person, registrationId)
  return { registrationId }
}

export const microService: Answers['microService'] = {
  /** A certificate that isn't started has no request; only a family's beneficiaries are all named. */
  getCurrentLifeCertificates: ({ company, person }) =>
    currentOf(company, person)
      .filter(one => one.submission || pensionOf(company, person)!.isFamily)
      .map(written),

  // Covers all years, so last year's approved certificate is listed here although it isn't a
  // current one.
  getApprovedLifeCertificates: ({ company, person }) =>
    heldBy(company, person)
      .filter(one => one.status === status.approved)
      .map(written),

  'pensioner/getQuestions': () => [
    {
      seqNo: 3,
      question: 'From which branch of the bank do you draw your pension at present?',
      timeInSecond: 8,
    },
    { seqNo: 1, question: 'What is your full name?', timeInSecond: '5' },
    { seqNo: 4, question: 'What is the date today?', timeInSecond: 10 },
    { seqNo: 2, question: 'What is your date of birth?', timeInSecond: 6 },
  ],

  saveVideoLifeCertificate: upload('VideoFile', 'Video', 'blobFileName'),
  saveFaceLifeCertificate: upload('ImageFile', 'Face capture', 'capturedPicture'),

  pendingVlcTransaction: pending('Video', 'Face capture'),
  approveRejectVlc: decision('Video', 'Face capture'),
  pendingBranchVisitLC: pending('Branch visit'),
  approveRejectBranchVisitLC: decision('Branch visit'),

  'lifeCertificate/getPensionerDetail': forStaff(asking => {
    const { company, query } = asking
    // The digits are compared with the code less its first character: "1001" finds P1001. People
    // without a pension aren't found.
    const pensioner = pensionerByDigits(asking, query.employeeCode)
    return {
      personalDetail: holderOf(company, pensioner),
      transactions: currentOf(company, pensioner).map(written),
    }
  }),

  submitBranchVisitLC: forStaff(asking => {
    const { employeeCode, beneficiary, remark } = asking.body
    if (!remark) refuse('A remark is needed.')
    const pensioner = pensionerByDigits(asking, employeeCode)
    const { company, person } = asking
    // `as const` keeps the mode as the literal 'Branch visit', which `handIn` asks for, rather
    // than any string.
    const given = { mode: 'Branch visit', remark } as const
    // The last argument records who saw the pensioner; it keeps this person from deciding on the
    // request later.
    const registrationId = handIn(company, pensioner, beneficiary, given, person)
    tellStaff(asking, pensioner, registrationId, ' › Branch visit')
    return good(
      { registrationId },
      { message: `Request ${registrationId} was submitted. A colleague decides on it.` },
    )
  }),
}

/**
 * The keys use the same name constants as the sample records' addresses, so both change together.
 */
export const files: Answers['files'] = {
  [`stored/${clipName}`]: sampleClip,
  [`stored/${portraitName}`]: () => portrait('dfe8ec', '6b8794', '6b8794'),
  'stored/Life certificate.pdf': () =>
    pdf('Life certificate', [
      'Name of the pensioner: ______________________________',
      'PF index: ______________________________',
      'Number of the pension payment order: ______________________________',
      'I certify that I have seen this pensioner alive today.',
      'Signature of the pensioner: ____________________  Date: ____________',
      'Signature and seal of the officer: ______________________________',
    ]),
}

export const portal: Answers['portal'] = {
  jeevanPramaan: () =>
    webPage(
      'Digital life certificate',
      '<p>This page stands in for the national portal for life certificates.</p>',
    ),
}

export const open: Answers['open'] = ['jeevanPramaan']
