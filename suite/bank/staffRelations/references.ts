/*
 * Lets HR raise references to employees, who respond once, after which HR closes them with a final
 * action. The references of a company stand in one kept list, which the handlers change in place.
 * No status is stored: rowOf derives it from the response and the final action, so these two
 * fields carry the whole progress. Handlers for HR begin with mustBeHR, and those that work on one
 * existing reference find it through referenceOf.
 */
import { todayOf } from '#suite/calendar'
import { isAdmin, nameOf, type Person, personOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { byPFIndex, dayAgo, daysAgo, decline, named, noRecord, onePage } from './cases'

/**
 * The ids follow the order of the names, from 1 to 4, so a new name in the middle would renumber
 * those after it.
 */
const purposes = ['Complaint of a customer', 'Audit observation', 'Vigilance inquiry', 'Others'].map(
  (purposeName, at) => ({ purposeID: at + 1, purposeName }),
)

interface Reference {
  requestNo: number
  employee: Person
  initiatorName: string | null
  purposeName: string | null
  description: string | null
  referenceDate: string | null
  createdDate: string | null
  /**
   * Without a response the reference is pending, and no final action is accepted.
   */
  response?: string
  responseDate?: string
  /**
   * Must not be 0 once it is set, because rowOf and submitReferenceFinalAction test it for truth.
   */
  finalAction?: number
  actionDate?: string
  remark?: string
}

/** The newest stands first. */
const referencesOf = kept((company): Reference[] => [
  {
    requestNo: 702,
    employee: personOf(company, 'E1002'),
    initiatorName: nameOf(personOf(company, 'H1001')),
    purposeName: 'Audit observation',
    description: 'The stock audit found two registers incomplete.',
    referenceDate: dayAgo(company, 14),
    createdDate: daysAgo(company, 10),
    response: 'Both registers were completed on the day of the audit.',
    responseDate: daysAgo(company, 6),
  },
  {
    requestNo: 701,
    employee: personOf(company, 'E1003'),
    initiatorName: null,
    purposeName: null,
    description: null,
    referenceDate: null,
    createdDate: null,
  },
])

function rowOf({
  employee,
  requestNo,
  purposeName,
  referenceDate,
  createdDate,
  response,
  finalAction,
}: Reference) {
  // The final action outweighs this: a row with a response and a final action is 'Closed'.
  const open = response ? 'Response Submitted' : 'Pending Response'
  return {
    ...named(employee),
    requestNo,
    purposeName,
    referenceDate,
    createdDate,
    status: finalAction ? 'Closed' : open,
  }
}

/**
 * The words go out twice, as the refusal itself and in its data.
 */
function mustBeHR({ person }: Asking) {
  if (!isAdmin(person)) refuse('Only HR may do this.', 0, { message: 'Only HR may do this.' })
}

/**
 * The number is taken from the body if it is there, else from the query. An unknown number and
 * somebody else's reference get the same refusal, so the answer does not tell which it was.
 */
const referenceOf = ({ company, person, body, query }: Asking) =>
  referencesOf(company).find(
    ({ requestNo, employee }) =>
      requestNo === Number(body?.requestNo ?? query.RequestNo) && (employee === person || isAdmin(person)),
  ) ?? refuse('This is not your request.')

export const microService: Answers['microService'] = {
  getReferenceMasterData: ({ person }) => ({
    reportAppList: [{ appReportID: isAdmin(person) ? 12 : 0 }],
    purposeMasterList: purposes,
  }),

  getHREmpReferenceList(asking) {
    mustBeHR(asking)
    const { company, query } = asking
    // The search is either a whole PF index or a part of a request number: 1002 finds the
    // references of E1002, and 70 finds both 701 and 702.
    const search = query.SearchFilter
    const found = referencesOf(company).filter(
      ({ employee, requestNo }) =>
        byPFIndex(company, search).includes(employee) || String(requestNo).includes(search),
    )
    return { response: onePage(found, query).map(rowOf) }
  },

  getEmpReferencePendingResponse({ company, person, query }) {
    const waiting = referencesOf(company).filter(({ employee, response }) => employee === person && !response)
    return { responseData: onePage(waiting, query).map(rowOf) }
  },

  // The order of the spread matters: a stored response replaces the null, and the undefined at the
  // end replaces the whole person record.
  getEmpReferenceDetails: asking => inPart({ response: null, ...referenceOf(asking), employee: undefined }),

  getEmpDetailsForRefAndRep(asking) {
    mustBeHR(asking)
    // Where several employees share an index, the first one found is taken.
    return named(byPFIndex(asking.company, asking.query.PFIndexNo)[0] ?? noRecord())
  },

  submitHRReferenceRequest(asking) {
    mustBeHR(asking)
    const { company, person, body } = asking
    const purpose = purposes.find(({ purposeID }) => purposeID === Number(body.purposeID))?.purposeName
    // For 'Others' the purpose is the text that was typed in, so a blank one is refused below like
    // an unknown id.
    const purposeName = purpose === 'Others' ? body.otherPurpose : purpose
    if (!purposeName || !body.description || !body.referenceDate) decline('The request is not complete.')
    const references = referencesOf(company)
    // Relies on the newest standing first and on the list not being empty: after 702 comes 703.
    // That is why the new reference is put in with unshift.
    const requestNo = references[0]!.requestNo + 1
    const employee = personOf(company, body.employeeCode)
    notify(employee, `Reference ${requestNo}`, 'Please respond to it in Staff relations.', company.now())
    references.unshift({
      requestNo,
      employee,
      initiatorName: nameOf(person),
      purposeName,
      description: body.description,
      referenceDate: `${body.referenceDate}T00:00:00`,
      createdDate: daysAgo(company, 0),
    })
    return { message: `Reference ${requestNo} raised` }
  },

  submitReferenceResponse(asking) {
    const reference = referenceOf(asking)
    // referenceOf also lets HR through, so the employee is compared again here. A second response
    // is refused.
    if (reference.employee !== asking.person || reference.response)
      decline('This request takes no response from you.')
    Object.assign(reference, { response: asking.body.response, responseDate: daysAgo(asking.company, 0) })
    return { message: 'Response submitted' }
  },

  submitReferenceFinalAction(asking) {
    mustBeHR(asking)
    const reference = referenceOf(asking)
    const { finalAction, actionDate, remark } = asking.body
    if (!reference.response || reference.finalAction)
      decline('This request does not wait for a final action.')
    // Days written as year, month and day compare rightly as text; today is allowed. A final
    // action that is 0 or no number is refused, which keeps the stored one truthy.
    if (!Number(finalAction) || !remark || !actionDate || actionDate > todayOf(asking.company))
      decline('A final action needs its date and a remark.')
    Object.assign(reference, {
      finalAction: Number(finalAction),
      actionDate: `${actionDate}T00:00:00`,
      remark,
    })
    return { message: null }
  },
}
