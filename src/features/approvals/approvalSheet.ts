import { joinNames } from '#base/lines'
import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'
import { isSentBefore, isToLook } from '#server/errors'
import { fold } from '#ui/fold'
import { mailText } from '#ui/mailText'
import { avatar, faceOf, nameAndCode } from '#ui/person'
import { sendAll } from '#ui/sending'
import { sheet } from '#ui/sheet'
import type { Fetched } from '#ui/states'
import type { Approver } from './approvals.server'
import { askAndCancel, canCancel } from './cancel'
import { approve, askAndReject, isBeingDecided } from './decide'
import { type ApprovalRecord, otherConcerned, requestText } from './record'
import { requestBadge } from './requestBadge'

interface RequestSheet {
  title: string
  record: ApprovalRecord
  body: TemplateResult
}

interface ApprovalSheet extends RequestSheet {
  /** What the buttons do, in place of the plain decision. True closes the sheet: the request is decided. */
  approve?: () => Promise<boolean>
  reject?: () => Promise<boolean>
  /** Given where the request can be returned to whoever asked. */
  sendBack?: { label: string; run: () => Promise<boolean> }
  /** False where the request can't be rejected. */
  rejectLabel?: string | false
  /** Off while the details aren't shown: nobody decides on what they can't see. */
  canDecide?: boolean
  /** Off while something is still to be done before an approval. */
  canApprove?: boolean
  /**
   * What one approves by beside the details, such as a balance. An approval waits until what was refused or has failed
   * there is asked for once more; what doesn't come then either may never come, and holds nobody up.
   */
  grounds?: Fetched<unknown>[]
  /** What else can be done, above the buttons that decide. */
  more?: TemplateResult
}

function decisionButtons(view: AnyView, options: ApprovalSheet) {
  const { record, sendBack, rejectLabel = t('Reject'), canDecide = true, grounds = [] } = options
  const isOpen = canDecide && !isBeingDecided(record)
  const canApprove = options.canApprove !== false && !grounds.some(({ misses }) => misses === 1)
  const close = (decide: () => Promise<boolean>) => async () => {
    try {
      if (await decide()) view.close(true)
    } catch (error) {
      // The list below tells what has become of it.
      if (isToLook(error) || isSentBefore(error)) view.close()
      throw error
    }
  }
  const other = (label: string, decide: () => Promise<boolean>) =>
    html`<button class="btn btn-light px-3 flex-fill" ?disabled=${!isOpen} @click=${close(decide)}>${label}</button>`
  const reject = options.reject ?? (() => askAndReject(record))
  const confirm = () => sendAll(view, () => options.approve?.() ?? approve(record))
  return html`<div class="d-flex flex-wrap gap-2">
    ${sendBack ? other(sendBack.label, sendBack.run) : nothing} ${rejectLabel ? other(rejectLabel, reject) : nothing}
    <button class="btn btn-primary px-3 flex-fill" ?disabled=${!isOpen || !canApprove} @click=${close(confirm)}>
      ${t('Approve')}
    </button>
  </div>`
}

/** The dialog of a request: who asks, the details, and the buttons that decide on it while it is pending. */
export function approvalSheet(view: AnyView, options: ApprovalSheet): TemplateResult {
  const { title, record, body, more } = options
  return sheet(view, {
    title,
    body: html`
      <div class="item px-0 pt-0">
        ${avatar(record.name, faceOf(record.employeeCode, record.employeePhoto))}
        <span>${nameAndCode(record.name, record.employeeCode)}<small>${requestText(record)}</small></span>
      </div>
      ${body}`,
    foot: record.approvalStatusString === 'Pending' ? html`${more}${decisionButtons(view, options)}` : more,
  })
}

/** The same for whoever asked, who may take the request back. */
export const ownSheet = (view: AnyView, { title, record, body }: RequestSheet): TemplateResult =>
  sheet(view, {
    title,
    body: html`
      <div class="item px-0 pt-0"><span><b>${requestText(record)}</b>${otherConcerned(record) ? html`<small>${otherConcerned(record)}</small>` : nothing}</span>${requestBadge(record)}</div>
      ${body}`,
    foot: canCancel(record)
      ? html`<button
          class="btn btn-light w-100"
          @click=${async () => {
            if (await askAndCancel(record)) view.close()
          }}
        >
          ${t('Cancel request')}
        </button>`
      : undefined,
  })

/** What somebody wrote, under its own heading. */
export const noteSection = (title: string, text?: string) =>
  text ? fold(title, html`<p class="mb-0">${text}</p>`) : nothing

const nameOf = ({ FirstName, MiddleName, LastName }: Approver) => joinNames(FirstName, MiddleName, LastName)

const approverRow = (approver: Approver, missing: string) => html`
  <li class="list-group-item px-0">
    ${avatar(nameOf(approver), approver.EmployeePhoto)}
    <span>
      <b>${joinNames(approver.Salutation, nameOf(approver))}</b>
      ${Object.entries({
        'E-mail': approver.Email,
        Mobile: approver.MobileNo,
        Landline: approver.LandlineNumber,
      })
        .map(([name, line]) => line || (missing && `${t(name)}: ${missing}`))
        .map(line => line && html`<small>${mailText(line)}</small>`)}
    </span>
    ${approver.Status ? html`<small>${t(approver.Status)}</small>` : nothing}
  </li>`

/** Who decides on a request. `missing` stands for what isn't known of them. */
export const approverList = (approvers: Fetched<Approver[]>, missing: string) =>
  fold(
    t('Approver'),
    approvers.show(
      all => html`<ul class="list-group">${all.map(approver => approverRow(approver, missing))}</ul>`,
      {
        empty: { title: t('No approver data exist.') },
      },
    ),
  )
