/*
 * Offers a pensioner's latest slip, the other documents and flight booking on one page. The paying
 * branch's record is fetched for its date of retirement, which limits the slips; the other
 * services don't wait for it. Saving goes through the document helpers, while older slips and the
 * booking open popups.
 */
import { today } from '#base/days'
import { showPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { checkRole } from '#session/roles'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'
import { emptyState, Fetched } from '#ui/states'
import { getPayingBranchDetails, type PayingBranch } from '../payingBranch.server'
import { downloadIdCard, downloadPaymentAdvice, downloadPaySlipDetail, monthAndYear } from './documents'
import { cutOffDays, latestMonth } from './months'
import { getConsentDetails } from './services.server'

/**
 * The consent is fetched before the popup opens, because the popup decides from it at its first
 * render whether to ask or to list the agencies.
 */
const openFlightBookingPopup = async () =>
  showPopup('pensionerFlightBookingPopup', { consentDetails: await getConsentDetails() })

const otherServices = () => [
  actionRow(icon('receipt'), 'Payment advice', 'Save how your pension is worked out', downloadPaymentAdvice),
  actionRow(icon('person-badge'), 'Identity card', "Save your pensioner's card", downloadIdCard),
  actionRow(icon('airplane'), 'Flight booking', "Book with the bank's agencies", openFlightBookingPopup),
]

/** Until it is known since when there are slips, the card only keeps its place. */
function slips({ value, isLoading }: Fetched<PayingBranch>) {
  // True during the first load, but not after a failed one: the buttons then work, with no
  // retirement to limit the slips.
  const isAwaited = !value && isLoading
  const retired = value?.empDetail?.dateOfRetirement
  // With a cut-off day of 12, 11 January 2026 gives December 2025 and 12 January gives January
  // 2026. A month before that of the retirement gives undefined, and the card then has no buttons.
  const month = latestMonth({ retired, today: today(), cutOffDay: cutOffDays.atOpening })
  const latest = month ? monthAndYear(month) : t('No slip yet')
  return html`<section class="card card-body gap-2" aria-label=${t('Pension slip')}>
    <div class="item p-0">
      <span class="icon"><i class="bi bi-file-earmark-text"></i></span>
      <span><b>${t('Pension slip')}</b><small>${isAwaited ? t('Loading') : latest}</small></span>
    </div>
    ${
      month
        ? html`<button class="btn btn-primary" ?disabled=${isAwaited} @click=${() => downloadPaySlipDetail(month)}>
              ${t('Save this slip')}
            </button>
            <button class="btn btn-light" ?disabled=${isAwaited} @click=${() => showPopup('viewAllPayslipsPopup', { retired })}>
              ${t('View all slips')}
            </button>`
        : nothing
    }
  </section>`
}

/** A pensioner's documents, and flight booking. */
export default class AlumniServices extends View {
  private paying = new Fetched(this, getPayingBranchDetails)

  override render() {
    const { value } = this.paying
    // The empty page needs a loaded record without empDetail and a user who lacks the pensioner
    // role. While loading or after a failure, the services are shown.
    if (value && !value.empDetail && !checkRole(['pensioner']))
      return emptyState({ title: t('No pension'), text: t("A pensioner's slips and documents appear here.") })
    return html`<div class="stack">
      ${slips(this.paying)}
      <div class="list-group">${otherServices()}</div>
    </div>`
  }
}
