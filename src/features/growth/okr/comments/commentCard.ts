/*
 * Draws one comment as a card: who wrote it and when, its text if there is one, and a row for each
 * attached file. The card keeps no state of its own. A tap on a bin calls the remove function that
 * the caller passed in, with either a commentId or an attachmentId, and what follows is left to
 * that function.
 */
import { isOwnCode } from '#base/identity'
import { lines } from '#base/lines'
import { saveAndOpen } from '#device/files'
import { html, nothing, t } from '#frame/view'
import { momentName } from '#ui/dayName'
import { avatar, faceOf } from '#ui/person'
import { downloadOf } from '#ui/storedAttachment'
import type { Deleted, OkrAttachment, OkrComment } from './comments.server'

type Delete = (deleted: Deleted) => unknown

const deleteButton = (label: string, onClick: () => unknown) =>
  html`<button class="btn btn-icon" aria-label=${label} @click=${onClick}><i class="bi bi-trash"></i></button>`

function fileRow({ attachmentId, fileName, fileUrl }: OkrAttachment, onDelete?: Delete) {
  // The same fallback serves the row's text, its spoken labels and the name the file is saved
  // under, so a file with an empty name still has one.
  const name = fileName || t('Attachment')
  return html`<div class="box ${onDelete ? 'pe-0' : ''}">
    <button
      class="btn btn-link flex-fill justify-content-start text-truncate"
      aria-label=${downloadOf(name)}
      @click=${() => saveAndOpen({ address: fileUrl, name })}
    >
      <i class="bi bi-download"></i><span class="text-truncate">${name}</span>
    </button>
    ${onDelete ? deleteButton(`${t('Delete')} ${name}`, () => onDelete({ attachmentId })) : nothing}
  </div>`
}

/** Only its author can delete a comment or its files. */
export function commentCard(shown: OkrComment, remove: Delete) {
  const { commentId, comment, employeeCode, employeeName, employeePhoto, createdOn, attachments } = shown
  // Undefined for a comment by somebody else, which hides the comment's bin and those of its files
  // together, as fileRow draws a bin only when it is given a handler.
  const onDelete = isOwnCode(employeeCode) ? remove : undefined
  return html`<article class="card">
    <div class="item">
      ${avatar(employeeName, faceOf(employeeCode, employeePhoto), 'sm')}
      <span><b>${employeeName}</b><small>${momentName(createdOn)}</small></span>
      ${onDelete ? deleteButton(t('Delete comment'), () => onDelete({ commentId })) : nothing}
    </div>
    <div class="stack px-3 pb-3">
      ${comment ? html`<p class="m-0">${lines(comment)}</p>` : nothing}
      ${attachments.map(file => fileRow(file, onDelete))}
    </div>
  </article>`
}
