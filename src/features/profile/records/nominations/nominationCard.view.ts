/*
 * Draws one nomination type as a card with a pie of its nominees' shares, which the card fetches
 * itself. The buttons for history and for changes each open a popup and hand its promise to
 * `redrawAfter`. Once that popup is done, the nominees are loaded again and the owner hears of it
 * through `onPopupClosed`.
 */
import { showPopup } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { html, nothing, t, View } from '#frame/view'
import { sessionVars } from '#session/vars'
import { pieChart } from '#ui/chart'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import type { Approval } from '../../approval'
import { pendingNotice } from '../../notice'
import { getNominationDetails, type Nomination } from './nominations.server'

/**
 * Merges into the global `Views` interface, which ties the name `nominationCard` to this class for
 * the type checker.
 */
declare global {
  interface Views {
    nominationCard: NominationCard
  }
}

interface Options {
  nomination: Nomination
  approval?: Approval
  onPopupClosed: () => void
}

/** The shares of one type's nominees, with the ways to change them and to look back. */
export default class NominationCard extends View<Options> {
  private nominees = new Fetched(this, () => getNominationDetails(this.options.nomination))

  private async redrawAfter(popup: Promise<unknown>) {
    await popup
    // If the view's signal was aborted while the popup was open, nothing is loaded or reported.
    if (this.signal.aborted) return
    this.nominees.load()
    this.options.onPopupClosed()
  }

  private change = () => {
    const { nomination, approval } = this.options
    // The assertion holds because the button is disabled while there is no approval.
    return this.redrawAfter(showPopup('applyNomination', { nomination, approval: approval! }))
  }

  private onViewNominationHistory = () =>
    this.redrawAfter(showPopup('viewNominationHistory', { nomination: this.options.nomination }))

  /**
   * A pending nomination or `viewProfile` removes the change button, whereas a missing approval
   * only disables it. Its label is 'Nominate' only once an empty list has arrived; during loading
   * it reads 'Edit'.
   */
  override render() {
    const { nomination, approval } = this.options
    const name = t(nomination.description || 'Nomination')
    return html`<section class="card card-body form" aria-label=${name}>
      <h2>${name}</h2>
      ${nomination.isPending ? pendingNotice() : nothing} ${this.shares(name)}
      <div class="d-flex gap-2">
        <button class="btn btn-light flex-fill" @click=${this.onViewNominationHistory}>
          <i class="bi bi-clock-history"></i>${t('History')}
        </button>
        ${
          nomination.isPending || sessionVars.viewProfile
            ? nothing
            : html`<button class="btn btn-light flex-fill" ?disabled=${!approval} @click=${this.change}>
                <i class="bi bi-pencil"></i>${t(this.nominees.value?.length === 0 ? 'Nominate' : 'Edit')}
              </button>`
        }
      </div>
    </section>`
  }

  private shares(label: string) {
    const { value: nominees, error } = this.nominees
    // The error is tested before the missing value, or a failed first load would look like one
    // still running.
    if (error) return failedLine(this.nominees, t('The nominees did not load'))
    if (!nominees) return loadingRows(1)
    if (!nominees.length) return html`<p class="box mb-0">${t(textMessages.messages.noSavedNominations)}</p>`
    // A nominee without a name is labelled by the relation, and a missing share counts as 0.
    const slices = nominees.map(one => ({
      label: one.nameOfNominee || one.nominationRelation || '-',
      value: one.share?.toNumber() ?? 0,
    }))
    return pieChart({ label, slices })
  }
}
