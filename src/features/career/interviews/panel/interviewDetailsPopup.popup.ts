/*
 * Shows one scheduled interview in a sheet, with the candidate's papers and the way to the panel's
 * members. The interview and the user's roles come in as options. For a user with both roles the
 * panel is asked for its chairman, and render passes the answer through roleOnPanel to choose the
 * bio-data button.
 */
import { getEmployeeCode } from '#base/identity'
import { inOneLine } from '#base/lines'
import { saveAndOpen } from '#device/files'
import { alert, showSecondPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { attachmentRow } from '#ui/attachments'
import { dayName } from '#ui/dayName'
import { fileNameIn, viewDocument } from '#ui/documents'
import { facts } from '#ui/facts'
import { avatar, faceOf } from '#ui/person'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import {
  candidateFileAddress,
  getDocuments,
  getMemberByPanelId,
  getSurveyEmployeeResponse,
  type Scheduled,
} from './panel.server'
import { type PanelRoles, roleOnPanel } from './roles'

/**
 * The keys are the roles that roleOnPanel gives. The role decides the label and the saved name
 * here, but not the address.
 */
const bioData = {
  member: { label: 'Bio-data', name: 'BioData.pdf' },
  chairman: { label: 'Bio-data with PAF grade report', name: 'BioData_PAF.pdf' },
}

/** The address tells the file's type; the name that the list shows may have no ending. */
const attached = ({ fileName, filePath }: Scheduled['attachments'][number]) =>
  attachmentRow({ name: fileName || fileNameIn(filePath), open: () => viewDocument(filePath) })

/** A scheduled interview, and the papers of its candidate that the user may take. */
export default class InterviewDetailsPopup extends View<{ interview: Scheduled; roles: PanelRoles }> {
  /**
   * Stays undefined for a user with one role, as roleOnPanel then needs no chairman. A panel
   * without a chairman falls back to a string and not to undefined, because undefined would mean
   * that the answer isn't known yet and would hold the button back.
   */
  private chairman = new Fetched(this, async () => {
    const { interview, roles } = this.options
    if (roles.isChairman && roles.isMember)
      return (await getMemberByPanelId(interview.penalId)).chairManEmpCodes[0]?.employeeCode ?? ''
  })

  /**
   * The survey response gives the document's name, and getDocuments turns that into an address.
   * Without a name the second request is skipped, and a gap at either step ends in the same
   * message.
   */
  private showHighlights = async () => {
    const name = await getSurveyEmployeeResponse(this.options.interview)
    const address = name && (await getDocuments(name))
    await (address ? viewDocument(address, name) : alert({ message: t('File not found') }))
  }

  /**
   * Opens as a second popup, so the interview stays open beneath it. The interview's penalId is
   * passed under the name panelId, which that popup reads.
   */
  private showMembers = () => {
    const { penalId: panelId, panelName } = this.options.interview
    return showSecondPopup('memberListPopup', { panelId, panelName })
  }

  override render() {
    const { candidateName, candidateEmpCode, panelName, grade, venue, attachments, ...when } =
      this.options.interview
    return sheet(this, {
      title: t('Interview details'),
      body: html`<div class="form">
        <div class="item p-0">
          ${avatar(candidateName, faceOf(candidateEmpCode), 'lg')}
          <span><b>${candidateName}</b><small>${t('PF Index')} - ${candidateEmpCode}</small></span>
        </div>
        ${facts(
          {
            When: inOneLine(dayName(when.interviewDate), when.interviewTime),
            Venue: venue,
            Panel: panelName,
            Grade: grade,
          },
          { isInPairs: true },
        )}
        ${attachments.map(attached)} ${failedLine(this.chairman, t('Your role on this panel did not load'))}
      </div>`,
      foot: html`<div class="stack">
        <button class="btn btn-light" @click=${this.showMembers}>${t('Panel members')}</button>
        <button class="btn btn-light" @click=${this.showHighlights}>${t('Performance highlights')}</button>
        ${this.bioDataButton()}
      </div>`,
    })
  }

  /**
   * With both roles there is no button until the chairman's code has come, so the user isn't
   * offered the wrong paper. If that request fails the button stays away, and the line in the body
   * tells why.
   */
  private bioDataButton() {
    const { interview, roles } = this.options
    const role = roleOnPanel(roles, getEmployeeCode(), this.chairman.value)
    if (!role) return nothing
    const { label, name } = bioData[role]
    const download = () => saveAndOpen({ address: candidateFileAddress(interview), name, hasToken: true })
    return html`<button class="btn btn-primary" @click=${download}><i class="bi bi-download"></i>${t(label)}</button>`
  }
}
