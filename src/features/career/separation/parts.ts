/*
 * Holds the pieces of display that the separation pages share: the alert, the state for a record
 * that did not load, and the parts about the employee and the approvers. Those parts are plain
 * functions of the loaded details and keep nothing between calls, so a page calls them again
 * whenever it draws.
 */
import { dotted } from '#base/lines'
import { textMessages } from '#base/texts'
import { alert } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { dayText } from '#ui/dayName'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import { type Fetched, failedState } from '#ui/states'
import type { SeparationDetails } from './separation.server'

/**
 * The title is translated here but the message is not, so callers pass it ready to show. The
 * result of `alert` is handed back, and the date check uses it to decide whether to take the day
 * that the server offers.
 */
export const showAlertDialog = (message: string, title: string = textMessages.messageTitle.ohSnapTitle) =>
  alert({ title: t(title), message })

/** In the place of a record that the reply doesn't hold. */
export const unknownSeparation = ({ error, load }: Pick<Fetched<SeparationDetails>, 'error' | 'load'>) =>
  failedState(error, load, t('The separation did not load'))

/** Whose separation it is, and where it stands. */
export const employeeRow = ({ basicDetail: person, fieldData }: SeparationDetails) => html`
  <div class="item">
    ${avatar(person.employeeName, faceOf(person.employeeCode, person.employeePhoto))}
    <span><b>${person.employeeName}</b><small>${dotted(person.employeeCode, person.designation)}</small></span>
    ${decisionBadge(fieldData.status)}
  </div>`

/**
 * The keys are the labels in English, not yet translated at this point.
 */
export const employeeFacts = ({ basicDetail: person }: SeparationDetails) => ({
  Department: person.department,
  Location: person.location,
  'Date of joining': dayText(person.dateOfJoining),
  'Reporting manager': person.reportingManager,
})

/**
 * Approvers stand in the order of `workFlow`. With none, the whole section is left out rather than
 * shown as a title over an empty list.
 */
export const approvalPanel = ({ workFlow }: SeparationDetails) =>
  workFlow.length
    ? section(
        { title: t('Approval path') },
        html`<ol class="list-group">
          ${workFlow.map(
            ({
              approverCode,
              approverPhoto,
              approverName,
              designation,
              status,
            }) => html`<li class="list-group-item">
              ${avatar(approverName, faceOf(approverCode, approverPhoto))}
              <span><b>${approverName}</b><small>${designation}</small></span>
              ${decisionBadge(status)}
            </li>`,
          )}
        </ol>`,
      )
    : nothing
