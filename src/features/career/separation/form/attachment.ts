/*
 * Joins the shared attachment control to the upload for separations. separationFile makes an
 * attachment whose uploads turn into letters with the name and address from the server's answer,
 * and attachmentField draws such an attachment under its label.
 */
import { type AnyView, html, t } from '#frame/view'
import { aborted, somethingWrong } from '#server/errors'
import { Attachments } from '#ui/attachments'
import { type SeparationLetter, viewLetterUpload } from '../letters'
import { showAlertDialog } from '../parts'
import { uploadImageResignation } from './forms.server'

interface Options {
  /** The file that the record holds already. */
  stored?: SeparationLetter
  /**
   * Leaves newly uploaded files without a handler to open them; a stored file keeps its own.
   */
  replaces?: boolean
  isManagerRevokeApproval?: boolean
}

/** One file of a form. It is stored as soon as it is chosen, and the form sends its name. */
export function separationFile(host: AnyView, employeeCode: string, options: Options = {}) {
  const { stored, replaces, isManagerRevokeApproval } = options
  const imageUpload = async (file: File): Promise<SeparationLetter> => {
    const { code, data, message } = await uploadImageResignation(employeeCode, file, isManagerRevokeApproval)
    // Both are needed: a code of 1 without data counts as a refusal too.
    if (code === 1 && data) return { name: data.fileName, address: data.blobPath }
    await showAlertDialog(message || t(somethingWrong))
    // Throwing keeps a refused file from passing as a letter. It comes after the dialog, so the
    // server's message is shown first.
    throw aborted()
  }
  const attachment = new Attachments(host, imageUpload, {
    replaces,
    open: replaces ? undefined : viewLetterUpload,
  })
  // The stored file enters the list without an upload. A mandatory file field is thereby already
  // satisfied, as the form only counts the list.
  if (stored) attachment.set([{ name: stored.name, data: stored, open: () => viewLetterUpload(stored) }])
  return attachment
}

type Shown = Parameters<Attachments<SeparationLetter>['show']>[0]

export const attachmentField = (
  label: string,
  attachment: Attachments<SeparationLetter>,
  { isRequired, ...shown }: Shown = {},
) => html`
  <div role="group" aria-label=${label}>
    <small class="d-block mb-1 ${isRequired ? 'is-required' : ''}">${label}</small>${attachment.show(shown)}
  </div>`
