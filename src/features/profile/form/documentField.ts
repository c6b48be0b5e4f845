/*
 * Draws documents in three ways: a stored one to look at, one that the company keeps, and a form
 * field that takes an upload. The first and the last leave the work to `ProfileDocuments`, while a
 * kept one is fetched by the caller's `take`. Both ways note the phone's copies in the map from
 * `localCopies`. The field holds no state: it reports a name through `onChange` and draws whatever
 * `value` it is given next.
 */
import { openFile, saveAndOpen, saveDocument } from '#device/files'
import { html, nothing, t } from '#frame/view'
import { faultText } from '#ui/field'
import { tooltip } from '../notice'
import { keepCopy, localCopies, type ProfileDocuments } from './documents'

interface DocumentField {
  id: string
  label: string
  /** The stored document's name. */
  value: string
  error?: string
  isRequired?: boolean
  isDisabled?: boolean
  /**
   * Gets the stored name after an upload and an empty string after an agreed removal; it isn't
   * called when the user backs out.
   */
  onChange: (name: string) => void
}

/** A stored document to look at; `after` stands at its end. */
export const profileDocument = (
  documents: ProfileDocuments,
  label: string,
  name: string,
  after?: unknown,
) => html`
  <div class="box flex-wrap ${after ? 'pe-1' : ''}" role="group" aria-label=${label}>
    <i class="bi bi-file-earmark-text"></i>
    <span class="py-2" style="flex: 1 1 9rem">${label}</span>
    <span class="d-flex gap-2 ms-auto">
      <button class="btn btn-link btn-sm px-0" type="button" @click=${() => documents.viewDocument(name)}>
        ${t('View Document')}
      </button>
      ${after}
    </span>
  </div>`

/**
 * A document that the company keeps, to save or to look at. `take` saves it, and gives where it lies then; the phone's
 * copy is known by `key` from then on.
 */
export function keptDocument(
  name: string,
  key: string,
  take: (save: typeof saveDocument) => Promise<string | undefined>,
) {
  // The map is taken before the wait, so the path lands in the one that the download began with,
  // even if the session's map has been replaced meanwhile. A known copy isn't looked up here, so
  // the download button fetches anew.
  const download = async (save: typeof saveDocument) => {
    const copies = localCopies()
    const path = await take(save)
    if (path) keepCopy(copies, key, path)
    return path
  }
  // A known copy opens without calling `take`. Otherwise the file is saved, noted under `key` and
  // then opened here; without a path nothing opens, and the next press tries again.
  const view = async () => {
    const path = localCopies()[key] ?? (await download(saveDocument))
    if (path) await openFile(path, name)
  }
  return html`<div class="box flex-wrap pe-1">
    <i class="bi bi-file-earmark-text"></i>
    <span class="py-2" style="flex: 1 1 9rem">${name}</span>
    <span class="d-flex gap-2 ms-auto">
      <button class="btn btn-icon" data-word=${t('Download')} aria-label="${t('Download')} ${name}" @click=${() => download(saveAndOpen)}>
        <i class="bi bi-download"></i>
      </button>
      <button class="btn btn-icon" data-word=${t('View')} aria-label="${t('View')} ${name}" @click=${view}>
        <i class="bi bi-eye"></i>
      </button>
    </span>
  </div>`
}

/** A field for one document, which is uploaded as soon as it is chosen. */
export function documentField(documents: ProfileDocuments, options: DocumentField) {
  const { id, label, value, error, isRequired, isDisabled, onChange } = options
  const attach = async () => {
    const name = await documents.uploadDocument()
    if (name) onChange(name)
  }
  // `closeDocument` asks and forgets the phone's copy; the field itself is emptied by
  // `onChange('')`.
  const remove = async () => {
    if (await documents.closeDocument(value)) onChange('')
  }
  const removeButton = html`
    <button class="btn btn-icon" type="button" data-word=${t('Remove')} aria-label="${t('Remove')} ${label}" @click=${remove}>
      <i class="bi bi-x-lg"></i>
    </button>`
  // A disabled field shows its document without the remove button, and when empty it shows
  // nothing, not even its error.
  if (isDisabled) return value ? profileDocument(documents, label, value) : nothing
  return html`<div>
    ${
      value
        ? profileDocument(documents, label, value, removeButton)
        : html`<div class="d-flex align-items-center">
            <button
              class="form-control d-flex align-items-center gap-2 text-start ${error ? 'is-invalid' : ''}"
              id=${id}
              type="button"
              @click=${attach}
            >
              <i class="bi bi-paperclip"></i><span class=${isRequired ? 'is-required' : ''}>${t('Attach')}: ${label}</span>
            </button>
            ${tooltip(t('documents'), documents.hint)}
          </div>`
    }
    ${faultText(error, id)}
  </div>`
}
