/*
 * Lets a donor tick further organs on a full page and pledge them. The organs come with the
 * earlier pledge marked, `Pledge` keeps the new ticks, and after saving the list is fetched again
 * so that the new organs return as pledged.
 */
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { Fetched } from '#ui/states'
import { donor, getOrganDonationStatus } from './organPledge.server'
import { isWholeBodyPledged } from './organs'
import { getAlreadyDonatedOrgansList, getOrganList } from './organs.server'
import { Pledge } from './pledge'

async function getOwnOrgans() {
  // The answer decides which list is fetched, so an unknown flag is settled first.
  if (donor.value.isEmpDonatedOrgan === undefined) await getOrganDonationStatus()
  return donor.value.isEmpDonatedOrgan ? getAlreadyDonatedOrgansList() : getOrganList()
}

/** Where a donor adds organs to the pledge. */
export default class PledgePage extends View {
  private organs = new Fetched(this, getOwnOrgans)
  private pledge = new Pledge(this)

  private confirmPledge = () => this.pledge.confirmPledge(this.organs.loadAnew)

  override render() {
    // Empty until the list has loaded, which also keeps the Pledge button away. A pledged whole
    // body hides it too, as nothing is left to add.
    const { value: organs = [] } = this.organs
    const isComplete = isWholeBodyPledged(organs)
    return html`
      <main class="app-main stack">
        <p class="mb-1">${isComplete ? t('You have pledged your whole body.') : t('Tick what you wish to pledge.')}</p>
        ${this.organs.show(all => this.pledge.show(all), { empty: { title: t('No organs are listed') } })}
        <div class="card card-body">${view('pledgeContact')}</div>
      </main>
      ${
        organs.length && !isComplete
          ? html`<div class="app-actions">
              <button class="btn btn-primary w-100" @click=${this.confirmPledge}>${t('Pledge')}</button>
            </div>`
          : nothing
      }`
  }
}
