/*
 * Reads the approvers of a transfer and shows them as cards in a list folded under a title. An
 * undefined list counts as empty, and then nothing is rendered, not even the title.
 */
import { html, nothing, type TemplateResult } from '#frame/view'
import { type Read, record, rowsWith, text } from '#server/read'
import { fold } from '#ui/fold'
import { mailText } from '#ui/mailText'
import { avatar } from '#ui/person'

export const transferApprovers = rowsWith(
  'approverName',
  record({ approverName: text, positionDescription: text, email: text, employeephoto: text }),
)
/**
 * Taken from the reader, so a field added to the record reaches the card's type by itself.
 */
export type PositionTransferApprover = Read<typeof transferApprovers>[number]

const approverCard = ({
  approverName,
  positionDescription,
  email,
  employeephoto,
}: PositionTransferApprover): TemplateResult => html`
  <li class="list-group-item px-0">
    ${avatar(approverName, employeephoto)}
    <span><b>${approverName}</b><small>${positionDescription}</small><small>${mailText(email)}</small></span>
  </li>`

/** Those who decide on a transfer; nothing where nobody does. */
export const approverCards = (title: string, all: PositionTransferApprover[] = []) =>
  all.length
    ? fold(title, html`<ul class="list-group" aria-label=${title}>${all.map(approverCard)}</ul>`)
    : nothing
