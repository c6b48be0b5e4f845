/*
 * Draws a form's field for one file: a preview or the file's name, the button that opens the
 * chooser, the fault and a hint on types. It keeps no state itself. The chosen file goes out
 * through `onChange` and comes back as `value` when the owner renders again.
 */
import './pensioner.css'
import { guard } from 'lit/directives/guard.js'
import { textMessages } from '#base/texts'
import { chooseFile, photos, photosAndPdfs } from '#device/chosenFiles'
import { html, nothing, t } from '#frame/view'
import { faultText } from '#ui/field'
import { photoAddress } from '#ui/person'

interface FileField {
  id: string
  /** Says what to choose. */
  label: string
  /** A picture is shown; of a proof, which may be a PDF too, only the name. */
  kind: 'picture' | 'proof'
  value: File | undefined
  error?: string
  isRequired?: boolean
  onChange: (file: File | undefined) => void
}

/**
 * Frees the object address once the image has loaded. The picture stays visible without it, while
 * an address that is never revoked keeps the file in memory as long as the document lives.
 */
const release = (event: Event) => URL.revokeObjectURL((event.target as HTMLImageElement).src)

export const largePicture = (address: string, name: string) =>
  html`<img class="pensioner-picture" src=${photoAddress(address)} alt=${name} />`

const preview = (file: File) =>
  html`<img class="pensioner-picture" src=${URL.createObjectURL(file)} alt=${t('Chosen picture')} @load=${release} />`

/** One file that travels with its form. Whoever leaves the chooser without one has chosen none. */
export function fileField({ id, label, kind, value, error, isRequired, onChange }: FileField) {
  const choose = async () =>
    onChange(
      await chooseFile({
        endings: kind === 'picture' ? photos : photosAndPdfs,
        title: textMessages.messageTitle.errorTitle,
      }),
    )
  // `guard` calls `preview` again only when `value` is another file. Without it each render would
  // make a new object address and load the same picture again.
  return html`
    ${value && kind === 'picture' ? guard([value], () => preview(value)) : nothing}
    ${value ? html`<p class="box"><i class="bi bi-paperclip"></i><span class="text-break">${value.name}</span></p>` : nothing}
    <button
      class="btn btn-light"
      id=${id}
      type="button"
      aria-describedby=${error ? `${id}_error` : nothing}
      @click=${choose}
    >
      <span class=${isRequired ? 'is-required' : ''}>${value ? t('Choose another') : label}</span>
    </button>
    ${faultText(error, id)}
    <small>${kind === 'picture' ? t('JPEG or PNG, up to 5 MB') : t('PDF, JPEG or PNG, up to 5 MB')}</small>`
}
