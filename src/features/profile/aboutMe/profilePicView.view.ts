/*
 * Lists the picture fields of one section, each with its present photo and, where a change is
 * possible, an upload button. The field configuration and the stored record load together, and
 * render() builds the rows from both. An upload runs through the page's ProfilePicture, which also
 * knows whether a picture waits for approval. The address of a joining photo sent from here stays
 * in this view, since that kind has no pending state.
 */
import { getEmployeeName } from '#base/identity'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { html, nothing, state, t, View } from '#frame/view'
import { oneOf } from '#server/read'
import { badge } from '#ui/badge'
import { avatar } from '#ui/person'
import { Fetched } from '#ui/states'
import { getAboutMeDetails } from '../form/section.server'
import { noDataState } from '../openTab'
import { type ApproverRow, getEDFieldConfig, type ProfileConfiguration } from '../profile.server'
import type { SectionOptions } from '../sectionPage'
import { aboutMeTab } from './personalInfomation'
import type { ProfilePicture } from './picture'
import { type PictureKind, pictureKinds } from './picture.server'
import { pictureWay } from './sendPicture'

interface Options extends SectionOptions {
  picture: ProfilePicture
  /** Of the whole tab; none until they have come. */
  approverRows?: ApproverRow[]
}

const kindOf = oneOf(...pictureKinds)

/** The section of the employee's pictures. */
export default class ProfilePicView extends View<Options> {
  /** The bank joining photo that was sent from here; it isn't changed a second time. */
  @state() private bankJoiningPic?: string

  private content = new Fetched(this, async () => {
    const { sectionId } = this.options.section
    const [configuration, [record]] = await Promise.all([
      getEDFieldConfig(aboutMeTab, sectionId),
      getAboutMeDetails(aboutMeTab, sectionId),
    ])
    return { configuration, joiningPhoto: record?.values.bankjoiningphoto }
  })

  private async change(kind: PictureKind, configuration: ProfileConfiguration) {
    const { picture, approverRows, onSaved } = this.options
    // The button is disabled until the approver rows have come, which is what lets the `!` hold.
    const address = await picture.uploadPicHandler(kind, pictureWay(configuration, approverRows!))
    // No address comes back when the user gives up or the file is too large; the upload button
    // then stays for another try.
    if (kind === 'BankJoiningPhoto') this.bankJoiningPic = address
    onSaved?.()
  }

  override render() {
    return this.content.show(({ configuration, joiningPhoto }) => {
      const rows = configuration.fields.flatMap(({ fieldCode, fieldName, viewFlag }) => {
        const kind = kindOf(fieldCode)
        // A field that is no known picture kind, or that may not be viewed, gives an empty list,
        // which flatMap drops.
        if (!kind || !viewFlag) return []
        // change() doesn't load the content again, so a joining photo just sent has to win over
        // the loaded one.
        const photo =
          kind === 'BankJoiningPhoto' ? (this.bankJoiningPic ?? joiningPhoto) : user?.EmployeePhoto
        return html`<li class="list-group-item">
          ${avatar(getEmployeeName(), photo, 'lg')}
          <span><b>${t(fieldName)}</b><small>${t('Up to 1 MB')}</small></span>
          ${this.control(kind, t(fieldName), configuration)}
        </li>`
      })
      return rows.length ? html`<ul class="list-group">${rows}</ul>` : noDataState()
    })
  }

  private control(kind: PictureKind, name: string, configuration: ProfileConfiguration) {
    const { picture, approverRows } = this.options
    const isJoiningPhoto = kind === 'BankJoiningPhoto'
    // A waiting picture blocks the other kinds but not the joining photo, the same exception that
    // ProfilePicture makes in its own check.
    if (sessionVars.viewProfile || (isJoiningPhoto && this.bankJoiningPic)) return nothing
    if (picture.isPending && !isJoiningPhoto) return badge('warning', 'Pending for approval')
    return html`<button
      class="btn btn-light btn-sm"
      aria-label="${t('Upload')} ${name}"
      ?disabled=${!approverRows || picture.isChecking}
      @click=${() => this.change(kind, configuration)}
    >
      ${t('Upload')}
    </button>`
  }
}
