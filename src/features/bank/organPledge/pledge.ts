import './organPledge.css'
import { live } from 'lit/directives/live.js'
import { textMessages } from '#base/texts'
import { showSecondPopup, tell } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { donor, pledgeSaved } from './organPledge.server'
import { isTicked, isWholeBodyPledged, toggleOrgan } from './organs'
import { type Organ, saveOrganDonation } from './organs.server'

const { success } = textMessages.messageTitle

/** The organs that a screen adds to the user's pledge: their choice, the declarations, and the sending. */
export class Pledge {
  #added: Organ[] = []
  readonly #host: AnyView

  constructor(host: AnyView) {
    this.#host = host
  }

  #set(added: Organ[]) {
    this.#added = added
    this.#host.requestUpdate()
  }

  /** `onSaved` runs before the thanks are shown. */
  async confirmPledge(onSaved: () => unknown, bloodGroupId: string | null = null) {
    if (!this.#added.length) return tell('Please select at least one organ.')
    if (!(await showSecondPopup('pensionerPledgeConfirmationPopup', { title: t('Please Confirm') }))) return
    const { message } = await saveOrganDonation(
      this.#added.map(({ organId }) => organId),
      bloodGroupId,
    )
    this.#set([])
    pledgeSaved.tell()
    donor.set({ isEmpDonatedOrgan: true })
    onSaved()
    await tell(message || 'Thank you. Your pledge has been recorded.', success)
  }

  show(organs: Organ[], isFrozen = isWholeBodyPledged(organs)) {
    return html`<div class="card organ-choice" role="group" aria-label=${t('Organs')}>
      ${organs.map(
        organ => html`<label class="item">
          <input
            class="form-check-input"
            type="checkbox"
            .checked=${live(isTicked(organ, this.#added))}
            ?disabled=${isFrozen || organ.hasDonated}
            @change=${() => this.#set(toggleOrgan(this.#added, organ))}
          />
          <span><b>${t(organ.organName)}</b></span>
          ${organ.hasDonated ? badge('success', 'Pledged') : nothing}
        </label>`,
      )}
    </div>`
  }
}
