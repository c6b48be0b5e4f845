/*
 * Shows the last step of the travel form: notes about what a sponsor covers, the request's
 * contents in boxes, and a place to attach one document. A chosen file is uploaded at once, and
 * its stored name is kept on the request together with the file. When the step is opened again,
 * init puts that document back into the list.
 */
import { roughly } from '#device/chosenFiles'
import { openFile } from '#device/files'
import { html, t } from '#frame/view'
import { Attachments } from '#ui/attachments'
import { facts } from '#ui/facts'
import { showApprovers } from '../approvers'
import { toastMessage } from '../notice'
import { type Box, boxesOf } from './boxes'
import { uploadBulkFiles } from './form.server'
import { sponsoredNotes, sponsoredServices, sponsorWarnings } from './request'
import { stepNote, TravelStep } from './step'

async function uploadFileAPI(file: File) {
  const storedName = await uploadBulkFiles(file)
  toastMessage('success', 'Document uploaded')
  return { file, storedName }
}

/** What the request holds, and a document to go with it. */
export default class SummaryStep extends TravelStep {
  private document: Attachments<{ file: File; storedName: string }> = new Attachments(this, uploadFileAPI, {
    label: t('Attach a document'),
    hint: '',
    photo: false,
    replaces: true,
    // Read when needed, since the limit comes from the configuration in the step's options.
    takes: () => ({ most: roughly(this.configuration.documentLimit) }),
    onChange: () => {
      // After a removal there is no first entry, so this also clears the request's document.
      this.set(this.request, { document: this.document.data[0] })
      // The request keeps it until it is sent.
      this.document.set(this.document.list)
    },
  })

  /**
   * Nothing is entered here that could be wrong, so the check lets the user go on.
   */
  protected faults = () => ({})

  override init() {
    const data = this.request.document
    if (data)
      this.document.set([{ name: data.file.name, data, open: () => openFile(data.file, data.file.name) }])
  }

  private box = ({ title, number, lines }: Box) =>
    this.card([t(title), number].join(' ').trim(), facts(lines, { isInPairs: true }))

  protected content() {
    const { request, configuration } = this
    const sponsored = sponsoredServices(request, configuration)
    // At most one of the sponsor warnings is shown, followed by the note about cabs where those
    // are sponsored too.
    const notes = [...sponsorWarnings(sponsored).slice(0, 1), ...(sponsored.cab ? [sponsoredNotes.cab] : [])]
    return html`
      ${notes.map(stepNote)}
      ${boxesOf(request, configuration).map(this.box)} ${this.document.show()}
      <button class="btn btn-light" type="button" @click=${() => showApprovers()}>
        <i class="bi bi-people"></i>${t('Approver details')}
      </button>`
  }
}
