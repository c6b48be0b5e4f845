/*
 * Holds the organs newly ticked on a screen, apart from those already pledged, and takes them
 * through check, declarations and sending. Both the first pledge and later additions use it, each
 * with its own step after saving. Other views learn of the pledge through `pledgeSaved` and the
 * shared donor flag.
 */
import './organPledge.css'
import { live } from 'lit/directives/live.js'
import { textMessages } from '#base/texts'
import { showSecondPopup, tell } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { faultText } from '#ui/field'
import { Form } from '#ui/form'
import { donor, pledgeSaved } from './organPledge.server'
import { isTicked, isWholeBodyPledged, toggleOrgan } from './organs'
import { type Organ, saveOrganDonation } from './organs.server'

const { success } = textMessages.messageTitle

/** The organs that a screen adds to the user's pledge: their choice, the declarations, and the sending. */
export class Pledge {
  readonly #form: Form<{ added: Organ[] }>

  constructor(host: AnyView) {
    const added: Organ[] = []
    this.#form = new Form(host, { added }, ({ added }) => ({
      added: !added.length && 'Please select at least one organ.',
    }))
  }

  /** `onSaved` runs before the thanks are shown. */
  async confirmPledge(onSaved: () => unknown, bloodGroupId: string | null = null) {
    if (!this.#form.check()) return
    // Dismissing the declarations ends the attempt, with the ticks kept.
    if (!(await showSecondPopup('pensionerPledgeConfirmationPopup', { title: t('Please Confirm') }))) return
    // A refusal ends the method here, so the ticks remain for another try and no one is told of a
    // pledge.
    const message = await this.#form.send(({ added }) =>
      saveOrganDonation(
        added.map(({ organId }) => organId),
        bloodGroupId,
      ),
    )
    // Emptied once saved, or the next pledge would send the same organs again.
    this.#form.reset()
    pledgeSaved.tell()
    donor.set({ isEmpDonatedOrgan: true })
    onSaved()
    await tell(message || 'Thank you. Your pledge has been recorded.', success)
  }

  /**
   * Unless told otherwise, only a pledged whole body freezes the list.
   */
  show(organs: Organ[], isFrozen = isWholeBodyPledged(organs)) {
    const { added } = this.#form.values
    const { id, error } = this.#form.mark('added')
    // A tap changes the box before the form knows of it, so `live` compares with the box itself,
    // not with the last rendering.
    return html`<div class="card organ-choice" id=${id} role="group" aria-label=${t('Organs')}>
      ${organs.map(
        organ => html`<label class="item">
          <input
            class="form-check-input"
            id="organ_${organ.organId}"
            type="checkbox"
            .checked=${live(isTicked(organ, added))}
            ?disabled=${isFrozen || organ.hasDonated}
            @change=${() => this.#form.set({ added: toggleOrgan(added, organ) })}
          />
          <span><b>${t(organ.organName)}</b></span>
          ${organ.hasDonated ? badge('success', 'Pledged') : nothing}
        </label>`,
      )}
    </div>
    ${faultText(error, id)}`
  }
}
