/*
 * Describes the dashboard entry for references, with two lists for HR and one for the employee.
 * The start asks the master data whether the user counts as HR, and the sub-items name that need.
 * All lists make the same card, which tells the popup from which side it was opened.
 */
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { icon } from '#ui/icon'
import { without } from '#ui/typing'
import { caseCard } from '../caseCard'
import { dateText } from '../caseParts'
import type { CaseItem, CaseQuestion } from '../subItem'
import {
  getEmpReferencePendingResponse,
  getHREmpReferenceList,
  getReferenceMasterData,
  type ReferenceRow,
} from './references.server'

export const referenceDateOrder = 'DD-MM-YYYY'

const card = (refDetails: ReferenceRow, side: 'hr' | 'employee') =>
  caseCard(refDetails, {
    values: {
      'Request No.': refDetails.requestNo,
      'Reference date': dateText(refDetails.referenceDate, referenceDateOrder),
      Purpose: refDetails.purposeName,
    },
    open: () => showPopup('referenceRequestPopupView', { refDetails, side }),
  })

const hrList = async (question: CaseQuestion) =>
  (await getHREmpReferenceList(question)).map(row => card(row, 'hr'))

export const refRepresent: CaseItem = {
  title: 'Reference and representation',
  detail: "HR's references and the responses to them",
  icon: icon('envelope-paper'),
  async start() {
    const record = await getReferenceMasterData()
    // Without master data there is no HR part. Otherwise only a first entry with the id 0 rules it
    // out; an empty list doesn't.
    return record && record.reportAppList[0]?.appReportID !== 0 ? ['hr'] : []
  },
  subItems: [
    {
      fieldCode: 'hrReqInitiate',
      title: 'Initiate Request',
      needs: ['hr'],
      leastDigits: () => 3,
      // The number typed in the search, of at least three digits, becomes the employee for whom
      // the form is drawn.
      head: (employeeNumber, onRaised) => view('hrInitiationView', { employeeNumber, onRaised }),
      list: hrList,
    },
    {
      fieldCode: 'empResponse',
      title: 'Responses',
      needs: ['hr'],
      search: { label: 'Search by PF index or number', typing: without(/\D/) },
      list: hrList,
    },
    {
      fieldCode: 'empSubmission',
      title: 'Submissions',
      list: async question =>
        (await getEmpReferencePendingResponse(question)).map(row => card(row, 'employee')),
    },
  ],
}
