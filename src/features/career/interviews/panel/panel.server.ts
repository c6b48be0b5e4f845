/*
 * Makes the server calls of the interview panel and describes how their answers are read. The
 * exported types derive from the readers, so a change to a record reaches the pages and popups at
 * compile time. A scheduled interview also carries the ids that later calls send back: its survey
 * ids lead to a document's name, and getDocuments turns that name into an address.
 */
import { apisController } from '#server/addresses'
import {
  first,
  inside,
  list,
  map,
  type Read,
  type Reader,
  record,
  reply,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { toldTime } from '#ui/dayName'

const timeout = 20_000
const panelOrNone = { ...orNone, timeout } as const

/**
 * The two flags match PanelRoles, which lets the page pass this whole record on as the user's
 * roles.
 */
const menuConfiguration = record({ menu: list(record({ screenCode: text })), isChairman: yes, isMember: yes })
export type MenuConfiguration = Read<typeof menuConfiguration>

export const getMenuConfiguration = () =>
  microService.get('interviewPanel/getMenuConfiguration', undefined, menuConfiguration, panelOrNone)

/**
 * Exported because the page's lists must count with the same size as the requests.
 */
export const panelPageSize = 10

/**
 * Takes the key and the row's reader, and gives a function of the page number alone, which is what
 * the page's lists call. For page 2 it sends PageNumber 2 and PageSize 10.
 */
const pagesOf =
  <Key extends string, Row, Wanted>(key: Key, row: Reader<Row, Wanted>) =>
  (PageNumber: number) =>
    microService.get(
      key,
      { PageNumber, PageSize: panelPageSize, SearchText: '' },
      reply(list(row)),
      panelOrNone,
    )

/**
 * The field names are the keys of the server's answer, so penalId and calenderId have to keep this
 * spelling.
 */
const scheduled = record({
  candidateName: text,
  candidateEmpCode: text,
  penalId: text,
  panelName: text,
  transactionId: text,
  calenderId: text,
  grade: text,
  surveyId: text,
  empSurveyId: text,
  interviewDate: day('DD/MM/YYYY'),
  interviewTime: map(text, toldTime),
  venue: text,
  attachments: rowsWith('filePath', record({ fileName: text, filePath: text })),
})
export type Scheduled = Read<typeof scheduled>

export const getScheduledInterview = pagesOf('interviewPanel/getScheduledInterview', scheduled)

const member = record({
  employeeCode: text,
  employeeName: text,
  designation: text,
  panelId: text,
  panelName: text,
  isChairman: yes,
})
export type PanelMember = Read<typeof member>

export const getMemberListDetails = pagesOf('interviewPanel/getMemberListDetails', member)

/**
 * Serves both popups: the member list takes `members`, and the interview popup takes the first
 * chairman's code to settle the user's role.
 */
export const getMemberByPanelId = (PanelId: string) =>
  microService.get(
    'interviewPanel/getMemberByPanelId',
    { PanelId },
    record({ chairManEmpCodes: list(record({ employeeCode: text })), members: list(member) }),
    panelOrNone,
  )

/** One address for both files: the server adds the grade report for a chairman. */
export const candidateFileAddress = ({ transactionId, candidateEmpCode, calenderId, grade }: Scheduled) =>
  apisController.address('_mService', 'interviewPanel/pAFBioData', {
    TransactionId: transactionId,
    EmployeeCode: candidateEmpCode,
    CalendarID: calenderId,
    GradeScale: grade,
  })

/** The name of the document that the candidate gave as the answer. */
export const getSurveyEmployeeResponse = ({ candidateEmpCode, surveyId, empSurveyId }: Scheduled) =>
  microService.get(
    'interviewPanel/getSurveyEmployeeResponse',
    { employeeCode: candidateEmpCode, surveyId, id: empSurveyId },
    map(record({ responses: first(record({ answer: text })) }), ({ responses }) => responses?.answer),
    { zeroIsNone: true, timeout },
  )

/** Where the document can be opened. */
export const getDocuments = (fileName: string) =>
  microService.post('interviewPanel/getDocuments', { surveyToken: '', fileName }, inside('filePath', text), {
    timeout: 35_000,
  })
