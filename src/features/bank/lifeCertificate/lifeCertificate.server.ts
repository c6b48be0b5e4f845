import { pensionerService } from '#features/bank/pensioner/pensionerService'
import { inside, list, map, number, type Read, record, reply, rowsWith, text } from '#server/read'
import { moment } from '#server/readDates'
import { needed } from '#server/reason'
import { addsTo, orNone } from '#server/servers'

declare global {
  interface Settings {
    /** The blank life-certificate form, a PDF. */
    lifeCertificateUrl: string
    /** The home page of the national portal for digital life certificates. */
    jeevanPramaanURL: string
  }
}

export const LCStatus = { notStarted: 0, pending: 1, rejected: 2, approved: 3 } as const

/** One beneficiary's certificate of one year. It gets its number and its date when it is handed in. */
export const certificateFields = {
  registrationId: number,
  registrationDate: moment('YYYY-MM-DD'),
  year: text,
  /** "self", or a family pensioner's name. */
  beneficiary: text,
  status: number,
  /** How it was given, in words. */
  mode: text,
  /** Where the video lies. */
  blobFileName: text,
  /** Where the picture of a face capture lies. */
  capturedPicture: text,
  /** Of the member of staff who handed it in. */
  remark: text,
  approverName: text,
  /** Of the approver. */
  comment: text,
}
export const certificate = record(certificateFields)
export type Certificate = Read<typeof certificate>

export const getCurrentLifeCertificates = () =>
  pensionerService.get('getCurrentLifeCertificates', undefined, list(certificate), needed)

export const getApprovedLifeCertificates = () =>
  pensionerService.get('getApprovedLifeCertificates', undefined, list(certificate), orNone)

/** For a question that comes without its time. */
const usualSeconds = 10

const question = record({
  question: text,
  seqNo: map(number, seqNo => seqNo ?? 0),
  timeInSecond: map(number, seconds => Math.trunc(seconds ?? 0) || usualSeconds),
})
export type CertificateQuestion = Read<typeof question>

/** In the order of asking; none where the server refuses, which its message then explains. */
export const getQuestions = () =>
  pensionerService.get(
    'pensioner/getQuestions',
    undefined,
    map(reply(rowsWith('question', question)), ({ code, data, message }) => ({
      questions: code === 1 ? data.sort((a, b) => a.seqNo - b.seqNo) : [],
      message,
    })),
    { anyCode: true },
  )

const handedIn = inside('registrationId', text)

/** Each gives the number of the new request. */
const handIn =
  <Key extends string>(key: Key, part: string, fileName: string) =>
  (beneficiary: string, file: Blob) => {
    const form = new FormData()
    form.append(part, file, fileName)
    form.append('Beneficiary', beneficiary)
    const again = addsTo(getCurrentLifeCertificates, { beneficiary, status: LCStatus.pending }, row =>
      text(row.registrationId),
    )
    return pensionerService.post(key, form, handedIn, again)
  }

export const saveVideoLifeCertificate = handIn('saveVideoLifeCertificate', 'VideoFile', 'certificate.mp4')
export const saveFaceLifeCertificate = handIn('saveFaceLifeCertificate', 'ImageFile', 'certificate.jpg')
