import { dotted } from '#base/lines'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { badge, type Tone } from '#ui/badge'
import { avatar, faceOf } from '#ui/person'
import { approved, rejected, type TransferOrderTransaction } from './transactions/transactions.server'

interface Employee {
  name: string
  employeeCode: string
  employeephoto: string
  positionDescription: string
}

/** Somebody in an `.item` or a row, with whatever else is said under their name. */
export const employeeLine = (
  { name, employeeCode, employeephoto, positionDescription }: Employee,
  more: unknown = nothing,
): TemplateResult => html`
  ${avatar(name, faceOf(employeeCode, employeephoto))}
  <span><b>${name || employeeCode || '-'}</b><small>${dotted(employeeCode, positionDescription)}</small>${more}</span>`

/** A list's title. It may break after a slash, and one has two words written as one. */
export const listTitle = (title: string) =>
  t(title)
    .replaceAll('/', '/\u200b')
    .replace(/[a-z](?=[A-Z])/g, '$& ')

const tones: Record<number, Tone> = { [approved]: 'success', [rejected]: 'danger' }

/** What was recommended has the status of what is approved, and may still be pending. */
const toneOf = ({ statusID, statusType }: TransferOrderTransaction) =>
  (!/^pending/i.test(statusType) && tones[statusID]) || 'warning'

export const transferBadge = (transaction: TransferOrderTransaction) =>
  transaction.statusType ? badge(toneOf(transaction), transaction.statusType) : nothing
