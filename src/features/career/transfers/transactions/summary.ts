/*
 * Builds the parts of a transfer order that its popups share: a block for an employee with the
 * transfer's type, dates and positions, and a folded list of attachments. Both are drawn from
 * details that have already been loaded. Only a tap on an attachment goes to the server, for the
 * address from which the file is then saved and opened.
 */
import { dotted } from '#base/lines'
import { textMessages } from '#base/texts'
import { saveAndOpen } from '#device/files'
import { html, nothing, t } from '#frame/view'
import { ask } from '#server/servers'
import { getSasURL } from '#server/storedFiles'
import { attachmentRow } from '#ui/attachments'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { employeeLine, transferBadge } from '../pieces'
import type {
  TransferOrderDetails,
  TransferOrderEmployee,
  TransferOrderTransaction,
} from './transactions.server'

/** Who moves, from where, and to where. */
export const employeeSummary = (
  employee: TransferOrderEmployee,
  transaction: TransferOrderTransaction,
) => html`
  <div class="mb-2">
    <div class="item px-0 pt-0">${employeeLine(employee)} ${transferBadge(transaction)}</div>
    ${facts(
      {
        'Transfer type': t(employee.transType),
        'Office order date': dayText(employee.officeOrderDate),
        'Effective date': dayText(employee.effectiveDate),
        'From position': dotted(employee.positionCode, employee.departmentDesc),
        'To position': dotted(employee.toPositionCode, employee.toPositionDescription, employee.toBranch),
      },
      { isInPairs: true },
    )}
  </div>`

async function downloadAttachment({ fileName, blobPath }: TransferOrderDetails['attachments'][number]) {
  // Without a blobPath the fileName serves as the key, untrimmed, just as the server gave it. An
  // empty answer is turned into a fetch error.
  const address = await ask(
    () => getSasURL(blobPath || fileName),
    found => (found ? undefined : textMessages.messageSubject.dataFetchError),
    {},
  )
  await saveAndOpen({ address, name: fileName.trim() })
}

/**
 * Without attachments there is no fold at all, rather than an empty one.
 */
export const attachmentList = ({ attachments }: TransferOrderDetails) =>
  attachments.length
    ? fold(
        t('Attachments'),
        html`<div class="d-flex flex-column gap-2">
          ${attachments.map(file => attachmentRow({ name: file.fileName.trim(), open: () => downloadAttachment(file) }))}
        </div>`,
      )
    : nothing
