/*
 * Shows the organs with the blood group and the emergency contact, either to take a first pledge
 * or to display an existing one. The organs come ready from the opener, while the blood group is
 * fetched here and may be replaced in a second sheet. That choice lives only in this sheet until
 * it is sent with the pledge.
 */
import { navigate } from '#frame/pages'
import { showSecondPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { Form } from '#ui/form'
import type { Master } from '#ui/masterList'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { detailRow } from './detailRow'
import { donor } from './organPledge.server'
import { isWholeBodyPledged } from './organs'
import { getOwnBloodGroup, type Organ } from './organs.server'
import { Pledge } from './pledge'

/** Takes a first pledge. A donor sees the pledge as it stands. */
export default class PledgePopup extends View<{ organs: Organ[] }> {
  private chosen = new Form(this, { bloodGroup: undefined as Master | undefined })
  private ownBloodGroup = new Fetched(this, getOwnBloodGroup)
  private pledge = new Pledge(this)
  /**
   * Settled when the sheet is created. A successful pledge sets the shared flag just before
   * closing, and the sheet must not turn into the frozen one at that moment.
   */
  private readonly isFrozen = !!donor.value.isEmpDonatedOrgan

  private get bloodGroup() {
    // The user's choice goes before the profile, even if the profile arrives later.
    return this.chosen.values.bloodGroup ?? this.ownBloodGroup.value
  }

  private openEditBloodGroup = async () => {
    const bloodGroup = await showSecondPopup('pensionerEditBloodGroup', { bloodGroup: this.bloodGroup })
    // A cancelled editor gives nothing, and the earlier choice stays.
    if (bloodGroup) this.chosen.set({ bloodGroup })
  }

  /**
   * With no blood group known, the pledge is still sent, with null in its place.
   */
  private confirmPledge = () => this.pledge.confirmPledge(() => this.close(), this.bloodGroup?.value)

  override render() {
    const { isFrozen } = this
    const bloodGroup = this.bloodGroup?.label ?? (this.ownBloodGroup.isLoading ? t('Loading') : '')
    return sheet(this, {
      title: isFrozen ? t('Your pledge') : t('Pledge your organs'),
      body: html`<div class="form">
        ${this.pledge.show(this.options.organs, isFrozen)}
        ${this.bloodGroup ? nothing : failedLine(this.ownBloodGroup, t('Your blood group did not load'))}
        ${detailRow(t('Blood group'), bloodGroup, isFrozen ? undefined : this.openEditBloodGroup)}
        ${view('pledgeContact')}
      </div>`,
      foot: this.foot(),
    })
  }

  private foot() {
    if (!this.isFrozen)
      return html`<button class="btn btn-primary w-100" @click=${this.confirmPledge}>${t('Pledge')}</button>`
    // Nothing can be added to a whole body, so the sheet has no foot.
    if (isWholeBodyPledged(this.options.organs)) return
    return html`<button class="btn btn-primary w-100" @click=${() => navigate('pensionerOrganDonationLayout')}>
      ${t('Add organs')}
    </button>`
  }
}
