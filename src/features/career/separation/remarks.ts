import { dotted } from '#base/lines'
import { type AnyView, html, nothing, t } from '#frame/view'
import { momentName } from '#ui/dayName'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import { letterControl } from './letters'
import type { SeparationDetails, TransactionLog } from './separation.server'

/** The letter and the waiver that came with a step. */
export const filesOf = (log: TransactionLog) =>
  [
    { label: t('Letter'), name: log.letterUploaded, address: log.letterUploadedUrl },
    { label: t('Waiver'), name: log.waiveOfAttachmentUpload, address: log.waiveOfAttachmentUploadUrl },
  ].filter(({ name, address }) => name && address)

/** What has been written so far, by the employee and by those who decided, with the letters that came with it. */
export function remarksPanel(host: AnyView, { transactionLogs, fieldData }: SeparationDetails) {
  const steps = transactionLogs.filter(({ remarks }) => remarks.trim())
  if (!steps.length) return nothing
  // The separation's own letters stand above.
  const own = Object.values(fieldData.values)
  return section(
    { title: t('Remarks so far') },
    html`<ul class="list-group">
      ${steps.map(log => {
        const { action, actionBy, actionByCode, actionDate, remarks } = log
        const files = filesOf(log).filter(({ address }) => !own.includes(address))
        return html`<li class="list-group-item align-items-start">
          ${avatar(actionBy, faceOf(actionByCode))}
          <span>
            <b>${actionBy}</b><small>${dotted(action, momentName(actionDate))}</small><span class="text-break">${remarks}</span>
            ${files.map(file => html`<span class="d-block mt-2">${letterControl(host, file.label, file)}</span>`)}
          </span>
        </li>`
      })}
    </ul>`,
  )
}
