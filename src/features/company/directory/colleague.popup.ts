/*
 * Shows one directory entry in a sheet, using just what the caller passes in, with links to chat,
 * call or write. Each link appears only where it can lead somewhere.
 */
import { isOwnCode } from '#base/identity'
import { dotted } from '#base/lines'
import { chatAddress, handOver, isChatOffered } from '#features/company/chat/rooms'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import type { DirectoryEntry } from '#ui/directory.server'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { sheet } from '#ui/sheet'

/**
 * The click handler runs before the browser follows the link, so a chat partner is handed over by
 * the time the chat's address opens.
 */
const way = (address: string, sign: TemplateResult, label: string, onClick?: () => void) =>
  html`<a class="btn btn-light flex-fill" href=${address} @click=${onClick}>${sign}${label}</a>`

/** A colleague, and the ways to reach them. */
export default class Colleague extends View<{ colleague: DirectoryEntry }> {
  override render() {
    const { name, code, photo, designation, department, location, bloodGroup, email, mobileNo } =
      this.options.colleague
    // Leaves digits and plus signs for the link, so "+00 123-45" becomes "+0012345"; the facts
    // show the number as it was entered. A text without digits or plus gives no Call link.
    const number = mobileNo.replace(/[^\d+]/g, '')
    const mayChat = isChatOffered() && !isOwnCode(code)
    const partner = { code, name }
    // Signs such as "&" or "?" would otherwise end the address within the link. The "@" is put
    // back, as it belongs there.
    const mailbox = encodeURIComponent(email).replace('%40', '@')
    // With no way to reach the colleague the foot is undefined, not an empty row.
    return sheet(this, {
      title: name || code,
      body: html`
        <div class="item px-0 pt-0">
          ${avatar(name, faceOf(code, photo), 'lg')}
          <span><b>${designation}</b><small>${dotted(code, department)}</small></span>
        </div>
        ${facts(
          { Location: location, 'Blood group': bloodGroup, Mobile: mobileNo, 'E-mail': email },
          { missing: '--', isInPairs: true },
        )}`,
      foot:
        number || email || mayChat
          ? html`<div class="d-flex gap-2">
              ${mayChat ? way(`#${chatAddress(partner)}`, icon('chat-dots'), t('Chat'), () => handOver(partner)) : nothing}
              ${number ? way(`tel:${number}`, icon('telephone'), t('Call')) : nothing}
              ${email ? way(`mailto:${mailbox}`, icon('envelope'), t('E-mail')) : nothing}
            </div>`
          : undefined,
    })
  }
}
