/*
 * Shows the donor counts and leads to the pledge, the explanations and the latest donors. The
 * shared donor flag decides both the wording of the main button and which list goes into the
 * pledge sheet: the plain one, or the one with the user's pledged organs marked. When a pledge is
 * saved anywhere, both lists are loaded again.
 */
import { onBack } from '#frame/back'
import { loading } from '#frame/loader'
import { showPopup, tellError } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { failureText } from '#server/servers'
import { actionRow } from '#ui/actionRow'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { numberLocale } from '#ui/money'
import { section } from '#ui/section'
import { donor, getOrganDonationStatus, pledgeSaved } from './organPledge.server'
import { getAlreadyDonatedOrgansList, getLatestDonors, getOrganList, type Organ } from './organs.server'

/**
 * A count of 0 is shown as 0. Only an absent one becomes a dash.
 */
const countRow = ({ organName, donorCount }: Organ) => html`
  <li class="list-group-item"><span>${t(organName)}</span><b>${donorCount?.toLocaleString(numberLocale()) ?? '-'}</b></li>`

/** What organ donation is, who has pledged, and the way to pledge. `onBack` leads to what stood here before. */
export default class OrganDonor extends View<{ onBack?: () => void }> {
  private donor = donor.watch(this)
  private organs = new Following(this, () => true, getOrganList)
  /**
   * Tied to the donor flag, as the list of pledged organs matters only to a donor.
   */
  private pledged = new Following(this, () => this.donor.isEmpDonatedOrgan, getAlreadyDonatedOrgansList)

  override init() {
    // The result tells whether the step back was dealt with here. Without an `onBack` option it is
    // false, and the step is left to others.
    onBack(() => {
      this.options.onBack?.()
      return !!this.options.onBack
    }, this.signal)
    pledgeSaved.listen(() => {
      this.organs.load()
      this.pledged.load()
    }, this.signal)
  }

  /** What is still on its way is waited for, and what has failed is asked again. */
  private async organsToPledge() {
    // The flag picks the list, so it must be asked for first if it is unknown. If it is still
    // absent afterwards, the user is treated as not having pledged.
    if (this.donor.isEmpDonatedOrgan === undefined) await getOrganDonationStatus()
    const source = this.donor.isEmpDonatedOrgan ? this.pledged : this.organs
    const organs = await source.answer()
    // Thrown on so that the caller reports it, instead of opening a sheet with no organs.
    if (source.error) throw source.error
    return organs
  }

  private goToPledgeOrganPage = async () => {
    // A failure is told to the user, unless the view has gone, and leaves `organs` undefined.
    const organs = await this.organsToPledge()
      .finally(loading())
      .catch(error => void (this.signal.aborted || tellError(failureText(error))))
    // Stops after a failure, and also when the user has left the view during the wait.
    if (!organs || this.signal.aborted) return
    await showPopup('pensionerPledgeOrganPopup', { organs })
  }

  /**
   * The donors are fetched before the sheet opens, so a failed request opens none.
   */
  private openOrganerPledersPopup = async () =>
    showPopup('pensionerChampionsPopup', await getLatestDonors(), this.signal)

  override render() {
    const { onBack } = this.options
    return html`
      <div class="stack">
        ${
          onBack
            ? html`<button class="btn btn-link justify-content-start" @click=${onBack}>
                <i class="bi bi-arrow-left"></i>${t('Back to medical help')}
              </button>`
            : nothing
        }
        ${view('organBanners')}
        <button class="btn btn-primary" @click=${this.goToPledgeOrganPage}>
          <i class="bi bi-heart"></i>${this.donor.isEmpDonatedOrgan ? t('View Your Pledge') : t('Pledge your organs')}
        </button>
        <div class="list-group">
          ${actionRow(icon('book'), 'Learn About Donation', 'How it works, and common questions', () =>
            showPopup('pensionerAboutOrganDonationPopup'),
          )}
          ${actionRow(icon('award'), 'Champions', 'People who have pledged recently', this.openOrganerPledersPopup)}
        </div>
      </div>
      ${section(
        { title: t('Donors so far') },
        this.organs.show(organs => html`<ul class="list-group">${organs.map(countRow)}</ul>`, {
          empty: { title: t('No organs are listed') },
        }),
      )}`
  }
}
