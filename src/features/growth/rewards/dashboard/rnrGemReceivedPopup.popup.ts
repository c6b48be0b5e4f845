/*
 * Draws one sheet from the given record in its options: the badge's picture, name, giver and
 * moment, then its description as the reason, then the certificate. The same record goes to the
 * certificate picture and to the download button in the foot, so both show one and the same badge.
 */
import { html, t, View } from '#frame/view'
import { momentName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { sheet } from '#ui/sheet'
import { badgePicture } from '../badgePicture'
import type { GivenBadge } from '../rewards.server'
import { certificatePicture, downloadButton } from './certificate'

/** A badge that the user was given, with its certificate. */
export default class RnrGemReceivedPopup extends View<{ given: GivenBadge }> {
  override render() {
    const { given } = this.options
    const { badge, giver } = given
    return sheet(this, {
      title: t('Congratulations!'),
      body: html`<div class="d-grid gap-3">
        <div class="item p-0">
          ${badgePicture(badge.image)}
          <span><b>${badge.name} ${t('from')} ${giver.name}</b><small>${momentName(badge.createdDate)}</small></span>
        </div>
        ${facts({ Reason: badge.description })} ${certificatePicture(given)}
      </div>`,
      foot: downloadButton(given, 'btn-primary w-100'),
    })
  }
}
