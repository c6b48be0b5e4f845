/*
 * Shows members of interview panels their candidates, fellow members and the candidates' papers.
 * Almost everything starts from ownPanels, which narrows the fixed panels to those the asker
 * chairs or sits on; lists are then built per panel and cut into pages. Papers are reached in
 * steps: the survey response names a file, getDocuments turns that name into an address, and the
 * files entry makes the PDF. The candidate's code travels inside the file name, so the name's
 * pattern has to stay the same in all three.
 */
import { openedAt } from '#suite/calendar'
import { type Company, isSameCode, nameOf, personOf } from '#suite/company'
import { addressOf, samples } from '#suite/files'
import { pdf, pdfOfPages } from '#suite/pdf'
import { dayFirst, pageAt } from '#suite/sent'
import { type Answers, type Asking, good, HttpError, refuse } from '#suite/suite'

/** The bank's panels. Their experts come from outside, and have no login. */
const panels = [
  {
    id: 11,
    name: 'Scale II, Mumbai circle',
    grade: 'Scale II',
    chairman: 'M1001',
    members: ['E1002'],
    experts: ['Asha Kelkar', 'Vinod Chopra', 'Rekha Bhave', 'Sunil Mathur'],
    candidates: ['E1001', 'E1003', 'E1005', 'E1007', 'E1009', 'E1011'],
  },
  {
    id: 12,
    name: 'Scale III, Pune circle',
    grade: 'Scale III',
    chairman: 'E1012',
    members: ['M1001'],
    experts: ['Prakash Rane', 'Geeta Saxena', 'Mohan Lal', 'Tara Fernandes'],
    candidates: ['E1004', 'E1006', 'E1008', 'E1010', 'E1002'],
  },
]

type Panel = (typeof panels)[number]

const calenderId = 3
const surveyId = 58
/**
 * This candidate has no survey id and no venue in the schedule, which shows how a row with gaps
 * looks.
 */
const withoutResponse = 'E1003'
const attachments = ['Promotion application.pdf', 'Vigilance clearance.pdf']

/**
 * Somebody can be on several panels: M1001 chairs 11 and is a member of 12, and so sees both.
 */
const ownPanels = ({ company, person }: Asking) =>
  panels.filter(
    ({ chairman, members }) => company.code === 'AMBRA' && [chairman, ...members].includes(person.code),
  )

const panelOfCandidate = (asking: Asking, code: string) =>
  ownPanels(asking).find(({ candidates }) => candidates.some(one => isSameCode(one, code)))

/**
 * Drops the leading letter: 'E1003' gives 1003, and with it the transaction id 9003.
 */
const numberOf = (code: string) => Number(code.slice(1))

/**
 * Counted from when the company was first opened, so dates stay put as days go by: panel 11 meets
 * three days after, panel 12 four. Candidates follow each other hourly from 10:00, and the first
 * of each panel is the one with attachments.
 */
const scheduleOf = (company: Company, { id, name, grade, candidates }: Panel) =>
  candidates.map((code, index) => ({
    candidateName: nameOf(personOf(company, code)),
    candidateEmpCode: code,
    penalId: id,
    panelName: name,
    transactionId: 8000 + numberOf(code),
    calenderId,
    grade,
    surveyId,
    empSurveyId: code === withoutResponse ? null : numberOf(code),
    interviewDate: dayFirst(openedAt(company) + (id - 8) * 86_400_000),
    interviewTime: `${10 + index}:00`,
    venue: code === withoutResponse ? null : 'Head office, room 4',
    attachments: index
      ? null
      : attachments.map(fileName => ({ fileName, filePath: `${addressOf(fileName)}?sig=demo` })),
  }))

/**
 * The chairman comes first, then the members, then the experts. Experts have no code, so they can
 * never be taken for the chairman.
 */
function membersOf(company: Company, { id, name, chairman, members, experts }: Panel) {
  const staff = [chairman, ...members]
    .map(code => personOf(company, code))
    .map(person => ({
      employeeCode: person.code,
      employeeName: nameOf(person),
      designation: person.designation,
    }))
  const outsiders = experts.map(employeeName => ({
    employeeCode: null,
    employeeName,
    designation: 'External expert',
  }))
  return [...staff, ...outsiders].map(member => ({
    ...member,
    panelId: id,
    panelName: name,
    isChairman: member.employeeCode === chairman,
  }))
}

/**
 * Turns a function for one panel's rows into an answer over all the asker's panels. The total
 * counts the rows of every page. A page past the end is refused just as having no panel is.
 */
const paged =
  <Row>(rowsOf: (company: Company, panel: Panel) => Row[]) =>
  (asking: Asking) => {
    const rows = ownPanels(asking).flatMap(panel => rowsOf(asking.company, panel))
    const page = pageAt(rows, asking.query.PageNumber, asking.query.PageSize)
    return page.length ? good(page, { totalCount: rows.length }) : refuse('No data found')
  }

/**
 * 'Highlights_E1001.pdf' gives 'E1001'. The pattern is tied to the end alone, so a folder before
 * the name does no harm.
 */
const candidateIn = (fileName: string) => fileName.match(/Highlights_(\w+)\.pdf$/)?.[1] ?? ''

export const microService: Answers['microService'] = {
  'interviewPanel/getMenuConfiguration'(asking) {
    const own = ownPanels(asking)
    // Without a panel the menu is empty.
    const screens = own.length ? ['InterviewScheduled', 'MarksEntry', 'MemberList'] : []
    return {
      menu: screens.map(screenCode => ({ screenCode })),
      isChairman: own.some(({ chairman }) => chairman === asking.person.code),
      isMember: own.some(({ members }) => members.includes(asking.person.code)),
    }
  },

  'interviewPanel/getScheduledInterview': paged(scheduleOf),

  'interviewPanel/getMemberListDetails': paged(membersOf),

  'interviewPanel/getMemberByPanelId'(asking) {
    const panel =
      ownPanels(asking).find(({ id }) => id === Number(asking.query.PanelId)) ?? refuse('No data found')
    return { chairManEmpCodes: [{ employeeCode: panel.chairman }], members: membersOf(asking.company, panel) }
  },

  'interviewPanel/pAFBioData'(asking) {
    const { company, person, query } = asking
    const panel = panelOfCandidate(asking, query.EmployeeCode)
    // The grade asked for must be that of the candidate's panel, so E1001 can be read with 'Scale
    // II' and not with 'Scale III'.
    if (!panel || panel.grade !== query.GradeScale) throw new HttpError(403, 'Not a candidate of your panel')
    const candidate = personOf(company, query.EmployeeCode)
    const lines = [nameOf(candidate), `${candidate.designation}, ${candidate.department}`]
    // The grade report is added for the chairman; other members get the bio-data alone.
    return panel.chairman === person.code
      ? pdfOfPages(['Bio-data', lines], ['PAF grade report', ['The last three years: A, A, B']])
      : pdf('Bio-data', lines)
  },

  'interviewPanel/getSurveyEmployeeResponse'(asking) {
    const { employeeCode, id } = asking.query
    if (!panelOfCandidate(asking, employeeCode)) refuse('No data found')
    // The id has to be the one the schedule gave as empSurveyId, 1001 for E1001; any other gives
    // an empty list and no error.
    return {
      responses: Number(id) === numberOf(employeeCode) ? [{ answer: `Highlights_${employeeCode}.pdf` }] : [],
    }
  },

  'interviewPanel/getDocuments'(asking) {
    const { fileName } = asking.body
    // The name comes from the request, so the candidate in it is checked against the asker's
    // panels again.
    if (!panelOfCandidate(asking, candidateIn(fileName))) refuse('This document is not for your panel.')
    return { filePath: `/suite/files/interviewPanel/${fileName}?sig=demo` }
  },
}

export const files: Answers['files'] = {
  ...samples(...attachments),
  'interviewPanel/*': ({ company, key }) =>
    pdf('Performance highlights', [
      nameOf(personOf(company, candidateIn(key))),
      'Opened 240 accounts in a year.',
    ]),
}
